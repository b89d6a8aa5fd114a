/*
 * Checks that having a learning path also gives the learner what its steps refer to. Each test
 * builds a new world, looks before and after the path is joined or assigned, and goes through
 * signed calls as the learner. The look before matters, since it shows that the access comes from
 * the path.
 */
import { newWorld } from '#demo-server/new-world';
import { assignmentsOf } from '#demo-server/subjects/assignment/assignments';
import { batchesOf } from '#demo-server/subjects/classroom/batches';
import { pathsOf } from '#demo-server/subjects/learning-paths/path-store';
import { assessModule } from '#protocol/assessments/paths';
import { classroomTrainingModuleKeys } from '#protocol/classroom/paths';
import { elearn } from '#protocol/courses/paths';
import { generic } from '#protocol/event-log';
import { learningpathWidgets } from '#protocol/home/paths';
import { signedCalls, tenantOf } from '#testing/signed-calls';

it('brings what its steps open to whoever joins it', () => {
  const learner = signedCalls(newWorld(), 'b2b', 'learner');
  // The answer holds the assessment only if the learner may see it, so the length tells whether he
  // has it.
  const has = () => (learner('GET', `${assessModule.assessment}74`).body as unknown[]).length === 1;
  expect(has()).toBe(false);
  // Path 503 is offered in the catalogue and has assessment 74 as a step.
  learner('POST', generic.catalogue_enroll, { Module_ID: 503, ModuleType: 'LearningPath' });
  expect(has()).toBe(true);
});

it('brings what its steps open, is named by them, and stands first among what was assigned', () => {
  const world = newWorld();
  const tenant = tenantOf(world, 'b2b');
  const learner = signedCalls(world, 'b2b', 'learner');
  const { id = 0 } =
    tenant.accounts.find(({ person }) => person.UserCode === 'learner')?.person ?? {};
  // A training in which the learner already takes part would be open to him before the assignment
  // and prove nothing.
  const training = batchesOf(tenant).find(({ participants }) => !participants.has(id))?.id ?? 0;
  const steps = [
    ['ELEARNING', 122, 'Completed'],
    ['ASSESSMENT', 9004, 'Passed'],
    ['TMS', training, 'Present'],
  ] as const;
  // With isGivenOnly, storing the path isn't enough to have it, so the first look still finds
  // nothing.
  const more = { type: 'BLENDED', topicID: 1, isActive: true, isGivenOnly: true };
  pathsOf(tenant).set(7999, { id: 7999, name: 'From the ferry', steps, ...more });
  const agenda = `${classroomTrainingModuleKeys.agendaDetails}?TrainingBatch_ID=${training}&UserType=User`;
  // Asks again at each call, so the same look serves before and after the assignment.
  const seen = () => ({
    attempts: (learner('POST', elearn.getCommunicationID, { courseId: '122' }).body as []).length,
    assessments: (learner('GET', `${assessModule.assessment}9004`).body as []).length,
    trainings: learner('GET', agenda).status,
    named: JSON.stringify([
      learner('GET', `${elearn.courseDetailsUAT}?CourseID=122`).body,
      learner('GET', `${assessModule.assessment}9004`).body,
    ]).match(/"LearningPathIDs":"7999"/g)?.length,
    latest: learner('GET', `${learningpathWidgets.accessedLP}?Count=1&ListType=RECENTASSIGNED`)
      .body as readonly object[],
  });
  // Without a match the optional length is undefined, not 0.
  expect(seen()).toMatchObject({ attempts: 0, assessments: 0, trainings: 403, named: undefined });
  assignmentsOf(tenant).add('learner LearningPathIDs 7999');
  // The path has to come first of exactly two rows; the empty object accepts whatever the second
  // holds.
  const latest = [{ LearningPathName: 'From the ferry' }, {}];
  // The path's id is expected twice, once for the course and once for the assessment.
  expect(seen()).toMatchObject({ attempts: 1, assessments: 1, trainings: 200, named: 2, latest });
});
