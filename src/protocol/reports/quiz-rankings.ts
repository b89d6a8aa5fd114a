/** A value of a user master, such as his region. */
export interface QuizMaster {
  readonly MasterName?: string | null;
  readonly UserMaster?: string | null;
}

/** A learning path that leads by assessments. Its name, and its quizzes, have members that servers choose. */
export interface AssessDrivenPathRow {
  readonly Ref_ADLP_ID?: number | string;
  readonly [member: string]: unknown;
}

/** A learner's place among all who took the quizzes. */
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

/** A learner's answers by category and complexity; what else there is servers choose. */
export interface MasterQuizRow {
  readonly CategoryData?: readonly QuizCategory[] | null;
  readonly ComplexityData?: readonly QuizComplexity[] | null;
  readonly UserMasters?: readonly QuizMaster[] | null;
  readonly AssessmentQuestions?: number | string;
  readonly PQuestionAnswered?: number | string;
  readonly PQuestionAnsweredCorrectly?: number | string;
  readonly [member: string]: unknown;
}
