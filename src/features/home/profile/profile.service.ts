/*
 * Sends the requests of the profile page. The methods choose path and body and return the
 * Observable, so waiting and handling failures are left to the callers.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { userProfile } from '#protocol/home/paths';
import type { ContactChangeRequest, TimeZoneRow, UserProfileRecord } from '#protocol/home/profile';
import { multitenancy } from '#protocol/tenant-settings/paths';

@Service()
export class ProfileService extends BaseService {
  getTimeZoneMaster(): Observable<TimeZoneRow[]> {
    return this.api.get(multitenancy.timeZoneDetails);
  }

  /**
   * The record may be partial: knownProfile leaves out unchanged fields that the sign-in didn't
   * send, so they don't go out as empty ones.
   */
  editProfile(record: Partial<UserProfileRecord>): Observable<{ readonly message?: string }> {
    return this.api.post(userProfile.editProfile, record);
  }

  removeUserProfile(Ref_Domain_Id: number, Ref_User_Id: number): Observable<unknown> {
    const body = { Ref_Domain_Id, Ref_User_Id, UserPhoto: '' };
    return this.api.post(userProfile.removeProfilePic, body);
  }

  /** Requests a change of address or number. The reply has a word for each part. */
  sendRequest(request: ContactChangeRequest): Observable<unknown> {
    return this.api.post(userProfile.sendRequest, request);
  }
}
