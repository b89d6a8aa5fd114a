/** A question of a level. */
export interface LevelField {
  readonly name: string;
  /** Its text key. */
  readonly label: string;
  /** What a list of questions calls it, where the label is a whole sentence. */
  readonly short?: string;
  /** A line of text unless given; a fact can only be read. */
  readonly kind?: 'words' | 'day' | 'choice' | 'email' | 'country' | 'fact';
  /** What a choice offers, as text keys that are the stored values as well. */
  readonly options?: readonly string[];
  /** Whether nobody misses it: always, or unless the level's choice of this name is "yes". */
  readonly isOptional?: true | { readonly unless: string };
}

export interface Level {
  /** Its text key. */
  readonly title: string;
  /** What stands below the title, as a text key. */
  readonly about?: string;
  readonly fields: readonly LevelField[];
  /** Whether it is only for reading. */
  readonly isDisable?: boolean;
}

/** Answers of all levels; levels may have fields of one name. */
export type LevelValues = Readonly<Record<string, string>>;

/** An emptied answer is as good as none. */
export function answered(values: LevelValues): readonly (readonly [string, string])[] {
  return Object.entries(values).filter(([, text]) => text);
}

/** Under which key the answer stands in the values. */
export function valueKey(level: number, { name }: Pick<LevelField, 'name'>): string {
  return `level${level}.${name}`;
}
