import type { Call, Subject } from '#demo-server/world';
import { notification, type NotificationRow } from '#protocol/home/paths';
import { walkthrough } from '#protocol/home/walkthrough';

function newsOf({ world, account }: Call): NotificationRow[] {
  return world.news.get(account?.person.id ?? 0) ?? [];
}

/** Puts `change` in place of the row that the body names; null takes the row away. */
function changeNews(change: (row: NotificationRow) => NotificationRow | null) {
  return (call: Call) => {
    const { NotificationID } = call.body as NotificationRow;
    const rows = newsOf(call)
      .map((row) => (row.NotificationID === NotificationID ? change(row) : row))
      .filter((row) => row !== null);
    if (call.account) call.world.news.set(call.account.person.id, rows);
    return 'SUCCESS';
  };
}

export const news: Subject = {
  users: {
    [`GET ${notification.getCatrgiryWiseNotification}`]: (call) => {
      const rows = newsOf(call);
      const start = Number(call.query.get('StartIndex'));
      const shown = rows.slice(start, start + Number(call.query.get('Count')));
      return shown.map((row) => ({ ...row, NotificationCount: rows.length }));
    },
    [`GET ${notification.getNotificationList}`]: (call) => [
      { NOTIFICATION_COUNT: newsOf(call).length },
    ],
    [`POST ${notification.notificationRead}`]: changeNews((row) => ({ ...row, IsRead: 1 })),
    [`POST ${notification.botificationRemove}`]: changeNews(() => null),
    [`GET ${walkthrough.notificationsSeen}`]: ({ world, account }) =>
      world.newsSeen.get(account?.person.id ?? 0) ?? '',
    [`POST ${walkthrough.notificationsSeen}`]: ({ world, account, query }) => {
      if (account) world.newsSeen.set(account.person.id, query.get('Store_Date_Time') ?? '');
      return 'SUCCESS';
    },
  },
};
