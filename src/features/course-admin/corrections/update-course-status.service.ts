/*
 * Carries the requests for correcting many assignments and for finding and fixing contradictory
 * records. The count alone puts its parameters into the query string; the others post a body, even
 * the one that merely reads the assignments.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type {
  AssignmentsReply,
  InconsistentData,
  MissingCourseDataRow,
} from '#protocol/course-admin/corrections';
import { UpdateCourseStatus } from '#protocol/course-admin/paths';
import { queryText } from '#protocol/query-text';

/** Requests for the records of many learners, and for contradictory ones. */
@Service()
export class UpdateCourseStatusService extends BaseService {
  IncontinenceDataCount(
    DomainIDs: number,
    ModuleCode: string,
    ModuleIDs: string,
  ): Observable<InconsistentData[]> {
    const query = { DomainIDs, ModuleCode, ModuleIDs };
    return this.api.get(queryText(UpdateCourseStatus.IncontinenceDataCount, query));
  }

  /**
   * `Reply` is the caller's word for what the path of `key` answers; nothing compares the two, so
   * they must be chosen together.
   */
  postData<Reply>(body: object, key: keyof typeof UpdateCourseStatus): Observable<Reply> {
    return this.api.post(UpdateCourseStatus[key], body);
  }

  getViewReportData(request: object): Observable<AssignmentsReply | null> {
    return this.api.post(UpdateCourseStatus.UserAssignedCourses, request);
  }

  syncData(body: { readonly missingData: readonly MissingCourseDataRow[] }): Observable<unknown> {
    return this.api.post(UpdateCourseStatus.SyncUserMissingData, body);
  }
}
