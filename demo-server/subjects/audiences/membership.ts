import { mastersOf } from '#demo-server/subjects/users/masters';
import type { Account, Tenant } from '#demo-server/world';
import { filterKinds } from '#protocol/audiences/definition';
import { dayText, monthFirst, yearFirst } from '#protocol/dates';

/** The people whom an audience includes, or leaves out: ids of values, and filters by kind. */
export interface StoredSide {
  readonly masters: readonly string[];
  readonly filters: Readonly<Record<string, readonly string[]>>;
}

/** Reads one side from a request. An empty value stays, and fits nobody. */
export function storedSide(filters: string, masters: string): StoredSide {
  const pairs = filters.split(',').map((text) => text.split('|') as [string, string?]);
  return {
    masters: [...new Set(masters.replace(/\w+\|/g, '').split(/[~,]/).filter(Boolean))],
    filters: Object.fromEntries(
      pairs.map(([id, values = '']) => [id, values ? values.split('~') : []]),
    ),
  };
}

/** The manager to whom somebody reports, by his code. */
function authorityOf({ accounts }: Tenant, { person }: Account): string {
  const managers = accounts.filter((account) => account.person.isManager);
  return String(managers[person.id % managers.length]?.person.id ?? '');
}

type Groups = readonly (readonly string[])[];

/**
 * The values that each side has by master. Stored, since some tenants have thousands of values and
 * people.
 */
const known = new WeakMap<StoredSide, { readonly first: unknown; readonly groups: Groups }>();

/** The values of a side, by their masters. */
function groupsOf(tenant: Tenant, side: StoredSide): Groups {
  if (!side.masters.length) return [];
  const masters = mastersOf(tenant);
  const [first] = masters;
  const kept = known.get(side);
  if (kept && kept.first === first) return kept.groups;
  const wanted = new Set(side.masters);
  const groups = masters
    .map(({ FilterCol }) => FilterCol.map(({ MasterDataID }) => String(MasterDataID)))
    .map((ids) => ids.filter((id) => wanted.has(id)))
    .filter((ids) => ids.length > 0);
  known.set(side, { first, groups });
  return groups;
}

/**
 * Whether somebody is on a side: he needs one value of each master, and one of each kind of filter.
 */
function isOn(side: StoredSide, tenant: Tenant, account: Account): boolean {
  const { person, joined } = account;
  const facts: Readonly<Record<string, string>> = {
    [filterKinds.authorities]: authorityOf(tenant, account),
    [filterKinds.pickedCodes]: person.UserCode,
    [filterKinds.names]: person.full_name,
    [filterKinds.emails]: person.Email,
    [filterKinds.typedCodes]: person.UserCode,
  };
  const own = new Set(person.UserMasters.map((one) => String(one.Ref_UserMasterData_ID)));
  const conditions = Object.entries(side.filters).flatMap(([kind, values]) => {
    const fact = facts[kind]?.toLowerCase();
    if (fact === undefined) return isRange(values) ? [isWithin(joined, values)] : [];
    return values.length ? [values.some((one) => one && fact === one.trim().toLowerCase())] : [];
  });
  const all = [
    ...conditions,
    ...groupsOf(tenant, side).map((ids) => ids.some((id) => own.has(id))),
  ];
  return all.length > 0 && all.every(Boolean);
}

const isRange = (values: readonly string[]) => values.some((day) => day && day !== 'null');

function isWithin(value: string, [from, to]: readonly string[]): boolean {
  const read = (text: string | undefined) => {
    const day = monthFirst(text);
    return day && dayText(day);
  };
  const day = dayText(yearFirst(value) ?? new Date(0));
  return day >= (read(from) ?? '') && day <= (read(to) ?? '9999');
}

/** Whether somebody belongs to an audience: it includes him, and doesn't leave him out. */
export function isMember(
  tenant: Tenant,
  account: Account,
  included: StoredSide,
  excluded: StoredSide,
): boolean {
  return isOn(included, tenant, account) && !isOn(excluded, tenant, account);
}

export function membersOf(
  tenant: Tenant,
  included: StoredSide,
  excluded: StoredSide,
): readonly Account[] {
  return [...tenant.accounts, ...tenant.staff].filter((account) =>
    isMember(tenant, account, included, excluded),
  );
}
