import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { queryText } from '#protocol/query-text';
import { AdminReport, type MasterFilterGroup, type ReportFilterRow } from '#protocol/reports/paths';
import type { MenuStructureNode } from '#protocol/tenants/paths';
import { type AuthorityRecord, type AuthorityRow, rightsManagement } from '#protocol/users/paths';

const { AuthorityManagement } = rightsManagement;

/** The tenant's rights profiles, and what they can be made of. */
@Service()
export class AuthorityManagementService extends BaseService {
  getAuthirityList(DomainID: number): Observable<AuthorityRow[]> {
    return this.api.get(queryText(AuthorityManagement.AuthorityList, { DomainID }));
  }

  /** A list of one, or of none. */
  getAuthirityDetails(authorityID: number, DomainID: number): Observable<AuthorityRecord[]> {
    const path = `${AuthorityManagement.AuthorityDetails}/${authorityID}`;
    return this.api.get(queryText(path, { DomainID }));
  }

  getHierarchicalMenu(DomainID: number): Observable<MenuStructureNode[]> {
    return this.api.get(queryText(AuthorityManagement.HierarchicalMenu, { DomainID }));
  }

  /** The master of this name, as a list of one. */
  masterManagement(DomainID: number, UserMasterName: string): Observable<MasterFilterGroup[]> {
    return this.api.get(queryText(AdminReport.masterManagement, { DomainID, UserMasterName }));
  }

  getReportFilter(
    DomainID: number,
    ModuleCode: string,
    ReportName: string,
  ): Observable<ReportFilterRow[] | null> {
    const query = { DomainID, ModuleCode, ReportName };
    return this.api.get(queryText(AdminReport.ReportFilter, query));
  }

  /** A new one has the id 0. */
  addModifyAuthority(profile: AuthorityRecord): Observable<unknown> {
    return this.api.post(AuthorityManagement.AuthorityList, profile);
  }
}
