import type { Subject } from '#demo-server/world';
import { walkthrough, type WalkthroughRecord } from '#protocol/home/walkthrough';

/** A tour's stage comes back as its caption, and its status as whether it is done. */
export const tours: Subject = {
  users: {
    [`GET ${walkthrough.status}`]: ({ world, account, query }) => {
      const stage = query.get('Stage') ?? '';
      if (world.toured.has(account?.person.UserCode ?? '')) {
        const seen = { Walkthrough_Caption: stage, IsWalkthroughDone: 1 };
        return (['WEB', 'MOB'] as const).map((Platform) => ({ ...seen, Platform }));
      }
      return world.tours.filter(
        ({ Ref_User_ID, Stage }) => Ref_User_ID === account?.person.id && Stage === stage,
      );
    },
    [`POST ${walkthrough.save}`]: ({ world, account, body }) => {
      const sent = body as WalkthroughRecord;
      const { Stage, Platform, Status } = sent;
      const Ref_User_ID = account?.person.id ?? 0;
      const known = world.tours.findIndex(
        (tour) =>
          tour.Ref_User_ID === Ref_User_ID && tour.Stage === Stage && tour.Platform === Platform,
      );
      const tour: WalkthroughRecord = {
        ...sent,
        Ref_User_ID,
        Walkthrough_Caption: Stage,
        IsWalkthroughDone: Status ? 1 : 0,
      };
      world.tours.splice(known < 0 ? world.tours.length : known, 1, tour);
      return 'Success';
    },
  },
};
