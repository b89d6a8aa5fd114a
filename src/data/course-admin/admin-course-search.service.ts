import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { UploadReply } from '#core/file-address';
import { uploadPath } from '#core/upload-path';
import { classroomTrainingModuleKeys } from '#protocol/classroom/paths';
import type {
  AdminTopicNode,
  CourseSearchCriteria,
  FoundCourse,
  NameRequest,
  TopicDeletion,
  TopicRequest,
} from '#protocol/course-admin/courses';
import { AdminCourse } from '#protocol/course-admin/paths';
import { queryText } from '#protocol/query-text';
import type { CategoryEntry } from '#protocol/reports/filter-lists';

/** Finds courses for administrators, and keeps the topics that they are filed under. */
@Service()
export class AdminCourseSearchService extends BaseService {
  getCourseListCategory(request: NameRequest): Observable<CategoryEntry[]> {
    return this.api.post(AdminCourse.courseCategory, request);
  }

  getCourseListTopic(request: TopicRequest): Observable<AdminTopicNode[]> {
    return this.api.post(AdminCourse.topicListDetails, request);
  }

  /** Ids are joined by ","; "ALL" courses are mandatory or not. */
  getElearnAdminSearchList(
    DomainID: number,
    TopicIDs: string,
    CategoryIDs: string,
    Course_ID: string,
    CourseName: string,
    CompetencyName: string,
    CourseMandatory: string,
  ): Observable<FoundCourse[]> {
    const query = { DomainID, TopicIDs, CategoryIDs, Course_ID, CourseName };
    return this.api.get(
      queryText(AdminCourse.courseSearch, { ...query, CompetencyName, CourseMandatory }),
    );
  }

  deleteCourseListTopic(request: TopicDeletion): Observable<AdminTopicNode[]> {
    return this.api.post(classroomTrainingModuleKeys.manageTopic, request);
  }

  /** A topic's picture, or a course's small one. */
  elearntFileUploade(
    domainID: number,
    userAccountID: number | string,
    form: FormData,
  ): Observable<UploadReply | null> {
    return this.api.post(uploadPath(domainID, userAccountID, 'ELEARNADMIN'), form);
  }

  searchCourses(criteria: CourseSearchCriteria): Observable<FoundCourse[]> {
    return this.api.post(AdminCourse.searchCourse, criteria);
  }
}
