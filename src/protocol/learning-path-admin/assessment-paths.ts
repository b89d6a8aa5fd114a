import type { ChosenQuestion, SectionRow } from '#protocol/assessments/editor';
import type { QuestionBankRow } from '#protocol/assessments/question-banks';

/** Learning paths whose steps are assessments, as their editor saves them. */

export const closureConditions = ['Passed', 'Failed/Passed', 'Not Started'];

export const scoreDisplays = [
  '--Select Score Display Type--',
  'First Attempt Score',
  'Latest Attempt Score',
  'Highest Score',
  'Average Score',
].map((scoreDisplayName, scoreDisplayID) => ({ scoreDisplayID, scoreDisplayName }));

/** A chosen question, with the number of its step, from 0. */
export type SelectedQuestion = ChosenQuestion & { readonly assessNo?: number };

/** A step of the path. Some fields have the server's own spelling. */
export interface LearningPathAssessmentStep {
  /** The banks on offer. */
  readonly questionBankData: readonly (QuestionBankRow & { readonly isSelect: boolean })[];
  readonly selectAllQB: boolean;
  /** How many questions are drawn from all; with 0 the sections decide. */
  readonly noOfQuestions: number;
  /** Joined by ",". */
  readonly questionBankName: string;
  readonly isNoOfQuestionsVisible: boolean;
  readonly isSectionVisible: boolean;
  readonly assessmentConfig: readonly SectionRow[];
  readonly questions: readonly SelectedQuestion[];
  readonly questionListAllData: readonly unknown[];
  readonly passignScore: number;
  readonly noOfAttempt: number;
  /** Minutes. */
  readonly duration: number;
  readonly scoreDisplayType: number | string;
  readonly defaultScoreDisplayType: typeof scoreDisplays;
  readonly isShowReport: boolean;
  readonly passFeedback: string;
  readonly failFeedback: string;
  /** Escaped as a whole address. */
  readonly report: string;
  readonly closureCondtionArr: readonly { readonly isSelect: boolean; readonly value: string }[];
  readonly selectAllCondition: boolean;
  readonly selectedClosureLength: number;
  /** Joined by ",". */
  readonly condition: string;
  readonly description: string;
  readonly isRepeatAllowed: boolean;
  readonly imagePath: string;
  readonly imageName: string;
  readonly imageHeight: number;
  readonly imageWight: number;
  readonly isValiImageFile: boolean;
  readonly isValiImageSize: boolean;
  readonly isValidResolution: boolean;
  readonly noOfSteps: number;
  readonly topicID: number;
  readonly assessID?: number;
  readonly domainID?: number;
}

export interface LearningPathRecord {
  readonly learningPathType: string;
  /** "RANDOM" or "STATIC". */
  readonly creationStrategy: string;
  /** "GLOBAL" with one step, "STEPWISE" with several. */
  readonly lpCreationStrategy: string;
  readonly name: string;
  readonly description: string;
  readonly domainID: number;
  readonly imagePath: string;
  readonly isValidResolution: boolean;
  readonly isValiImageFile: boolean;
  readonly isValiImageSize: boolean;
  /** Whether several steps may have the same question. */
  readonly isRepeatAllowed: boolean;
  readonly expiryDate: string;
  readonly isCertificate: boolean;
  readonly noOfSteps: number;
  readonly questionsAllSelected: readonly SelectedQuestion[];
  readonly topicID: number;
  /** "YES" once users have the path. */
  readonly isAssign: string;
  readonly action: '';
  /** Joined by ",". */
  readonly keywords: string;
  readonly assessment: readonly LearningPathAssessmentStep[];
}

/** A stored record, in which numbers and flags may have any form. */
type Loose<Fields> = {
  readonly [Field in keyof Fields]?: Fields[Field] extends string | readonly unknown[]
    ? Fields[Field]
    : boolean | number | string;
};
export type StoredAssessmentStep = Loose<LearningPathAssessmentStep>;
export type StoredAssessmentPath = Omit<Loose<LearningPathRecord>, 'assessment'> & {
  readonly assessment?: readonly StoredAssessmentStep[];
};
