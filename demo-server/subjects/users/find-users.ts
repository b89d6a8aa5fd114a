import { mastersOf } from '#demo-server/subjects/users/masters';
import type { Account, Tenant } from '#demo-server/world';
import { dayText, yearFirst } from '#protocol/dates';
import type { ReportSearchObject } from '#protocol/reports/paths';

/** Whether a value lies between two days, such as "2026/03/09#2026/03/31", which are included. */
export function isWithin(value: string | null | undefined, range: string): boolean {
  const [from = '', to = ''] = range
    .split(/~?#/)
    .map((day) => dayText(yearFirst(day) ?? new Date(0)));
  const day = yearFirst(value);
  return day !== undefined && from <= dayText(day) && dayText(day) <= to;
}

/** Whether a value contains a word. "%" in it stands for any text. */
export function isLike(value: unknown, word: string): boolean {
  const [text, wanted] = [String(value).toLowerCase(), word.toLowerCase()];
  if (!wanted.includes('%')) return text.includes(wanted);
  const parts = wanted.split('%').map((part) => part.replace(/[.*+?^${}()|[\]\\]/g, '\\$&'));
  return new RegExp(`^${parts.join('.*')}$`, 's').test(text);
}

/**
 * The users who pass a search: with its words in their fields, and one of the chosen values of each
 * master.
 */
export function findUsers(
  tenant: Tenant,
  { SearchBy, SearchValue, MasterDataIDs }: Partial<Omit<ReportSearchObject, 'DomainID'>>,
): Account[] {
  const values = (SearchValue ?? '').split('~#');
  const words = (SearchBy ?? '')
    .split(',')
    .map((field, i) => [field, values[i] ?? ''] as const)
    .filter(([, word]) => word && word !== 'All');
  const ticked = new Set((MasterDataIDs ?? '').split(','));
  const wanted = mastersOf(tenant)
    .map(({ FilterCol }) => FilterCol.map(({ MasterDataID }) => String(MasterDataID)))
    .map((ids) => ids.filter((id) => ticked.has(id)))
    .filter((ids) => ids.length > 0);
  return [...tenant.accounts, ...tenant.staff].filter((account) => {
    const own = account.person.UserMasters.map((one) => String(one.Ref_UserMasterData_ID));
    return (
      words.every(([field, word]) => fits(account, field, word)) &&
      wanted.every((ids) => ids.some((id) => own.includes(id)))
    );
  });
}

function fits({ person, joined, state }: Account, field: string, word: string): boolean {
  if (field === 'DateOfJoining') return isWithin(joined, word);
  if (field === 'Active') return (state !== 'deactivated') === (word === 'Yes');
  const texts: Readonly<Record<string, unknown>> = { ...person };
  return isLike(texts[field], word);
}
