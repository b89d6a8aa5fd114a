/*
 * Loads and saves learning paths of mixed content and fetches the lists that fill their editor:
 * courses, assessments, batches, trainings, documents, feedback and topics. The addresses come
 * from several modules, since the steps do too. Searching paths and reading their masters is
 * inherited, shared with AdminLearningPathService. Apart from the master data, replies are passed
 * on as they come, and many are typed as possibly null.
 */
import { Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { AdminAssessment } from '#protocol/assessments/paths';
import type { AdminTopicNode } from '#protocol/course-admin/courses';
import { AdminLibrary } from '#protocol/course-admin/paths';
import type { AdminPathRow, PathSearch } from '#protocol/learning-path-admin/learning-paths';
import { AdminLearningPath } from '#protocol/learning-path-admin/paths';
import { queryText } from '#protocol/query-text';
import type {
  AssessmentEntry,
  CategoryEntry,
  CourseEntry,
  DocumentEntry,
  FeedbackEntry,
  TrainingEntry,
} from '#protocol/reports/filter-lists';
import { type MasterReply, readMasters } from '#protocol/reports/masters';
import { type MasterFilterGroup, reportTeamPerformance } from '#protocol/reports/paths';
import { PathRequestsService } from './path-requests.service';

/**
 * Two groups of addresses: those under master load and save a whole path, those under blended
 * mostly fill the choices for its steps.
 */
const { blended, master } = AdminLearningPath;

/** Paths of learning of all kinds, and the lists that their steps are chosen from. */
@Service()
export class MasterLearningPathService extends PathRequestsService {
  getMasterLearningPathDetails(DomainID: number, LearningPathID: number): Observable<unknown> {
    return this.api.get(queryText(master.getLearningPathDetails, { DomainID, LearningPathID }));
  }

  setMasterLearningPathDetails(path: object): Observable<unknown> {
    const form = new FormData();
    // The path is sent as JSON text in one form field, as in postAddLearningPath, but under
    // another field name and without any change to its content.
    form.append('masterLearningPath', JSON.stringify(path));
    return this.api.post(master.setLearningPathDetails, form);
  }

  getLearningPathCondition(DomainID: number): Observable<unknown> {
    return this.api.get(queryText(blended.getLearningPathCondition, { DomainID }));
  }

  /**
   * Unlike the lists that need the tenant alone, this one and the courses are asked for by topic,
   * so they have to be fetched again when another topic is chosen.
   */
  getAssessmentName(DomainID: number, TopicID: number): Observable<AssessmentEntry[] | null> {
    return this.api.get(queryText(blended.getAssessmentName, { DomainID, TopicID }));
  }

  getCourseName(DomainID: number, TopicID: number): Observable<CourseEntry[] | null> {
    return this.api.get(queryText(blended.getCourseName, { DomainID, TopicID }));
  }

  getBatchName(DomainID: number): Observable<object[] | null> {
    return this.api.get(queryText(blended.getBatchName, { DomainID }));
  }

  getLearningPathName(DomainID: number): Observable<AdminPathRow[] | null> {
    return this.api.get(queryText(blended.getLearningPathName, { DomainID }));
  }

  /**
   * Posts the caller's request as it is; its type is just object, so the compiler won't notice a
   * missing or misspelt property.
   */
  getSetRating(request: object): Observable<unknown> {
    return this.api.post(blended.getSetRating, request);
  }

  getSetFeedback(request: object): Observable<FeedbackEntry[] | null> {
    return this.api.post(blended.getSetFeedback, request);
  }

  getMasterTopicName(DomainID: number): Observable<AdminTopicNode[] | null> {
    return this.api.get(queryText(blended.getMasterTopicName, { DomainID }));
  }

  getLPUserMaster(domainID: number): Observable<unknown> {
    // The same inherited call as getUserMaster in AdminLearningPathService, but typed as unknown,
    // so callers must narrow the reply before they use it.
    return this.pathMasters(domainID);
  }

  /** The masters with the values that this administrator may choose. */
  getMasterData(DomainID: number, RA_UserId: number): Observable<MasterFilterGroup[]> {
    // The reply, which may be null, goes through readMasters, so callers get groups rather than
    // raw rows. RxJS also hands map's function the index of the emission; a second parameter added
    // to readMasters would receive that number.
    return this.api
      .get<MasterReply[] | null>(
        queryText(reportTeamPerformance.getMaster, { DomainID, RA_UserId }),
      )
      .pipe(map(readMasters));
  }

  getMasterLearningPathList(search: PathSearch): Observable<AdminPathRow[] | null> {
    // Restricts the inherited search to the kind "MASTER", the same word by which pathPage chooses
    // the page for a path.
    return this.findPaths(search, 'MASTER');
  }

  getTrainingCategory(DomainID: number): Observable<CategoryEntry[] | null> {
    const query = { DomainID, CategoryName: '' };
    return this.api.get(queryText(AdminAssessment.getTrainingCategory, query));
  }

  getTrainingList(DomainID: number): Observable<TrainingEntry[] | null> {
    return this.api.get(queryText(AdminAssessment.getTrainingList, { DomainID }));
  }

  getdocument(DomainID: number): Observable<DocumentEntry[] | null> {
    // The address belongs to the library module, as documents are kept there and not with the
    // paths.
    return this.api.get(queryText(AdminLibrary.documentList, { DomainID }));
  }
}
