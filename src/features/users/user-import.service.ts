/*
 * Sends the requests for locking accounts and for importing users: looking up types, getting a
 * template and uploading a file. The methods return what `api` gives them, so reading the reply
 * and handling a failure are up to the caller.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { queryText } from '#protocol/query-text';
import { type LockRequest, UserImport } from '#protocol/users/paths';
import type { UserImportReply, UserTypeReply } from '#protocol/users/user-import';

/** Requests that lock accounts, and import users from spreadsheets. */
@Service()
export class UserImportService extends BaseService {
  lockunlockUser(request: LockRequest): Observable<unknown> {
    return this.api.post(UserImport.LockUnlockUsers, request);
  }

  getUserType(
    DomainID: number,
    MasterName: string,
    PerentID: string | number,
  ): Observable<UserTypeReply> {
    // The keys come from the parameter names, so a new spelling of PerentID here would also change
    // the request.
    const query = { DomainID, MasterName, PerentID };
    return this.api.get(queryText(UserImport.getUserType, query));
  }

  /** Makes a template for this type of users, and returns its path. */
  downloadUserImportExcel(
    DomainID: number,
    UserType: string,
    IsMasterDataCode: boolean,
  ): Observable<unknown> {
    const query = { DomainID, UserType, IsMasterDataCode };
    return this.api.get(queryText(UserImport.downloadUserImportExcel, query));
  }

  uploadUserImportExcel(
    DomainID: number,
    UserType: string,
    IsMasterDataCode: boolean,
    IsIncrementalData: boolean,
    file: FormData,
  ): Observable<UserImportReply | string | null> {
    // Both flags travel in the query and the file alone is the body. Callers must expect a text or
    // null as well as an object.
    const query = { DomainID, UserType, IsMasterDataCode, IsIncrementalData };
    return this.api.post(queryText(UserImport.uploadUserImportExcel, query), file);
  }
}
