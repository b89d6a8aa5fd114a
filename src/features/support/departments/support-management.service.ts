/*
 * Turns calls about departments into requests of the base service's api: reads carry their values
 * in the query, writes send the given object as the body. Nothing is checked or caught here, so
 * that is left to the callers.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { queryText } from '#protocol/query-text';
import type {
  SupportDepartmentRequest,
  SupportManagerRow,
  SupportManagerStatusRequest,
} from '#protocol/support/departments';
import { supportModule as paths } from '#protocol/support/paths';

/**
 * A reply may be '' or null in place of a list, so the list component passes it through listOf.
 */
type Rows = readonly SupportManagerRow[] | '' | null;

/** Requests for the support departments. */
@Service()
export class SupportManagementService extends BaseService {
  postSupportDepartment(department: SupportDepartmentRequest): Observable<unknown> {
    return this.api.post(paths.postSupportDepartment, department);
  }

  getSupportManagerList(DomainID: number, UserDomainAccessID: number): Observable<Rows> {
    return this.api.get(queryText(paths.getSupportManagerList, { DomainID, UserDomainAccessID }));
  }

  /**
   * The reply stays unknown here; the list page gives it a meaning through departmentReplies.
   */
  supportManagerDelete(request: SupportManagerStatusRequest): Observable<unknown> {
    return this.api.post(paths.supportManagerDelete, request);
  }

  /**
   * The reply has the shape of a list although one id is asked for.
   */
  getSupportManagerDetailsById(
    Ref_SManager_ID: number | string,
    DomainID: number,
    UserDomainAccessID: number,
  ): Observable<Rows> {
    const query = { Ref_SManager_ID, DomainID, UserDomainAccessID };
    return this.api.get(queryText(paths.getSupportManagerDetailsById, query));
  }
}
