/** The choice for each person by his id. The last changed one is last. */
export type Choices = ReadonlyMap<string, string>;

export const noChoices: Choices = new Map();

/** Changes a person's choice, or removes it if there is no value. */
export function choose(choices: Choices, id: string, value?: string): Choices {
  const changed = new Map(choices);
  changed.delete(id);
  return value === undefined ? changed : changed.set(id, value);
}

/** The choices as the server reads them: "12|ACCEPT,15|REJECT,". */
export function choicesText(choices: Choices): string {
  return [...choices].map(([id, value]) => `${id}|${value},`).join('');
}
