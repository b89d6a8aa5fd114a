import { perTenant } from '#demo-server/memory';
import { demoMasters } from '#demo-server/subjects/users/demo-masters';
import type { Call, Subject } from '#demo-server/world';
import { AdminReport, type ReportFilterRow, reportTeamPerformance } from '#protocol/reports/paths';

/** What users are told apart by, such as regions, with the values. */
export const mastersOf = perTenant(demoMasters);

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
  const masters = mastersOf(tenant).map(({ KeyID, KeyName }) => ({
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
    [`GET ${reportTeamPerformance.getMaster}`]: ({ tenant }) => mastersOf(tenant),
  },
  administrators: {
    [`GET ${AdminReport.ReportFilter}`]: filterRows,
    [`GET ${AdminReport.masterManagement}`]: ({ tenant, query }) => {
      const name = query.get('UserMasterName')?.toUpperCase();
      return mastersOf(tenant).filter(({ KeyName }) => KeyName.toUpperCase() === name);
    },
  },
};
