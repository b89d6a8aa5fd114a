/*
 * Sends the requests for the values of user masters and leaves the answers as they are. Reads name
 * the domain and, where needed, an id in the query; writes post the record.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { queryText } from '#protocol/query-text';
import type { WireRecord } from '#protocol/users/definitions';
import { UserMaster } from '#protocol/users/paths';

/** Requests for the values of user masters. */
@Service()
export class AddModifyUserMasterDataService extends BaseService {
  addModifyUserMasterData(record: WireRecord): Observable<unknown> {
    return this.api.post(UserMaster.addModifyUserMasterData, record);
  }

  /**
   * The type allows null instead of a list, so callers must replace it before mapping.
   */
  getUserMasterDataList(DomainID: number): Observable<readonly WireRecord[] | null> {
    return this.api.get(queryText(UserMaster.getUserMasterDataList, { DomainID }));
  }

  /**
   * `UserMasterDataID` names one value, while `getParentUserMasterList` takes the id of a master.
   */
  getUserMasterDataDetails(
    DomainID: number,
    UserMasterDataID: string,
  ): Observable<WireRecord | null> {
    const query = { DomainID, UserMasterDataID };
    return this.api.get(queryText(UserMaster.getUserMasterDataDetails, query));
  }

  getParentUserMasterList(
    DomainID: number,
    UserMasterID: string,
  ): Observable<readonly WireRecord[] | null> {
    return this.api.get(queryText(UserMaster.getParentUserMasterList, { DomainID, UserMasterID }));
  }

  /**
   * Answers with records or null, unlike the save, whose answer is untyped.
   */
  manageUserMasterData(body: WireRecord): Observable<readonly WireRecord[] | null> {
    return this.api.post(UserMaster.manageUserMasterData, body);
  }
}
