/*
 * Keeps each user's saved report filters in the tenant's memory, and lists them or adds one. Both
 * requests go through the same lookup, which creates a user's list at first use.
 */
import { perTenant } from '#demo-server/memory';
import type { Call, Subject } from '#demo-server/world';
import { AdminReport, type UserFilter } from '#protocol/reports/paths';

/** Saved filters by the id of the user who has saved them. */
const filtersOf = perTenant(() => new Map<number, UserFilter[]>());

/** A filter that everybody at the largest tenant has saved. */
const loadTrainings: UserFilter = {
  userFilterID: 1,
  domainID: 0,
  userFilterName: 'Loads, given by Tomas',
  reportName: 'CLASSROOMTRAININGINDIVIDUALREPORT',
  description: '',
  isDefault: true,
  active_Flag: true,
  response: '',
  userFilterFiled: [
    ['BatchName', 'Lashing loads'],
    ['TrainerName', 'Tomas'],
  ].map(([filedName = '', filedValue]) => ({
    filedId: 0,
    filedName,
    filedValue,
    filedFlag: true,
    isMasterData: true,
  })),
};

/**
 * Returns the stored array itself, which is why saving can simply push to it. The list is stored
 * even when it is empty or newly seeded; otherwise a later push would be lost.
 */
function ownFilters({ tenant, account }: Call): UserFilter[] {
  const id = account?.person.id ?? 0;
  const own = filtersOf(tenant).get(id) ?? (tenant.kind === 'external' ? [loadTrainings] : []);
  filtersOf(tenant).set(id, own);
  return own;
}

function saveFilter(call: Call) {
  const filter = call.body as UserFilter;
  const own = ownFilters(call);
  const name = filter.userFilterName.toLowerCase();
  // Names are compared without regard to case, so "Loads" and "loads" collide.
  const isTaken = own.some(({ userFilterName }) => userFilterName.toLowerCase() === name);
  if (isTaken) return [{ response: 'User Filter Name Already Exists' }];
  // The id comes after the spread to override the client's. After the one seeded filter, the next
  // gets id 2.
  own.push({ ...filter, userFilterID: own.length + 1 });
  return [{ response: 'User Filter Saved' }];
}

export const savedFilters: Subject = {
  administrators: {
    [`GET ${AdminReport.getUserFilter}`]: ownFilters,
    [`POST ${AdminReport.postUserFilter}`]: saveFilter,
  },
};
