import { dayText } from '#protocol/dates';
import type { CalendarPart, Holiday } from '#protocol/tenant-settings/calendar';

/** The lists that a holiday's codes belong to. */
export interface CalendarParts {
  readonly years: readonly CalendarPart[];
  readonly months: readonly CalendarPart[];
  readonly days: readonly CalendarPart[];
}

/** The parts as choices. */
export function choicesOf(parts: readonly CalendarPart[]) {
  return parts.map(({ Code, Name }) => ({ id: String(Code), text: Name }));
}

/** The day that the codes stand for; nothing while one is missing, or if no calendar has that day. */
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

/** Those to come first, the next one on top; then the past ones, the latest on top. */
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
