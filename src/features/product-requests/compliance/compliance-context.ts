import type { AppSessionObject } from '#core/app-session-object';
import { environment } from '#protocol/environment';
import { enAppSession } from '#protocol/session-keys';

/** The user, subsidiary, group of products and year that requests for compliance name. */
export interface ComplianceContext {
  readonly userID: string;
  readonly userName: string;
  /** The subsidiary's name; the next field is its id. */
  readonly subsidiary: string;
  readonly subsidiaryID: string;
  /** The id of a group of products. */
  readonly levelID: string;
  readonly year: string;
  /** The user masters in which the account has no value. Requests need one in each. */
  readonly lacks: readonly string[];
}

export function readComplianceContext(session: AppSessionObject): ComplianceContext {
  const { subsidiary, level } = environment.complianceMasters;
  const values = session
    .list(enAppSession.UserMasters)
    .filter(({ UserMasterData_Name: value }) => value && value !== '-');
  const valueOf = (master: string) =>
    values.find(({ UserMaster_Name }) => UserMaster_Name === master);
  const own = valueOf(subsidiary);
  return {
    userID: session.text(enAppSession.UserAccountID),
    userName: session.text(enAppSession.full_name),
    subsidiary: own?.UserMasterData_Name ?? '',
    subsidiaryID: String(own?.Ref_UserMasterData_ID ?? ''),
    levelID: String(valueOf(level)?.Ref_UserMasterData_ID ?? ''),
    year: String(new Date().getFullYear()),
    lacks: [subsidiary, level].filter((master) => !valueOf(master)),
  };
}
