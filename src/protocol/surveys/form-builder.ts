const at = <Name extends string>(name: Name) => `v1/FeedbackSurveyForm/${name}` as const;

/** The paths for feedback forms in the administration. */
export const feedbackSurveyForm = {
  formTypes: at('GetFeedbackSurveyFormType'),
  formNames: at('GetFeedbackSurveyFormName'),
  formRows: at('GetFeedbackSurveyFormNameList'),
  categories: at('GetQuestionCategory'),
  categoryRows: at('GetQuestionCategoryList'),
  questionRows: at('GetQuestionList'),
  questionTypes: at('GetFeedbackSurveyQuestionType'),
  ratingShapes: at('GetFeedbackSurveyRatingShape'),
  reportTypes: at('GetFeedbackSurveyReportType'),
  ratingColors: at('GetFeedbackSurveyRatingColor'),
  questionTemplate: at('GetQuestionTemplate'),
  saveForm: at('PostFeedbackSurveyForm'),
  deleteForm: at('DeleteFeedbackSurveyForm'),
  /** Also deletes categories. */
  saveCategory: at('PostQuestionCategory'),
  saveQuestion: at('PostQuestionAndQuestionOption'),
  deleteQuestion: at('DeleteQuestionAndQuestionOption'),
} as const;

type Id = number | string;

/** Types of questions that have more than a plain list of options. */
export const questionTypes = { rating: 5, matrix: 6 } as const;
/** The shape of a rating that is a slider, with texts only at its ends. */
export const sliderShape = 1;

export interface FeedbackSurveyOption {
  readonly ID: number;
  readonly Name: string;
}

/** An option of a question, or a column of a matrix. */
export interface QuestionOptionRow {
  /** 0 for a new one. */
  readonly ID: number;
  readonly Name: string;
  /** The option's place, from 0, when an option was last added. */
  readonly minMax: number;
  /** The last option's place at that time. */
  readonly IncDec: number;
}

export interface SurveyFormRow {
  readonly DetailID: Id;
  readonly FormName: string;
  readonly FormDescription?: string;
  readonly FormType: Id;
  readonly Feedback_TypeName?: string;
}

export interface QuestionCategoryRow {
  readonly QuestionCategoryID: Id;
  readonly QuestionCategoryName: string;
  readonly QuestionCategoryDesciption?: string;
  /** The form that it belongs to. */
  readonly RefDetaildID: Id;
}

export interface SurveyQuestionRow {
  readonly QuestionID: Id;
  /** HTML. */
  readonly QuestionName: string;
  readonly QuestionTypeID: Id;
  /** The form that it belongs to. */
  readonly DetailID: Id;
  readonly QuestionCategoryID: Id;
  readonly RatingShapeID?: Id;
  /** Ids, joined by ", ". */
  readonly QReportType?: Id;
  /** The options. For a slider, the texts at its ends. */
  readonly QuestionOptionRowData?: readonly Partial<QuestionOptionRow>[];
  readonly QuestionOptionColumnData?: readonly Partial<QuestionOptionRow>[];
  readonly OtherComments?: string;
  readonly ColumnID?: Id;
  readonly Color?: string;
  readonly QuestionOptionID?: Id;
  /** "Yes", or anything else. */
  readonly QCompulsory?: string;
}

/** The request for every save and deletion. */
export interface FeedbackSurveyModel {
  readonly Name: string;
  readonly QuestionCategoryName: string;
  readonly Description: string;
  readonly QuestionCategoryDescription: string;
  readonly Deleted: boolean;
  readonly Template: boolean;
  /** The form; 0 for a new one. */
  readonly DetailID: number;
  /** The category; 0 for a new one. */
  readonly TopicID: number;
  readonly RatingShapeID: number;
  readonly SingleRowCheck: boolean;
  readonly StartFrom: string;
  readonly EndTo: string;
  readonly Compulsory: boolean;
  readonly Scored: boolean;
  /** 0 for a new one. */
  readonly QuestionID: number;
  readonly StartFromID: number;
  readonly EndToID: number;
  /** As "rgb(203,160,160)". */
  readonly Color: string;
  readonly QuestionName: string;
  readonly QuestionOptionID: Id;
  /** The slider's texts, as the JSON text of `SelectedRatingShape`. */
  readonly RatingShape: string;
  readonly OperationID: number;
  readonly SelectedFormType: readonly FeedbackSurveyOption[];
  readonly SelectedFormName: readonly FeedbackSurveyOption[];
  readonly SelectedFormNameForQC: readonly FeedbackSurveyOption[];
  readonly SelectedQuestionType: readonly FeedbackSurveyOption[];
  readonly SelectedRatingShape: readonly FeedbackSurveyOption[];
  readonly SelectedQuestionCategory: readonly FeedbackSurveyOption[];
  /** The last choice of reports that wasn't empty. */
  readonly SelectedReportType: readonly FeedbackSurveyOption[];
  readonly checkField: readonly FeedbackSurveyOption[];
  /** JSON texts of `QuestionOptionRow`s. */
  readonly QuestionOptionText: string;
  readonly ColumnText: string;
  readonly ColumnOptionText: string;
  readonly UserID: number;
  readonly DomainID: number;
  readonly Operation: 'Insert' | 'Update' | 'Delete';
  readonly OtherComments?: string | null;
  readonly ColumnID?: Id;
}
