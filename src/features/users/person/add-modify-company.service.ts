/*
 * Sends the company requests and gives their results a form that the shared person code can read.
 * Saving, searching and reading details pass the data on as it is, while getUserFields renames the
 * configuration rows. The list of types, the authorities and the master data come from
 * PersonService.
 */
import { Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { queryText } from '#protocol/query-text';
import { addModifyCompanyFields } from '#protocol/users/paths';
import type {
  CompanyFieldConfigRow,
  CompanyFieldDetails,
  CompanyFieldRecord,
  UsersByField,
} from '#protocol/users/user-record';
import type { PersonFieldRow } from './person-subject';
import { PersonService } from './person.service';

/** Requests for companies with the tenant's configured fields. */
@Service()
export class AddModifyCompanyService extends PersonService {
  addModifyUser(record: CompanyFieldRecord): Observable<unknown> {
    return this.api.post(addModifyCompanyFields.addmodifySupplier, record);
  }

  getUsersSearchList(search: object): Observable<UsersByField | null> {
    return this.api.post(addModifyCompanyFields.supplierSearchList, search);
  }

  /**
   * The parameter is called UserID because the query is, but the company page passes the id of a
   * company, which may be a text.
   */
  getUserDetailsDynamic(
    DomainID: number,
    UserID: number | string,
  ): Observable<readonly CompanyFieldDetails[] | null> {
    return this.api.get(queryText(addModifyCompanyFields.getSupplierDetails, { DomainID, UserID }));
  }

  /** The fields of companies, in the form of those for users. */
  getUserFields(
    DomainID: number,
    MasterTypeCode: string,
    ConfigurationType: string,
  ): Observable<readonly PersonFieldRow[]> {
    const query = { DomainID, ConfigurationType, MasterTypeCode };
    type Row = CompanyFieldConfigRow & PersonFieldRow;
    // The spread comes first so that the renamed values win over those in the row. The prefix is
    // matched in either case: companyField becomes UserField. The code falls back to the user's id
    // when it is null or absent, but not when it is an empty text. A null reply gives an empty
    // list.
    return this.api
      .get<readonly Row[] | null>(queryText(addModifyCompanyFields.getFieldsConfig, query))
      .pipe(
        map((rows) =>
          (rows ?? []).map((row) => ({
            ...row,
            UserMasterOrField: row.CompanyMasterOrField.replace(/^company/i, 'User'),
            UserMasterAndFieldName: row.CompanyMasterAndFieldName,
            Ref_UserMaster_Or_Field_ID:
              row.CompanyMasterFieldCode ?? row.Ref_UserMaster_Or_Field_ID,
          })),
        ),
      );
  }
}
