import { perTenant } from '#demo-server/memory';
import { wrapPath } from '#demo-server/subjects/files/uploads';
import { workbook, workbookType } from '#demo-server/workbook';
import type { Account, Call, Subject } from '#demo-server/world';
import { homeCalendar, widgetsModuleKeys } from '#protocol/home/paths';
import type { TrainingDay, TrainingRow } from '#protocol/home/home-boxes';

/** Calendars made for download, by path. */
export const calendarsOf = perTenant(() => new Map<string, Uint8Array>());

/** Days from today, with what the learner and his manager have answered. */
const plan = [
  [2, 7, 'First aid refresher', '09:00 to 16:00', 'Gatehouse, room 2', 'Accepted', 'Accepted'],
  [3, 7, 'First aid refresher', '09:00 to 12:00', 'Gatehouse, room 2', 'Accepted', 'Accepted'],
  [5, 8, 'Radio discipline', '16:30 to 17:15', 'Online', 'Accepted', 'NoResponse'],
  [12, 12, 'Lashing loads', '08:00 to 12:00', 'Quay 4', 'Rejected', 'Accepted'],
  [19, 13, 'Ice on the quay', '13:00 to 14:30', 'Online', 'NoResponse', 'Accepted'],
  [34, 9, 'Crane signals', '08:00 to 15:00', 'Quay 2', '', 'NoResponse'],
  [-6, 10, 'Fire drill', '10:00 to 11:00', 'Yard', 'Accepted', 'Rejected'],
  [-30, 11, 'Winter service', '13:00 to 15:00', 'Yard', 'Cancelled', 'Cancelled'],
] as const;

function dayFromToday(days: number): Date {
  const day = new Date();
  day.setDate(day.getDate() + days);
  return day;
}

const two = (value: number) => String(value).padStart(2, '0');
const dayFirst = (day: Date) =>
  `${two(day.getDate())}/${two(day.getMonth() + 1)}/${day.getFullYear()}`;

/** Some have no classroom trainings at all. */
export function plansOf(account: Account | undefined): typeof plan | readonly [] {
  const hasModule = account?.modules?.includes('classroomtraining') ?? true;
  return hasModule && account?.person.UserCode !== 'lower' ? plan : [];
}

/** Sessions still to come; a count of 0 means all. */
export function upcoming({ account, query }: Call): TrainingRow[] {
  const rows = plansOf(account)
    .filter(([days]) => days >= 0)
    .map(([days, BatchID, TrainingName, SessionTime, Venue, ManagerStatus, UserStatus]) => ({
      BatchID,
      TrainingName,
      SessionDate: dayFirst(dayFromToday(days)),
      SessionTime,
      Venue,
      ManagerStatus,
      UserStatus,
      UserType: 'User',
    }));
  return rows.slice(0, Number(query.get('count')) || rows.length);
}

/** Dates are asked for month first, and told day first. */
function days({ account, query }: Call): TrainingDay[] {
  const [from = 0, to = 0] = ['FromDate', 'ToDate'].map((name) =>
    new Date(query.get(name) ?? '').getTime(),
  );
  return plansOf(account)
    .map(([inDays, , TrainingName, , , , status]) => ({
      day: new Date(dayFromToday(inDays).setHours(0, 0, 0, 0)),
      training: { TrainingName, TrainingStatus: status.toUpperCase() },
    }))
    .filter(({ day }) => day.getTime() >= from && day.getTime() <= to)
    .map(({ day, training }) => ({ DateOfTraining: dayFirst(day), Training: [training] }));
}

/** A year's trainings as a workbook that waits until the client has taken it. */
function makeFile({ account, query, tenant }: Call): string {
  const year = Number(query.get('Year'));
  const rows = plansOf(account).filter(([inDays]) => dayFromToday(inDays).getFullYear() === year);
  if (!rows.length) return '';
  const path = `/Calendars/${crypto.randomUUID()}.xlsx`;
  const table = rows.map(([inDays, , name, hours, venue]) => [
    dayFirst(dayFromToday(inDays)),
    name,
    hours,
    venue,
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
    [`GET ${homeCalendar.trainingYears}`]: ({ account }) => [
      ...new Set(plansOf(account).map(([inDays]) => dayFromToday(inDays).getFullYear())),
    ],
    [`GET ${homeCalendar.downloadCalendar}`]: (call) => {
      const path = makeFile(call);
      return path && new URL(call.origin).host + path;
    },
    [`GET ${widgetsModuleKeys.trainingCalender}`]: (call) => wrapPath(call.tenant, makeFile(call)),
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
