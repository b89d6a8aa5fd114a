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
import { yearFirst } from '#protocol/dates';
import { numberOf } from '#protocol/number-of';

/** A session of a training, or a course, as calendar and list show it. */
export interface CalendarItem {
  readonly name: string;
  /** Time and place. */
  readonly about: string;
  /** Where the invitation or the course stands; managers see none of their own. */
  readonly status?: Status | undefined;
  readonly row: CalendarEventRow;
  readonly isCourse: boolean;
}

export interface DayGroup {
  /** "2026-03-09" */
  readonly day: string;
  readonly items: readonly CalendarItem[];
}

/** What has no day yet stands on none. */
export function itemsIn(rows: readonly CalendarEventRow[], role: TrainingRole): CalendarItem[] {
  return rows.filter(({ start }) => start).map((row) => itemOf(row, role));
}

function itemOf(row: CalendarEventRow, role: TrainingRole): CalendarItem {
  const isCourse = numberOf(row.CourseID) !== 0;
  const name = (isCourse ? row.CourseName : row.TrainingName) ?? row.title ?? '';
  const about = timeAndPlace(row.SessionTime, row.Venue);
  const { progress, text } = answerOf(row);
  const status =
    role === 'USER'
      ? { progress, text }
      : role === 'TRAINER'
        ? ownStatus(row.UserStatus)
        : undefined;
  return { name, about, row, isCourse, status: isCourse ? readStatus(row.CourseStatus) : status };
}

const trainingLists = {
  USER: 'UserTraining',
  MANAGER: 'ManagerTraining',
  TRAINER: 'TrainerTraining',
} as const;

/** A page of the list: trainings, then courses. */
export function itemsOf(reply: TrainingListViewReply, role: TrainingRole): CalendarItem[] {
  const trainings = reply[trainingLists[role]] ?? [];
  const courses = (role === 'USER' && reply.UserElearn) || [];
  return itemsIn([...trainings, ...courses], role);
}

/** The days in their order; what lies on one day keeps its own. */
export function groupDays(items: readonly CalendarItem[]): DayGroup[] {
  const days = Map.groupBy(items, ({ row }) => row.start.slice(0, 10));
  return [...days]
    .map(([day, items]) => ({ day, items }))
    .sort((one, other) => one.day.localeCompare(other.day));
}

/** Sessions may go on past midnight. */
export function isOnDay({ end, start }: TrainingEventRow, day: string): boolean {
  const isAfter = end !== undefined && end > `${day}T00:00:00`;
  return start.startsWith(day) || (start < day && isAfter);
}

/** What began earlier may still go on. */
export const isOver = (row: TrainingEventRow, today: string): boolean =>
  row.start.slice(0, 10) < today && !isOnDay(row, today);

/** The hours that days show: those of work, and any others at which something happens. */
export function shownHours(items: readonly CalendarItem[]): [from: number, to: number] {
  const hours = items.flatMap(({ isCourse, row: { end, start } }) => {
    if (isCourse) return [];
    const [from, to] = [start, end ?? start].map((time) => Number(time.slice(11, 13)));
    const isOneDay = !end || end.startsWith(start.slice(0, 10));
    return isOneDay ? [from ?? 0, (to ?? 0) + 1] : [0, 24];
  });
  return [Math.min(8, ...hours), Math.max(18, ...hours)];
}

/** "Mon, 09 Mar 2026" in the user's language. */
export function dayTitle(day: string): string {
  const date = yearFirst(day);
  return date ? writtenDay(date) : day;
}
