const at = <Name extends string>(name: Name) => `v1/FeedbackSurveyForm/${name}` as const;

/** Where administrators write feedback forms. */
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
  /** Deletes them too. */
  saveCategory: at('PostQuestionCategory'),
  saveQuestion: at('PostQuestionAndQuestionOption'),
  deleteQuestion: at('DeleteQuestionAndQuestionOption'),
} as const;

type Id = number | string;

/** How a question is answered; all other types have a plain list of options. */
export const questionTypes = { rating: 5, matrix: 6 } as const;
/** The shape that has labels at its ends only. */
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
  /** Its place, from 0, as it was when a row was last added. */
  readonly minMax: number;
  /** The last place, as it was then. */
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
  /** Of a slider, the labels of its two ends. */
  readonly QuestionOptionRowData?: readonly Partial<QuestionOptionRow>[];
  readonly QuestionOptionColumnData?: readonly Partial<QuestionOptionRow>[];
  readonly OtherComments?: string;
  readonly ColumnID?: Id;
  readonly Color?: string;
  readonly QuestionOptionID?: Id;
  /** "Yes", or anything else. */
  readonly QCompulsory?: string;
}

/** What every save and delete sends, whatever it is about. */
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
  /** Of a slider, the JSON text of `SelectedRatingShape`. */
  readonly RatingShape: string;
  readonly OperationID: number;
  readonly SelectedFormType: readonly FeedbackSurveyOption[];
  readonly SelectedFormName: readonly FeedbackSurveyOption[];
  readonly SelectedFormNameForQC: readonly FeedbackSurveyOption[];
  readonly SelectedQuestionType: readonly FeedbackSurveyOption[];
  readonly SelectedRatingShape: readonly FeedbackSurveyOption[];
  readonly SelectedQuestionCategory: readonly FeedbackSurveyOption[];
  /** The last choice that wasn't empty. */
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
