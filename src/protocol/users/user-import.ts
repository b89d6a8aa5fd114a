/** The result of an import of users. */
export interface UserImportReply {
  readonly Added: number;
  readonly Modified: number;
  /** Rows that were left out; the sheet counts its header as the first. */
  readonly Refused: readonly { readonly Row: number; readonly Reason: string }[] | null;
}

/** The values of a user master, for sheets and forms. */
export type UserTypeReply =
  | readonly { readonly MasterData?: readonly { readonly Id: number; readonly Name: string }[] }[]
  | null;

/** Templates for the import of learning history, as paths at the tenant's address. */
export const historyTemplates = {
  Elearn: '/Download/UserCourseHistoricalDataFile.xlsx',
  Assessment: '/Download/UserAssessmentHistoricalDataFile.xlsx',
} as const;

export type HistoryType = keyof typeof historyTemplates;
