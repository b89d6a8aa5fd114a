/** Answers by their level and field. */
export type FormValues = Readonly<Record<string, string>>;

export interface PersonRow {
  readonly name: string;
  readonly panNumber: string;
  readonly addr: string;
}

export interface ShareholderRow {
  readonly shareHoldname: string;
  /** In percent. */
  readonly perOwnerShip: string;
}

/** The questionnaire that a third party has filled in. */
export interface Questionnaire {
  readonly values: FormValues;
  /** The names of the files that prove its incorporation. */
  readonly certificates: readonly string[];
  readonly persons: readonly PersonRow[];
  readonly shareholders: readonly ShareholderRow[];
}
