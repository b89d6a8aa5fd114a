/*
 * Answers two requests for reports on selected users. The one on assigned learning finds people
 * with a search, joins them with their assignments and passes the table to `mailReport`, so its
 * reply is just null. The one on audiences and rules takes user codes and returns its rows in the
 * reply.
 */
import { assignmentsOf } from '#demo-server/subjects/assignment/assignments';
import { audiencesOf } from '#demo-server/subjects/audiences/audiences';
import { isMember } from '#demo-server/subjects/audiences/membership';
import { isReached, rulesOf } from '#demo-server/subjects/audiences/rules';
import { pathsOf } from '#demo-server/subjects/learning-paths/path-store';
import { publishedOf } from '#demo-server/subjects/courses/published';
import { mailReport } from '#demo-server/subjects/reports/report-files';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { findUsers } from '#demo-server/subjects/users/find-users';
import type { Call, Subject, Tenant } from '#demo-server/world';
import {
  AdminReport,
  type AudienceRuleReply,
  type ReportSearchObject,
} from '#protocol/reports/paths';

/** The kind of something assigned, and its name, as the report writes them. */
function namesOf(tenant: Tenant, kind: string, id: number): readonly [kind: string, name?: string] {
  // The name is undefined if the course no longer exists or never did; the caller then shows the
  // id instead.
  if (kind === 'CourseIDs') return ['Course', publishedOf(tenant).courses.get(id)?.seen.name];
  if (kind === 'LearningPathIDs') return ['Learning path', pathsOf(tenant).get(id)?.name];
  // Any other kind is shown by its own text without "IDs", and has no name.
  return [kind.replace('IDs', '')];
}

/** Mails a report of what was assigned to people. Those without anything have a row, too. */
function mailLearning(call: Call): null {
  const { account, body, tenant } = call;
  // An assignment is text with three parts separated by spaces: user code, kind and id, as in "U7
  // CourseIDs 12". Grouping by the first part once saves a search through all assignments for each
  // person.
  const given = Map.groupBy(assignmentsOf(tenant), (text) => text.split(' ')[0]);
  const rows = findUsers(tenant, body as ReportSearchObject).flatMap(({ person }) => {
    const own = (given.get(person.UserCode) ?? []).map((text) => {
      const [, kind = '', id = ''] = text.split(' ');
      // The default applies when `namesOf` gives no name, so the last column then shows the id.
      const [type, name = id] = namesOf(tenant, kind, Number(id));
      return [type, name];
    });
    // A pair of empty texts stands in for missing assignments. Without it, `flatMap` would drop
    // the person from the report.
    const learning = own.length ? own : [['', '']];
    // One row for each thing assigned, with four columns in the order of the header below.
    return learning.map((one) => [person.UserCode, person.full_name, ...one]);
  });
  const table = [['UserCode', 'Name', 'Type', 'LearningIntervention'], ...rows];
  // Without an account no report is mailed, and the reply is null all the same.
  if (account) mailReport(call, account, 'LearningInterventionUsers', table, false);
  return null;
}

/** The audiences and rules of users. A locked user is in no audience, but keeps his rules. */
function audiencesAndRules({ body, tenant }: Call): AudienceRuleReply {
  // As a set, repeated codes in the request don't lead to repeated rows. Codes that match nobody
  // are passed over.
  const codes = new Set((body as { readonly UserCodes: readonly string[] }).UserCodes);
  const people = [...tenant.accounts, ...tenant.staff].filter(({ person }) =>
    codes.has(person.UserCode),
  );
  // Read once for both lists: the first tests membership, the second looks up the name of a rule's
  // audience.
  const audiences = audiencesOf(tenant);
  return {
    UserAudiences: people
      .filter(({ state }) => state !== 'locked')
      .flatMap((account) =>
        audiences
          .filter(({ included, excluded }) => isMember(tenant, account, included, excluded))
          .map(({ code, name }) => ({
            UserCode: account.person.UserCode,
            UserName: account.person.full_name,
            AudienceCode: code,
            AudienceName: name,
          })),
      ),
    UserAudienceRules: people.flatMap((account) =>
      rulesOf(tenant)
        .filter((rule) => isReached(tenant, account, rule))
        .map((rule) => ({
          UserCode: account.person.UserCode,
          UserName: account.person.full_name,
          RuleCode: rule.code,
          RuleName: rule.name,
          AudienceName: audiences.find(({ code }) => code === rule.audience)?.name,
        })),
    ),
  };
}

export const chosenPeople: Subject = {
  pages: [
    page('reports/interventionusers', 'Reports', 'Assigned learning'),
    page('reports/audiencerules', 'Reports', 'Audiences and rules'),
  ],
  administrators: {
    [`POST ${AdminReport.liUsersReport}`]: mailLearning,
    [`POST ${AdminReport.audienceRuleReport}`]: audiencesAndRules,
  },
};
