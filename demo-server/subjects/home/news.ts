/*
 * Keeps the users' notifications and the times of their first looks, in memory for each tenant.
 * Lists begin with the demo rows and are read through `newsOf`. Adding, reading and removing put a
 * new array in the shared map instead of changing the old one. New rows go to the front, which
 * keeps the newest first.
 */
import { perTenant } from '#demo-server/memory';
import { demoNews, type NewsLine, newsRow } from '#demo-server/subjects/home/demo-news';
import type { Call, Subject, Tenant } from '#demo-server/world';
import { notification, type NotificationRow } from '#protocol/home/paths';
import { numberOf } from '#protocol/number-of';
import { walkthrough } from '#protocol/home/walkthrough';

/** Notifications by user id. */
const allNewsOf = perTenant(demoNews);

/** When each user first looked at his news. */
const firstLooksOf = perTenant(() => new Map<number, string>());

function newsOf({ tenant, account }: Call): NotificationRow[] {
  return allNewsOf(tenant).get(account?.person.id ?? 0) ?? [];
}

/** Adds a notification at the top of a user's list. */
export function addNews(tenant: Tenant, userID: number, line: NewsLine): void {
  const all = allNewsOf(tenant);
  const before = all.get(userID) ?? [];
  // Ids must be unique within a list, because `changeNews` finds rows by them. User 7 starts with
  // demo ids 70 to 72; his first added row gets 7001 and the next 7002.
  const last = Math.max(userID * 1000, ...before.map((row) => numberOf(row.NotificationID)));
  all.set(userID, [newsRow(last + 1, [0, ...line]), ...before]);
}

/** Replaces the notification that the request names; `change` returns null to remove it. */
function changeNews(change: (row: NotificationRow) => NotificationRow | null) {
  return (call: Call) => {
    const id = numberOf((call.body as NotificationRow).NotificationID);
    const rows = newsOf(call)
      .map((row) => (row.NotificationID === id ? change(row) : row))
      .filter((row) => row !== null);
    // The list is written back and 'SUCCESS' returned even if no row had the id.
    if (call.account) allNewsOf(call.tenant).set(call.account.person.id, rows);
    return 'SUCCESS';
  };
}

export const news: Subject = {
  users: {
    [`GET ${notification.getCatrgiryWiseNotification}`]: (call) => {
      const rows = newsOf(call);
      const start = Number(call.query.get('StartIndex'));
      const shown = rows.slice(start, start + Number(call.query.get('Count')));
      // Each row carries the length of the whole list, not of the page: with 30 rows, a start of
      // 10 and a count of 5, rows 10 to 14 all say 30.
      return shown.map((row) => ({ ...row, NotificationCount: rows.length }));
    },
    [`GET ${notification.getNotificationList}`]: (call) => [
      { NOTIFICATION_COUNT: newsOf(call).length },
    ],
    [`POST ${notification.notificationRead}`]: changeNews((row) => ({ ...row, IsRead: 1 })),
    [`POST ${notification.botificationRemove}`]: changeNews(() => null),
    [`GET ${walkthrough.notificationsSeen}`]: ({ tenant, account }) =>
      firstLooksOf(tenant).get(account?.person.id ?? 0) ?? '',
    [`POST ${walkthrough.notificationsSeen}`]: ({ tenant, account, query }) => {
      if (account) firstLooksOf(tenant).set(account.person.id, query.get('Store_Date_Time') ?? '');
      return 'SUCCESS';
    },
  },
};
