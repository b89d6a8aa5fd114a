import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { Communication } from '#protocol/communication/paths';
import type { DomainRow } from '#protocol/tenant-settings/paths';
import { type DomainModules, rightsManagement } from '#protocol/users/paths';
import { AuthorityManagementService } from '../authority-management.service';

/** Requests that assign menu entries to profiles of any tenant. */
@Service()
export class DomainModuleAssignService extends AuthorityManagementService {
  getDomainList(): Observable<DomainRow[]> {
    return this.api.get(Communication.GetAllDomain);
  }

  mapDomainModuleAssignment(modules: DomainModules): Observable<unknown> {
    return this.api.post(rightsManagement.DomainModuleAssignment, modules);
  }
}
