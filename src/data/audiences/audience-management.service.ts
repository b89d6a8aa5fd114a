/*
 * Turns calls about audiences into requests to the server, one per call, and hands back the
 * Observable of the reply. Lookups by tenant are GETs, mostly with parameters put in the address
 * by `queryText`; changes, member lookups and the object mapping are POSTs with a body. Replies
 * typed as `TableReply` go through `firstTable`, so callers get plain rows, while other replies
 * mostly pass as they come. Many parameters lend their names to the query's keys, so renaming one
 * changes the request.
 */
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
import { listOf } from '#protocol/list-of';
import { queryText } from '#protocol/query-text';
import { type MasterReply, readMasters } from '#protocol/reports/masters';
import { type MasterFilterGroup, reportTeamPerformance } from '#protocol/reports/paths';

/** Audiences: who belongs to them, and what is assigned to them. */
@Service()
export class AudienceManagementService extends BaseService {
  getMasterData(DomainID: number, RA_UserId: number): Observable<MasterFilterGroup[]> {
    // The role is fixed here, so the caller chooses only the tenant and the user.
    const query = { DomainID, RA_UserId, Role: 'ADMIN' };
    return this.api
      .get<MasterReply[] | null>(queryText(reportTeamPerformance.getMaster, query))
      .pipe(map(readMasters));
  }

  AudienceMasterList(Ref_Domain_ID: number): Observable<readonly AudienceMaster[]> {
    return this.api
      .get<TableReply<AudienceMaster>>(queryText(paths.getAudienceMaster, { Ref_Domain_ID }))
      .pipe(map(firstTable));
  }

  /** The same list as `AudienceMasterList`: the service knows the tenant under this name too. */
  getAudienceMasterList(Domain_ID: number): Observable<readonly AudienceMaster[]> {
    return this.api
      .get<TableReply<AudienceMaster>>(queryText(paths.getAudienceMaster, { Domain_ID }))
      .pipe(map(firstTable));
  }

  addAudienceMaster(body: object): Observable<unknown> {
    return this.api.post(paths.addAudienceMaster, body);
  }

  updateAudienceMaster(body: object): Observable<unknown> {
    return this.api.post(paths.updateAudienceMaster, body);
  }

  /**
   * Like adding and updating, deleting is a POST with a body, and the compiler checks no field of
   * it.
   */
  deleteAudienceName(body: object): Observable<unknown> {
    return this.api.post(paths.deleteAudienceMaster, body);
  }

  filterMasterData(
    Ref_Domain_ID: number,
    SearchText: string,
  ): Observable<readonly AuthorityUser[]> {
    const query = { Ref_Domain_ID, SearchText };
    return this.api
      .get<TableReply<AuthorityUser>>(queryText(paths.filterMasterData, query))
      .pipe(map(firstTable));
  }

  addAudienceFlilter(body: DefinitionRequest): Observable<unknown> {
    return this.api.post(paths.filterMasterDataAdd, body);
  }

  updateAudienceFlilter(body: DefinitionRequest): Observable<unknown> {
    return this.api.post(paths.filterMasterDataupdate, body);
  }

  /**
   * The reply isn't given a fallback, so callers must be ready for null.
   */
  getAudienceFilterList(
    Ref_Domain_ID: number,
    AudienceCode: string,
  ): Observable<SavedAudienceFilters | null> {
    return this.api.get(queryText(paths.getAudienceFilterList, { Ref_Domain_ID, AudienceCode }));
  }

  /**
   * Another name for `getAudienceFilterList`: it makes the same request, so a change there shows
   * here too.
   */
  getAudienceName(domainID: number, code: string): Observable<SavedAudienceFilters | null> {
    return this.getAudienceFilterList(domainID, code);
  }

  getFilter(Ref_Domain_ID: number): Observable<unknown> {
    return this.api.get(queryText(paths.getFilter, { Ref_Domain_ID }));
  }

  /**
   * The code's key is spelled `Audience_Code` here but `AudienceCode` in `getAudienceFilterList`,
   * so one query can't stand in for the other.
   */
  getAudienceList(Ref_Domain_ID: number, Audience_Code: string): Observable<unknown> {
    return this.api.get(queryText(paths.getAudienceList, { Ref_Domain_ID, Audience_Code }));
  }

  get_TargetAudience_FilterList(): Observable<unknown> {
    return this.api.get(paths.get_TargetAudience_FilterList);
  }

  getTargetAudience(body: MembersRequest): Observable<readonly object[]> {
    return this.api.post<TableReply<object>>(paths.getTargetAudience, body).pipe(map(firstTable));
  }

  /**
   * Takes the same type of body as `addAudienceFlilter` and `updateAudienceFlilter`, so one
   * definition can be sent to any of the three.
   */
  getTargetAudienceList(body: DefinitionRequest): Observable<readonly object[]> {
    return this.api
      .post<TableReply<object>>(paths.getTargetAudienceList, body)
      .pipe(map(firstTable));
  }

  getObjectMapping(body: object): Observable<unknown> {
    return this.api.post(paths.getObjectMapping, body);
  }
}

/** Without rows there may be no table, and no reply either. */
function firstTable<Row>(reply: TableReply<Row> | null): readonly Row[] {
  // A null reply and a reply without a table both reach `listOf` as undefined, which leaves it one
  // kind of absence to deal with.
  return listOf(reply?.Table);
}
