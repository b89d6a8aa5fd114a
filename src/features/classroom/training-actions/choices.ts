/** What somebody has chosen for each person, by id; who was chosen for last stands last. */
export type Choices = ReadonlyMap<string, string>;

export const noChoices: Choices = new Map();

/** Without a value the person has no choice any more. */
export function choose(choices: Choices, id: string, value?: string): Choices {
  const changed = new Map(choices);
  changed.delete(id);
  return value === undefined ? changed : changed.set(id, value);
}

/** As the server reads them: "12|ACCEPT,15|REJECT,". */
export function choicesText(choices: Choices): string {
  return [...choices].map(([id, value]) => `${id}|${value},`).join('');
}
