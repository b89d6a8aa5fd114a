/*
 * Tells one learner about a batch of assignments in two ways: news grouped by kind, and at most
 * one mail. The news needs names, which are looked up in the tenant's published courses, learning
 * paths and published assessments, while the mail goes out even if no name is found. A user code
 * without an account ends the work before either.
 */
import type { AssignedKind } from '#demo-server/subjects/assignment/assignments';
import { publishedAssessments } from '#demo-server/subjects/assessments/published';
import { sendOn } from '#demo-server/subjects/communication/send-template';
import { publishedOf } from '#demo-server/subjects/courses/published';
import { addNews } from '#demo-server/subjects/home/news';
import { pathsOf } from '#demo-server/subjects/learning-paths/path-store';
import type { Call, Tenant } from '#demo-server/world';

type Learning = readonly (readonly [kind: AssignedKind, id: number])[];

/** The learner's page for each kind. */
const pages: Readonly<Record<AssignedKind, string>> = {
  AssessmentIDs: 'assess',
  CourseIDs: 'elearn',
  DocumentIDs: 'library',
  LearningPathIDs: 'learningpath',
};

function nameOf(tenant: Tenant, kind: AssignedKind, id: number): string | undefined {
  if (kind === 'CourseIDs') return publishedOf(tenant).courses.get(id)?.seen.name;
  if (kind === 'LearningPathIDs') return pathsOf(tenant).get(id)?.name;
  if (kind === 'AssessmentIDs')
    return publishedAssessments(tenant).all.find((one) => one.id === id)?.name;
  // Documents have no lookup here, so a batch of documents alone adds no news.
  return undefined;
}

/** Notifies a learner of a new assignment, and sends the company's own mail if it has one. */
export function tellLearner(
  { tenant, world }: Pick<Call, 'tenant' | 'world'>,
  userCode: string,
  learning: Learning,
  isMailed: boolean,
): void {
  const account = tenant.accounts.find(({ person }) => person.UserCode === userCode);
  if (!account) return;
  for (const [kind, own] of Map.groupBy(learning, ([kind]) => kind)) {
    // Ids without a name drop out, because flatMap flattens the empty list. If none is left, the
    // joined text is empty and this kind gets no news.
    const names = own.flatMap(([, id]) => nameOf(tenant, kind, id) ?? []).join(', ');
    if (names) addNews(tenant, account.person.id, ['New for you', names, pages[kind]]);
  }
  const hasCourses = learning.some(([kind]) => kind === 'CourseIDs');
  // The order matters: without isMailed, sendOn isn't even called. If it returns true for a batch
  // with courses, the general mail below is skipped, so that the learner doesn't get both.
  if (!isMailed || (hasCourses && sendOn('COURSE_ASSIGNED', world, tenant, account))) return;
  const body = `<p>${learning.length}</p>`;
  const subject = 'Something new to learn';
  world.outbox.push({ kind: 'mail', to: account.person.Email, subject, body });
}
