import type { AppSessionObject } from '#core/app-session-object';
import type { UserMasterValue } from '#protocol/sign-in/user-record';
import { enAppSession } from '#protocol/session-keys';
import { codeOf } from './bom-cal-helper';

/** Whether the user is a guest, who may use the calculators but not order. */
export function isGuest(session: AppSessionObject): boolean {
  const masters = session.text(enAppSession.UserMasters);
  const rows = (masters ? JSON.parse(masters) : []) as readonly Partial<UserMasterValue>[] | null;
  return (rows ?? []).some((row) => codeOf(row.UserMasterData_Name ?? '') === 'GUEST');
}
