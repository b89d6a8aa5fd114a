/*
 * Gathers the requests that fill the choices in path editors: conditions, topics, courses,
 * assessments, batches, ratings, feedback forms and user masters. Each method builds an address,
 * hands it to the inherited api and returns the reply as an Observable, without keeping anything.
 * As the class is abstract, an editor's own service extends it and adds what its kind of path
 * needs.
 */
import { map, type Observable } from 'rxjs';
import { AdminAssessment } from '#protocol/assessments/paths';
import type { ModuleMasterRow } from '#protocol/learning-path-admin/assignment';
import type {
  LearningPathCondition,
  PathBatchEntry,
  PathEntry,
  PathTopicEntry,
  RatingEntry,
} from '#protocol/learning-path-admin/path-records';
import { AdminLearningPath } from '#protocol/learning-path-admin/paths';
import { queryText } from '#protocol/query-text';
import type {
  AssessmentEntry,
  CategoryEntry,
  CourseEntry,
  FeedbackEntry,
  TrainingEntry,
} from '#protocol/reports/filter-lists';
import { type MasterReply, readMasters } from '#protocol/reports/masters';
import { type MasterFilterGroup, reportTeamPerformance } from '#protocol/reports/paths';
import { PathRequestsService } from '#data/learning-path-admin/path-requests.service';

const { blended } = AdminLearningPath;

/** Requests that the editors of all kinds of paths need. */
export abstract class PathStepsService extends PathRequestsService {
  /**
   * Like the other lists here that are typed with null, the reply may be null instead of an empty
   * list, and callers have to deal with that.
   */
  getLearningPathCondition(DomainID: number): Observable<LearningPathCondition[] | null> {
    return this.api.get(queryText(blended.getLearningPathCondition, { DomainID }));
  }

  /**
   * Asks for the assessments of one topic, so a change of topic needs a new request.
   */
  getAssessmentName(DomainID: number, TopicID: number): Observable<AssessmentEntry[] | null> {
    return this.api.get(queryText(blended.getAssessmentName, { DomainID, TopicID }));
  }

  getCourseName(DomainID: number, TopicID: number): Observable<CourseEntry[] | null> {
    return this.api.get(queryText(blended.getCourseName, { DomainID, TopicID }));
  }

  getBatchName(DomainID: number): Observable<PathBatchEntry[] | null> {
    return this.api.get(queryText(blended.getBatchName, { DomainID }));
  }

  getLearningPathName(DomainID: number): Observable<PathEntry[] | null> {
    return this.api.get(queryText(blended.getLearningPathName, { DomainID }));
  }

  /**
   * Posts the caller's object as the body just as it is; the caller has to supply the members that
   * the server expects.
   */
  getSetRating(request: object): Observable<RatingEntry[] | null> {
    return this.api.post(blended.getSetRating, request);
  }

  getSetFeedback(request: object): Observable<FeedbackEntry[] | null> {
    return this.api.post(blended.getSetFeedback, request);
  }

  getMasterTopicName(DomainID: number): Observable<PathTopicEntry[] | null> {
    return this.api.get(queryText(blended.getMasterTopicName, { DomainID }));
  }

  /**
   * Adds no address of its own but relies on the inherited pathMasters, so a change there reaches
   * the editors too.
   */
  getLPUserMaster(domainID: number): Observable<ModuleMasterRow[] | null> {
    return this.pathMasters(domainID);
  }

  /** The user masters, with the values that this administrator may choose. */
  getMasterData(DomainID: number, RA_UserId: number): Observable<MasterFilterGroup[]> {
    // The raw reply may be null. It goes through readMasters, so callers get groups and needn't
    // check for null, unlike with the other lists.
    return this.api
      .get<MasterReply[] | null>(
        queryText(reportTeamPerformance.getMaster, { DomainID, RA_UserId }),
      )
      .pipe(map(readMasters));
  }

  getTrainingCategory(DomainID: number): Observable<CategoryEntry[] | null> {
    // The name is sent along though it is empty, so the request asks for no particular category.
    const query = { DomainID, CategoryName: '' };
    return this.api.get(queryText(AdminAssessment.getTrainingCategory, query));
  }

  getTrainingList(DomainID: number): Observable<TrainingEntry[] | null> {
    return this.api.get(queryText(AdminAssessment.getTrainingList, { DomainID }));
  }
}
