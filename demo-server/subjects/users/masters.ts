import { perTenant } from '#demo-server/memory';
import { demoMasters } from '#demo-server/subjects/users/demo-masters';
import type { Subject } from '#demo-server/world';
import { AdminReport, reportTeamPerformance } from '#protocol/reports/paths';

/** What users are told apart by, such as regions, with the values. */
export const mastersOf = perTenant(demoMasters);

export const masters: Subject = {
  users: {
    [`GET ${reportTeamPerformance.getMaster}`]: ({ tenant }) => mastersOf(tenant),
  },
  administrators: {
    [`GET ${AdminReport.masterManagement}`]: ({ tenant, query }) => {
      const name = query.get('UserMasterName')?.toUpperCase();
      return mastersOf(tenant).filter(({ KeyName }) => KeyName.toUpperCase() === name);
    },
  },
};
