import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { AdminCourse } from '#protocol/course-admin/paths';

export interface StatusReply {
  /** The messages, joined by ",". */
  readonly CourseStatus?: string;
}

export interface DeletionReply {
  /** "0" if a course is in use and wasn't deleted. */
  readonly CourseDelete?: string | number;
}

/** Requests that activate, deactivate and delete courses. Their ids are joined by ",". */
@Service()
export class CourseStatusAndDeleteService extends BaseService {
  modifyCourseStatus(
    courseIDs: string,
    domainID: number,
    accessDomainIDs: number,
    isActive: boolean,
  ): Observable<StatusReply[]> {
    const address = addressOf('CourseStatus', courseIDs, domainID, accessDomainIDs);
    return this.api.post(`${address}&IsActive=${isActive ? 1 : 0}`, '');
  }

  deleteCourse(
    courseIDs: string,
    domainID: number,
    accessDomainIDs: number,
  ): Observable<DeletionReply[]> {
    return this.api.post(addressOf('CourseDelete', courseIDs, domainID, accessDomainIDs), '');
  }
}

/** The address of an action. The commas between the ids aren't escaped. */
function addressOf(
  flag: string,
  courseIDs: string,
  domainID: number,
  accessDomainIDs: number,
): string {
  const courses = `Flag=${flag}&RefCourseID=${courseIDs}`;
  const domains = `Ref_Domain_ID=${domainID}&UserDomainAccessIDs=${accessDomainIDs}`;
  return `${AdminCourse.courseStatus}?${courses}&${domains}`;
}
