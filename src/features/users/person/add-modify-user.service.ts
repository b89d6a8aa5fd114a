/*
 * Sends the requests for users and their fields through the inherited `api`, to paths that come
 * from `#protocol`. Each method hands back the request's Observable as it is, so failures reach
 * the caller, who must also expect null wherever the type names it.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import type { TimeZoneRow } from '#protocol/home/profile';
import { queryText } from '#protocol/query-text';
import { multitenancy } from '#protocol/tenant-settings/paths';
import { addmodifyuser, addModifyUserFields } from '#protocol/users/paths';
import type { UserFieldDetails, UserFieldRecord, UsersByField } from '#protocol/users/user-record';
import type { PersonFieldRow } from './person-subject';
import { PersonService } from './person.service';

/** Requests for users with the tenant's configured fields. */
@Service()
export class AddModifyUserService extends PersonService {
  addModifyUser(record: UserFieldRecord): Observable<unknown> {
    return this.api.post(addmodifyuser.addmodifyuser, record);
  }

  getUsersSearchList(search: object): Observable<UsersByField | null> {
    // Although it only reads, the search is a POST, with the criteria as its body.
    return this.api.post(addmodifyuser.usersSearchList, search);
  }

  getUserFields(
    DomainID: number,
    ConfigurationType: string,
  ): Observable<readonly PersonFieldRow[] | null> {
    // The parameters' names become the keys given to `queryText`, so renaming a parameter changes
    // them too.
    const query = { DomainID, ConfigurationType };
    return this.api.get(queryText(addModifyUserFields.getUserFieldsConfig, query));
  }

  getUserDetailsDynamic(
    DomainID: number,
    UserID: number | string,
  ): Observable<readonly UserFieldDetails[] | null> {
    return this.api.get(queryText(addmodifyuser.getUserDetails, { DomainID, UserID }));
  }

  getTimeZones(): Observable<readonly TimeZoneRow[] | null> {
    return this.api.get(multitenancy.timeZoneDetails);
  }
}
