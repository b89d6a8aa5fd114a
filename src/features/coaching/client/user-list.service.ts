import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { queryText } from '#protocol/query-text';
import { addmodifyuser } from '#protocol/users/paths';

@Service()
export class UserListService extends BaseService {
  /** The users with a value in the user masters, such as "COACH". */
  getUserList(DomainID: number, MasterDataName: string): Observable<unknown[]> {
    const query = { DomainID, MasterDataName };
    return this.api.get(queryText(addmodifyuser.userList, query));
  }
}
