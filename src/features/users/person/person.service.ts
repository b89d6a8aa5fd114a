/*
 * Builds the requests about users, companies, their masters and rights profiles, and adds no state
 * of its own to the base class. The methods pick a path, attach their parameters and return the
 * Observable of `api` unchanged. Nothing here catches a failure or replaces a null reply, so
 * callers must deal with both. Shorthand properties turn the parameter names into keys of the
 * query, so renaming a parameter also changes the request.
 */
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { UploadReply } from '#core/file-address';
import { classroomTrainingModuleKeys } from '#protocol/classroom/paths';
import { type FoundUsers, learningIntervention } from '#protocol/learning-path-admin/paths';
import { queryText } from '#protocol/query-text';
import { AdminReport, type MasterFilterGroup } from '#protocol/reports/paths';
import type { MasterTypeRow } from '#protocol/users/definitions';
import { addModifyCompanyFields, addmodifyuser, type AuthorityRow } from '#protocol/users/paths';
import type { UserDetailsRecord } from '#protocol/users/user-details';

/** Requests that the forms of users and of companies share. */
export abstract class PersonService extends BaseService {
  getAuthorityList(DomainID: number): Observable<readonly AuthorityRow[] | null> {
    return this.api.get(queryText(addmodifyuser.getAuthorityList, { DomainID }));
  }

  /** The masters of this user, with their values. */
  getUserMaster(
    DomainID: number,
    RA_UserId: number,
  ): Observable<readonly MasterFilterGroup[] | null> {
    const path = classroomTrainingModuleKeys.getMasterData;
    return this.api.get(queryText(path, { DomainID, RA_UserId }));
  }

  getUserList(): Observable<unknown> {
    return this.api.get(addmodifyuser.getUserList);
  }

  uploadUserProfile(
    DomainID: number,
    ModuleName: string,
    Ref_User_Id: number,
    form: FormData,
  ): Observable<UploadReply | null> {
    // These three values go into the query, so the body stays the bare form with the file.
    const query = { DomainID, ModuleName, Ref_User_Id };
    return this.api.post(queryText(classroomTrainingModuleKeys.saveFile, query), form);
  }

  /** A user with the fixed set of fields. */
  getUserDetails(
    DomainID: number,
    UserID: number,
  ): Observable<readonly Partial<UserDetailsRecord>[] | null> {
    return this.api.get(queryText(addmodifyuser.UserDetail, { DomainID, UserID }));
  }

  /**
   * Posts the whole record in the body. Reading a user goes through getUserDetails, which uses
   * another path.
   */
  addModifyUserDetails(record: UserDetailsRecord): Observable<unknown> {
    return this.api.post(addmodifyuser.getUserDetails, record);
  }

  usersManagement(search: object): Observable<FoundUsers | null> {
    return this.api.post(learningIntervention.usersList, search);
  }

  masterManagement(
    DomainID: number,
    UserMasterName: string,
  ): Observable<readonly MasterFilterGroup[] | null> {
    return this.api.get(queryText(AdminReport.masterManagement, { DomainID, UserMasterName }));
  }

  /**
   * Hands over to masterManagement, so both send the same request. The lower-case parameter names
   * here never reach the query.
   */
  getSelectedMasters(
    domainID: number,
    master: string,
  ): Observable<readonly MasterFilterGroup[] | null> {
    return this.masterManagement(domainID, master);
  }

  getMastersType(DomainID: number): Observable<readonly MasterTypeRow[] | null> {
    return this.api.get(queryText(addModifyCompanyFields.getMasterType, { DomainID }));
  }
}
