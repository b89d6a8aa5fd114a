/** A question of a level. */
export interface LevelField {
  readonly name: string;
  /** Its text key. */
  readonly label: string;
  /** A shorter text key for lists of questions, if the label is a sentence. */
  readonly short?: string;
  /** The kind of field; a line of text by default. A "fact" can only be read. */
  readonly kind?: 'words' | 'day' | 'choice' | 'email' | 'country' | 'fact';
  /** The options of a choice: text keys, which are also the stored values. */
  readonly options?: readonly string[];
  /** Whether the answer may be missing: always, or unless the choice with this name is "yes". */
  readonly isOptional?: true | { readonly unless: string };
}

export interface Level {
  /** Its text key. */
  readonly title: string;
  /** The text key for the line below the title. */
  readonly about?: string;
  readonly fields: readonly LevelField[];
  /** Whether the level can only be read. */
  readonly isDisable?: boolean;
}

/** The answers in all levels, by `valueKey`, since levels may have fields of the same name. */
export type LevelValues = Readonly<Record<string, string>>;

/** The answers that aren't empty. */
export function answered(values: LevelValues): readonly (readonly [string, string])[] {
  return Object.entries(values).filter(([, text]) => text);
}

/** The key of an answer in the values. */
export function valueKey(level: number, { name }: Pick<LevelField, 'name'>): string {
  return `level${level}.${name}`;
}
