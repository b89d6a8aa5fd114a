/*
 * Holds fixed data on the feedback and ratings that demo users are asked for, with the names of
 * the periods after which managers are asked. In an item, `of` and the reportee are two sides: who
 * answers and whom the answer is about. Nothing here records whether an answer was given.
 */
import type { PendingFeedbackItem } from '#protocol/surveys/feedback';

/**
 * Feedback that a user is asked for. Feedback on trainings isn't here, since it depends on the
 * attendance.
 */
interface AskedFeedback extends PendingFeedbackItem {
  /**
   * Who is asked. When a manager gives feedback on somebody, that person is in reporteeUserCode
   * instead.
   */
  readonly of: string;
}

/**
 * A module's id alone doesn't tell items apart. The manager is asked about course 101 twice: for
 * an own opinion with form 1, and about 'veteran' with form 6. Course 103 also comes twice, for
 * different people and periods. A new managerFeedBackID other than 0 needs its name in
 * feedbackPeriods.
 */
export const askedFeedback: readonly AskedFeedback[] = [
  {
    of: 'veteran',
    moduleType: 'ELEARN',
    FeedbackType: 'USER',
    isMandatory: 1,
    moduleName: 'Securing loads on trucks',
    moduleID: 101,
    feedbackID: 1,
    managerFeedBackID: 0,
  },
  {
    of: 'veteran',
    moduleType: 'LEARNINGPATH',
    FeedbackType: 'USER',
    isMandatory: 0,
    moduleName: 'New at the terminal',
    moduleID: 501,
    feedbackID: 4,
    managerFeedBackID: 0,
  },
  {
    of: 'manager',
    moduleType: 'ELEARN',
    FeedbackType: 'USER',
    isMandatory: 0,
    moduleName: 'Securing loads on trucks',
    moduleID: 101,
    feedbackID: 1,
    managerFeedBackID: 0,
  },
  {
    of: 'manager',
    moduleType: 'ELEARN',
    FeedbackType: 'MANAGER',
    isMandatory: 0,
    moduleName: 'Forklift: the daily check',
    moduleID: 103,
    feedbackID: 6,
    managerFeedBackID: 71,
    reporteeUserCode: 'learner',
    reporteeName: 'Ana Lindqvist',
  },
  {
    of: 'manager',
    moduleType: 'TRAINING',
    FeedbackType: 'MANAGER',
    isMandatory: 0,
    moduleName: 'Rescue at height',
    moduleID: 14,
    feedbackID: 6,
    managerFeedBackID: 72,
    reporteeUserCode: 'learner',
    reporteeName: 'Ana Lindqvist',
  },
  {
    of: 'manager',
    moduleType: 'ELEARN',
    FeedbackType: 'MANAGER',
    isMandatory: 0,
    moduleName: 'Forklift: the daily check',
    moduleID: 103,
    feedbackID: 6,
    managerFeedBackID: 73,
    reporteeUserCode: 'veteran',
    reporteeName: 'Sofia Brandt',
  },
  {
    of: 'manager',
    moduleType: 'ELEARN',
    FeedbackType: 'MANAGER',
    isMandatory: 0,
    moduleName: 'Securing loads on trucks',
    moduleID: 101,
    feedbackID: 6,
    managerFeedBackID: 0,
    reporteeUserCode: 'veteran',
    reporteeName: 'Sofia Brandt',
  },
];

/** When managers are asked, by `managerFeedBackID`; 0 for things that they are asked about once. */
export const feedbackPeriods: Readonly<Record<number, string>> = {
  71: 'After 30 days',
  72: 'After 30 days',
  73: 'After 90 days',
};

/** Ratings that users are asked for. */
export const askedRatings = [
  { of: 'veteran', id: 105, name: 'Fire extinguishers in the yard', isMandatory: 1 },
  { of: 'veteran', id: 106, name: 'Phishing: look before you click', isMandatory: 0 },
] as const;
