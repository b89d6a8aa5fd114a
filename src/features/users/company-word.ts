import type { AppSessionObject } from '#core/app-session-object';

/** The text key of what the tenant calls its companies, such as suppliers. */
export function companyWord(session: AppSessionObject): string {
  const { txtOrganizationMasterNameText: word } = session.readSettings(
    'txtOrganizationMasterNameText',
  );
  return word.trim().toUpperCase() || 'COMPANY';
}
