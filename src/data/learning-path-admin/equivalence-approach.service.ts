/*
 * Fetches the lists from which an administrator picks what may stand in for something else:
 * courses, assessments, batches, paths, topics, categories and trainings. The first four are read
 * with a query, the rest are posted with the tenant in the body. Lists may be null and are not
 * replaced by empty ones here.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { AdminAssessment } from '#protocol/assessments/paths';
import { classroomTrainingModuleKeys } from '#protocol/classroom/paths';
import type { AdminTopicNode } from '#protocol/course-admin/courses';
import { AdminCourse } from '#protocol/course-admin/paths';
import { queryText } from '#protocol/query-text';
import type {
  AssessmentEntry,
  CategoryEntry,
  CourseEntry,
  TrainingEntry,
} from '#protocol/reports/filter-lists';

/**
 * Only TrainingBatchID is sure to be there, so it is the one to identify a batch by; code that
 * shows BatchID needs a fallback.
 */
export interface BatchEntry {
  readonly TrainingBatchID: number | string;
  /** The batch's number as people know it. */
  readonly BatchID?: number | string;
}

interface Tenant {
  readonly domainID: number;
}

/** The names of all that can count for something else. */
@Service()
export class EquivalenceApproachService extends BaseService {
  getElearnCourses(DomainID: number): Observable<CourseEntry[] | null> {
    // The topic is fixed at 0 here and for assessments, so callers can't narrow by it;
    // MasterLearningPathService takes it from its caller instead.
    return this.api.get(queryText(AdminAssessment.getCourseName, { DomainID, TopicID: 0 }));
  }

  getAssessment(DomainID: number): Observable<AssessmentEntry[] | null> {
    return this.api.get(queryText(AdminAssessment.getAssessmentName, { DomainID, TopicID: 0 }));
  }

  getClassRoomTraining(DomainID: number): Observable<BatchEntry[] | null> {
    return this.api.get(queryText(AdminAssessment.getbatchName, { DomainID }));
  }

  getLPName(DomainID: number): Observable<{ ID: number; Name: string }[] | null> {
    return this.api.get(queryText(AdminAssessment.LearningPathName, { DomainID }));
  }

  getTopic(domainID: number): Observable<AdminTopicNode[] | null> {
    // The body spells the key domainID, whereas the queries above use DomainID.
    return this.api.post(AdminCourse.topicListDetails, { domainID });
  }

  getCategoryList(request: Tenant): Observable<CategoryEntry[] | null> {
    return this.api.post(AdminCourse.courseCategory, request);
  }

  getSetTrainingList(request: Tenant): Observable<TrainingEntry[] | null> {
    return this.api.post(classroomTrainingModuleKeys.trainingListDetails, request);
  }
}
