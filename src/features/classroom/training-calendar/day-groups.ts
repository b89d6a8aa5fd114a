import { writtenDay } from '#core/day-text';
import { timeAndPlace } from '#data/classroom/time-and-place';
import { answerOf, ownStatus } from '#data/classroom/training-batches';
import { readStatus, type Status } from '#data/courses/status';
import type {
  CalendarEventRow,
  TrainingEventRow,
  TrainingListViewReply,
  TrainingRole,
} from '#protocol/classroom/trainings';
import { dayText, yearFirst } from '#protocol/dates';
import { numberOf } from '#protocol/number-of';

/** A session or course, as calendar and list show it. */
export interface CalendarItem {
  readonly name: string;
  /** The time and place. */
  readonly about: string;
  /** The status of the invitation or course; missing for managers. */
  readonly status?: Status | undefined;
  readonly row: CalendarEventRow;
  readonly isCourse: boolean;
}

export interface DayGroup {
  /** The day, such as "2026-03-09". */
  readonly day: string;
  readonly items: readonly CalendarItem[];
}

/** The entries for these rows. Those without a day are left out. */
export function itemsIn(rows: readonly CalendarEventRow[], role: TrainingRole): CalendarItem[] {
  return rows.filter(({ start }) => start).map((row) => itemOf(row, role));
}

function itemOf(row: CalendarEventRow, role: TrainingRole): CalendarItem {
  const isCourse = numberOf(row.CourseID) !== 0;
  const name = (isCourse ? row.CourseName : row.TrainingName) ?? row.title ?? '';
  const times = [isCourse ? '' : daysOf(row), row.SessionTime].filter(Boolean).join(', ');
  const about = timeAndPlace(times, row.Venue);
  const { progress, text } = answerOf(row);
  const status =
    role === 'USER'
      ? { progress, text }
      : role === 'TRAINER'
        ? ownStatus(row.UserStatus)
        : undefined;
  return { name, about, row, isCourse, status: isCourse ? readStatus(row.CourseStatus) : status };
}

/** Whether a session takes several days. A night shift doesn't. */
function isLong({ end = '', start }: TrainingEventRow): boolean {
  return Date.parse(end) - Date.parse(start) > 86_400_000;
}

/** The first and last day of a session that takes several; "" for others. */
function daysOf(row: TrainingEventRow): string {
  const { end = '', start } = row;
  return isLong(row) ? [start, end].map((moment) => dayTitle(moment.slice(0, 10))).join(' – ') : '';
}

type Hours = Pick<TrainingEventRow, 'end' | 'start'>;

/**
 * When an entry takes place. A session of several days has the same hours on each, and rests at
 * night. Courses have no hours.
 */
export function hoursOf({ isCourse, row }: CalendarItem): readonly Hours[] {
  const { end = '', start } = row;
  if (isCourse || !isLong(row)) return [row];
  const [from, to] = [start.slice(10), end.slice(10)];
  const nights = to > from ? 0 : 1;
  const hours: Hours[] = [];
  for (let n = 0; ; n++) {
    const [first, last] = [dayAfter(start, n), dayAfter(start, n + nights)];
    if (last > end.slice(0, 10)) return hours;
    hours.push({ start: first + from, end: last + to });
  }
}

/** The day that comes so many days after that of a moment. */
function dayAfter(moment: string, days: number): string {
  const day = yearFirst(moment.slice(0, 10)) ?? new Date(NaN);
  day.setDate(day.getDate() + days);
  return dayText(day);
}

const trainingLists = {
  USER: 'UserTraining',
  MANAGER: 'ManagerTraining',
  TRAINER: 'TrainerTraining',
} as const;

/** The entries for a page of the list: first trainings, then courses. */
export function itemsOf(reply: TrainingListViewReply, role: TrainingRole): CalendarItem[] {
  const trainings = reply[trainingLists[role]] ?? [];
  const courses = (role === 'USER' && reply.UserElearn) || [];
  return itemsIn([...trainings, ...courses], role);
}

/** The entries by day, in the order of the days. */
export function groupDays(items: readonly CalendarItem[]): DayGroup[] {
  const days = Map.groupBy(items, ({ row }) => row.start.slice(0, 10));
  return [...days]
    .map(([day, items]) => ({ day, items }))
    .sort((one, other) => one.day.localeCompare(other.day));
}

/** Whether a session is on this day. It may go on past midnight. */
export function isOnDay({ end, start }: TrainingEventRow, day: string): boolean {
  const isAfter = end !== undefined && end > `${day}T00:00:00`;
  return start.startsWith(day) || (start < day && isAfter);
}

/**
 * Whether the last day of an entry has passed. Its hours don't count, as on the page of a training:
 * they are the tenant's, and nobody tells his time zone.
 */
export function isOver({ end = '', start }: TrainingEventRow, today: string): boolean {
  return (end > start ? end : start).slice(0, 10) < today;
}

/** The hours that the calendar shows: working hours, and others if there are entries. */
export function shownHours(items: readonly CalendarItem[]): [from: number, to: number] {
  const trainings = items.filter(({ isCourse }) => !isCourse);
  const hours = trainings.flatMap(hoursOf).flatMap(({ end, start }) => {
    const [from, to] = [start, end ?? start].map((time) => Number(time.slice(11, 13)));
    const isOneDay = !end || end.startsWith(start.slice(0, 10));
    return isOneDay ? [from ?? 0, (to ?? 0) + 1] : [0, 24];
  });
  return [Math.min(8, ...hours), Math.max(18, ...hours)];
}

/** The title of a day in the user's language, such as "Mon, 09 Mar 2026". */
export function dayTitle(day: string): string {
  const date = yearFirst(day);
  return date ? writtenDay(date) : day;
}
