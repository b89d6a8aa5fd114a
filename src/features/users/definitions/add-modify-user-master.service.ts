/*
 * Turns the calls of the user definition page into requests, with reads sent as GET and their
 * arguments in the query, and changes sent as POST with a ready-made record. Nothing is kept
 * between calls, and null replies are passed on, so callers have to replace them.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { queryText } from '#protocol/query-text';
import type { ControlTypeRow, MasterCategoryRow, WireRecord } from '#protocol/users/definitions';
import { addModifyCompanyFields, addModifyUserFields, UserMaster } from '#protocol/users/paths';

/** Requests for the masters and fields that describe users. */
@Service()
export class AddModifyUserMasterService extends BaseService {
  addModifyUserMaster(record: WireRecord): Observable<unknown> {
    return this.api.post(UserMaster.addModifyUserMaster, record);
  }

  getUserMasterList(DomainID: number): Observable<readonly WireRecord[] | null> {
    return this.api.get(queryText(UserMaster.getUserMasterList, { DomainID }));
  }

  /**
   * The parameter names double as the keys given to the query, so renaming one changes the
   * request.
   */
  getUserMasterDetails(DomainID: number, UserMasterID: string): Observable<WireRecord | null> {
    return this.api.get(queryText(UserMaster.getUserMasterDetails, { DomainID, UserMasterID }));
  }

  /**
   * The body holds comma-joined ids and one action. The reply has rows of results, which the list
   * turns into messages.
   */
  manageUserMaster(body: WireRecord): Observable<readonly WireRecord[] | null> {
    return this.api.post(UserMaster.manageUserMaster, body);
  }

  getControlType(): Observable<readonly ControlTypeRow[] | null> {
    return this.api.get(addModifyUserFields.getControlType);
  }

  addModifyUserFields(record: WireRecord): Observable<unknown> {
    return this.api.post(addModifyUserFields.postUserFields, record);
  }

  getUserFieldDetails(DomainID: number, UserFieldCode: string): Observable<WireRecord | null> {
    const query = { DomainID, UserFieldCode };
    return this.api.get(queryText(addModifyUserFields.getUserFieldDetails, query));
  }

  manageUserFields(body: WireRecord): Observable<readonly WireRecord[] | null> {
    return this.api.post(addModifyUserFields.manageUserFields, body);
  }

  /**
   * Users take their categories from a path of the company fields, so a change to that path
   * affects both.
   */
  getCategories(DomainID: number): Observable<readonly MasterCategoryRow[] | null> {
    return this.api.get(queryText(addModifyCompanyFields.masterCategories, { DomainID }));
  }
}
