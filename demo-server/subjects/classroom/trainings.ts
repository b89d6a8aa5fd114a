/*
 * Gives learners their own training sessions as a list, as calendar days and as a workbook for one
 * year. ownSessions finds and sorts them, and the other functions filter and format its result. A
 * workbook takes three requests in order: one makes it and replies with its path, one fetches the
 * bytes by that path, and one deletes it. Between them the bytes wait in calendarsOf.
 */
import { perTenant } from '#demo-server/memory';
import { wrapPath } from '#demo-server/subjects/files/uploads';
import { workbook, workbookType } from '#demo-server/workbook';
import {
  batchesFor,
  type DemoBatch,
  type DemoSession,
  type Participant,
} from '#demo-server/subjects/classroom/batches';
import type { Call, Subject } from '#demo-server/world';
import { homeCalendar, widgetsModuleKeys } from '#protocol/home/paths';
import type { TrainingDay, TrainingRow } from '#protocol/home/home-boxes';

/** Calendars that wait for their download, by path. */
export const calendarsOf = perTenant(() => new Map<string, Uint8Array>());

/**
 * Keeps the learner's entry in the batch beside the session, so his statuses need no second
 * lookup.
 */
interface OwnSession {
  readonly batch: DemoBatch;
  readonly session: DemoSession;
  readonly part: Participant;
}

const two = (value: number) => String(value).padStart(2, '0');
/**
 * Months count from 0, hence the 1: 5 March 2024 gives '05/03/2024'.
 */
const dayFirst = (day: Date) =>
  `${two(day.getDate())}/${two(day.getMonth() + 1)}/${day.getFullYear()}`;

export function hoursOf({ end, start }: DemoSession): string {
  const clock = (time: Date) => `${two(time.getHours())}:${two(time.getMinutes())}`;
  return `${clock(start)} – ${clock(end)}`; // the same in every language
}

/** The learner's sessions, the earliest first. */
export function ownSessions(call: Call): readonly OwnSession[] {
  const id = call.account?.person.id ?? 0;
  return batchesFor(call, 'USER')
    .flatMap((batch) => {
      // Batches in which the learner has no entry add nothing; in the others each session gets the
      // same entry.
      const part = batch.participants.get(id);
      return part ? batch.sessions.map((session) => ({ batch, session, part })) : [];
    })
    .toSorted((one, other) => one.session.start.getTime() - other.session.start.getTime());
}

/** The learner's future sessions, at most as many as the request says; all for 0. */
export function upcoming(call: Call): TrainingRow[] {
  // Compares the end, so a session that is under way is still listed.
  const rows = ownSessions(call)
    .filter(({ session }) => session.end.getTime() > Date.now())
    .map(({ batch, part, session }) => ({
      BatchID: batch.id,
      TrainingName: batch.name,
      SessionDate: dayFirst(session.start),
      SessionTime: hoursOf(session),
      Venue: session.venue,
      ManagerStatus: part.manager,
      UserStatus: part.user,
      UserType: 'User',
    }));
  // A missing count becomes 0 and then the full length. As the rows are sorted, a count of 3 gives
  // the next three.
  return rows.slice(0, Number(call.query.get('count')) || rows.length);
}

/** The days with trainings. Requests have the month first, the reply has the day first. */
function days(call: Call): TrainingDay[] {
  // A missing or unreadable date becomes NaN, with which each comparison below fails, so the reply
  // is empty.
  const [from = 0, to = 0] = ['FromDate', 'ToDate'].map((name) =>
    new Date(call.query.get(name) ?? '').getTime(),
  );
  // Sessions are compared by the midnight that starts their day, so one at 14:00 on the last day
  // still counts. The inner Date is a copy, as setHours would otherwise alter the session itself.
  // Two sessions on a day give two entries.
  return ownSessions(call)
    .map(({ batch, part, session }) => ({
      day: new Date(new Date(session.start).setHours(0, 0, 0, 0)),
      training: { TrainingName: batch.name, TrainingStatus: part.user.toUpperCase() },
    }))
    .filter(({ day }) => day.getTime() >= from && day.getTime() <= to)
    .map(({ day, training }) => ({ DateOfTraining: dayFirst(day), Training: [training] }));
}

/** Makes a workbook of a year's trainings, which is removed after its download. */
function makeFile(call: Call): string {
  const { query, tenant } = call;
  const year = Number(query.get('Year'));
  const rows = ownSessions(call).filter(({ session }) => session.start.getFullYear() === year);
  // An empty path means that there is nothing to download, and no workbook is stored.
  if (!rows.length) return '';
  // The random name keeps calendars of different requests apart in the tenant's map.
  const path = `/Calendars/${crypto.randomUUID()}.xlsx`;
  const table = rows.map(({ batch, session }) => [
    dayFirst(session.start),
    batch.name,
    hoursOf(session),
    session.venue,
  ]);
  calendarsOf(tenant).set(
    path,
    workbook(String(year), [['Day', 'Training', 'Time', 'Venue'], ...table]),
  );
  return path;
}

export const trainings: Subject = {
  users: {
    [`GET ${widgetsModuleKeys.trainingList}`]: upcoming,
    [`GET ${homeCalendar.gettrainingCalender}`]: days,
    // The sessions are sorted and a set keeps its order, so the years ascend.
    [`GET ${homeCalendar.trainingYears}`]: (call) => [
      ...new Set(ownSessions(call).map(({ session }) => session.start.getFullYear())),
    ],
    [`GET ${homeCalendar.downloadCalendar}`]: (call) => {
      // The reply is host and path without a scheme, or '' if the year has no sessions.
      const path = makeFile(call);
      return path && new URL(call.origin).host + path;
    },
    [`GET ${widgetsModuleKeys.trainingCalender}`]: (call) => wrapPath(call.tenant, makeFile(call)),
    // The request names the file without its folder, which the keys of the map include. A second
    // delete finds nothing and replies 'NOTFOUND'.
    [`POST ${homeCalendar.downloadCalendar}`]: ({ query, tenant }) =>
      calendarsOf(tenant).delete(`/Calendars/${query.get('FileName') ?? ''}`)
        ? 'SUCCESS'
        : 'NOTFOUND',
  },
  beside: {
    'GET /Calendars/': ({ url, tenant }) => {
      const bytes = calendarsOf(tenant).get(url.pathname);
      return bytes && { type: workbookType, bytes };
    },
  },
};
