import { map } from 'rxjs';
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

export const isActive: MasterField = { name: 'isActive', label: 'ACTIVE', kind: 'tick' };
export const description: MasterField = {
  name: 'description',
  label: 'DESCRIPTION',
  kind: 'area',
};
export const nameAndDescription: readonly MasterField[] = [
  { name: 'name', label: 'NAME', isNeeded: true },
  description,
];

/** The communication modes, by code. */
export const modes = {
  load: (service, domainID) => service.GetModes(domainID),
  id: 'modeCode',
  text: 'name',
  name: 'getModes',
} satisfies MasterField['choices'];

export const domains = {
  load: (service) => service.GetAllDomain().pipe(map((rows) => rows.map((row) => ({ ...row })))),
  id: 'DomainName',
  text: 'DomainName',
} satisfies MasterField['choices'];
