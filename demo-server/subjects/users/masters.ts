/*
 * Answers requests for user masters and for single masters by name. Both kinds are made by
 * offeredMasters and so have the same form; they differ in the definitions they start from.
 */
import { perTenant } from '#demo-server/memory';
import {
  companyDefinitionsOf,
  definitionsOf,
  offeredMasters,
} from '#demo-server/subjects/users/definitions';
import type { Subject, Tenant } from '#demo-server/world';
import { AdminReport, reportTeamPerformance } from '#protocol/reports/paths';

/** The user masters, such as regions and departments, with their values. */
export const mastersOf = perTenant((tenant) => offeredMasters(definitionsOf(tenant)));

/** The masters of companies, with their values. */
export const companyMasters = (tenant: Tenant) => offeredMasters(companyDefinitionsOf(tenant));

export const masters: Subject = {
  users: {
    [`GET ${reportTeamPerformance.getMaster}`]: ({ tenant }) => mastersOf(tenant),
  },
  administrators: {
    [`GET ${AdminReport.masterManagement}`]: ({ tenant, query }) => {
      const name = query.get('UserMasterName')?.toUpperCase();
      const known = [...mastersOf(tenant), ...companyMasters(tenant)];
      // User masters stand first in the list, so they win over a company master with the same key.
      // The reply stays a list, empty if the name is unknown or missing.
      return known.filter(({ KeyName }) => KeyName.toUpperCase() === name).slice(0, 1);
    },
  },
};
