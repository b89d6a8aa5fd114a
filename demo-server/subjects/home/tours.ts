/*
 * Remembers for each tenant how far its users got through the guided tours, and answers the calls
 * that read and save this. A save keeps one record for each user, stage and platform. A read
 * returns the caller's records for one stage, or makes up finished ones for users in `touredOf`.
 */
import { perTenant } from '#demo-server/memory';
import type { Subject } from '#demo-server/world';
import { walkthrough, type WalkthroughRecord } from '#protocol/home/walkthrough';

export const toursOf = perTenant((): WalkthroughRecord[] => []);

/** Codes of users who have seen every tour and haven't asked for one again. */
export const touredOf = perTenant(() => new Set<string>());

/** The tours. A tour's stage comes back as its caption, its status as whether it is done. */
export const tours: Subject = {
  users: {
    [`GET ${walkthrough.status}`]: ({ tenant, account, query }) => {
      const stage = query.get('Stage') ?? '';
      const own = toursOf(tenant).filter(
        ({ Ref_User_ID, Stage }) => Ref_User_ID === account?.person.id && Stage === stage,
      );
      const hasSeenAll = touredOf(tenant).has(account?.person.UserCode ?? '');
      // Saved records win over `touredOf`: one record for a single platform is enough to keep the
      // made-up pair for `WEB` and `MOB` from being sent.
      if (own.length || !hasSeenAll) return own;
      const seen = { Walkthrough_Caption: stage, IsWalkthroughDone: 1 };
      return (['WEB', 'MOB'] as const).map((Platform) => ({ ...seen, Platform }));
    },
    [`POST ${walkthrough.save}`]: ({ tenant, account, body }) => {
      const all = toursOf(tenant);
      const sent = body as WalkthroughRecord;
      const { Stage, Platform, Status } = sent;
      const Ref_User_ID = account?.person.id ?? 0;
      const known = all.findIndex(
        (tour) =>
          tour.Ref_User_ID === Ref_User_ID && tour.Stage === Stage && tour.Platform === Platform,
      );
      const tour: WalkthroughRecord = {
        ...sent,
        Ref_User_ID,
        Walkthrough_Caption: Stage,
        IsWalkthroughDone: Status ? 1 : 0,
      };
      // Without a match `known` is -1, so the splice starts at the end and appends; otherwise it
      // replaces the old record in place.
      all.splice(known < 0 ? all.length : known, 1, tour);
      return 'Success';
    },
  },
};
