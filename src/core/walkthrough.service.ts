/*
 * Builds three requests about a user within a tenant and hands them to ApiService. Nothing is kept
 * here: each method returns the observable of its request, and the caller deals with the reply.
 */
import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { queryText } from '#protocol/query-text';
import { walkthrough, type WalkthroughRecord } from '#protocol/home/walkthrough';
import { ApiService } from './api.service';

/** Whether the user has seen a guided tour, and when he last looked at his notifications. */
@Service()
export class WalkthroughService {
  private readonly apiService = inject(ApiService);

  /**
   * Takes the domain before the user, while the two methods below take the user first. Both have
   * the same type, so the compiler won't notice swapped arguments.
   */
  walkthroughStatus(
    domainID: string | number,
    userID: string | number,
    stage: string,
  ): Observable<WalkthroughRecord[] | null> {
    const query = { Ref_Domain_ID: domainID, Ref_User_ID: userID, Stage: stage };
    return this.apiService.get(queryText(walkthrough.status, query));
  }

  /** Status false creates the record on the first visit, true says that the tour has been seen. */
  updateWalkthroughStatus(
    userID: string | number,
    domainID: string | number,
    stage: string,
    status: boolean,
    platform: 'WEB' | 'MOB',
  ): Observable<unknown> {
    // Only user, domain, stage, status and platform vary; the other fields are the same in every
    // call. IsWalkthroughDone is true even on the first visit, so Status alone carries the
    // difference.
    const record: WalkthroughRecord = {
      Ref_UserWalkthroughStatus_ID: 0,
      UserWalkthroughStatus_Code: 'string',
      Walkthrough_Code: 'string',
      Ref_User_ID: userID,
      IsWalkthroughDone: true,
      Ref_Domain_ID: domainID,
      Created_By: 0,
      Created_Datetime: '2018-08-30T09:09:20.083Z',
      Modified_By: 0,
      Modified_Datetime: '2018-08-30T09:09:20.083Z',
      Is_Active: true,
      Is_Deleted: true,
      Walkthrough_Caption: 'string',
      Stage: stage,
      Status: status,
      Platform: platform,
    };
    return this.apiService.post(walkthrough.save, record);
  }

  /**
   * All values travel in the query and the body is an empty text. The time is passed on as given,
   * so its format is up to the caller.
   */
  postNotificationStoreDateTime(
    userID: string | number,
    domainID: string | number,
    dateTime: string,
  ): Observable<unknown> {
    const query = { Ref_User_ID: userID, Ref_Domain_ID: domainID, Store_Date_Time: dateTime };
    return this.apiService.post(queryText(walkthrough.notificationsSeen, query), '');
  }
}
