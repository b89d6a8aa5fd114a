/*
 * Reports how far the caller's team has come with courses and assessments, as totals, as tables of
 * single records, and as a drill-down by region and city. The totals and tables share one
 * pipeline, which takes the team, narrows it by user masters, collects each member's records and
 * filters those by item and date. The drill-down takes its choices from the request's body instead
 * and applies no dates. Records are collected by posing as each member in turn, so the record
 * functions need no notion of a team.
 */
import { isoDay } from '#demo-server/subjects/reports/course-records';
import {
  asCaller,
  assessmentRecords,
  courseRecords,
  formerCourse,
  isDone,
  type LearnerRecord,
  teamOf,
} from '#demo-server/subjects/reports/learner-records';
import { reportedCoursesOf } from '#demo-server/subjects/reports/filter-lists';
import { mastersOf } from '#demo-server/subjects/users/masters';
import { publishedAssessments } from '#demo-server/subjects/assessments/published';
import type { Account, Call, Subject } from '#demo-server/world';
import type { DrillDownReply, DrillDownRequest } from '#protocol/reports/drill-down';
import { reportTeamPerformance } from '#protocol/reports/paths';

/**
 * Keeps a record together with its owner, whom the groups and table columns need later.
 */
interface Found {
  readonly account: Account;
  readonly record: LearnerRecord;
}

/** The user masters by which the report divides a team, the largest units first. */
const levels = ['Region', 'City'];

/**
 * Drops empty, zero and non-numeric parts but leaves the rest as text: "12,,0,x" gives ["12"].
 * Null gives an empty list.
 */
const idsIn = (text: string | null) => (text ?? '').split(',').filter((id) => Number(id));

/**
 * The user must have every id, so a region and a city together narrow the team. An empty list lets
 * everybody pass.
 */
function isBelow({ person }: Account, ids: readonly string[]): boolean {
  const own = new Set(person.UserMasters.map((one) => String(one.Ref_UserMasterData_ID)));
  return ids.every((id) => own.has(id));
}

/** A day as a number that can be compared. "4/3/2024" and "04/03/2024" are the same. */
function dayNumber(text: string): number {
  // The year weighs most, then the month: "4/3/2024" becomes 20240304. An empty text becomes 0,
  // which callers read as no date.
  const [day = 0, month = 0, year = 0] = text.split('/').map(Number);
  return (year * 100 + month) * 100 + day;
}

/** The records of the caller's team that pass the filters. */
function found(call: Call, recordsOf: (call: Call) => LearnerRecord[]): Found[] {
  const { query, tenant } = call;
  // The names of the date parameters are matched in any case, unlike those of the other
  // parameters.
  const [from, to] = ['fromdate', 'todate'].map((wanted) =>
    dayNumber([...query].find(([name]) => name.toLowerCase() === wanted)?.[1] ?? ''),
  );
  // A missing id gives 0 here, and the filter below then keeps every item.
  const item = Number(query.get('Ref_CourseId') ?? query.get('Ref_AssessmentId'));
  return teamOf(tenant, call.account)
    .filter((account) => isBelow(account, idsIn(query.get('MasterDataIDs'))))
    .flatMap((account) => recordsOf(asCaller(call, account)).map((record) => ({ account, record })))
    .filter(({ record }) => !item || record.id === item)
    .filter(({ record: { accessed } }) => {
      // Dates count only when both ends are given; a single one is ignored. Both end days are
      // included.
      if (!from || !to) return true;
      return dayNumber(accessed) >= from && dayNumber(accessed) <= to;
    });
}

/** All numbers on a team in one list. Flags say what each row is about. */
function organisation(call: Call, letter: 'A' | 'C'): unknown[] {
  const all = found(call, letter === 'C' ? courseRecords : assessmentRecords);
  const people = Map.groupBy(all, ({ account }) => account);
  // One finished record is enough for a person to count as finished, even if others are still
  // open.
  const finished = [...people.values()].filter((own) => own.some(({ record }) => isDone(record)));
  const name = letter === 'C' ? 'CourseName' : 'AssessmentName';
  // One row per item comes first, then one with the totals of people, then one per level. For
  // courses their flags are C1, C2 and C3. The first kind counts records, the second distinct
  // people.
  return [
    ...[...Map.groupBy(all, ({ record }) => record.name)].map(([item, own]) => ({
      TableFlag: `${letter}1`,
      [name]: item,
      AssignedUsers: own.length,
      CompletedUsers: own.filter(({ record }) => isDone(record)).length,
    })),
    {
      TableFlag: `${letter}2`,
      NoofAssignedUsers: people.size,
      NoofcompletedUsers: finished.length,
    },
    ...levels.map((MasterName) => ({ TableFlag: `${letter}3`, MasterName })),
  ];
}

/**
 * A user without a value for a level gets an empty text, so every row has the same columns.
 */
const mastersFor = ({ person }: Account) =>
  Object.fromEntries(
    levels.map((level) => [
      level,
      person.UserMasters.find((one) => one.UserMaster_Name === level)?.UserMasterData_Name ?? '',
    ]),
  );

const courseTable = (call: Call) => ({
  Table: found(call, courseRecords).map(({ account, record }) => ({
    RefCourseId: record.id,
    UserName: account.person.full_name,
    CourseName: record.name,
    CourseStatus: record.status,
    Score: record.score,
    LastAccessedDate: isoDay(record.accessed),
    ...mastersFor(account),
  })),
});

const assessmentTable = (call: Call) => ({
  Table: found(call, assessmentRecords).map(({ account, record }) => ({
    Ref_assestment_id: record.id,
    UserName: account.person.full_name,
    AssessmentName: record.name,
    AssessmentStatus: record.status,
    Score: record.score,
    ...mastersFor(account),
  })),
});

/**
 * Flag 1 marks courses and flag 2 assessments. Callers who aren't managers get an empty list.
 */
const items = ({ account, tenant }: Call) =>
  account?.person.isManager
    ? [
        ...[formerCourse, ...reportedCoursesOf(tenant)].map(({ id, name }) => ({
          TableFlag: 1,
          ID: id,
          Name: name,
        })),
        ...publishedAssessments(tenant).all.map(({ id, name }) => ({
          TableFlag: 2,
          ID: id,
          Name: name,
        })),
      ]
    : [];

/**
 * The next level of the team: the values of the first master that the path doesn't name, and
 * finally people.
 */
function drillDown(call: Call): DrillDownReply {
  const { CourseID, SelectedMasterDataIDs } = call.body as DrillDownRequest;
  const path = idsIn(SelectedMasterDataIDs);
  const team = teamOf(call.tenant, call.account).filter((account) => isBelow(account, path));
  // Counts records, not people: one person with three courses adds 3 to Assigned. A CourseID that
  // is empty or 0 counts all courses.
  const counts = (people: readonly Account[]) => {
    const records = people
      .flatMap((account) => courseRecords(asCaller(call, account)))
      .filter(({ id }) => !Number(CourseID) || id === Number(CourseID));
    return { Assigned: records.length, Completed: records.filter(isDone).length };
  };
  // Keeps the order of the levels, with undefined for one that the tenant lacks.
  const masters = levels.map((level) =>
    mastersOf(call.tenant).find(({ KeyName }) => KeyName === level),
  );
  // Picks the first level with no value in the path. A missing level matches too, and as it is
  // undefined, the reply then lists people.
  const master = masters.find(
    (one) => !one?.FilterCol.some(({ MasterDataID }) => path.includes(String(MasterDataID))),
  );
  if (!master) {
    // The id member carries the person's id here, not that of a master value.
    const ReportData = team.map((account) => ({
      Ref_UserMasterData_ID: account.person.id,
      UserName: account.person.full_name,
      ...counts([account]),
    }));
    return { MasterName: 'Users', ReportData };
  }
  // With an empty path every value is offered. After that, one of its parents must be in the path:
  // a city with the parents "5,8" shows below region 5.
  const offered = master.FilterCol.filter(({ ParentID }) => {
    const parents = idsIn(String(ParentID ?? ''));
    return !path.length || parents.some((id) => path.includes(id));
  });
  // Values that nobody in the team has stay in the list, with counts of 0.
  return {
    MasterName: master.KeyName,
    ReportData: offered.map(({ MasterDataID, MasterDataName }) => ({
      Ref_UserMasterData_ID: MasterDataID,
      MasterDataName,
      ...counts(team.filter((account) => isBelow(account, [String(MasterDataID)]))),
    })),
  };
}

export const teamReports: Subject = {
  users: {
    [`GET ${reportTeamPerformance.getCourseOrgReport}`]: (call) => organisation(call, 'C'),
    [`GET ${reportTeamPerformance.getAssessmentOrgReport}`]: (call) => organisation(call, 'A'),
    [`GET ${reportTeamPerformance.getCourse}`]: courseTable,
    [`GET ${reportTeamPerformance.getAssessment}`]: assessmentTable,
    [`GET ${reportTeamPerformance.getDropdown}`]: items,
    [`POST ${reportTeamPerformance.getDrilDownReportData}`]: drillDown,
  },
};
