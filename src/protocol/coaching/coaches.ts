/** A coach, by the name that clients see. */
export interface CoachRow {
  readonly userFieldName: string;
}
