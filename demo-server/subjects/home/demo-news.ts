import type { Tenant } from '#demo-server/world';
import type { NotificationRow } from '#protocol/home/paths';

/** Title and text of a notification, and the page that it leads to. */
export type NewsLine = readonly [title: string, text: string, page: string];

/** The first notifications, each with its age in days. */
const lines: readonly (readonly [days: number, ...NewsLine])[] = [
  [0, 'New for you', 'Securing loads on trucks ends within a week.', 'elearn'],
  [
    1,
    'Training moved',
    'First aid refresher starts an hour later, in room 2.',
    'classroomtraining',
  ],
  [6, 'Well done', 'You have passed Radio alphabet.', 'report'],
];

/** The notifications that each user has when the server starts, newest first. */
export function demoNews({ accounts }: Tenant): Map<number, NotificationRow[]> {
  const people = accounts.filter(({ isNewcomer }) => !isNewcomer);
  return new Map(
    people.map(({ person: { id } }) => [id, lines.map((line, i) => newsRow(id * 10 + i, line))]),
  );
}

export function newsRow(id: number, line: (typeof lines)[number]): NotificationRow {
  const [days, Title, Description, Path] = line;
  return {
    NotificationCount: lines.length,
    NotificationID: id,
    NotificationOnID: id,
    Title,
    Description,
    CreatedDate: new Date(Date.now() - days * 86_400_000).toISOString(),
    IsRead: 0,
    Path,
  };
}
