/** A row of a list of the communication pages. Each list has members of its own. */
export type MasterRow = Readonly<Record<string, MasterValue>>;

export type MasterValue = string | number | boolean | null | undefined;
