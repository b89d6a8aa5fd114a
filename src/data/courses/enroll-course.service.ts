import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { ReplyTable } from '#core/reply-table';
import type { CatalogueEnrolRequest } from '#protocol/courses/paths';
import { generic } from '#protocol/event-log';

/** Only one word means that the learner is in. */
export const enrolReplies: ReplyTable = {
  MODULEENROLLED: { type: 'success', text: 'ENROLLSUCCESS' },
  ENROLLATTEMPTSEXCEEDED: { type: 'error', text: 'ENROLLATTEMPTSEXCEEDED' },
  '': { type: 'error', text: 'SOMETHING_WENT_WRONG' },
  '*': { type: 'error', text: 'NO_COURSE_ACCESS' },
};

/** The same for learning paths. */
export const pathEnrolReplies: ReplyTable = {
  ...enrolReplies,
  '*': { type: 'error', text: 'NO_PATH_ACCESS' },
};

/** Enrols the learner in courses and learning paths that nobody assigned to him. */
@Service()
export class EnrollCourseService extends BaseService {
  enrollcourse(domainID: string | number, courseID: string | number): Observable<string> {
    return this.enrol({ DomainID: domainID, Module_ID: courseID, ModuleType: 'Elearn' });
  }

  enrollLearningPath(domainID: string | number, pathID: string | number): Observable<string> {
    return this.enrol({ DomainID: domainID, Module_ID: pathID, ModuleType: 'LearningPath' });
  }

  private enrol(request: CatalogueEnrolRequest): Observable<string> {
    return this.api.post(generic.catalogue_enroll, request);
  }
}
