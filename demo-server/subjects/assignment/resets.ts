/*
 * Finds people with what they have to learn, and resets or withdraws it. A search gives each pair
 * of user and object a number through assignmentID; a reset sends such numbers back, and
 * assignmentAt turns them into the pair again, so a number must have been given out before. Then
 * forget clears results and takeAway ends the assignment, as the type of the reset demands.
 */
import { ownAssessments } from '#demo-server/subjects/assessments/assessments';
import { assessmentStatus, forgetAssessment } from '#demo-server/subjects/assessments/attempts';
import {
  type Assigned,
  assignmentAt,
  assignmentID,
} from '#demo-server/subjects/assignment/assigned';
import {
  type AssignedKind,
  assignmentsOf,
  withdrawnOf,
} from '#demo-server/subjects/assignment/assignments';
import { assignedCourses } from '#demo-server/subjects/course-admin/assigned-courses';
import { allAttemptsOf } from '#demo-server/subjects/courses/all-attempts';
import { enrolmentsOf } from '#demo-server/subjects/courses/enrolments';
import { ownPaths } from '#demo-server/subjects/learning-paths/learning-paths';
import { fitsPath } from '#demo-server/subjects/learning-paths/find-paths';
import { pathsOf } from '#demo-server/subjects/learning-paths/path-store';
import { forgetShare, shareOf } from '#demo-server/subjects/learning-paths/shares';
import { userOf } from '#demo-server/subjects/reports/reports';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import { findUsers } from '#demo-server/subjects/users/find-users';
import type { Call, Subject, Tenant } from '#demo-server/world';
import { learningIntervention } from '#protocol/learning-path-admin/paths';
import type { AssignmentResetRequest } from '#protocol/learning-path-admin/resets';

/**
 * These are the codes that a reset may name. Another code gives undefined, on which reset answers
 * FAILED.
 */
const kinds: Readonly<Record<string, AssignedKind>> = {
  ELEARN: 'CourseIDs',
  ASSESSMENT: 'AssessmentIDs',
  LEARNINGPATH: 'LearningPathIDs',
};

/** The word between the user's id and the object's in the keys of enrolments. */
const places: Readonly<Partial<Record<AssignedKind, string>>> = {
  AssessmentIDs: 'assess ',
  LearningPathIDs: 'path ',
};

type Request = Readonly<Record<string, string | undefined>>;

/** Whether a value fits a filter. Nothing, "" and "All" limit nothing. */
const fits = (wanted = '', value: unknown) =>
  ['', 'All'].includes(wanted) || wanted.split(',').includes(String(value));

/** The people whom a search finds, with their assignments of a kind. */
function assigned(kind: AssignedKind, rowsOf: (call: Call) => { id: number; row: object }[]) {
  // The call is passed on with the found user as its account, so that rowsOf sees what this user
  // has, and not what the administrator has who is searching.
  return (call: Call) => {
    const { body, tenant } = call;
    const users = findUsers(tenant, body as Request).filter((one) => tenant.accounts.includes(one));
    return {
      users: users.map(userOf),
      assignedCourses: users.flatMap((account) =>
        rowsOf({ ...call, account }).map(({ id, row }) => ({
          Ref_User_ID: account.person.id,
          Ref_Assignment_ID: assignmentID(tenant, { kind, account, objectID: id }),
          ...row,
        })),
      ),
    };
  };
}

/**
 * The status is worked out first, because it is filtered too. Filters hold lists: "3,7" lets the
 * id 7 through, as fits compares texts.
 */
const assessments = assigned('AssessmentIDs', (call) => {
  const { AssessmentIDs, AssessmentStatus: wanted } = call.body as Request;
  return ownAssessments(call)
    .map(({ id, name }) => ({
      id,
      row: { AssessmentName: name, AssessmentStatus: assessmentStatus(call, id) },
    }))
    .filter(({ id, row }) => fits(AssessmentIDs, id) && fits(wanted, row.AssessmentStatus));
});

const paths = assigned('LearningPathIDs', (call) => {
  const { LearningPathStatus: wanted } = call.body as Request;
  const stored = pathsOf(call.tenant);
  return ownPaths(call)
    .filter(({ id }) => {
      // A path that isn't in the store is left out, since there is nothing to compare with the
      // search.
      const path = stored.get(id);
      return path && fitsPath(call.tenant, path, call.body as Request);
    })
    .map(({ id, name }) => {
      // A share of 100 is completed, 40 is in progress, and 0 or no share at all is not started.
      const share = shareOf(call, id);
      const LearningPathStatus =
        share === 100 ? 'Completed' : share ? 'In Progress' : 'Not Started';
      return { id, row: { LearningPathName: name, LearningPathStatus } };
    })
    .filter(({ row }) => fits(wanted, row.LearningPathStatus));
});

/**
 * Assignments are keyed by user code, but enrolments by the person's id and a word for the kind:
 * course 12 of person 7 is "7 12", and path 4 is "7 path 4". The withdrawal is noted as well,
 * because a learner may have something without any assignment to delete.
 */
function takeAway(tenant: Tenant, { account, kind, objectID }: Assigned): void {
  const { id, UserCode } = account.person;
  assignmentsOf(tenant).delete(`${UserCode} ${kind} ${objectID}`);
  enrolmentsOf(tenant).delete(`${id} ${places[kind] ?? ''}${objectID}`);
  withdrawnOf(tenant).add(`${UserCode} ${kind} ${objectID}`);
}

/** Removes what somebody has done. For a learning path, that is what he has done of its steps. */
function forget(tenant: Tenant, { account, kind, objectID }: Assigned, isWhole: boolean): void {
  const { id } = account.person;
  if (kind === 'AssessmentIDs') forgetAssessment(tenant, id, objectID);
  if (kind === 'LearningPathIDs') {
    forgetShare(tenant, id, objectID);
    // Courses among the steps are cleared with isWhole false, so their attempts are emptied but
    // stay, even if the path itself is removed. A path that is no longer stored has no steps to
    // clear.
    for (const [step, stepID] of pathsOf(tenant).get(objectID)?.steps ?? []) {
      if (step === 'ELEARNING')
        forget(tenant, { account, kind: 'CourseIDs', objectID: stepID }, false);
      if (step === 'ASSESSMENT') forgetAssessment(tenant, id, stepID);
    }
  }
  // What follows concerns attempts at courses, which are keyed by person and course.
  if (kind !== 'CourseIDs') return;
  const attempts = allAttemptsOf(tenant);
  const attempt = attempts.get(`${id} ${objectID}`);
  if (isWhole) attempts.delete(`${id} ${objectID}`);
  else if (attempt) {
    // The attempt is changed in place, so whoever holds the object sees the change, and fields not
    // named here keep their values.
    const nothing = { score: null, attempts: 0, lastAccessed: null, completed: null, values: {} };
    Object.assign(attempt, { status: 'NotStarted', ...nothing });
  }
}

function reset({ body, tenant, world }: Call): string {
  const { AssignmentIDs, IsMailSend, ObjectCode, ResetType } = body as AssignmentResetRequest;
  for (const id of AssignmentIDs.split(',')) {
    const one = assignmentAt(tenant, id);
    // If the number is unknown and the code is too, both sides are undefined and count as equal;
    // only the second test catches that. The loop ends at the first number that doesn't fit, when
    // those before it have already been handled.
    if (one?.kind !== kinds[ObjectCode] || !one) return 'FAILED';
    // REMOVESTATUS only forgets, DEASSIGNMENT only takes away, and REMOVEASSIGNMENT does both and
    // deletes a course's attempt entirely.
    if (ResetType !== 'DEASSIGNMENT') forget(tenant, one, ResetType === 'REMOVEASSIGNMENT');
    if (ResetType !== 'REMOVESTATUS') takeAway(tenant, one);
    // This runs for each assignment, so somebody with three of them in one request gets three
    // mails.
    if (IsMailSend === 'Yes') {
      const to = one.account.person.Email;
      const text = '<p>Something that you had to learn has changed.</p>';
      world.outbox.push({ kind: 'mail', to, subject: 'Your assignments', body: text });
    }
  }
  return 'SUCCESS';
}

const pages = [page('interventions/reset', 'Learning paths', 'Reset assignments')];

/**
 * Searching needs the right to view the page, and resetting the right to edit it. The one route
 * for resets serves courses, assessments and paths alike, as the request's ObjectCode tells them
 * apart.
 */
export const resets: Subject = {
  pages,
  administrators: {
    [`POST ${learningIntervention.getUserAssignedCourses}`]: onPages(
      'view',
      pages,
      assignedCourses,
    ),
    [`POST ${learningIntervention.getUserAssignedAssessment}`]: onPages('view', pages, assessments),
    [`POST ${learningIntervention.getUserAssignedLearningPath}`]: onPages('view', pages, paths),
    [`POST ${learningIntervention.resetCourse}`]: onPages('edit', pages, reset),
  },
};
