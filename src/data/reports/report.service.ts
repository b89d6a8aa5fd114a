/*
 * Fetches what reports can be filtered by, the filters that users have saved, and the reports' own
 * rows. The methods for a single list each build one request through the inherited `api` and
 * return its Observable. The loaders further down hand such calls to `inTurn`, which asks for one
 * at a time and resolves to a record with a list under each name. On the way `listed` evens out
 * empty replies, which callers of the single methods get as they come. `queueReport` stands apart:
 * it runs a request that the caller has built and tells the user how it went.
 */
import { inject, Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { ask } from '#core/asked-for';
import { BaseService } from '#core/base.service';
import { ModalService } from '#core/modal.service';
import type { Operation, PageVisit } from '#core/open-page';
import { whenDone } from '#core/when-done';
import { AdminAssessment } from '#protocol/assessments/paths';
import { classroomTrainingModuleKeys } from '#protocol/classroom/paths';
import { ojt } from '#protocol/competencies/paths';
import { AdminCourse, AdminLibrary } from '#protocol/course-admin/paths';
import { AdminLearningPath } from '#protocol/learning-path-admin/paths';
import { listOf } from '#protocol/list-of';
import { queryText } from '#protocol/query-text';
import type {
  AssessmentEntry,
  CategoryEntry,
  Competencies,
  ComplexityEntry,
  CourseEntry,
  DocumentEntry,
  DocumentTypeEntry,
  FeedbackEntry,
  GroupEntry,
  LanguageEntry,
  OjtFormEntry,
  QuestionBankEntry,
  TopicEntry,
  TrainingEntry,
  VenueEntry,
} from '#protocol/reports/filter-lists';
import {
  AdminReport,
  type AudienceRuleReply,
  type MasterFilterGroup,
  type ReportApi,
  type ReportFilterRow,
  type ReportRequest,
  type UserFilter,
} from '#protocol/reports/paths';
import { multitenancy, type SwitchOptions } from '#protocol/tenant-settings/paths';
import { competenciesByType } from '../competencies/competencies-by-type';

const { blended } = AdminLearningPath;

/**
 * `getDocumentList` spreads these blanks beneath the caller's filter, so its query object has each
 * of the keys even if the caller sets none.
 */
const noFilter = {
  FromDate: '',
  ToDate: '',
  DocumentID: '',
  DocumentName: '',
  keywords: '',
  TopicIDs: '',
  CategoryIDs: '',
  DocTypeIDs: '',
};
/**
 * Derived from the blanks, so a key added there is at once one that callers may set.
 */
type DocumentFilter = Partial<typeof noFilter>;

/** Asks for one list after another, in this order; the first failure ends it. */
async function inTurn<Lists extends object>(calls: {
  /**
   * Functions rather than Observables, so that a request isn't even built before its turn. The
   * mapped type gives each name in the result the type that its own call yields.
   */
  readonly [Name in keyof Lists]: () => Observable<Lists[Name]>;
}): Promise<Lists> {
  // Partial only while the loop fills it. The cast at the end holds because the loop either
  // reaches the last name or throws.
  const lists: Partial<Lists> = {};
  // Object.keys gives such names in the order they were written, so the order of a loader's
  // literal is the order of its requests.
  for (const name of Object.keys(calls) as (keyof Lists)[])
    lists[name] = listed(await ask(calls[name]()));
  return lists as Lists;
}

/** The reply; an empty list where the server sent nothing for one. */
function listed<Reply>(reply: Reply | null): Reply {
  // `typeof null` is 'object' too, hence the check of its own. A record passes untouched; arrays
  // and null go through `listOf`.
  const isRecord = typeof reply === 'object' && reply !== null && !Array.isArray(reply);
  return isRecord ? reply : (listOf(reply as readonly unknown[]) as Reply);
}

/** Reports: what they can be filtered by, the filters that people have saved, and their rows. */
@Service()
export class ReportService extends BaseService {
  private readonly modalService = inject(ModalService);

  /**
   * What a report can be filtered by, without rows that don't say what they filter, or by which
   * key.
   */
  getReportFilter(
    DomainID: number,
    ModuleCode: string,
    ReportName: string,
  ): Observable<ReportFilterRow[]> {
    // The shorthand makes the parameters' names those in the query, so renaming a parameter
    // changes the request. The same goes for the other methods that build a query or body like
    // this.
    const query = { DomainID, ModuleCode, ReportName };
    // Any falsy value drops a row: one whose FilterKey is '' goes just like one that has none.
    return this.api
      .get<readonly ReportFilterRow[]>(queryText(AdminReport.ReportFilter, query))
      .pipe(map((rows) => listOf(rows).filter((row) => row.FilterKey && row.FilterUseBy)));
  }

  /** A list that begins with the master. */
  masterManagement(DomainID: number, UserMasterName: string): Observable<MasterFilterGroup[]> {
    const query = { DomainID, UserMasterName };
    return this.api.get(queryText(AdminReport.masterManagement, query));
  }

  /** The user's own saved filters, of all reports. */
  getUserFilter(
    DomainID: number,
    UserFilterID = 0,
    ReportName = '',
  ): Observable<UserFilter[] | null> {
    // `asyncTrainingApi` gives only the domain, so 0 and '' go into its query. The reply may be
    // null, which those who call this directly have to handle.
    const query = { DomainID, UserFilterID, ReportName };
    return this.api.get(queryText(AdminReport.getUserFilter, query));
  }

  /**
   * The filter goes out whole, and by the same path whether its userFilterID is 0, as in
   * `newFilter`, or that of a saved one.
   */
  postUserFilter(filter: UserFilter): Observable<unknown> {
    return this.api.post(AdminReport.postUserFilter, filter);
  }

  /** Sends a request to the report of that name. */
  ElearnReports<Reply>(request: ReportRequest, api: ReportApi): Observable<Reply> {
    // `api` is a key of `AdminReport` and so picks the path. `Reply` is merely what the caller
    // expects; nothing here checks the answer against it.
    return this.api.post(AdminReport[api], request);
  }

  /** `ElearnReports` under the name that the reports on the calculators have for it. */
  getUserAccessReport<Reply>(request: ReportRequest, api: ReportApi): Observable<Reply> {
    return this.ElearnReports(request, api);
  }

  liUsersReport(request: object): Observable<unknown> {
    return this.api.post(AdminReport.liUsersReport, request);
  }

  /** The audiences of these users, and the rules that follow from them. */
  audienceRuleReport(
    DomainID: number,
    UserCodes: readonly string[],
  ): Observable<AudienceRuleReply | null> {
    // The domain travels in the address but the codes in the body, so a long list of users doesn't
    // lengthen the address.
    return this.api.post(queryText(AdminReport.audienceRuleReport, { DomainID }), { UserCodes });
  }

  /**
   * Asks for a report of which the server mails a link. The user hears of the link at once, and
   * of a failure in its place.
   */
  async queueReport(
    page: PageVisit,
    request: Observable<unknown>,
    operation: Operation = 'queueReport',
  ): Promise<void> {
    // Leaves before any message appears, so a second click while the page is busy neither
    // announces nor requests another report.
    if (page.busy()) return;
    const text = 'REPORTLINKFORWARD';
    // Not awaited: the request below starts while this message is still open.
    void this.modalService.success(text);
    // Closes the announcement only if it is still the latest dialog. If the user has closed it or
    // another has opened since, `close` could take away the wrong one.
    const says = (failure: string) => {
      if (this.modalService.latest()?.text === text) this.modalService.close();
      void this.modalService.error(failure);
    };
    // `whenDone` is called inside the function, so it is up to `page.run` when the request begins.
    await page.run(operation, () => whenDone(request), { says });
  }

  /**
   * The loaders for courses, learning paths and assessments take their topics from here, while
   * `libraryreport` has its own source in `librarytopic`. Posted bodies spell the key `domainID`,
   * queries `DomainID`.
   */
  getMasterTopicName(domainID: number): Observable<TopicEntry[]> {
    return this.api.post(classroomTrainingModuleKeys.topicListDetails, { domainID });
  }

  /** Of all topics unless one is given. */
  getCourseName(DomainID: number, TopicID = 0): Observable<CourseEntry[]> {
    return this.api.get(queryText(blended.getCourseName, { DomainID, TopicID }));
  }

  /**
   * Only the domain varies; the other members are sent blank. Feedback of different types comes in
   * one list, which `filtersOfTrainings` later splits by `typeName`.
   */
  feedbackListDetails(domainID: number): Observable<FeedbackEntry[]> {
    return this.api.post(classroomTrainingModuleKeys.feedbackListDetails, {
      feedbackID: 0,
      name: '',
      description: '',
      feedbackTypeID: 0,
      typeName: '',
      domainID,
      response: '',
    });
  }

  /**
   * Categories of courses. Those of questions and of trainings have the same entry type but come
   * from `getQuestionCategory` and `getCategoryList`.
   */
  courseCategory(domainID: number): Observable<CategoryEntry[]> {
    const query = { categoryID: 0, domainID, name: '', response: '' };
    return this.api.post(AdminCourse.courseCategory, query);
  }

  getCompetencyProficiencyType(DomainID: number): Observable<Competencies> {
    return competenciesByType(this.api, DomainID);
  }

  switchOptions(DomainID: number): Observable<SwitchOptions> {
    return this.api.get(queryText(multitenancy.switchOptions, { DomainID }));
  }

  /**
   * Three loaders ask for this list, and each returns it under another name: LIGroup,
   * LPInterventionGroup and AssessmentInterventionGroup.
   */
  getLearningInterventionGroup(DomainID: number): Observable<GroupEntry[]> {
    return this.api.get(queryText(blended.getLearningInterventionGroup, { DomainID }));
  }

  /**
   * TopicID is fixed at 0 here, whereas `getCourseName` lets the caller choose.
   * `getAssessmentList` passes through this method, so a change here also reaches the trainings.
   */
  getAssessmentName(DomainID: number): Observable<AssessmentEntry[]> {
    return this.api.get(queryText(blended.getAssessmentName, { DomainID, TopicID: 0 }));
  }

  /** The assessments that trainings can have. */
  getAssessmentList(DomainID: number): Observable<AssessmentEntry[]> {
    return this.getAssessmentName(DomainID);
  }

  getQuestionCategory(domainID: number): Observable<CategoryEntry[]> {
    return this.api.post(AdminAssessment.Category, {
      categoryID: 0,
      parent_ID: 0,
      domainID,
      name: '',
      description: '',
      response: '',
    });
  }

  getQuestionBank(DomainID: number): Observable<QuestionBankEntry[]> {
    return this.api.get(queryText(AdminAssessment.getQuestionBankName, { DomainID }));
  }

  /**
   * `active_flag` is always sent as true; callers can set nothing but the domain.
   */
  getQuestionComplexityLevel(domainID: number): Observable<ComplexityEntry[]> {
    return this.api.post(AdminAssessment.complexityListDetails, {
      complexityID: 0,
      domainID,
      name: '',
      description: '',
      active_flag: true,
      response: '',
    });
  }

  getTrainingList(DomainID: number): Observable<TrainingEntry[]> {
    return this.api.get(queryText(AdminAssessment.getTrainingList, { DomainID }));
  }

  getCategoryList(domainID: number): Observable<CategoryEntry[]> {
    return this.api.post(classroomTrainingModuleKeys.categoryListDetails, { domainID });
  }

  /**
   * May name a venue several times, once for each booked session. `trainingLists` drops the
   * repeats; other callers have to do so themselves.
   */
  getVenueList(domainID: number): Observable<VenueEntry[]> {
    return this.api.post(classroomTrainingModuleKeys.venueListDetails, { domainID });
  }

  getLanguageList(domainID: number): Observable<LanguageEntry[]> {
    return this.api.post(classroomTrainingModuleKeys.languageListDetails, { domainID });
  }

  getDocumentList(DomainID: number, filter: DocumentFilter = {}): Observable<DocumentEntry[]> {
    // Later spreads win: with { keywords: 'fire' } the query has that keyword and '' for the other
    // seven. A key passed as undefined would also replace its blank.
    const query = { DomainID, ...noFilter, ...filter };
    return this.api.get(queryText(AdminLibrary.getDocument, query));
  }

  librarytopic(domainID: number): Observable<TopicEntry[]> {
    return this.api.post(AdminLibrary.getTopicList, { domainID });
  }

  docformat(DomainID: number): Observable<DocumentTypeEntry[]> {
    return this.api.get(queryText(AdminLibrary.getDocumentType, { DomainID }));
  }

  ojtForms(DomainID: number): Observable<OjtFormEntry[]> {
    return this.api.get(queryText(ojt.FormName, { DomainID }));
  }

  /** What the reports on courses are filtered by. */
  asyncApi(domainID: number, moduleCode: string, reportName: string) {
    // If SwitchOptions fails, LIGroup and ReportFilter are never asked for, and the promise
    // rejects without handing over the five lists already loaded.
    return inTurn({
      Topic: () => this.getMasterTopicName(domainID),
      // Without a TopicID the default 0 goes out, which stands for all topics.
      Course: () => this.getCourseName(domainID),
      Feedback: () => this.feedbackListDetails(domainID),
      CourseCategory: () => this.courseCategory(domainID),
      Competency: () => this.getCompetencyProficiencyType(domainID),
      SwitchOptions: () => this.switchOptions(domainID),
      LIGroup: () => this.getLearningInterventionGroup(domainID),
      ReportFilter: () => this.getReportFilter(domainID, moduleCode, reportName),
    });
  }

  /**
   * The names are what callers read from the result, and they differ between loaders: the filter
   * rows are LPReportFilter here, ReportFilter in `asyncApi` and reportFilter in `libraryreport`.
   */
  asyncLPApi(domainID: number, moduleCode: string, reportName: string) {
    return inTurn({
      LPReportFilter: () => this.getReportFilter(domainID, moduleCode, reportName),
      LPTopic: () => this.getMasterTopicName(domainID),
      LPInterventionGroup: () => this.getLearningInterventionGroup(domainID),
      Feedback: () => this.feedbackListDetails(domainID),
    });
  }

  libraryreport(domainID: number, moduleCode: string, reportName: string) {
    return inTurn({
      reportFilter: () => this.getReportFilter(domainID, moduleCode, reportName),
      topicListData: () => this.librarytopic(domainID),
      languageListData: () => this.getLanguageList(domainID),
      docformat: () => this.docformat(domainID),
    });
  }

  /**
   * `filtersOfTrainings` derives its input type from this result, so renaming a member here shows
   * up there as a type error.
   */
  asyncTrainingApi(domainID: number, moduleCode: string, reportName: string) {
    return inTurn({
      trainingListData: () => this.getTrainingList(domainID),
      categoryListData: () => this.getCategoryList(domainID),
      venueListDetails: () => this.getVenueList(domainID),
      languageListData: () => this.getLanguageList(domainID),
      documentList: () => this.getDocumentList(domainID),
      assessmentList: () => this.getAssessmentList(domainID),
      feedbackList: () => this.feedbackListDetails(domainID),
      reportFilter: () => this.getReportFilter(domainID, moduleCode, reportName),
      // The declared type keeps its null, although `listed` passes a null reply through `listOf`
      // first.
      userFilter: () => this.getUserFilter(domainID),
    });
  }

  asyncAssessmentApi(domainID: number, moduleCode: string, reportName: string) {
    return inTurn({
      AssessmentReportFilter: () => this.getReportFilter(domainID, moduleCode, reportName),
      AssessmentTopic: () => this.getMasterTopicName(domainID),
      AssessmentInterventionGroup: () => this.getLearningInterventionGroup(domainID),
      Competency: () => this.getCompetencyProficiencyType(domainID),
      AssessmentName: () => this.getAssessmentName(domainID),
      QuestionCategory: () => this.getQuestionCategory(domainID),
      QuestionBankName: () => this.getQuestionBank(domainID),
      QuestionComplexityLevel: () => this.getQuestionComplexityLevel(domainID),
    });
  }

  /**
   * Even a single request goes through `inTurn`, which gives callers a promise of a record as the
   * other loaders do.
   */
  asyncIMSApi(domainID: number, moduleCode: string, reportName: string) {
    return inTurn({
      reportFilter: () => this.getReportFilter(domainID, moduleCode, reportName),
    });
  }

  /**
   * Returns a promise as well, in spite of its name.
   */
  syncApi(domainID: number, moduleCode: string, reportName: string) {
    return this.asyncIMSApi(domainID, moduleCode, reportName);
  }

  /**
   * Makes the same request as `asyncIMSApi`, but returns the rows under the name that `asyncLPApi`
   * uses.
   */
  asyncLPRefDocApi(domainID: number, moduleCode: string, reportName: string) {
    return inTurn({
      LPReportFilter: () => this.getReportFilter(domainID, moduleCode, reportName),
    });
  }

  ojtreport(domainID: number, moduleCode: string, reportName: string) {
    return inTurn({
      reportFilter: () => this.getReportFilter(domainID, moduleCode, reportName),
      ojtOBPF: () => this.ojtForms(domainID),
    });
  }
}
