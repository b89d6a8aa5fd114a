import { dayText } from '#protocol/dates';
import type { CalendarPart, Holiday } from '#protocol/tenant-settings/calendar';

/** The lists to which the codes in a holiday's date belong. */
export interface CalendarParts {
  readonly years: readonly CalendarPart[];
  readonly months: readonly CalendarPart[];
  readonly days: readonly CalendarPart[];
}

/** The entries of such a list for a drop-down. */
export function choicesOf(parts: readonly CalendarPart[]) {
  return parts.map(({ Code, Name }) => ({ id: String(Code), text: Name }));
}

/** The day for these codes; undefined while one is missing, and for days that don't exist. */
export function dayOf(
  { DayCode, MonthCode, YearCode }: Pick<Holiday, 'DayCode' | 'MonthCode' | 'YearCode'>,
  { days, months, years }: CalendarParts,
): Date | undefined {
  const place = (parts: readonly CalendarPart[], code: number | string) =>
    parts.findIndex(({ Code }) => String(Code) === String(code));
  const year = Number(years[place(years, YearCode)]?.Name);
  const [month, day] = [place(months, MonthCode), Number(days[place(days, DayCode)]?.Name)];
  if (!year || month < 0 || !day) return undefined;
  const date = new Date(year, month, day);
  return date.getMonth() === month ? date : undefined;
}

/** The holidays in their order: the next ones first, then the past ones, latest first. */
export function inOrder<Row extends Holiday>(
  holidays: readonly Row[],
  parts: CalendarParts,
  today = dayText(new Date()),
): Row[] {
  const text = new Map(
    holidays.map((row) => {
      const day = dayOf(row, parts);
      return [row, day ? dayText(day) : ''];
    }),
  );
  const dayIn = (row: Row) => text.get(row) ?? '';
  const byDay = holidays.toSorted((one, other) => dayIn(one).localeCompare(dayIn(other)));
  const isPast = (row: Row) => dayIn(row) < today;
  return [...byDay.filter((row) => !isPast(row)), ...byDay.filter(isPast).reverse()];
}
