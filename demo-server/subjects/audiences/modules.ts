import type { AssignedKind } from '#demo-server/subjects/assignment/assignments';

/** The modules of each type that rules can name. */
export const modules: Readonly<Record<string, readonly string[]>> = {
  Elearn: ['COURSE', 'LEARNING PATH'],
  Assessment: ['ASSESSMENT'],
  Library: ['DOCUMENT', 'Q&A'],
  Classroom_Training: ['TRAINING'],
  Authentication: ['Login'],
  Accomplishment: ['Badges'],
  Points: ['Points'],
};

export const codeOf = (name: string) => `M-${name.replace(/\W/g, '')}`;

/** The kinds of assignments that modules' objects are, by the module's code. */
export const learnedKinds: Readonly<Record<string, AssignedKind>> = {
  [codeOf('COURSE')]: 'CourseIDs',
  [codeOf('LEARNING PATH')]: 'LearningPathIDs',
  [codeOf('ASSESSMENT')]: 'AssessmentIDs',
  [codeOf('DOCUMENT')]: 'DocumentIDs',
};

/** The activities of a module, by its code. */
export function activitiesOf(module: string) {
  return module === codeOf('Login')
    ? [
        { code: 'FIRST', name: 'Signs in for the first time' },
        { code: 'SIGNIN', name: 'Signs in' },
      ]
    : ['Completed', 'Started', 'Failed'].map((name) => ({ code: name.toUpperCase(), name }));
}
