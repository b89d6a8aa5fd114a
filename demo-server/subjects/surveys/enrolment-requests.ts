/*
 * Shows managers the requests for catalogue courses and lets them decide on each. The list of a
 * tenant starts with up to two requests, and a decision takes its request out, whether it is
 * approved or not. An approval also adds the course to the enrolments.
 */
import { perTenant } from '#demo-server/memory';
import { enrolmentsOf } from '#demo-server/subjects/courses/enrolments';
import { demoCourses } from '#demo-server/subjects/courses/demo-courses';
import { type Call, Refusal, type Subject, type Tenant } from '#demo-server/world';
import type {
  CatalogueApprovalRecord,
  CatalogueEnrolmentRequest,
} from '#protocol/surveys/feedback';
import { managerfeedback } from '#protocol/surveys/paths';

/** Courses in the catalogue that people in the manager's team want to have. */
const requestsOf = perTenant((tenant) => [
  ...request(tenant, 'learner', 111),
  ...request(tenant, 'veteran', 112),
]);

/**
 * Gives a list of one, or an empty one if the person or the course doesn't exist, so that the
 * caller can spread it either way.
 */
function request(
  { accounts }: Tenant,
  code: string,
  courseID: number,
): CatalogueEnrolmentRequest[] {
  const person = accounts.find((one) => one.person.UserCode === code)?.person;
  const course = demoCourses.find(({ id }) => id === courseID);
  if (!person || !course) return [];
  return [
    {
      userID: person.id,
      userName: person.full_name,
      module_ID: course.id,
      moduleName: course.name,
      moduleType: 'ELEARN',
    },
  ];
}

/** Approves or refuses a request. After an approval the learner has the course. */
function decide({ account, body, tenant }: Call): string {
  const { approve, module_ID, userID } = body as CatalogueApprovalRecord;
  const requests = requestsOf(tenant);
  const at = requests.findIndex(
    (one) => one.userID === Number(userID) && one.module_ID === Number(module_ID),
  );
  // Must come before the splice, which would remove the last request if `at` were -1.
  if (!account?.person.isManager || at < 0) throw new Refusal();
  requests.splice(at, 1);
  if (!approve) return 'ENROLLREJECTED';
  // The key is the user's id, a space and the course's id, such as '7 111'.
  enrolmentsOf(tenant).add(`${userID} ${module_ID}`);
  return 'ENROLLAPPROVED';
}

export const enrolmentRequests: Subject = {
  users: {
    [`GET ${managerfeedback.Users}`]: ({ account, tenant }) =>
      account?.person.isManager ? requestsOf(tenant) : [],
    [`POST ${managerfeedback.Approve}`]: decide,
  },
};
