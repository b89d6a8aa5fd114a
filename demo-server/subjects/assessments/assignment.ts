import { assignmentsOf } from '#demo-server/subjects/assignment/assignments';
import { publishedAssessments } from '#demo-server/subjects/assessments/published';
import { publishedOf } from '#demo-server/subjects/courses/published';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import type { Call, Subject } from '#demo-server/world';
import type {
  AssessmentAssignmentReply,
  AssessmentAssignmentRow,
  AssessmentSearchRow,
} from '#protocol/assessments/assignment';
import { AdminAssessment } from '#protocol/assessments/paths';

const pages = [page('searchassess', 'Assessments', 'Assign assessments')];

/** All of them stand by themselves, neither before nor after a course. */
function find({ query, tenant }: Call): AssessmentSearchRow[] {
  const asked = (name: string) => query.get(name) ?? '';
  const topicIDs = asked('TopicIDs').split(',').filter(Boolean);
  const [from, to] = [asked('StartDateTime'), asked('EndDateTime')];
  const { topics } = publishedOf(tenant);
  return publishedAssessments(tenant)
    .all.map((one) => ({ ...one, start: `2026-${String((one.id % 12) + 1).padStart(2, '0')}-05` }))
    .filter(
      ({ isExpired, name, start, topicId }) =>
        (asked('Status') === 'All' || !isExpired) &&
        asked('Sequence') === 'ALL' &&
        name.toLowerCase().includes(asked('Name').toLowerCase()) &&
        (!topicIDs.length || topicIDs.includes(String(topicId))) &&
        (!from || (start >= from && start <= to)),
    )
    .map(({ expires = '', id, name, start, topicId }) => ({
      assessmentID: id,
      name,
      topicName: topics.find((topic) => topic.id === topicId)?.name ?? '',
      startDateTime: start,
      endDateTime: expires,
    }));
}

function assign({ body, tenant }: Call): AssessmentAssignmentReply[] {
  const sent = (body as FormData).get('TrainingsAndUers') as string;
  const { training } = JSON.parse(sent) as { training: AssessmentAssignmentRow[] };
  const assignments = assignmentsOf(tenant);
  return training.map(({ ObjectsID: assessmentIds, UserCode }) => {
    const keys = assessmentIds.split(',').map((id) => `${UserCode} AssessmentIDs ${id}`);
    const isKnown = tenant.accounts.some(({ person }) => person.UserCode === UserCode);
    const isNew = keys.some((key) => !assignments.has(key));
    if (isKnown) for (const key of keys) assignments.add(key);
    const word = isNew ? 'TRAININGASSIGNMENT' : 'ALREADYASSIGN';
    return { Response: isKnown ? word : 'DATAISNOTEXISTS', UserCode, assessmentIds };
  });
}

export const assessmentAssignment: Subject = {
  pages,
  administrators: {
    [`GET ${AdminAssessment.getAssessmentList}`]: find,
    [`POST ${AdminAssessment.assignAssessment}`]: onPages('edit', pages, assign),
  },
};
