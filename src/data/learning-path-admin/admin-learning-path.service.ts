/*
 * Serves the administration of learning paths: finding and saving them, picking questions for
 * their assessments, and assigning them to users. Most methods only pair an address with a query
 * or a body, while saving and the user search reshape what they are given first. Replies are typed
 * as possibly null and are passed on that way, so callers have to handle it. Saving also leaves
 * the creation strategy on the service for later readers.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import type { AssessmentSaved } from '#protocol/assessments/editor';
import type { BankQuestionRow, QuestionBankRow } from '#protocol/assessments/question-banks';
import type { PersonFound } from '#protocol/audiences/user-search';
import type { AdminTopicNode, TopicRequest } from '#protocol/course-admin/courses';
import type {
  LearningPathRecord,
  StoredAssessmentPath,
} from '#protocol/learning-path-admin/assessment-paths';
import type {
  LearningPathAssignment,
  LearningPathAssignmentReply,
  ModuleMasterRow,
} from '#protocol/learning-path-admin/assignment';
import type {
  AdminPathRow,
  PathFilterRequest,
  PathSearch,
} from '#protocol/learning-path-admin/learning-paths';
import { AdminLearningPath } from '#protocol/learning-path-admin/paths';
import { learningpath, type LearningPathListRow } from '#protocol/learning-paths/paths';
import { queryText } from '#protocol/query-text';
import { PathRequestsService } from './path-requests.service';

/** Learning paths for their administrators, and what paths of assessments are built from. */
@Service()
export class AdminLearningPathService extends PathRequestsService {
  /** How questions are chosen in the path that was saved last. */
  creationStrategy = '';

  getQuestionBank(DomainID: number): Observable<QuestionBankRow[] | null> {
    return this.api.get(queryText(AdminLearningPath.getQuestionBank, { DomainID }));
  }

  getQuestionList(
    DomainID: number,
    QuestionBankName: string,
  ): Observable<BankQuestionRow[] | null> {
    const query = { DomainID, QuestionBankName };
    return this.api.get(queryText(AdminLearningPath.getQuestionList, query));
  }

  /**
   * Saves a path. Its assessments have either chosen questions or rules to draw them, never both.
   */
  postAddLearningPath(path: LearningPathRecord): Observable<AssessmentSaved | null> {
    // Noted before the request is made, so it holds the strategy of the latest attempt, whatever
    // the server answers.
    this.creationStrategy = path.creationStrategy;
    // Names the list to be emptied: with "STATIC" the chosen questions stay and the rules go; with
    // any other strategy it is the other way round.
    const left = path.creationStrategy === 'STATIC' ? 'assessmentConfig' : 'questions';
    // The steps are copied, so the caller's path keeps its lists. The computed key comes last and
    // replaces the copied value, and questionListAllData is emptied under both strategies.
    const steps = path.assessment.map((step) => ({ ...step, questionListAllData: [], [left]: [] }));
    // Without steps the spread gets 0, which adds nothing, so questionsAllSelected stays as the
    // caller gave it. With at least one step it is sent empty.
    const sent = { ...path, assessment: steps, ...(steps.length && { questionsAllSelected: [] }) };
    const form = new FormData();
    // The whole path goes as JSON text in a single form field.
    form.append('uploadData', JSON.stringify(sent));
    return this.api.post(AdminLearningPath.postAddLearningPath, form);
  }

  getLearningPathData(
    DomainID: number,
    LearningPathID: number,
  ): Observable<StoredAssessmentPath[] | null> {
    const query = { DomainID, LearningPathID };
    return this.api.get(queryText(AdminLearningPath.getLearningPathData, query));
  }

  getLearningPathList(search: PathSearch): Observable<AdminPathRow[] | null> {
    // No kind is passed here, unlike in MasterLearningPathService, which asks the same inherited
    // search for "MASTER".
    return this.findPaths(search);
  }

  getUserMaster(domainID: number): Observable<ModuleMasterRow[] | null> {
    return this.pathMasters(domainID);
  }

  getLearningPath(Ref_Domain_ID: number): Observable<LearningPathListRow[] | null> {
    return this.api.get(queryText(learningpath.assigned, { Ref_Domain_ID }));
  }

  /** Finds users. Only values that narrow the search are sent. */
  getuserList(
    DomainID: number,
    SearchBy = '',
    SearchParam = '',
    MasterData = '',
    FromDate = '',
    ToDate = '',
    Flag: string | number = '',
  ): Observable<PersonFound[] | null> {
    const narrowing = { SearchBy, SearchParam, MasterData, FromDate, ToDate, Flag };
    // Drops empty texts and also a Flag of the number 0, whereas the text "0" is kept. DomainID is
    // added afterwards and is therefore always sent. A call with 7, "Name" and "Ann" sends just
    // DomainID, SearchBy and SearchParam.
    const used = Object.entries(narrowing).filter(([, value]) => value);
    const query = { DomainID, ...Object.fromEntries(used) };
    return this.api.get(queryText(AdminLearningPath.getUserList, query));
  }

  assignLearningPath(
    assignment: LearningPathAssignment,
  ): Observable<LearningPathAssignmentReply[] | null> {
    return this.api.post(AdminLearningPath.assignLp, assignment);
  }

  getTopicList(request: TopicRequest): Observable<AdminTopicNode[] | null> {
    return this.api.post(AdminLearningPath.topicListDetails, request);
  }

  LPFiltersLIst(filters: PathFilterRequest): Observable<AdminPathRow[] | null> {
    return this.api.post(AdminLearningPath.blended.lpListFilters, filters);
  }
}
