import type { AppSessionObject } from '#core/app-session-object';
import { complianceMasters } from '#protocol/product-requests/compliance';
import { enAppSession } from '#protocol/session-keys';

/** For whom, where and when everything in compliance is asked. */
export interface ComplianceContext {
  readonly userID: string;
  readonly userName: string;
  /** Its name and its id. */
  readonly subsidiary: string;
  readonly subsidiaryID: string;
  /** The id of a group of products. */
  readonly levelID: string;
  readonly year: string;
  /** The masters that the account has no value of. Without one there is nothing to ask for. */
  readonly lacks: readonly string[];
}

export function readComplianceContext(session: AppSessionObject): ComplianceContext {
  const { subsidiary, level } = complianceMasters;
  const values = new Map(
    session
      .list(enAppSession.UserMasters)
      .filter(({ UserMasterData_Name: name }) => name && name !== '-')
      .map((row) => [row.UserMaster_Name, row]),
  );
  return {
    userID: session.text(enAppSession.UserAccountID),
    userName: session.text(enAppSession.full_name),
    subsidiary: values.get(subsidiary)?.UserMasterData_Name ?? '',
    subsidiaryID: String(values.get(subsidiary)?.Ref_UserMasterData_ID ?? ''),
    levelID: String(values.get(level)?.Ref_UserMasterData_ID ?? ''),
    year: String(new Date().getFullYear()),
    lacks: [subsidiary, level].filter((name) => !values.has(name)),
  };
}
