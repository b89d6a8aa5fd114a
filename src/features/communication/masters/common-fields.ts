import { map, type Observable } from 'rxjs';
import type { MasterRow } from '#protocol/communication/records';
import type { DomainRow } from '#protocol/tenant-settings/paths';
import type { MasterField } from './master';

/** The ids of the user and the tenant, which each request has. */
export const ids = { refUserID: 0, refDomainID: 0 };

/** Who made and changed an entry, and when. The server fills that in. */
export const audit = {
  createdBy: '',
  CreatedDateTime: '',
  modifiedBy: '',
  modifiedDateTime: '',
};

/** `audit` under the names that some masters have. */
export const laterAudit = {
  createdBy: '',
  createdDateTime: '',
  modifiedBy: '',
  modifiedDateTime: '',
};

/** The tick for entries that are in use. Other forms offer only these. */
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

/** The drop-down for a mode of communication. */
export const modes = { id: 'modeCode', text: 'name', name: 'getModes' };

/** The drop-down for a tenant. */
export const domains = { id: 'DomainName', text: 'DomainName', isUsual: true };

/** The tenants in the form of a master's rows. */
export function rowsOf(request: Observable<DomainRow[]>): Observable<MasterRow[]> {
  return request.pipe(map((rows) => rows.map((row) => ({ ...row }))));
}
