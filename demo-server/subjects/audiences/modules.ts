import type { AssignedKind } from '#demo-server/subjects/assignment/assignments';
import { coursesOf } from '#demo-server/subjects/courses/demo-courses';
import { assignablePaths } from '#demo-server/subjects/learning-paths/learning-paths';
import { demoDocuments } from '#demo-server/subjects/library/demo-documents';
import type { ModuleObjectRow } from '#protocol/audiences/rule-modules';

/** The modules of each type, as rules know them. */
export const modules: Readonly<Record<string, readonly string[]>> = {
  Elearn: ['COURSE', 'LEARNING PATH'],
  Assessment: ['ASSESSMENT'],
  Library: ['DOCUMENT'],
  Classroom_Training: ['TRAINING'],
  Authentication: ['Login'],
  Accomplishment: ['Badges'],
  Points: ['Points'],
};

export const codeOf = (name: string) => `M-${name.replace(/\W/g, '')}`;

const named = (rows: readonly { readonly id: number | string; readonly name: string }[]) =>
  rows.map(({ id, name }): ModuleObjectRow => ({ ID: id, Name: name }));

const objects: Readonly<Record<string, () => ModuleObjectRow[]>> = {
  COURSE: () =>
    coursesOf().courses.map(({ CourseExpiredOn, id, IsCourseExpired, name }) => ({
      ID: id,
      Name: name,
      ...(IsCourseExpired === 'Yes' && { Expiry: CourseExpiredOn }),
    })),
  'LEARNING PATH': () => named(assignablePaths),
  ASSESSMENT: () => named([{ id: 61, name: 'Ready for the cabin?' }]),
  DOCUMENT: () => named(demoDocuments),
  BADGES: () => named([{ id: 1, name: 'Safe hands' }]),
};

/** What there is in a module, by its name. */
export const objectsOf = (module: string) => objects[module.toUpperCase()]?.() ?? [];

/** Which of a learner's lists a module's objects stand in, by its code. */
export const learnedKinds: Readonly<Record<string, AssignedKind>> = {
  [codeOf('COURSE')]: 'CourseIDs',
  [codeOf('LEARNING PATH')]: 'LearningPathIDs',
  [codeOf('ASSESSMENT')]: 'AssessmentIDs',
  [codeOf('DOCUMENT')]: 'DocumentIDs',
};

/** What can happen in a module, by its code. */
export function activitiesOf(module: string) {
  return module === codeOf('Login')
    ? [
        { code: 'FIRST', name: 'Signs in for the first time' },
        { code: 'SIGNIN', name: 'Signs in' },
      ]
    : ['Completed', 'Started', 'Failed'].map((name) => ({ code: name.toUpperCase(), name }));
}
