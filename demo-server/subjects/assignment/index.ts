/*
 * Assigns courses, documents, assessments and learning paths to users, and offers a sample sheet
 * of user codes. For each user and object, assign adds a text to the tenant's set of assignments
 * and stores the days under the same text, by which other code finds both again.
 */
import { oldWorkbook } from '#demo-server/old-workbook';
import { type AssignedKind, assignmentsOf } from '#demo-server/subjects/assignment/assignments';
import { allEndsOf, sentEnds } from '#demo-server/subjects/assignment/ends';
import { resets } from '#demo-server/subjects/assignment/resets';
import { tellLearner } from '#demo-server/subjects/assignment/tell-learner';
import { assignLearning } from '#demo-server/subjects/learning-path-admin/assigned-learning';
import type { Call, Subject } from '#demo-server/world';
import { AdminAssessment } from '#protocol/assessments/paths';
import type { ObjectsToUser } from '#protocol/audiences/assignment';

/** The names of the kinds in the server's replies. */
const kinds = {
  CourseIDs: 'COURSE',
  DocumentIDs: 'DOCUMENT',
  AssessmentIDs: 'ASSESSMENT',
  LearningPathIDs: 'LEARNINGPATH',
} as const satisfies Readonly<Record<AssignedKind, string>>;

/**
 * The reply has an entry for each pair: two users and the courses "12,13" give four. Splitting an
 * empty text yields one empty entry, which the filter drops; otherwise it would become the id 0.
 */
function assign({ body, tenant, world }: Call) {
  const sent = body as ObjectsToUser;
  const assignments = assignmentsOf(tenant);
  return sent.UserCode.split(',').flatMap((code) => {
    const learning = (Object.keys(kinds) as AssignedKind[]).flatMap((member) =>
      sent[member]
        .split(',')
        .filter(Boolean)
        .map((id) => [member, Number(id)] as const),
    );
    const told = learning.map(([member, id]) => {
      const assignment = `${code} ${member} ${id}`;
      // This must be read before the text is added, or each reply would say UPDATED. A repeated
      // assignment stays single in the set, but its days are replaced by the new ones.
      const isKnown = assignments.has(assignment);
      assignments.add(assignment);
      allEndsOf(tenant).set(assignment, sentEnds(sent));
      return { Response: `${kinds[member]}ASSIGNMENT${isKnown ? 'UPDATED' : ''}` };
    });
    // Each user is told once about everything in the request, and not once per object.
    tellLearner({ tenant, world }, code, learning, sent.IsMail === 'Yes');
    return told;
  });
}

const bySheet: Subject = {
  administrators: {
    // A request with days in numbers assigns several kinds at once, and gets a single reply.
    [`POST ${AdminAssessment.LearningInterventionsAssignment}`]: (call) =>
      typeof (call.body as ObjectsToUser).DueDays === 'number'
        ? assignLearning(call)
        : assign(call),
  },
  beside: {
    'GET /Download/SampleExcel_ForAssignment.xls': () => ({
      type: 'application/vnd.ms-excel',
      bytes: oldWorkbook('Users', [['User_Code'], ['learner']]),
    }),
  },
};

export const assignment: readonly Subject[] = [bySheet, resets];
