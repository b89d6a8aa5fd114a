import type { Tenant } from '#demo-server/world';
import type { NotificationRow } from '#protocol/home/paths';

/** Each line: how many days ago, what it says, and the page that it is about. */
const lines = [
  [0, 'New for you', 'Securing loads on trucks ends within a week.', 'elearn'],
  [
    1,
    'Training moved',
    'First aid refresher starts an hour later, in room 2.',
    'classroomtraining',
  ],
  [6, 'Well done', 'You have passed Radio alphabet.', 'report'],
] as const;

/** What waits for every user when the server starts, newest first. */
export function demoNews({ accounts }: Tenant): Map<number, NotificationRow[]> {
  const ids = accounts.map(({ person }) => person.id);
  return new Map(ids.map((id) => [id, lines.map((line, i) => newsRow(id, line, i))]));
}

function newsRow(user: number, line: (typeof lines)[number], i: number): NotificationRow {
  const [days, Title, Description, Path] = line;
  const id = user * 10 + i;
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
