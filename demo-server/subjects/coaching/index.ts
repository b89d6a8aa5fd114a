/*
 * Puts together what the coaching area offers: the chats, and a second subject with the live
 * service beside it, the menu page for packages and the list of coaches for visitors.
 */
import { chats } from '#demo-server/subjects/coaching/chats';
import { liveService } from '#demo-server/subjects/coaching/live-service';
import { isCoach } from '#demo-server/subjects/coaching/sign-in';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import type { Subject } from '#demo-server/world';
import type { CoachRow } from '#protocol/coaching/coaches';
import { addmodifyuser } from '#protocol/users/paths';

export const coaching: readonly Subject[] = [
  chats,
  {
    beside: liveService,
    pages: [page('coachingpackages', 'Coaching', 'Packages')],
    // Clients may look at the coaches before they sign in.
    visitors: {
      // Sends just the full names of the coaches; another MasterDataName gets an empty list.
      [`GET ${addmodifyuser.userList}`]: ({ tenant, query }): CoachRow[] =>
        query.get('MasterDataName') === 'COACH'
          ? tenant.accounts
              .filter(isCoach)
              .map(({ person }) => ({ userFieldName: person.full_name }))
          : [],
    },
  },
];
