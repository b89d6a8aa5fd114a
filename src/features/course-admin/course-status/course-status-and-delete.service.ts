import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { AdminCourse } from '#protocol/course-admin/paths';
import { queryText } from '#protocol/query-text';

export interface StatusReply {
  /** Messages, joined by ",". */
  readonly CourseStatus?: string;
}

export interface DeletionReply {
  /** "0" for courses that something else needs. */
  readonly CourseDelete?: string | number;
}

/** Activates, deactivates and deletes courses; their ids are joined by ",". */
@Service()
export class CourseStatusAndDeleteService extends BaseService {
  modifyCourseStatus(
    courseIDs: string,
    domainID: number,
    accessDomainIDs: number,
    isActive: boolean,
  ): Observable<StatusReply[]> {
    const query = { ...queryOf('CourseStatus', courseIDs, domainID, accessDomainIDs) };
    return this.api.post(
      queryText(AdminCourse.courseStatus, { ...query, IsActive: isActive ? 1 : 0 }),
      '',
    );
  }

  deleteCourse(
    courseIDs: string,
    domainID: number,
    accessDomainIDs: number,
  ): Observable<DeletionReply[]> {
    const query = queryOf('CourseDelete', courseIDs, domainID, accessDomainIDs);
    return this.api.post(queryText(AdminCourse.courseStatus, query), '');
  }
}

function queryOf(
  Flag: string,
  RefCourseID: string,
  Ref_Domain_ID: number,
  UserDomainAccessIDs: number,
) {
  return { Flag, RefCourseID, Ref_Domain_ID, UserDomainAccessIDs };
}
