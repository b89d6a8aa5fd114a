/*
 * Carries the requests that correct one learner's course records: the two reads put their
 * parameters into the query string, the two writes post the record as the body. Answers pass
 * through from the inherited `api` with a type, but without a check.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type {
  FoundLearner,
  LearnerCourseRow,
  ScormValueCorrection,
} from '#protocol/course-admin/corrections';
import { updatecoursestatusdetails } from '#protocol/course-admin/paths';
import { queryText } from '#protocol/query-text';

/** Requests for a learner's records of courses. */
@Service()
export class UpdateCourseStatusDetailsService extends BaseService {
  getUserDetails(DomainID: number, UserCodeOrEmail: string): Observable<FoundLearner[]> {
    // The property names become the names in the query string, so renaming one changes the
    // request.
    const query = { DomainID, UserCodeOrEmail };
    return this.api.get(queryText(updatecoursestatusdetails.getUserDetails, query));
  }

  getCourseManagement(DomainID: number, UserCode: string): Observable<LearnerCourseRow[]> {
    const query = { DomainID, UserCode };
    return this.api.get(queryText(updatecoursestatusdetails.getCourseManagement, query));
  }

  postCourseManagement(correction: ScormValueCorrection): Observable<unknown> {
    return this.api.post(updatecoursestatusdetails.posCourseManagement, correction);
  }

  postInitializeCourseUser(record: object): Observable<unknown> {
    return this.api.post(updatecoursestatusdetails.postInitializeCourseUser, record);
  }
}
