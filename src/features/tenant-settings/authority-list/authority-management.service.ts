/*
 * Reads the rights profiles of the tenant whose id the caller passes, by one GET request that
 * carries this id as DomainID in its query text.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { queryText } from '#protocol/query-text';
import { type AuthorityRow, rightsManagement } from '#protocol/users';

const { AuthorityManagement } = rightsManagement;

/** The tenant's rights profiles. */
@Service()
export class AuthorityManagementService extends BaseService {
  getAuthirityList(DomainID: number): Observable<AuthorityRow[]> {
    return this._baseServiceHelper._apiService.get(
      queryText(AuthorityManagement.AuthorityList, { DomainID }),
    );
  }
}
