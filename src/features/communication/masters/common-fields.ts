import { map, type Observable } from 'rxjs';
import type { MasterRow } from '#protocol/communication/records';
import type { DomainRow } from '#protocol/tenant-settings/paths';
import type { MasterField } from './master';

/** Who acts, and whose entry it is; each request says so. */
export const ids = { refUserID: 0, refDomainID: 0 };

/** Who made and changed a row; the server fills it in. */
export const audit = {
  createdBy: '',
  CreatedDateTime: '',
  modifiedBy: '',
  modifiedDateTime: '',
};

/** Some masters spell it otherwise. */
export const laterAudit = {
  createdBy: '',
  createdDateTime: '',
  modifiedBy: '',
  modifiedDateTime: '',
};

/** Forms offer only entries that say so. */
export const isOffered: MasterField = { name: 'isActive', label: 'ACTIVE', kind: 'tick' };
export const isActive: MasterField = { ...isOffered, isUsual: true };
export const description: MasterField = {
  name: 'description',
  label: 'DESCRIPTION',
  kind: 'area',
};
export const nameAndDescription: readonly MasterField[] = [
  { name: 'name', label: 'NAME', isNeeded: true },
  description,
];

/** How communication modes are chosen. */
export const modes = { id: 'modeCode', text: 'name', name: 'getModes' };

/** How tenants are chosen. */
export const domains = { id: 'DomainName', text: 'DomainName', isUsual: true };

/** Tenants as rows of a master. */
export function rowsOf(request: Observable<DomainRow[]>): Observable<MasterRow[]> {
  return request.pipe(map((rows) => rows.map((row) => ({ ...row }))));
}
