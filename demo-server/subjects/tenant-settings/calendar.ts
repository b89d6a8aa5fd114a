/*
 * Serves the calendar of the tenant settings: fixed lists of years, months and days, each tenant's
 * holidays, and the years assigned to tenants. Holidays and assignments name their parts by code,
 * such as `Y4`, so the order of the fixed lists gives the codes their meaning. Holidays are held
 * per tenant and assignments once per world, and the replies change both arrays in place. Requests
 * for these two pass `onPages`, which checks the caller's right on the page first; the fixed lists
 * have no such check.
 */
import { perTenant, perWorld } from '#demo-server/memory';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import type { Call, Subject } from '#demo-server/world';
import {
  calendarManagement,
  type CalendarPart,
  type DomainYear,
  type Holiday,
} from '#protocol/tenant-settings/calendar';

/**
 * Read once, when the module loads, so a code keeps its year while the server runs, even past New
 * Year.
 */
const thisYear = new Date().getFullYear();

/**
 * Codes count from 1 by position, so a name inserted in a list shifts the codes of those after it.
 */
const parts = (prefix: string, names: readonly string[]) =>
  names.map((Name, i): CalendarPart => ({ Code: `${prefix}${i + 1}`, Name }));
const numbers = (from: number, count: number) =>
  Array.from({ length: count }, (_, i) => String(from + i));
/**
 * If this year is 2030, `Y1` is 2028, `Y3` is 2030 and `Y6` is 2033.
 */
const years = parts('Y', numbers(thisYear - 2, 6));
const months = parts('M', [
  'January',
  'February',
  'March',
  'April',
  'May',
  'June',
  'July',
  'August',
  'September',
  'October',
  'November',
  'December',
]);
const days = parts('D', numbers(1, 31));

/**
 * Takes the day as three codes with spaces between: `Y4 M6 D14` is 14 June of next year.
 */
const holiday = (HolidayCode: string, HolidayName: string, day: string): Holiday => {
  const [YearCode = '', MonthCode = '', DayCode = ''] = day.split(' ');
  return { HolidayCode, HolidayName, YearCode, MonthCode, DayCode };
};

export const holidaysOf = perTenant((): Holiday[] => [
  holiday('H1', 'New Year', 'Y3 M1 D1'),
  holiday('H2', 'New Year', 'Y4 M1 D1'),
  holiday('H3', 'Harbour day', 'Y4 M6 D14'),
]);
/** The tenants' years. They share a list, since the page changes those of all. */
export const domainYearsOf = perWorld((): DomainYear[] => [
  { Ref_Domain_ID: 20184, YearCode: 'Y3' },
  { Ref_Domain_ID: 20184, YearCode: 'Y4' },
]);

const holidayPages = [page('tenant/holidays', 'Tenant', 'Holidays')];
const yearPages = [page('tenant/years', 'Tenant', 'Years')];
const bothPages = [...holidayPages, ...yearPages];

function saveHoliday({ body, tenant }: Call): string {
  const sent = body as Holiday;
  const rows = holidaysOf(tenant);
  const day = ({ DayCode, MonthCode, YearCode }: Holiday) => [YearCode, MonthCode, DayCode].join();
  const at = rows.findIndex(({ HolidayCode }) => HolidayCode === sent.HolidayCode);
  // The row being changed is left out, so H3 can be saved with its day as it was, while a new
  // holiday on `Y4 M6 D14` is refused. Names may repeat.
  if (rows.some((row, i) => i !== at && day(row) === day(sent))) return 'EXISTS';
  // The time keeps codes apart after a deletion, when the count alone could give a number that is
  // still in use.
  if (at < 0) rows.push({ ...sent, HolidayCode: `H${rows.length + 1}-${Date.now()}` });
  else rows[at] = sent;
  return 'SUCCESS';
}

function deleteHoliday({ query, tenant }: Call): string {
  const rows = holidaysOf(tenant);
  const at = rows.findIndex(({ HolidayCode }) => HolidayCode === query.get('HolidayCode'));
  if (at < 0) return 'NOT FOUND';
  rows.splice(at, 1);
  return 'SUCCESS';
}

/**
 * Ids are compared as numbers, since a request may carry them as text.
 */
const isSame = (one: DomainYear, other: DomainYear) =>
  Number(one.Ref_Domain_ID) === Number(other.Ref_Domain_ID) && one.YearCode === other.YearCode;

function readYears({ query, world }: Call): unknown {
  const rows = domainYearsOf(world);
  const asked = {
    Ref_Domain_ID: Number(query.get('Ref_Domain_ID')),
    YearCode: query.get('YearCode') ?? '',
  };
  // The same address lists and deletes. A deletion must match a row in both id and year.
  if (query.get('Action') === 'DELETE') {
    const at = rows.findIndex((row) => isSame(row, asked));
    if (at < 0) return 'NOT FOUND';
    rows.splice(at, 1);
    return 'SUCCESS';
  }
  // A value that wasn't sent, or an id of 0, doesn't narrow the list: 20184 without a year gives
  // both first rows.
  return rows.filter(
    ({ Ref_Domain_ID, YearCode }) =>
      (!asked.Ref_Domain_ID || Number(Ref_Domain_ID) === asked.Ref_Domain_ID) &&
      (!asked.YearCode || YearCode === asked.YearCode),
  );
}

function saveYear({ body, world }: Call): string {
  const rows = domainYearsOf(world);
  if (rows.some((row) => isSame(row, body as DomainYear))) return 'EXISTS';
  rows.push(body as DomainYear);
  return 'SUCCESS';
}

export const calendar: Subject = {
  pages: bothPages,
  administrators: {
    [`GET ${calendarManagement.getYears}`]: () => years,
    [`GET ${calendarManagement.getMonths}`]: () => months,
    [`GET ${calendarManagement.getDays}`]: () => days,
    [`GET ${calendarManagement.getHolidays}`]: onPages('view', holidayPages, ({ tenant }) =>
      holidaysOf(tenant),
    ),
    [`POST ${calendarManagement.manageHolidays}`]: onPages('edit', holidayPages, saveHoliday),
    [`GET ${calendarManagement.deleteHolidays}`]: onPages('delete', holidayPages, deleteHoliday),
    [`GET ${calendarManagement.getDomainYearMapping}`]: onPages('view', yearPages, readYears),
    [`POST ${calendarManagement.manageDomainYearMapping}`]: onPages('edit', yearPages, saveYear),
  },
};
