import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { UploadReply } from '#core/file-address';
import { uploadPath } from '#core/upload-path';
import { AdminAssessment } from '#protocol/assessments/paths';
import { classroomTrainingModuleKeys } from '#protocol/classroom/paths';
import type {
  AdminCourseRecord,
  AdminTopicNode,
  ListResponse,
  NameRequest,
  StoredCourse,
  TopicRequest,
} from '#protocol/course-admin/courses';
import { AdminCourse } from '#protocol/course-admin/paths';
import { queryText } from '#protocol/query-text';
import type {
  AssessmentEntry,
  CategoryEntry,
  Competencies,
  CourseEntry,
  FeedbackEntry,
  LanguageEntry,
  TrainingEntry,
} from '#protocol/reports/filter-lists';
import { competenciesByType } from '../competencies/competencies-by-type';

const anyFeedback = {
  feedbackID: 0,
  name: '',
  feedbackTypeID: 0,
  description: '',
  typeName: '',
  response: '',
};

/** One course for its administrator, and the lists that he chooses from. */
@Service()
export class AdminCourseService extends BaseService {
  getLanguageList(request: NameRequest): Observable<(LanguageEntry & ListResponse)[]> {
    return this.api.post(AdminCourse.languageListDetails, request);
  }

  getElearnCategoryList(request: NameRequest): Observable<(CategoryEntry & ListResponse)[]> {
    return this.api.post(AdminCourse.courseCategory, request);
  }

  getTopicList(request: TopicRequest): Observable<AdminTopicNode[]> {
    return this.api.post(AdminCourse.topicListDetails, request);
  }

  /** A picture of a topic or a course. */
  elearntFileUploade(
    domainID: number,
    userAccountID: number | string,
    form: FormData,
  ): Observable<UploadReply | null> {
    return this.api.post(uploadPath(domainID, userAccountID, 'ELEARNADMIN'), form);
  }

  /** Finds feedback forms; with "GET" all of the tenant's, whatever else the request says. */
  getFeedbackList(
    mode: string,
    request: { readonly domainID: number } & Partial<typeof anyFeedback>,
  ): Observable<FeedbackEntry[]> {
    const body = mode === 'GET' ? { ...request, ...anyFeedback } : request;
    return this.api.post(AdminCourse.feedbackListDetails, body);
  }

  addCourse(course: AdminCourseRecord): Observable<unknown> {
    return this.api.post(AdminCourse.addAdminCourse, course);
  }

  /** What a course consists of. The code is that of the course's type, such as "VIDEO". */
  singleFilePath(
    DomainID: number,
    CourseType: string,
    form: FormData,
  ): Observable<UploadReply | null> {
    return this.api.post(queryText(AdminCourse.singleFile, { DomainID, CourseType }), form);
  }

  getModifyCourse(domainID: number, courseRef: number): Observable<StoredCourse[]> {
    const query = { Domain_ID: domainID, Ref_Course_ID: courseRef };
    return this.api.get(queryText(`${AdminCourse.modifyCourse}${courseRef}`, query));
  }

  getCompetencyProficiencyType(DomainID: number): Observable<Competencies> {
    return competenciesByType(this.api, DomainID);
  }

  getCompetency(DomainID: number): Observable<Competencies> {
    return competenciesByType(this.api, DomainID, AdminAssessment.getCompetency);
  }

  getElearnCourses(DomainID: number): Observable<CourseEntry[]> {
    return this.api.get(queryText(AdminAssessment.getCourseName, { DomainID, TopicID: 0 }));
  }

  getAssessment(DomainID: number): Observable<AssessmentEntry[]> {
    return this.api.get(queryText(AdminAssessment.getAssessmentName, { DomainID, TopicID: 0 }));
  }

  getClassRoomTraining(DomainID: number): Observable<object[]> {
    return this.api.get(queryText(AdminAssessment.getbatchName, { DomainID }));
  }

  getLPName(DomainID: number): Observable<object[]> {
    return this.api.get(queryText(AdminAssessment.LearningPathName, { DomainID }));
  }

  getSetTrainingList(request: { readonly domainID: number }): Observable<TrainingEntry[]> {
    return this.api.post(classroomTrainingModuleKeys.trainingListDetails, request);
  }
}
