/*
 * Holds the feedback forms of the demo and the lists of who is asked to fill them in or to give
 * stars. The two are tied by number: the feedbackID of an asked item is a key of demoForms, so 904
 * leads to the questions about a colleague at work. The forms share one rating scale.
 */
import type {
  FeedbackFormRecord,
  FeedbackQuestion,
  PendingFeedbackItem,
} from '#protocol/surveys/feedback';

/**
 * Makes a question, whose kind follows from `words`. Without it the question is answered with a
 * rating and isn't marked as mandatory. With 'needed' or 'free' it is answered in words, and just
 * 'needed' makes it mandatory. Ids must be unique within a form, since stored answers name their
 * question by id.
 */
const question = (
  id: number,
  Feedback_CategoryName: string,
  Feedback_Question: string,
  words?: 'needed' | 'free',
): FeedbackQuestion => ({
  Ref_CQM_ID: id,
  QuestionType: words ? 'Subjective' : 'Objective',
  IsMandatory: words === 'needed',
  Feedback_CategoryName,
  Feedback_Question,
});

/**
 * The ids follow the order, from 1 for 'Excellent' to 4 for 'Poor', so a lower number is better. A
 * name put in between would shift the ids after it and change what stored ratings mean.
 */
const FeedbackRating = ['Excellent', 'Good', 'Fair', 'Poor'].map((FRating_DisplayValue, i) => ({
  Ref_FRT_ID: i + 1,
  FRating_DisplayValue,
}));

/** By their ids. */
export const demoForms: Readonly<Record<string, FeedbackFormRecord>> = {
  1: {
    FeedbackRating,
    FeedbackForm: [
      question(11, 'What you learned', 'How clear was it?'),
      question(12, 'What you learned', 'How much of it do you use at work?'),
      question(13, 'In your own words', 'What will you do differently?', 'needed'),
      question(14, 'In your own words', 'What was missing?', 'free'),
    ],
  },
  902: {
    FeedbackRating,
    FeedbackForm: [
      question(21, 'The path', 'Did the steps follow one another well?'),
      question(22, 'The path', 'Which step would you leave out?', 'free'),
    ],
  },
  903: {
    FeedbackRating,
    FeedbackForm: [
      question(31, 'The trainer', 'How well did the trainer know the quay?'),
      question(32, 'The place', 'How was the room?'),
      question(33, 'The place', 'Anything else?', 'free'),
    ],
  },
  904: {
    FeedbackRating,
    FeedbackForm: [
      question(41, 'At work', 'How safely does your colleague work since then?'),
      question(42, 'At work', 'What have you seen?', 'free'),
    ],
  },
};

/** Feedback that is asked for, and of whom; that on trainings follows from the attendance. */
interface AskedFeedback extends PendingFeedbackItem {
  /**
   * Who is asked, not whom the feedback is about.
   */
  readonly of: string;
}

/**
 * Items of the type MANAGER name a reportee, and those of the type USER have none. A moduleID
 * belongs with its moduleType: 101 is a course here, 501 a learning path and 14 a training.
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
    feedbackID: 902,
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
    feedbackID: 904,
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
    feedbackID: 904,
    managerFeedBackID: 72,
    reporteeUserCode: 'learner',
    reporteeName: 'Ana Lindqvist',
  },
];

/** Stars that are asked for, and of whom. */
export const askedRatings = [
  { of: 'veteran', id: 105, name: 'Fire extinguishers in the yard', isMandatory: 1 },
  { of: 'veteran', id: 106, name: 'Phishing: look before you click', isMandatory: 0 },
] as const;
