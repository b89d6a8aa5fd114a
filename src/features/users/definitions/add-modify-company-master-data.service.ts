/*
 * Sends the requests for the values of companies' masters and hands each answer on unchanged.
 * Reads carry the domain in the query, and writes post the record as it was given.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { queryText } from '#protocol/query-text';
import type { WireRecord } from '#protocol/users/definitions';
import { CompanyMaster } from '#protocol/users/paths';

/** Requests for the values of companies' masters. */
@Service()
export class AddModifyCompanyMasterDataService extends BaseService {
  addModifyCompanyMasterData(record: WireRecord): Observable<unknown> {
    return this.api.post(CompanyMaster.addModifyCompanyMasterData, record);
  }

  getCompanyMasterDataList(DomainID: number): Observable<readonly WireRecord[] | null> {
    return this.api.get(queryText(CompanyMaster.getCompanyMasterDataList, { DomainID }));
  }

  getCompanyMasterDataDetails(
    DomainID: number,
    CompanyMasterDataCode: string,
  ): Observable<WireRecord | null> {
    // The property names become the names in the query, hence their spelling with capitals.
    const query = { DomainID, CompanyMasterDataCode };
    return this.api.get(queryText(CompanyMaster.getCompanyMasterDataDetails, query));
  }

  /**
   * Takes the code of a master, whereas `getCompanyMasterDataDetails` takes the code of a single
   * value.
   */
  getParentCompanyMasterList(
    DomainID: number,
    CompanyMasterCode: string,
  ): Observable<readonly WireRecord[] | null> {
    const query = { DomainID, CompanyMasterCode };
    return this.api.get(queryText(CompanyMaster.getParentCompanyMasterList, query));
  }

  /**
   * Unlike the save above, this post is typed to answer with records, or null.
   */
  manageCompanyMasterData(body: WireRecord): Observable<readonly WireRecord[] | null> {
    return this.api.post(CompanyMaster.manageCompanyMasterData, body);
  }
}
