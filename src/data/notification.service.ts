/*
 * Turns calls about a user's notifications into requests to the server and hands back observables.
 * The list and the badge answer with an empty array where the server sends null, so their
 * subscribers can go through the rows at once; the other answers are passed on as unknown.
 * Changing a status and deleting leave their body in the shared field `notify`, where the later
 * call replaces the earlier one.
 */
import { Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { notification, type NotificationRow } from '#protocol/home/paths';
import { queryText } from '#protocol/query-text';

/** The news that the server keeps for a user; it may answer nothing for none. */
@Service()
export class NotificationService extends BaseService {
  /** The body of the last request that changed a notification. */
  notify: Readonly<Record<string, unknown>> = {};

  /**
   * The start is fixed at the first row, so whoever wants to show more raises `count` instead of
   * turning a page: 20 asks for StartIndex 0 and Count 20.
   */
  getNotificationList(
    domainID: string | number,
    category: string,
    count: number,
  ): Observable<NotificationRow[]> {
    const query = { DomainID: domainID, Category: category, StartIndex: 0, Count: count };
    return this.api
      .get<NotificationRow[] | null>(queryText(notification.getCatrgiryWiseNotification, query))
      .pipe(map((rows) => rows ?? []));
  }

  setNotificationStatus(
    DomainID: string | number,
    NotificationID: string | number,
    NotificationOnID: string | number,
  ): Observable<unknown> {
    // A new object takes the place of the old one, so a body that was handed over before isn't
    // altered by this call.
    this.notify = { DomainID, NotificationID, NotificationOnID };
    return this.api.post(notification.setNotificationStatus, this.notify);
  }

  deleteNotification(
    DomainID: string | number,
    NotificationID: string | number,
    NotificationOnID: string | number,
  ): Observable<unknown> {
    this.notify = { DomainID, NotificationID, NotificationOnID };
    return this.api.post(notification.deleteNotification, this.notify);
  }

  /** When the user first opened his notifications. */
  getNotificationStoreDateTime(
    userID: string | number,
    domainID: string | number,
  ): Observable<unknown> {
    const query = { Ref_User_ID: userID, Ref_Domain_ID: domainID };
    return this.api.get(queryText('v1/Notification/NotificationStoreDateTime', query));
  }

  getNotificationCount(domainID: string | number): Observable<unknown> {
    return this.api.get(
      queryText(notification.notificationCountAndCategory, { DomainID: domainID }),
    );
  }

  /**
   * The body goes out as the caller has built it; no domain or id is added here.
   */
  notificationIsRead(body: unknown): Observable<unknown> {
    return this.api.post(notification.notificationRead, body);
  }

  notificationRemove(body: unknown): Observable<unknown> {
    return this.api.post(notification.botificationRemove, body);
  }

  /** What the B2C frame's badge counts. */
  getBadge(domainID: string | number): Observable<{ readonly NOTIFICATION_COUNT: number }[]> {
    // The keys are spelled otherwise than in the query for the list, such as Domain_ID for
    // DomainID, so the two can't share one object.
    const query = { Domain_ID: domainID, ModuleType: 'ALL_TYPE', startIndex: 0, count: 2 };
    return this.api
      .get<{ readonly NOTIFICATION_COUNT: number }[] | null>(
        queryText(notification.getNotificationList, query),
      )
      .pipe(map((rows) => rows ?? []));
  }
}
