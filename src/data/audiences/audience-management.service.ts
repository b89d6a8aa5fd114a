import { Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type {
  AudienceMaster,
  AuthorityUser,
  DefinitionRequest,
  MembersRequest,
  TableReply,
} from '#protocol/audiences/audiences';
import type { SavedAudienceFilters } from '#protocol/audiences/definition';
import { audiencemanagementmodule as paths } from '#protocol/audiences/paths';
import { queryText } from '#protocol/query-text';
import { type MasterReply, readMasters } from '#protocol/reports/masters';
import { type MasterFilterGroup, reportTeamPerformance } from '#protocol/reports/paths';

/** Audiences: who belongs to them, and what is assigned to them. */
@Service()
export class AudienceManagementService extends BaseService {
  getMasterData(DomainID: number, RA_UserId: number): Observable<MasterFilterGroup[]> {
    const query = { DomainID, RA_UserId, Role: 'ADMIN' };
    return this.api
      .get<MasterReply[] | null>(queryText(reportTeamPerformance.getMaster, query))
      .pipe(map(readMasters));
  }

  AudienceMasterList(Ref_Domain_ID: number): Observable<TableReply<AudienceMaster>> {
    return this.api.get(queryText(paths.getAudienceMaster, { Ref_Domain_ID }));
  }

  addAudienceMaster(body: object): Observable<unknown> {
    return this.api.post(paths.addAudienceMaster, body);
  }

  updateAudienceMaster(body: object): Observable<unknown> {
    return this.api.post(paths.updateAudienceMaster, body);
  }

  deleteAudienceName(body: object): Observable<unknown> {
    return this.api.post(paths.deleteAudienceMaster, body);
  }

  filterMasterData(
    Ref_Domain_ID: number,
    SearchText: string,
  ): Observable<TableReply<AuthorityUser>> {
    return this.api.get(queryText(paths.filterMasterData, { Ref_Domain_ID, SearchText }));
  }

  addAudienceFlilter(body: DefinitionRequest): Observable<unknown> {
    return this.api.post(paths.filterMasterDataAdd, body);
  }

  updateAudienceFlilter(body: DefinitionRequest): Observable<unknown> {
    return this.api.post(paths.filterMasterDataupdate, body);
  }

  getAudienceFilterList(
    Ref_Domain_ID: number,
    AudienceCode: string,
  ): Observable<SavedAudienceFilters> {
    return this.api.get(queryText(paths.getAudienceFilterList, { Ref_Domain_ID, AudienceCode }));
  }

  getTargetAudience(body: MembersRequest): Observable<TableReply<object>> {
    return this.api.post(paths.getTargetAudience, body);
  }

  getTargetAudienceList(body: DefinitionRequest): Observable<TableReply<object>> {
    return this.api.post(paths.getTargetAudienceList, body);
  }

  getObjectMapping(body: object): Observable<unknown> {
    return this.api.post(paths.getObjectMapping, body);
  }
}
