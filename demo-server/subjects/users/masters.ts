import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import type { Call, Subject } from '#demo-server/world';
import { AdminReport, type ReportFilterRow, reportTeamPerformance } from '#protocol/reports/paths';

/** Pages where users are found by their masters. */
const pages = ['users/list', 'authority/list', 'authority/add'];

const userFields = { UserCode: 'User code', FirstName: 'First name', LastName: 'Last name' };

/** By what a report, or a search, can be filtered. */
function filterRows({ tenant, query }: Call): ReportFilterRow[] {
  const row = (fields: Partial<ReportFilterRow>, i: number): ReportFilterRow => ({
    FilterUseBy: '',
    FilterType: 'text',
    FilterID: 0,
    FilterKey: '',
    FilterName: '',
    FilterValue: '',
    Placeholder: null,
    Sequence: i + 1,
    ...fields,
  });
  const users = Object.entries(userFields).map(([FilterKey, FilterName]) => ({
    FilterUseBy: 'USER',
    FilterKey,
    FilterName,
  }));
  const masters = tenant.masters.map(({ KeyID, KeyName }) => ({
    FilterUseBy: 'USERMASTER',
    FilterType: 'inputlist',
    FilterID: KeyID,
    FilterKey: KeyName,
    FilterName: KeyName,
  }));
  const isAboutUsers = query.get('ModuleCode') !== 'RIGHTS';
  return [...(isAboutUsers ? users : []), ...masters].map(row);
}

export const masters: Subject = {
  users: {
    [`GET ${reportTeamPerformance.getMaster}`]: ({ tenant }) => tenant.masters,
  },
  administrators: {
    [`GET ${AdminReport.ReportFilter}`]: onPages('view', pages, filterRows),
    [`GET ${AdminReport.masterManagement}`]: onPages('view', pages, ({ tenant, query }) => {
      const name = query.get('UserMasterName')?.toUpperCase();
      return tenant.masters.filter(({ KeyName }) => KeyName.toUpperCase() === name);
    }),
  },
};
