/*
 * Sends the requests for two kinds of company definitions, masters and fields, and for the lists
 * to choose from when describing them. Both kinds have the same four shapes of use where needed:
 * saving and managing post a record, and details are read by domain and code. Answers are passed
 * on as they come, including null, which callers have to handle.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { queryText } from '#protocol/query-text';
import type {
  ControlTypeRow,
  MasterCategoryRow,
  MasterTypeRow,
  WireRecord,
} from '#protocol/users/definitions';
import { addModifyCompanyFields, addModifyUserFields, CompanyMaster } from '#protocol/users/paths';

/** Requests for the masters and fields that describe companies. */
@Service()
export class AddModifyCompanyMasterService extends BaseService {
  addModifyCompanyMaster(record: WireRecord): Observable<unknown> {
    return this.api.post(CompanyMaster.addModifyCompanyMaster, record);
  }

  getCompanyMasterList(DomainID: number): Observable<readonly WireRecord[] | null> {
    return this.api.get(queryText(CompanyMaster.getCompanyMasterList, { DomainID }));
  }

  getCompanyMasterDetails(
    DomainID: number,
    CompanyMasterCode: string,
  ): Observable<WireRecord | null> {
    // The code goes out as `CompanyMasterCode`; the details of a field use `CompanyFieldCode`
    // instead, so the two query objects can't be swapped.
    const query = { DomainID, CompanyMasterCode };
    return this.api.get(queryText(CompanyMaster.getCompanyMasterDetails, query));
  }

  manageCompanyMaster(body: WireRecord): Observable<readonly WireRecord[] | null> {
    return this.api.post(CompanyMaster.manageCompanyMaster, body);
  }

  /**
   * The path belongs to the group for user fields, so a change to that group affects companies
   * too.
   */
  getControlType(): Observable<readonly ControlTypeRow[] | null> {
    return this.api.get(addModifyUserFields.getControlType);
  }

  addModifyCompanyFields(record: WireRecord): Observable<unknown> {
    // Without `this`, the name means the imported group of paths and not the method around it.
    return this.api.post(addModifyCompanyFields.postCompanyFields, record);
  }

  getCompanyFieldDetails(
    DomainID: number,
    CompanyFieldCode: string,
  ): Observable<WireRecord | null> {
    const query = { DomainID, CompanyFieldCode };
    return this.api.get(queryText(addModifyCompanyFields.getCompanyFieldDetails, query));
  }

  /**
   * Answers with records or null, whereas the result of saving a field is left as unknown.
   */
  manageCompanyFields(body: WireRecord): Observable<readonly WireRecord[] | null> {
    return this.api.post(addModifyCompanyFields.manageCompanyFields, body);
  }

  getMastersType(DomainID: number): Observable<readonly MasterTypeRow[] | null> {
    return this.api.get(queryText(addModifyCompanyFields.getMasterType, { DomainID }));
  }

  /**
   * Null is a possible answer here, as it is for `getMastersType`.
   */
  getCategories(DomainID: number): Observable<readonly MasterCategoryRow[] | null> {
    return this.api.get(queryText(addModifyCompanyFields.masterCategories, { DomainID }));
  }
}
