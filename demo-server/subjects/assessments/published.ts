/*
 * Keeps each tenant's list of assessments and decides who gets which of them. The list starts with
 * the demo's own assessments and a long generated archive, and the editor replaces entries in it.
 * assessmentsFor drops hidden entries, keeps those on offer or assigned to the caller, and adds
 * the topics needed to show them in their tree.
 */
import { perTenant } from '#demo-server/memory';
import {
  assessmentsOf,
  type DemoAssessment,
  demoAssessments,
  demoTopics,
} from '#demo-server/subjects/assessments/demo-assessments';
import { isGiven, isWithdrawn } from '#demo-server/subjects/assignment/assignments';
import { enrolmentsOf } from '#demo-server/subjects/courses/enrolments';
import { publishedOf } from '#demo-server/subjects/courses/published';
import { isOnGivenPath } from '#demo-server/subjects/learning-paths/path-store';
import type { Call, Tenant } from '#demo-server/world';
import type { AssessmentTopicRecord } from '#protocol/assessments/assessments';

/** The id of an assessment that three people have from the start. */
const withThreeLearners = 9001;

/** Assessments of past years, for long lists. Nobody has them now. */
const yearly = Array.from({ length: 103 }, (_, i): DemoAssessment => {
  // The questions and settings are borrowed in turn from the first five demo assessments.
  const known = demoAssessments[i % 5] ?? demoAssessments[0];
  const id = withThreeLearners + i;
  const { config = {}, questions = [] } = known ?? {};
  // The ids run from 9001 to 9102, and the last entry takes 107 instead. The empty list of
  // learners matters: with no list at all, isAssigned would give these to everybody.
  return {
    id,
    topicId: [11, 12, 121, 2][i % 4] ?? 11,
    name: `Quay check ${i + 1}`,
    ...(i === 102 && { id: 107, name: 'Crane signals' }), // a course has the same name
    description: 'Every year anew.',
    questions,
    config,
    learners: id === withThreeLearners ? ['guest', 'employee', 'father'] : [],
  };
});

/** The tenant's assessments. To change one, put a new object in its place. */
export const publishedAssessments = perTenant((): { all: readonly DemoAssessment[] } => ({
  all: [...demoAssessments, ...yearly],
}));

/**
 * The order of the checks is the rule: an enrolment or an explicit assignment beats a withdrawal,
 * and a withdrawal beats the list of learners and the learning paths.
 */
export function isAssigned(call: Call, { id, isOffered, learners }: DemoAssessment): boolean {
  const { account, tenant } = call;
  const hasEnrolled = enrolmentsOf(tenant).has(`${account?.person.id} assess ${id}`);
  if (hasEnrolled || isGiven(call, 'AssessmentIDs', id)) return true;
  if (isWithdrawn(call, 'AssessmentIDs', id)) return false;
  const code = account?.person.UserCode ?? '';
  // Without a list of learners an assessment belongs to everyone, unless it is merely on offer.
  const isOwn = learners ? learners.includes(code) : !isOffered;
  return isOwn || isOnGivenPath(tenant, code, 'ASSESSMENT', id);
}

/** The topics of these assessments, with all those above them. */
function topicsFor(
  tenant: Tenant,
  assessments: readonly DemoAssessment[],
): readonly AssessmentTopicRecord[] {
  const missing = new Map<number, AssessmentTopicRecord>();
  const { topics } = publishedOf(tenant);
  const known = new Map(demoTopics.map((topic) => [Number(topic.Topic_ID), topic]));
  const isFilled = new Set(assessments.map(({ topicId }) => topicId));
  for (const { topicId } of assessments) {
    let next = topics.find(({ id }) => id === topicId);
    // Climbs from the topic of the assessment to its parents until it meets a known topic or the
    // top. If topic 30 lies in 20 and 20 in the known 11, then 30 and 20 are added. The map keeps
    // a parent shared by several assessments from appearing twice.
    while (next && !known.has(next.id)) {
      missing.set(next.id, {
        Topic_ID: next.id,
        Topic_Name: next.name,
        Topic_Description: next.description,
        ParentID: String(next.parent),
        IsParent: topics.some(({ parent }) => parent === next?.id) ? 1 : 0,
        IsContentAvailable: isFilled.has(next.id) ? 1 : 0,
      });
      next = topics.find(({ id }) => id === next?.parent);
    }
  }
  // A topic that gains content is copied, so the shared demoTopics stay unchanged for other
  // callers.
  return [...demoTopics, ...missing.values()].map((topic) =>
    isFilled.has(Number(topic.Topic_ID)) ? { ...topic, IsContentAvailable: 1 } : topic,
  );
}

/** The assessments that the caller has or may choose, with their topics. */
export function assessmentsFor(call: Call): ReturnType<typeof assessmentsOf> {
  const archive = assessmentsOf(call.account?.person.UserCode);
  const all = publishedAssessments(call.tenant).all.filter(({ isHidden }) => !isHidden);
  // Some users have an archive of their own, recognised by its being a different array from
  // demoAssessments. They get it as it is, without the tenant's list.
  if (archive.assessments !== demoAssessments) return archive;
  const assessments = all.filter((one) => one.isOffered || isAssigned(call, one));
  return { topics: topicsFor(call.tenant, assessments), assessments };
}
