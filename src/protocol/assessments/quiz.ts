/* Questions in requests and replies, for learners, reports and editors alike. Ids may be numbers
   or texts, so compare them as texts. */

/** The ways to answer a question, by its `questionTypeId`. */
export const questionKinds = {
  /** The option with `isAnswer` is right. */
  single: 1,
  /** Exactly those with `isAnswer` are right. */
  several: 2,
  /** Each option's `answer` is its place, from 1. */
  sequence: 3,
  /** Options with an `answer` are targets, the others are moved there. */
  match: 4,
  /** As in `match`; the targets are groups. */
  group: 5,
} as const;

export interface OptionRecord {
  readonly id: number | string;
  /** May hold HTML. */
  readonly name?: string;
  /** A path at the tenant's address, or a whole address. */
  readonly image?: string;
  /** What the author says to whoever has chosen it. */
  readonly optionFeedback?: string;
  readonly isAnswer?: boolean | number | string;
  /** A place from 1, or the ids that belong to this target, joined by commas. */
  readonly answer?: number | string;
}

export interface QuestionRecord {
  readonly id: number | string;
  /** May hold HTML. */
  readonly name?: string;
  readonly questionTypeId: number;
  readonly questionimage?: string;
  /** What the author adds to the question, and to a right or wrong answer. They may hold HTML. */
  readonly questionInstruction?: string;
  readonly correctAnsweredFeedback?: string;
  readonly inCorrectAnsweredFeedback?: string;
  readonly options?: readonly OptionRecord[];
  /** Whether this question's options may change places; they may unless it says no. */
  readonly shuffleOptions?: boolean | number | string;
  /** The question's marks. */
  readonly score?: number | string;
  /** With "Nonlinear" an option may belong to several targets. */
  readonly columnType?: string;
  readonly attachment?: string;
}

export interface AttemptHistoryEntry {
  readonly attemptId: number;
  readonly score: number | string;
  readonly Lock: boolean;
  readonly attempt: number;
  readonly status: string;
}

export interface QuizConfigRecord {
  readonly allowBack?: boolean | number | string;
  readonly allowReview?: boolean | number | string;
  readonly autoMove?: boolean | number | string;
  /** Minutes; 0 or none without a limit. */
  readonly duration?: number | string;
  readonly pageSize?: number | string;
  readonly requiredAll?: boolean | number | string;
  readonly shuffleQuestions?: boolean | number | string;
  readonly shuffleOptions?: boolean | number | string;
  readonly showClock?: boolean | number | string;
  readonly showPager?: boolean | number | string;
  /** Percent. */
  readonly passingScore?: number | string;
  readonly totalScore?: number | string;
  readonly scoreDisplayType?: string;
  readonly scoreCalculationType?: string;
  readonly assessmentPassFeedBack?: string;
  readonly assessmentFailFeedBack?: string;
  readonly lockOnNoOfAttempt?: boolean | number | string;
  readonly assessmentActive?: boolean | number | string;
  readonly template?: string;
  readonly attemptHistory?: readonly AttemptHistoryEntry[];
  readonly isShowReport?: boolean | number | string;
  readonly displayShowReport?: string;
}

export interface QuizRecord {
  readonly id: number | string;
  readonly name?: string;
  readonly config?: QuizConfigRecord;
  readonly questions?: readonly QuestionRecord[];
}

/** An option that was moved to a target. */
export interface DroppedOption {
  readonly selectedId: number | string;
}

/** A selected option, in the same form for all kinds of questions. */
export interface SelectedOption {
  readonly id: number | string;
  /** The option's own id, its place in the order, or the options that were moved to it. */
  readonly otherValue: string | readonly DroppedOption[];
}

export interface AnswerRecord {
  readonly questionId: number | string;
  readonly answered: true;
  readonly selectedOptionID: readonly SelectedOption[];
}

/** The result of an attempt. Its score is in marks, not in percent. */
export interface AssessmentStatusRecord {
  readonly answers: readonly AnswerRecord[];
  readonly assessmentId: number;
  readonly status: 'Completed' | 'Inprogress' | '';
  readonly score: number;
  readonly domainID: string | number;
  /** 00:12:34 */
  readonly totalDuration: string;
  readonly outOfMark: number;
}
