import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { Communication } from '#protocol/communication/paths';
import { queryText } from '#protocol/query-text';
import type { DomainRow, MenuStructureNode } from '#protocol/tenants/paths';
import { type AuthorityRow, type DomainModules, rightsManagement } from '#protocol/users/paths';

const { AuthorityManagement, DomainModuleAssignment } = rightsManagement;

/** What gives entries of one's own menu to the profiles of any tenant. */
@Service()
export class DomainModuleAssignService extends BaseService {
  getHierarchicalMenu(DomainID: number): Observable<MenuStructureNode[]> {
    return this.api.get(queryText(AuthorityManagement.HierarchicalMenu, { DomainID }));
  }

  getDomainList(): Observable<DomainRow[]> {
    return this.api.get(Communication.GetAllDomain);
  }

  getAuthirityList(DomainID: number): Observable<AuthorityRow[]> {
    return this.api.get(queryText(AuthorityManagement.AuthorityList, { DomainID }));
  }

  mapDomainModuleAssignment(modules: DomainModules): Observable<unknown> {
    return this.api.post(DomainModuleAssignment, modules);
  }
}
