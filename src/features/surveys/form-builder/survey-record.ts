/*
 * Builds the single record shape that the survey requests share. Callers pass only the fields they
 * change; the blank record supplies the others, and the visitor and operation are added last.
 * Chosen ids become the ID and Name pairs that the record expects.
 */
import type { Visitor } from '#core/visitor';
import type { FeedbackSurveyModel, FeedbackSurveyOption } from '#protocol/surveys/form-builder';

/** The colour and shape of ratings until others are chosen. */
export const usualColor = 'rgb(203,160,160)';
export const usualShape: FeedbackSurveyOption = { ID: 1, Name: 'Slider' };
export const usualReport: FeedbackSurveyOption = { ID: 1, Name: 'Pie Chart' };

type Content = Omit<FeedbackSurveyModel, 'DomainID' | 'Operation' | 'UserID'>;

/**
 * Shared by all records and copied only one level deep, so its arrays must not be changed in
 * place.
 */
const blank: Content = {
  Name: '',
  QuestionCategoryName: '',
  Description: '',
  QuestionCategoryDescription: '',
  Deleted: false,
  Template: false,
  DetailID: 0,
  TopicID: 0,
  RatingShapeID: 0,
  SingleRowCheck: false,
  StartFrom: '0',
  EndTo: '0',
  Compulsory: false,
  Scored: true,
  QuestionID: 0,
  StartFromID: 0,
  EndToID: 0,
  Color: usualColor,
  QuestionName: '',
  QuestionOptionID: '',
  RatingShape: '',
  OperationID: 0,
  SelectedFormType: [],
  SelectedFormName: [],
  SelectedFormNameForQC: [],
  SelectedQuestionType: [],
  SelectedRatingShape: [usualShape],
  SelectedQuestionCategory: [],
  SelectedReportType: [usualReport],
  checkField: [],
  QuestionOptionText: '',
  ColumnText: '',
  ColumnOptionText: '',
};

/** The record for all requests. Each fills in only its own fields. */
export function surveyRecord(
  { domainID, id }: Pick<Visitor, 'domainID' | 'id'>,
  Operation: FeedbackSurveyModel['Operation'],
  content: Partial<Content>,
): FeedbackSurveyModel {
  // The order matters: content overrides the blanks, and the last four fields override content, so
  // `Deleted` always agrees with the operation.
  return {
    ...blank,
    ...content,
    Deleted: Operation === 'Delete',
    UserID: id,
    DomainID: domainID,
    Operation,
  };
}

/** The chosen entries of a list, as the record has them. */
export function chosenOptions(
  list: readonly FeedbackSurveyOption[],
  ids: readonly number[],
): FeedbackSurveyOption[] {
  // Keeps the order of the list, not of the ids, and drops unknown ids and 0: ids [3, 0, 9] on a
  // list with 0, 1 and 3 give only entry 3.
  return list.filter(({ ID }) => ID && ids.includes(ID)).map(({ ID, Name }) => ({ ID, Name }));
}
