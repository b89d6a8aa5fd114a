/** A row of a master, with the members that the master has. */
export type MasterRow = Readonly<Record<string, MasterValue>>;

export type MasterValue = string | number | boolean | null | undefined;
