/*
 * Answers the reports on points: a list of learners with their sums, and the company's points by
 * activity. Both find people with `findUsers` and take their records from `points`, where somebody
 * without points has no entry. The second report also narrows single records and can split its
 * reply by validity.
 */
import {
  activities,
  type Earned,
  earnedByAll,
  pointsOf,
  sumOf,
} from '#demo-server/subjects/reports/points';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { findUsers, isWithin } from '#demo-server/subjects/users/find-users';
import type { Call, Subject } from '#demo-server/world';
import { PointOrganisationReport, pointIndividualReport } from '#protocol/reports/paths';
import type {
  PointIndividualReportRequest,
  PointOrganisationPart,
  PointOrganisationReportRequest,
  PointUser,
} from '#protocol/reports/points';

/** The users whom the report finds, also without points. Sums are texts. */
function learners({ body, tenant }: Call): PointUser[] {
  const request = body as PointIndividualReportRequest;
  // An empty start counts as 0. An empty or zero end means no limit, so two empty fields keep
  // everybody, also those with a sum of 0.
  const [least, most] = [Number(request.Start_Rage), Number(request.End_Range) || Infinity];
  // The numbering comes after the filter, so `SrNo` runs from 1 without gaps.
  return findUsers(tenant, request)
    .map((account) => ({ account, sum: sumOf(pointsOf(tenant).get(account) ?? []) }))
    .filter(({ sum }) => sum >= least && sum <= most)
    .map(({ account: { person }, sum }, i) => ({
      IndivisualPointReport: [
        {
          SrNo: i + 1,
          Total_Point: String(sum),
          User_code: person.UserCode,
          User_name: person.full_name,
        },
      ],
      userMasters: [
        { MasterName: 'Country', UserMaster: person.CountryName },
        { MasterName: 'State', UserMaster: person.StateName },
        ...person.UserMasters.map(({ UserMaster_Name, UserMasterData_Name }) => ({
          MasterName: UserMaster_Name,
          UserMaster: UserMasterData_Name,
        })),
      ],
    }));
}

/** Whether a record passes the request's only filter that isn't for users. */
function isWanted({ filedName, filedValue }: PointOrganisationReportRequest) {
  const value = String(filedValue);
  return ({ activity, on }: Earned): boolean => {
    // Whole entries are compared: "1,3" lets the activities 1 and 3 pass.
    if (filedName === 'PointActivity') return value.split(',').includes(String(activity));
    // Any other filter lets all records pass here. Only the " - " with its spaces is replaced, so
    // the hyphens within the dates stay: "2026-03-01 - 2026-03-31" becomes
    // "2026-03-01#2026-03-31".
    return filedName !== 'datepicker-#EarnedOn' || isWithin(on, value.replace(' - ', '#'));
  };
}

/** The points of the company by activity, and a second list of those that have lapsed. */
function organisation({ body, tenant }: Call): PointOrganisationPart[] {
  const request = body as PointOrganisationReportRequest;
  const earned = earnedByAll(tenant, findUsers(tenant, request)).filter(isWanted(request));
  // The rows keep the order of `activities`, and those without records are left out. The number of
  // records can serve as `PEOPLE` because a person has at most one for each activity.
  const rows = activities.flatMap(({ Point_Title, Point_UserMasterID }) => {
    const own = earned.filter(({ activity }) => activity === Point_UserMasterID);
    return own.length
      ? [{ ACTIVITYNAME: Point_Title, PEOPLE: own.length, POINTS: sumOf(own) }]
      : [];
  });
  // Without any row the second list is not sent either, even if the request asks for lapsed
  // points.
  if (!rows.length) return [];
  // Fixed figures, which neither the users nor the filters of the request change.
  const lapsed = { ACTIVITYNAME: 'Lapsed after a year', PEOPLE: 3, POINTS: 120 };
  const lists = [{ pointorganisationreport: rows }, { pointorganisationreport: [lapsed] }];
  if (request.filedName !== 'Validity') return lists;
  // The order of the two lists matters: "Lapsed" keeps the second, any other validity the first.
  // Requests without this filter get both.
  return request.filedValue === 'Lapsed' ? lists.slice(1) : lists.slice(0, 1);
}

export const pointReports: Subject = {
  pages: [
    page('reports/points/individual', 'Reports', 'Points of learners'),
    page('reports/points/organisation', 'Reports', 'Points of the organisation'),
  ],
  administrators: {
    [`POST ${pointIndividualReport.userReport}`]: learners,
    [`POST ${PointOrganisationReport.pointReport}`]: organisation,
    // Gives the whole list whatever the request says, including the activity with an empty title.
    [`POST ${PointOrganisationReport.pointMaster}`]: () => activities,
  },
};
