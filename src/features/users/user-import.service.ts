import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { queryText } from '#protocol/query-text';
import { type LockRequest, UserImport } from '#protocol/users/paths';

/** Locks accounts, and brings users in from spreadsheets. */
@Service()
export class UserImportService extends BaseService {
  lockunlockUser(request: LockRequest): Observable<unknown> {
    return this.api.post(UserImport.LockUnlockUsers, request);
  }

  getUserType(DomainID: number, MasterName: string, PerentID: string | number) {
    const query = { DomainID, MasterName, PerentID };
    return this.api.get(queryText(UserImport.getUserType, query));
  }

  downloadUserImportExcel(DomainID: number, UserType: string, IsMasterDataCode: boolean) {
    const query = { DomainID, UserType, IsMasterDataCode };
    return this.api.get(queryText(UserImport.downloadUserImportExcel, query));
  }

  uploadUserImportExcel(
    DomainID: number,
    UserType: string,
    IsMasterDataCode: boolean,
    IsIncrementalData: boolean,
    file: FormData,
  ) {
    const query = { DomainID, UserType, IsMasterDataCode, IsIncrementalData };
    return this.api.post(queryText(UserImport.uploadUserImportExcel, query), file);
  }
}
