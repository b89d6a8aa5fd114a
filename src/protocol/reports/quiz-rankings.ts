/** A learner's value in a user master. */
export interface QuizMaster {
  readonly MasterName?: string | null;
  readonly UserMaster?: string | null;
}

/**
 * A learning path made of assessments. The server decides how the members for its name and quizzes
 * are called.
 */
export interface AssessDrivenPathRow {
  readonly Ref_ADLP_ID?: number | string;
  readonly [member: string]: unknown;
}

/** A learner's place in the ranking of all who took the quizzes. */
export interface QuizRankingRow {
  readonly UserName?: string;
  readonly QuizMarks?: number | string;
  readonly Rank?: number | string;
  readonly QuizAnswered?: number | string;
  readonly userMasters?: readonly QuizMaster[] | null;
}

export interface QuizCategory {
  readonly Category_Name?: string | null;
  readonly NoOfQuests?: number | string;
  readonly CategoryMarks?: number | string;
}

export interface QuizComplexity {
  readonly ComplexityName?: string | null;
  readonly NoOfQuests?: number | string;
  readonly ComplexityMarks?: number | string;
}

/**
 * A learner's answers by category and complexity. The server decides which further members there
 * are.
 */
export interface MasterQuizRow {
  readonly CategoryData?: readonly QuizCategory[] | null;
  readonly ComplexityData?: readonly QuizComplexity[] | null;
  readonly UserMasters?: readonly QuizMaster[] | null;
  readonly AssessmentQuestions?: number | string;
  readonly PQuestionAnswered?: number | string;
  readonly PQuestionAnsweredCorrectly?: number | string;
  readonly [member: string]: unknown;
}
