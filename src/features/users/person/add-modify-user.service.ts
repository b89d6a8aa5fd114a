import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { UploadReply } from '#core/file-address';
import { classroomTrainingModuleKeys } from '#protocol/classroom/paths';
import type { TimeZoneRow } from '#protocol/home/profile';
import { type FoundUsers, learningIntervention } from '#protocol/learning-path-admin/paths';
import { queryText } from '#protocol/query-text';
import type { MasterReply } from '#protocol/reports/masters';
import { AdminReport, type MasterFilterGroup } from '#protocol/reports/paths';
import { multitenancy } from '#protocol/tenants/paths';
import type { MasterTypeRow } from '#protocol/users/definitions';
import {
  addModifyCompanyFields,
  addmodifyuser,
  addModifyUserFields,
  type AuthorityRow,
} from '#protocol/users/paths';
import type { UserDetailsRecord } from '#protocol/users/user-details';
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

  /** The masters of a user with their values. */
  getUserMaster(
    DomainID: number,
    RA_UserId: number | string,
  ): Observable<readonly MasterReply[] | null> {
    const query = { DomainID, RA_UserId };
    return this.api.get(queryText(classroomTrainingModuleKeys.getMasterData, query));
  }

  getUserList(): Observable<unknown> {
    return this.api.get(addmodifyuser.getUserList);
  }

  uploadUserProfile(
    DomainID: number,
    ModuleName: string,
    Ref_User_Id: number | string,
    form: FormData,
  ): Observable<UploadReply> {
    const query = { DomainID, ModuleName, Ref_User_Id };
    return this.api.post(queryText(classroomTrainingModuleKeys.saveFile, query), form);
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

  /** The same for forms of fixed fields. */
  getSelectedMasters(
    DomainID: number,
    UserMasterName: string,
  ): Observable<readonly MasterFilterGroup[] | null> {
    return this.masterManagement(DomainID, UserMasterName);
  }

  getMastersType(DomainID: number): Observable<readonly MasterTypeRow[] | null> {
    return this.api.get(queryText(addModifyCompanyFields.getMasterType, { DomainID }));
  }

  /** A user by the fixed set of fields. */
  getUserDetails(
    DomainID: number,
    UserID: number,
  ): Observable<readonly Partial<UserDetailsRecord>[] | null> {
    return this.api.get(queryText(addmodifyuser.UserDetail, { DomainID, UserID }));
  }

  addModifyUserDetails(record: UserDetailsRecord): Observable<unknown> {
    return this.api.post(addmodifyuser.getUserDetails, record);
  }

  usersManagement(search: object): Observable<FoundUsers | null> {
    return this.api.post(learningIntervention.usersList, search);
  }

  getTimeZones(): Observable<readonly TimeZoneRow[] | null> {
    return this.api.get(multitenancy.timeZoneDetails);
  }
}
