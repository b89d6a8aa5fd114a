/*
 * Gives learning to users on behalf of administrators. `assign` takes objects of several kinds and
 * whole groups for a list of user codes, while `assignPath` takes one path with dates for each
 * step and a list of user ids. Both end in `give`, which records an assignment and its dates.
 * `assignLearning` is exported by itself and isn't among the handlers of the subject here.
 */
import { type AssignedKind, assignmentsOf } from '#demo-server/subjects/assignment/assignments';
import { allEndsOf, type Ends, sentEnds } from '#demo-server/subjects/assignment/ends';
import { tellLearner } from '#demo-server/subjects/assignment/tell-learner';
import { groupsOf, type Member } from '#demo-server/subjects/learning-path-admin/group-store';
import { pathsOf } from '#demo-server/subjects/learning-paths/path-store';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import { mastersOf } from '#demo-server/subjects/users/masters';
import type { Call, Subject, Tenant } from '#demo-server/world';
import type { ObjectsToUser } from '#protocol/audiences/assignment';
import { bannerModule } from '#protocol/content/paths';
import { dayText, yearFirst } from '#protocol/dates';
import type {
  LearningPathAssignment,
  LearningPathAssignmentReply,
  ModuleMasterRow,
} from '#protocol/learning-path-admin/assignment';
import { AdminLearningPath } from '#protocol/learning-path-admin/paths';

const learningPages = [
  page('interventions/assign', 'Learning paths', 'Assign learning'),
  page('interventions/assigngroups', 'Learning paths', 'Assign groups'),
];
const pathPages = [page('learningpath/searchuser', 'Learning paths', 'Assign assessment paths')];

/**
 * Turns the code by which a group names an object into the request's field for that kind. The same
 * word is then part of the key under which the assignment is stored.
 */
const members: Readonly<Record<Member[0], AssignedKind>> = {
  ELEARN: 'CourseIDs',
  ASSESSMENT: 'AssessmentIDs',
  LEARNINGPATH: 'LearningPathIDs',
  DOCUMENT: 'DocumentIDs',
};

/**
 * Empty pieces go before the conversion, because `Number('')` is 0: an empty text gives no ids,
 * and `4,,7` gives 4 and 7.
 */
const idsIn = (text: string) => text.split(',').filter(Boolean).map(Number);

/**
 * Both stores share one key, such as `ann LearningPathIDs 502`. Giving the same object again
 * replaces its dates. `storePath` finds the assignments of a path by the end of this key, so its
 * form can't change here alone.
 */
function give(tenant: Tenant, code: string, kind: AssignedKind, id: number, ends: Ends): void {
  assignmentsOf(tenant).add(`${code} ${kind} ${id}`);
  allEndsOf(tenant).set(`${code} ${kind} ${id}`, ends);
}

function assign({ body, tenant, world }: Call) {
  const sent = body as ObjectsToUser;
  const ends = sentEnds(sent);
  // Checked before anything is stored, so a refusal changes nothing. If either date is missing
  // there is nothing to compare.
  if (ends.due && ends.expiry && ends.due > ends.expiry)
    return [{ Response: 'The due date lies after the expiry' }];
  // Ids of groups that don't exist are passed over without an error.
  const groups = idsIn(sent.LearningInterventionGroupIDs).flatMap(
    (id) => groupsOf(tenant).find((group) => group.id === id) ?? [],
  );
  // An object may come up twice, by itself and through a group. `give` then writes the same key
  // with the same dates again, but `tellLearner` gets both entries.
  const learning = [
    ...Object.values(members).flatMap((kind) => idsIn(sent[kind]).map((id) => [kind, id] as const)),
    ...groups.flatMap((group) => group.members.map(([code, id]) => [members[code], id] as const)),
  ];
  // From here on `change` in `groups.ts` refuses to delete these groups.
  for (const group of groups) group.isLinked = true;
  for (const code of sent.UserCode.split(',')) {
    for (const [kind, id] of learning) give(tenant, code, kind, id, ends);
    tellLearner({ tenant, world }, code, learning, sent.IsMail === 'Yes');
  }
  return [{ Response: 'Assignment done successfully.' }];
}

/** Assigns a path of assessments, each with its own dates. */
function assignPath({ body, tenant }: Call): LearningPathAssignmentReply[] {
  const { learningPathID, steps, userIDs } = body as LearningPathAssignment;
  const path = pathsOf(tenant).get(Number(learningPathID));
  return idsIn(userIDs).flatMap((userID) => {
    const user = [...tenant.accounts, ...tenant.staff].find(({ person }) => person.id === userID);
    // Unknown users get no line in the reply, so it can be shorter than the list of ids sent.
    if (!user) return [];
    const userCode = user.person.UserCode;
    // Dates belong to steps by position alone, so the numbers of both must agree before any are
    // given out.
    if (!path || path.steps.length !== steps.length)
      return { response: 'Error: other steps', userCode };
    // A date that `yearFirst` yields nothing for becomes today.
    const days = steps.map(({ stepEndDateTime, stepStartDateTime }) => ({
      start: dayText(yearFirst(stepStartDateTime) ?? new Date()),
      expiry: dayText(yearFirst(stepEndDateTime) ?? new Date()),
    }));
    // The path itself lapses with its last step: if three steps end on the 1st, 8th and 15th, the
    // path gets the 15th. It is stored without a start.
    give(tenant, userCode, 'LearningPathIDs', path.id, { expiry: days.at(-1)?.expiry });
    path.steps.forEach(([, id], i) => give(tenant, userCode, 'AssessmentIDs', id, days[i] ?? {}));
    return { response: 'Learning path assigned', userCode };
  });
}

/** The user masters by which paths are recommended, which searches for people offer as well. */
function masters({ tenant }: Call): ModuleMasterRow[] {
  return mastersOf(tenant)
    .filter(({ KeyName }) => ['Shift', 'Workplace'].includes(KeyName))
    .flatMap(({ FilterCol, KeyID, KeyName, TypeOfView }) => {
      // `ParentID` can list several ids separated by commas. The first that is an entry of this
      // same master wins, or else `0`: with entries 4 and 5, a parent of `9,4` becomes `4`.
      const own = new Set(FilterCol.map(({ MasterDataID }) => String(MasterDataID)));
      return FilterCol.map(({ MasterDataID, MasterDataName, ParentID }, i) => ({
        MasterName: KeyName,
        TypeOfView,
        MasterID: KeyID,
        MasterDataName,
        MasterDataID,
        ParentID:
          String(ParentID ?? '')
            .split(',')
            .find((id) => own.has(id)) ?? '0',
        Sequence: i + 1,
      }));
    });
}

/** The reply to the pages that assign all kinds of learning. */
export const assignLearning = onPages('edit', learningPages, assign);

export const assignedLearning: Subject = {
  pages: [...learningPages, ...pathPages],
  administrators: {
    [`POST ${AdminLearningPath.assignLp}`]: onPages('edit', pathPages, assignPath),
    [`GET ${bannerModule.bannerMaster}`]: masters,
  },
};
