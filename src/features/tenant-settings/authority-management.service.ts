import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { ReportService } from '#data/reports/report.service';
import { queryText } from '#protocol/query-text';
import type { MasterFilterGroup, ReportFilterRow } from '#protocol/reports/paths';
import type { MenuStructureNode } from '#protocol/tenant-settings/paths';
import { type AuthorityRecord, type AuthorityRow, rightsManagement } from '#protocol/users/paths';

const { AuthorityManagement } = rightsManagement;

/** The tenant's rights profiles, and what they can be made of. */
@Service()
export class AuthorityManagementService extends BaseService {
  private readonly reportService = inject(ReportService);

  getAuthirityList(DomainID: number): Observable<AuthorityRow[] | null> {
    return this.api.get(queryText(AuthorityManagement.AuthorityList, { DomainID }));
  }

  /** A list of one, or of none. */
  getAuthirityDetails(authorityID: number, DomainID: number): Observable<AuthorityRecord[] | null> {
    const path = `${AuthorityManagement.AuthorityDetails}/${authorityID}`;
    return this.api.get(queryText(path, { DomainID }));
  }

  getHierarchicalMenu(DomainID: number): Observable<MenuStructureNode[]> {
    return this.api.get(queryText(AuthorityManagement.HierarchicalMenu, { DomainID }));
  }

  /** A list of one, or of none. */
  masterManagement(domainID: number, master: string): Observable<readonly MasterFilterGroup[]> {
    return this.reportService.masterManagement(domainID, master);
  }

  getReportFilter(
    domainID: number,
    moduleCode: string,
    reportName: string,
  ): Observable<readonly ReportFilterRow[]> {
    return this.reportService.getReportFilter(domainID, moduleCode, reportName);
  }

  /** A new one has the id 0. */
  addModifyAuthority(profile: AuthorityRecord): Observable<unknown> {
    return this.api.post(AuthorityManagement.AuthorityList, profile);
  }
}
