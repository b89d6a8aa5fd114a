import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { queryText } from '#protocol/query-text';
import { AdminReport, type MasterFilterGroup } from '#protocol/reports/paths';
import { addmodifyuser, addModifyUserFields, type AuthorityRow } from '#protocol/users/paths';
import type { UserFieldDetails, UserFieldRecord, UsersByField } from '#protocol/users/user-record';
import type { PersonFieldRow } from './person-subject';

/** Users as the tenant's configured fields describe them. */
@Service()
export class AddModifyUserService extends BaseService {
  getAuthorityList(DomainID: number): Observable<readonly AuthorityRow[] | null> {
    return this.api.get(queryText(addmodifyuser.getAuthorityList, { DomainID }));
  }

  addModifyUser(record: UserFieldRecord): Observable<unknown> {
    return this.api.post(addmodifyuser.addmodifyuser, record);
  }

  getUsersSearchList(search: object): Observable<UsersByField | null> {
    return this.api.post(addmodifyuser.usersSearchList, search);
  }

  getUserFields(
    DomainID: number,
    ConfigurationType: string,
  ): Observable<readonly PersonFieldRow[] | null> {
    const query = { DomainID, ConfigurationType };
    return this.api.get(queryText(addModifyUserFields.getUserFieldsConfig, query));
  }

  getUserDetailsDynamic(
    DomainID: number,
    UserID: number | string,
  ): Observable<readonly UserFieldDetails[] | null> {
    return this.api.get(queryText(addmodifyuser.getUserDetails, { DomainID, UserID }));
  }

  masterManagement(
    DomainID: number,
    UserMasterName: string,
  ): Observable<readonly MasterFilterGroup[] | null> {
    return this.api.get(queryText(AdminReport.masterManagement, { DomainID, UserMasterName }));
  }
}
