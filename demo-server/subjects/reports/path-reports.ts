/*
 * Answers three reports on learning paths for administrators: counts by path, a row for each
 * person on a path, and a table of paths against user types. Each first narrows people and paths,
 * then asks for each pair whether the path is the person's. The first two read their criteria from
 * the body, the third from the query. Shares and statuses are worked out anew for each request.
 */
import { isOwn } from '#demo-server/subjects/learning-paths/launched-paths';
import { pathsOf, type StoredPath } from '#demo-server/subjects/learning-paths/path-store';
import { shareOf } from '#demo-server/subjects/learning-paths/shares';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { findUsers, isLike } from '#demo-server/subjects/users/find-users';
import { mastersOf } from '#demo-server/subjects/users/masters';
import type { Account, Call, Subject } from '#demo-server/world';
import { AdminLearningPath } from '#protocol/learning-path-admin/paths';
import type { LPReportCriteria } from '#protocol/reports/path-reports';

const { report } = AdminLearningPath;
const folder = 'Learning path reports';

/** The value of a filter; "" if the page has none, for which it sends "NA". */
const given = (text: string) => (text === 'NA' ? '' : text);

function peopleFor({ tenant }: Call, criteria: LPReportCriteria): Account[] {
  // An empty word stays in use below, since every text includes "", and so it lets everybody pass.
  const [word, flag] = [given(criteria.SearchParam).toLowerCase(), given(criteria.Flag)];
  // "Active" asks for users whose value is "Yes", and any other flag for "No". An empty flag
  // leaves both fields empty. The word is then looked for in the code only if `SearchBy` is
  // "UserCode", otherwise in the full name.
  return findUsers(tenant, {
    MasterDataIDs: given(criteria.MasterData),
    SearchBy: flag && 'Active',
    SearchValue: flag && (flag === 'Active' ? 'Yes' : 'No'),
  }).filter(({ person }) =>
    (criteria.SearchBy === 'UserCode' ? person.UserCode : person.full_name)
      .toLowerCase()
      .includes(word),
  );
}

function pathsFor({ tenant }: Call, ids: string): StoredPath[] {
  // Splitting "" gives one empty entry, which must go: otherwise the set would not be empty and no
  // path would match. An empty set stands for all paths. The ids are compared as text.
  const wanted = new Set(ids.split(',').filter(Boolean));
  return [...pathsOf(tenant).values()].filter(({ id }) => !wanted.size || wanted.has(String(id)));
}

/** Whether a user has a path: from the start, by joining, or by an assignment. */
const hasPath = (call: Call, account: Account, path: StoredPath) =>
  isOwn({ ...call, account }, path);

/**
 * Any share other than 0 and 100 counts as "In Progress", so each person has exactly one of three
 * statuses.
 */
function statusOf(call: Call, account: Account, path: StoredPath): string {
  const share = shareOf({ ...call, account }, path.id);
  return share === 100 ? 'Completed' : share ? 'In Progress' : 'Not Started';
}

function organisationRows(call: Call) {
  const criteria = call.body as LPReportCriteria;
  const people = peopleFor(call, criteria);
  return pathsFor(call, criteria.Ref_LP_ID).map((path) => {
    // Only people who have the path are counted, so the three counts add up to `AssignedUsers`. A
    // path that nobody has still gets a row, with zeros.
    const statuses = people
      .filter((account) => hasPath(call, account, path))
      .map((account) => statusOf(call, account, path));
    const count = (status: string) => statuses.filter((one) => one === status).length;
    return {
      LearningPathName: path.name,
      AssignedUsers: statuses.length,
      NotStarted: count('Not Started'),
      InProgress: count('In Progress'),
      Completed: count('Completed'),
    };
  });
}

function summaryRows(call: Call) {
  const criteria = call.body as LPReportCriteria;
  const people = peopleFor(call, criteria);
  // One row for each pair of path and person, so unlike in the counts above a path that nobody has
  // does not appear.
  return pathsFor(call, criteria.Ref_LP_ID).flatMap((path) =>
    people
      .filter((account) => hasPath(call, account, path))
      .map((account) => ({
        LearningPathName: path.name,
        Percentage: shareOf({ ...call, account }, path.id),
        UserCode: account.person.UserCode,
        UserName: account.person.full_name,
        LearningPathStatus: statusOf(call, account, path),
      })),
  );
}

/**
 * The paths by type. As with the real service there are four columns, and only the last row counts.
 */
function typeRows(call: Call) {
  const { tenant, query } = call;
  // Names are separated by "#|#", so a name may contain a comma; the ids of user types are
  // separated by commas.
  const names = (query.get('LPName') ?? '').split('#|#').filter(Boolean);
  const wanted = (query.get('UserType') ?? '').split(',').filter(Boolean);
  const master = mastersOf(tenant).find(({ KeyName }) => KeyName === 'User type');
  // A type that the request leaves out keeps its column but gets no people, so its flags are 0 and
  // the columns stay the same whatever is chosen.
  const types = (master?.FilterCol ?? []).slice(0, 4).map(({ MasterDataID, MasterDataName }) => ({
    name: MasterDataName,
    people:
      !wanted.length || wanted.includes(String(MasterDataID))
        ? findUsers(tenant, { MasterDataIDs: String(MasterDataID) })
        : [],
  }));
  const rows = pathsFor(call, '')
    .filter(({ name }) => !names.length || names.some((word) => isLike(name, word)))
    .map((path) => {
      const flags = types.map(({ name, people }) => {
        // One person of the type is enough for a 1; the flag doesn't say how many have the path.
        const isTheirs = people.some((account) => hasPath(call, account, path));
        return [name, Number(isTheirs)] as const;
      });
      // Counts types, not people: the flags 1, 0, 1, 0 give 2. Paths with 0 are dropped below only
      // if the request names user types.
      return { path, flags, total: flags.filter(([, flag]) => flag).length };
    })
    .filter(({ total }) => total > 0 || !wanted.length);
  // Without paths the reply is empty, so there is no row of sums that stands alone.
  if (!rows.length) return [];
  const sum = (values: readonly number[]) => values.reduce((all, one) => all + one, 0);
  // The type names become the column names, so they must differ from each other. The sums go by
  // the types' position: paths with the flags 1, 0 and 1, 1 give 2 and 1, and 3 in all.
  return [
    ...rows.map(({ path, flags, total }) => ({
      LearningPath_Name: path.name,
      ...Object.fromEntries(flags),
      Total: total,
    })),
    {
      LearningPath_Name: 'Total',
      ...Object.fromEntries(
        types.map(({ name }, i) => [name, sum(rows.map(({ flags }) => flags[i]?.[1] ?? 0))]),
      ),
      Total: sum(rows.map(({ total }) => total)),
    },
  ];
}

export const pathReports: Subject = {
  pages: [
    page('learningpathreport/filter/orgreport', folder, 'Paths of the organisation'),
    page('learningpathreport/filter/summaryreport', folder, 'Summary of paths'),
    page('learningpathreport/filter/usertypeassignment', folder, 'Paths by user type'),
  ],
  administrators: {
    [`POST ${report.getOrgReport}`]: organisationRows,
    [`POST ${report.getSummaryReport}`]: summaryRows,
    [`GET ${report.getUserTypeWiseAssignmentReport}`]: typeRows,
  },
};
