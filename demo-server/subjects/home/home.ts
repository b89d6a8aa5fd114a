/*
 * Works out the boxes of the home page from the records of other subjects, at each request and
 * without storing anything. The course, assessment and path widgets start from the caller's own
 * rows, filter or reorder them, and cut them to the requested count last, so that the cut can't
 * drop a row that belongs at the top. Performance counts the same kinds of records by status, for
 * one person or a team. Ranks and achievements are built separately, from points and badges.
 */
import { attemptAt } from '#demo-server/subjects/courses/courses';
import type { DemoCourse } from '#demo-server/subjects/courses/demo-courses';
import { hasCourse, publishedFor } from '#demo-server/subjects/courses/published';
import { pathRows } from '#demo-server/subjects/learning-paths/learning-paths';
import { recentAssessments } from '#demo-server/subjects/assessments/assessments';
import { ownSessions } from '#demo-server/subjects/classroom/trainings';
import { earnedBadges } from '#demo-server/subjects/community/badge-awards';
import { rankedMaster } from '#demo-server/subjects/community/ranks';
import {
  asCaller,
  assessmentRecords,
  courseRecords,
  type LearnerRecord,
  teamOf,
} from '#demo-server/subjects/reports/learner-records';
import { pointsOf, sumOf } from '#demo-server/subjects/reports/points';
import { type AssignedKind, assignmentsOf } from '#demo-server/subjects/assignment/assignments';
import type { Account, Call, Subject } from '#demo-server/world';
import { RankersModuleKeys } from '#protocol/community/paths';
import {
  assessWidgets,
  courseWidgets,
  getTopRanks,
  learningpathWidgets,
  recentPathLists,
  widgetsModuleKeys,
} from '#protocol/home/paths';
import type {
  AchievementRow,
  ChartEntry,
  PerformanceReply,
  RankRow,
  RecentAssessmentRow,
  RecentCourseRow,
  RecentPathRow,
} from '#protocol/home/home-boxes';
import { dayText, readableDay } from '#protocol/dates';
import type { LearningPathListRow } from '#protocol/learning-paths/paths';

/** Whether the caller is the new employee, who has nothing yet. */
const isNew = ({ account }: Call) => account?.person.UserCode === 'lower';

/** The first rows: `Count` of them, which some pages write in small letters. */
function first<Row>({ query }: Call, rows: readonly Row[], more = 0): readonly Row[] {
  // With neither spelling in the query, `Number(null)` gives 0, so no rows come back beyond those
  // that `more` adds.
  const count = Number(query.get('Count') ?? query.get('count'));
  return rows.slice(0, count + more);
}

/** Puts newly assigned rows first. The others keep their order. */
function latestFirst<Row>(
  { account, tenant }: Call,
  kind: AssignedKind,
  rows: readonly Row[],
  idOf: (row: Row) => number | string,
): readonly Row[] {
  // The position in this array serves as the sort key, and a row that isn't in it gets -1. Sorting
  // from high to low turns places -1, 0 and 3 into 3, 0 and -1. All unassigned rows tie at -1, and
  // because `toSorted` is stable they stay as they were. The key must be built from user code,
  // kind and id exactly as the assignments write it, or nothing matches.
  const given = [...assignmentsOf(tenant)];
  const place = (row: Row) => given.indexOf(`${account?.person.UserCode} ${kind} ${idOf(row)}`);
  return rows.toSorted((one, other) => place(other) - place(one));
}

/**
 * The status comes from the caller's attempt at the course; without an attempt the row says 'Not
 * Started'.
 */
function courseRow(call: Call, course: DemoCourse): RecentCourseRow {
  return {
    CourseID: course.id,
    TopicID: course.topicId,
    CourseName: course.name,
    CourseType: course.type,
    CourseStatus: {
      Completed: 'Completed',
      'In Progress': 'In Progress',
      NotStarted: 'Not Started',
    }[attemptAt(call, course.id)?.status ?? 'NotStarted'],
    ThumbImage: course.thumbImage,
    ExpiryDate: course.CourseExpiredOn ?? '',
  };
}

/**
 * The base for all three course widgets. A course counts only if it has a start date and
 * `hasCourse` confirms it for this user; without an account, or for the new employee, the list is
 * empty.
 */
function ownCourses(call: Call): readonly DemoCourse[] {
  const { account, tenant } = call;
  if (!account || isNew(call)) return [];
  return publishedFor(tenant, account.person.UserCode).courses.filter(
    (course) => course.courseStartDate && hasCourse(tenant, account.person.UserCode, course),
  );
}

function recentCourses(call: Call, courses: readonly DemoCourse[]): unknown {
  const rows = first(
    call,
    courses.map((course) => courseRow(call, course)),
  );
  // The mere presence of `CoursesType` decides the shape of the reply, whatever its value: the
  // rows are then wrapped in an object inside an array of one.
  return call.query.has('CoursesType') ? [{ RecentAssigned: rows }] : rows;
}

function ownAssessments(call: Call): readonly RecentAssessmentRow[] {
  return isNew(call) ? [] : recentAssessments(call);
}

/**
 * A path also counts as done below 100 percent if it has an `EquivalentStatus`.
 */
const isPathDone = ({ EquivalentStatus, percentage }: LearningPathListRow) =>
  Number(percentage) === 100 || Boolean(EquivalentStatus);

/**
 * Gives either the expiring paths or all of the caller's paths with new assignments on top,
 * depending on the list that the query names. The name is compared without regard to case.
 */
function recentPaths(call: Call): readonly RecentPathRow[] {
  const list = call.query.get('ListType') ?? call.query.get('Type');
  const isExpiring = list?.toUpperCase() === recentPathLists.expiring.toUpperCase();
  const own = isNew(call) ? [] : pathRows(call);
  // Dates are compared as text here, which works only while `dayText` and `ExpiryDate` both put
  // the year first. A path without a date counts as '' and one from 1900 sorts before today, so
  // neither shows up as expiring.
  const today = dayText(new Date());
  const paths = isExpiring
    ? own.filter((path) => (path.ExpiryDate ?? '') >= today && !isPathDone(path))
    : latestFirst(call, 'LearningPathIDs', own, ({ REF_LP_ID }) => REF_LP_ID);
  return paths.map((path): RecentPathRow => {
    // A date in 1900 stands for no expiry, so the row gets an empty date instead.
    const isEndless = path.ExpiryDate?.startsWith('1900');
    return {
      LearningPathID: path.REF_LP_ID,
      LearningPathName: path.LearningPath_Name,
      LearningPathType: path.LearningPathType,
      LearningPathStatus: isPathDone(path)
        ? 'Completed'
        : Number(path.percentage) > 0
          ? 'In Progress'
          : 'Not Started',
      ExpiryDate: isEndless ? '' : readableDay(path.ExpiryDate, 0),
    };
  });
}

/** The caller's results, or those of his team. */
function performance(call: Call): PerformanceReply | string {
  const { account, tenant } = call;
  const isTeam = call.query.get('ReportType') === 'TEAM';
  // Only a manager gets team figures. This check also ensures that there is an account when
  // `teamOf` is called below.
  if (isTeam && !account?.person.isManager) return '';
  // Each team member is turned into a call of his own, so the functions that read one caller's
  // records serve for a team as well.
  const people = isTeam ? teamOf(tenant, account).map((one) => asCaller(call, one)) : [call];
  const calls = people.filter((one) => !isNew(one));
  const entries = (values: Record<string, number>): ChartEntry[] =>
    Object.entries(values).map(([name, value]) => ({ name, value }));
  const learned = calls.flatMap(courseRecords);
  const asked = calls.flatMap(assessmentRecords);
  const count = (all: readonly LearnerRecord[], wanted: string) =>
    all.filter(({ status }) => status === wanted).length;
  const sessions = calls.flatMap(ownSessions);
  // Counts the sessions whose recorded attendance is one of the words. A session without a record
  // yields '' and is in neither attendance figure. 'No Response' below is read from `part.user`
  // instead, so the three training figures needn't add up to the number of sessions.
  const came = (...words: readonly string[]) =>
    sessions.filter(({ part, session }) =>
      words.includes(part.attendance.get(session.timingID) ?? ''),
    ).length;
  return {
    Elearn: entries({
      Completed: count(learned, 'Completed'),
      'In Progress': count(learned, 'In Progress'),
      'Not Started': count(learned, 'Not Started'),
    }),
    Assess: entries({
      Pass: count(asked, 'Passed'),
      Fail: count(asked, 'Failed'),
      'Not Attempted': count(asked, 'Not Attempted'),
    }),
    Training: entries({
      Attended: came('Present', 'EquivalentAttended'),
      'Not Attended': came('Absent'),
      'No Response': sessions.filter(({ part }) => part.user === 'NoResponse').length,
    }),
  };
}

/**
 * The people in the caller's ranking: everybody, or those with his value in the ranked user master.
 * If the request names a master, everybody with a value there. A new employee sees nobody.
 */
function ranks(call: Call, byDepartment: boolean): RankRow[] {
  if (isNew(call)) return [];
  const { account, tenant, query } = call;
  const master = query.get('MasterName') ?? rankedMaster(tenant);
  const isOwnGroup = byDepartment && !query.has('MasterName') && account;
  // Undefined means no filter, which differs from an empty string: a caller without a value in the
  // master is ranked among the others without one. That's why the filter tests for `undefined` and
  // not for a falsy group.
  const group = isOwnGroup ? masterValueOf(account.person, master) : undefined;
  const rows = [...pointsOf(tenant)]
    .filter(([{ person }]) => group === undefined || masterValueOf(person, master) === group)
    .map(([{ person }, earned]) => ({
      Id: person.id,
      full_name: person.full_name,
      Total_Point: sumOf(earned),
      ...(byDepartment && { Master_Name: masterValueOf(person, master) }),
    }))
    .toSorted((one, other) => other.Total_Point - one.Total_Point);
  // Ranks are numbered after sorting, so equal totals still get different numbers: 50, 50 and 40
  // points become ranks 1, 2 and 3. Without a `Count` the list stops at ten.
  return rows
    .slice(0, Number(query.get('Count') ?? 10))
    .map((row, i) => ({ ...row, RankNo: i + 1 }));
}

/**
 * Gives '' if the person has no row for that master.
 */
function masterValueOf({ UserMasters }: Account['person'], master: string): string {
  const row = UserMasters.find(({ UserMaster_Name }) => UserMaster_Name === master);
  return row?.UserMasterData_Name ?? '';
}

/**
 * Each of the three fields holds a list as JSON text, not as an array. A caller with no
 * achievements gets an empty string there rather than '[]'.
 */
function achievements(call: Call): unknown {
  const badges = call.account ? earnedBadges(call.tenant, call.account) : [];
  const own = [
    ...(call.account?.isNewcomer ? [] : [['Radio alphabet', 'Assessment', '28/05/2026'] as const]),
    ...badges.map(({ AchievedOn = '', BadgeName }) => [BadgeName, 'Badge', AchievedOn] as const),
  ];
  const list = (...rows: (readonly [string, string, string])[]): string =>
    JSON.stringify(
      rows.map(([Name, Module, AchievedOn]): AchievementRow => ({ Name, Module, AchievedOn })),
    );
  return [
    {
      UserAchievement: own.length ? list(...own) : '',
      TeamAchievement: list(['Quay team: all loads secured', 'Badge', '11/06/2026']),
      OrganisationAchievement: list(['A year without accidents', 'Badge', '01/01/2026']),
    },
  ];
}

export const homeBoxes: Subject = {
  courseWindows: { [`GET ${getTopRanks.getOverAllRanks}`]: (call) => ranks(call, false) },
  users: {
    [`GET ${courseWidgets.assigned}`]: (call) =>
      recentCourses(
        call,
        latestFirst(call, 'CourseIDs', ownCourses(call), ({ id }) => id),
      ),
    // Any attempt makes a course accessed, whatever its status.
    [`GET ${courseWidgets.accessed}`]: (call) =>
      recentCourses(
        call,
        ownCourses(call).filter((course) => attemptAt(call, course.id)),
      ),
    // Keeps courses that have an expiry date, haven't expired and aren't completed. One that was
    // never attempted stays in, since its missing status isn't 'Completed'.
    [`GET ${courseWidgets.upcomingExpiry}`]: (call) =>
      recentCourses(
        call,
        ownCourses(call).filter(
          ({ CourseExpiredOn, id, IsCourseExpired }) =>
            CourseExpiredOn &&
            IsCourseExpired === 'No' &&
            attemptAt(call, id)?.status !== 'Completed',
        ),
      ),
    [`GET ${assessWidgets.assigned}`]: (call) =>
      first(
        call,
        latestFirst(call, 'AssessmentIDs', ownAssessments(call), (one) => one.AssessmentID),
      ),
    [`GET ${assessWidgets.accessed}`]: (call) =>
      first(
        call,
        ownAssessments(call).filter((one) => one.AssessmentStatus !== 'Not Attempted'),
      ),
    [`GET ${assessWidgets.upcomingExpiry}`]: (call) =>
      first(
        call,
        ownAssessments(call).filter(
          ({ AssessmentStatus, ExpiryDate }) => ExpiryDate && AssessmentStatus !== 'Passed',
        ),
      ),
    // Sends one row more than was asked for: with a `Count` of 5, up to six paths.
    [`GET ${learningpathWidgets.accessedLP}`]: (call) => first(call, recentPaths(call), 1),
    [`GET ${widgetsModuleKeys.reportPerformance}`]: performance,
    [`GET ${RankersModuleKeys.GetMasterRankers}`]: (call) => ranks(call, true),
    'GET v1/leaderboard/Achievement': achievements,
  },
};
