import type { AppSessionObject } from '#core/app-session-object';

/** The text key for the tenant's word for companies, such as suppliers. */
export function companyWord(session: AppSessionObject): string {
  const { txtOrganizationMasterNameText: word } = session.readSettings(
    'txtOrganizationMasterNameText',
  );
  return word.trim().toUpperCase() || 'COMPANY';
}
