/*
 * Posts to one path for two purposes: only the body differs, an author's record to add or just a
 * domainID to ask for the list, and both replies are typed as author rows.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { AuthorRow, CourseAuthorRecord } from '#protocol/course-admin/courses';
import { AdminCourse } from '#protocol/course-admin/paths';

/** Requests for the authors of courses. */
@Service()
export class CourseAuthorService extends BaseService {
  addAuthor(author: CourseAuthorRecord): Observable<AuthorRow[]> {
    return this.api.post(AdminCourse.Author, author);
  }

  getAuthorList(request: { readonly domainID: number }): Observable<AuthorRow[]> {
    return this.api.post(AdminCourse.Author, request);
  }
}
