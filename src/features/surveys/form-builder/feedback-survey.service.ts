/*
 * Sends the requests of the form administration, each with the domain and the user of the session
 * in its query. Lists are read through `options` and `list`, which take the rows out of the reply;
 * saving and deleting go through `post`, which returns the reply as it is. Failures aren't caught
 * here, so callers have to handle them.
 */
import { inject, Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { AppSessionObject } from '#core/app-session-object';
import { BaseService } from '#core/base.service';
import { numberOf } from '#protocol/number-of';
import { queryText } from '#protocol/query-text';
import { enAppSession } from '#protocol/session-keys';
import {
  type FeedbackSurveyModel,
  type FeedbackSurveyOption,
  feedbackSurveyForm as paths,
  type QuestionCategoryRow,
  type SurveyFormRow,
  type SurveyQuestionRow,
} from '#protocol/surveys/form-builder';

/** Requests for feedback forms in the administration. */
@Service()
export class FeedbackSurveyService extends BaseService {
  private readonly session = inject(AppSessionObject);

  getFeedbackSurveyFormType(TypeID: number): Observable<FeedbackSurveyOption[]> {
    return this.options(paths.formTypes, { TypeID });
  }

  getFeedbackSurveyFormName(TypeID: number): Observable<FeedbackSurveyOption[]> {
    return this.options(paths.formNames, { TypeID });
  }

  getFeedbackSurveyFormNameList(TypeID: number): Observable<SurveyFormRow[]> {
    return this.list(paths.formRows, 'Table', { TypeID });
  }

  GetQuestionCategory(DetailID: number): Observable<FeedbackSurveyOption[]> {
    return this.options(paths.categories, { DetailID });
  }

  /**
   * Sends a fixed DetailID of 0, where `GetQuestionCategory` sends the caller's, and returns whole
   * rows instead of options.
   */
  getQuestionCategoryList(): Observable<QuestionCategoryRow[]> {
    return this.list(paths.categoryRows, 'Table', { DetailID: 0 });
  }

  /**
   * These rows come under a field name of their own. A wrong name would give an empty list and no
   * error.
   */
  getQuestionList(): Observable<SurveyQuestionRow[]> {
    return this.list(paths.questionRows, 'FeedbackSurveyFormModel', { QuestionID: 0 });
  }

  GetFeedbackSurveyQuestionType(): Observable<FeedbackSurveyOption[]> {
    return this.options(paths.questionTypes);
  }

  GetFeedbackSurveyRatingShape(): Observable<FeedbackSurveyOption[]> {
    return this.options(paths.ratingShapes);
  }

  GetFeedbackSurveyReportType(): Observable<FeedbackSurveyOption[]> {
    return this.options(paths.reportTypes);
  }

  GetFeedbackSurveyRatingColor(): Observable<unknown> {
    return this.api.get(this.address(paths.ratingColors));
  }

  getQuestionTemplate(): Observable<unknown> {
    return this.api.get(this.address(paths.questionTemplate));
  }

  postFeedbackSurveyForm(record: FeedbackSurveyModel): Observable<unknown> {
    return this.post(paths.saveForm, record);
  }

  DeleteFeedbackSurveyForm(record: FeedbackSurveyModel): Observable<unknown> {
    return this.post(paths.deleteForm, record);
  }

  postQuestionCtegoryForm(record: FeedbackSurveyModel): Observable<unknown> {
    return this.post(paths.saveCategory, record);
  }

  postQuestionAndQuestionOptionForm(record: FeedbackSurveyModel): Observable<unknown> {
    return this.post(paths.saveQuestion, record);
  }

  deleteQuestionAndQuestionOption(record: FeedbackSurveyModel): Observable<unknown> {
    return this.post(paths.deleteQuestion, record);
  }

  /**
   * Makes each ID a number, so that callers can compare it with ===. Only ID and Name are passed
   * on; other fields of the row are dropped.
   */
  private options(path: string, more = {}): Observable<FeedbackSurveyOption[]> {
    return this.list<FeedbackSurveyOption>(path, 'Option', more).pipe(
      map((rows) => rows.map(({ ID, Name }) => ({ ID: numberOf(ID), Name }))),
    );
  }

  /**
   * Takes the rows from the named field of the reply. A null reply or a reply without that field
   * gives an empty list.
   */
  private list<Row>(path: string, field: string, more: object): Observable<Row[]> {
    return this.api
      .get<Readonly<Record<string, Row[]>> | null>(this.address(path, more))
      .pipe(map((reply) => reply?.[field] ?? []));
  }

  /**
   * The record is the body; domain and user still go in the query.
   */
  private post(path: string, record: FeedbackSurveyModel): Observable<unknown> {
    return this.api.post(this.address(path), record);
  }

  /**
   * Reads the session at each call, so a request goes out for whoever is signed in then. The
   * further values are spread last and would replace DomainID or UserID if they had the same name.
   */
  private address(path: string, more = {}): string {
    const { domainID, id } = enAppSession;
    const who = { DomainID: this.session.text(domainID), UserID: this.session.text(id) };
    return queryText(path, { ...who, ...more });
  }
}
