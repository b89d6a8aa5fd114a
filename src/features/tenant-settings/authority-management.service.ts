import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { ReportService } from '#data/reports/report.service';
import { queryText } from '#protocol/query-text';
import type { MasterFilterGroup, ReportFilterRow } from '#protocol/reports/paths';
import type { MenuStructureNode } from '#protocol/tenant-settings/paths';
import { type AuthorityRecord, type AuthorityRow, rightsManagement } from '#protocol/users/paths';

const { AuthorityManagement } = rightsManagement;

/** Requests for rights profiles, and for the lists in their form. */
@Service()
export class AuthorityManagementService extends BaseService {
  private readonly reportService = inject(ReportService);

  getAuthirityList(DomainID: number): Observable<AuthorityRow[] | null> {
    return this.api.get(queryText(AuthorityManagement.AuthorityList, { DomainID }));
  }

  /** A profile as the only entry of a list; none if it doesn't exist. */
  getAuthirityDetails(authorityID: number, DomainID: number): Observable<AuthorityRecord[] | null> {
    const path = `${AuthorityManagement.AuthorityDetails}/${authorityID}`;
    return this.api.get(queryText(path, { DomainID }));
  }

  getHierarchicalMenu(DomainID: number): Observable<MenuStructureNode[]> {
    return this.api.get(queryText(AuthorityManagement.HierarchicalMenu, { DomainID }));
  }

  /** A user master as the only entry of a list; none if it doesn't exist. */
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

  /** Saves a profile. A new one has the id 0. */
  addModifyAuthority(profile: AuthorityRecord): Observable<unknown> {
    return this.api.post(AuthorityManagement.AuthorityList, profile);
  }
}
