/*
 * Turns settings of the session into the fields of a printed head; the name comes from
 * txtCopyright and the address from tfMailTo.
 */
import type { AppSessionObject } from '#core/app-session-object';
import { tenantFile } from '#core/file-address';
import { enAppSession } from '#protocol/session-keys';

/** Who stands at the head of what is printed. */
export interface CompanyData {
  readonly name: string;
  /** The company's address, which may be HTML. */
  readonly address: string;
  readonly mail: string;
  readonly phone: string;
  readonly logo: string;
}

export function companyData(session: AppSessionObject): CompanyData {
  const stored = session.readSettings(
    'txtCopyright',
    'tfMailTo',
    'txtEmailTo',
    'txtPhone',
    'brProjectLogo',
    'brProjectIcon',
  );
  // The icon serves only where the logo is empty. Backslashes become slashes, as in logos\a.png to
  // logos/a.png. If both are empty, the result stays empty and no address is built.
  const logo = (stored.brProjectLogo || stored.brProjectIcon).replaceAll('\\', '/');
  return {
    name: stored.txtCopyright,
    address: stored.tfMailTo,
    mail: stored.txtEmailTo,
    phone: stored.txtPhone,
    logo: logo && tenantFile(session.text(enAppSession.domainUrl), logo),
  };
}
