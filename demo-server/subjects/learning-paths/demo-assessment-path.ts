/*
 * Holds a sample assessment path in its stored form, with values chosen to cover different shapes
 * of a step. The steps share one base and override parts of it. The number of steps is written by
 * hand and has to match the list.
 */
import type {
  StoredAssessmentPath,
  StoredAssessmentStep,
} from '#protocol/learning-path-admin/assessment-paths';

/**
 * The first step is this very object and the others spread it, so a change here reaches all steps
 * that don't override the field.
 */
export const demoStep: StoredAssessmentStep = {
  noOfQuestions: 5,
  questionBankName: 'Quay',
  passignScore: 60,
  noOfAttempt: 3,
  duration: 20,
  scoreDisplayType: '3',
  isShowReport: true,
  passFeedback: 'Well done.',
  failFeedback: 'Not yet.',
  report: '',
  condition: 'passed',
  topicID: 2,
  isRepeatAllowed: false,
};

/**
 * A path of three assessments: drawn by a number of questions, by sections of banks with awkward
 * names, and the first one again.
 */
export const assessmentPath: StoredAssessmentPath = {
  learningPathType: 'ASSESSMENT',
  creationStrategy: 'RANDOM',
  lpCreationStrategy: 'STEPWISE',
  description: 'Every year anew.',
  keywords: 'quay,year',
  noOfSteps: 3,
  assessment: [
    demoStep,
    {
      ...demoStep,
      noOfQuestions: 0,
      questionBankName: '',
      condition: 'Passed,Failed/Passed',
      isShowReport: false,
      report: 'Ask%20your%20trainer.',
      assessmentConfig: [
        {
          selection: 1,
          leftCondition: 'COMPLEX',
          category: [],
          complexity: [
            {
              assessmentID: 0,
              complexityID: 2,
              questionBankName: 'R&D,Safety, north',
              noOfQuestions: 2,
            },
          ],
        },
      ],
    },
    { ...demoStep, noOfAttempt: 1 },
  ],
};
