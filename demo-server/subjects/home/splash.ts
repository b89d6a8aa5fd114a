/*
 * Shows each caller the splash pages that he hasn't answered yet. The GET handler leaves out pages
 * whose key is in the tenant's set of answers, and the POST handler adds that key. Both get it
 * from `answerTo`, so they agree on what counts as answered. The answers are kept in memory only.
 */
import { perTenant } from '#demo-server/memory';
import { devicesOf } from '#demo-server/subjects/sign-in/devices';
import type { Call, Subject, TenantKind } from '#demo-server/world';
import { widgetsModuleKeys } from '#protocol/home/paths';
import type { SplashRow } from '#protocol/home/home-boxes';

interface SplashPage extends SplashRow {
  readonly at?: TenantKind;
  /** Else its answer counts for good. */
  readonly isForEverySignIn?: boolean;
}

const pages: readonly SplashPage[] = [
  {
    SplashID: 1,
    UploadType: 'Text',
    SplashType: 'Agreement',
    Title: 'Helmets on the quay',
    Description:
      'From Monday everybody wears a helmet between the cranes, <b>visitors included</b>.',
  },
  {
    SplashID: 2,
    UploadType: 'Image',
    SplashType: 'Information',
    Title: 'New walkways',
    Description: 'Follow the cones until the paint is dry.',
    FilePath: '/assets/demo/cone.svg',
  },
  {
    SplashID: 3,
    UploadType: 'Video',
    SplashType: 'Information',
    Title: 'Know your extinguisher',
    FilePath: '/media/extinguishers.mp4',
  },
  {
    SplashID: 4,
    UploadType: 'Video',
    SplashType: 'Agreement',
    Title: 'See this before you agree',
    FilePath: '/media/extinguishers.mp4',
    at: 'external',
  },
  {
    SplashID: 5,
    UploadType: 'Text',
    SplashType: 'Information',
    Title: 'Ice on the stairs',
    Description: 'Hold the rail, today and every day below zero.',
    at: 'external',
    isForEverySignIn: true,
  },
];

/** Pages that were answered, and by whom. */
const answersOf = perTenant(() => new Set<string>());

/** What an answer is remembered by; a page for every sign-in is new after each sign-out. */
function answerTo({ account, tenant }: Call, page: SplashPage): string {
  const id = account?.person.id;
  // Device rows are matched by number, since `User_Id` may not be one.
  const left = devicesOf(tenant).filter(
    (one) => Number(one.User_Id) === id && one.Flag === 'LOGOUT',
  );
  // For user 12 with two sign-outs, page 5 gives "12 5 2". After a third the key is "12 5 3",
  // which isn't in the set, so the page returns. Page 1 has no count in its key and stays
  // answered.
  return `${id} ${page.SplashID} ${page.isForEverySignIn ? left.length : ''}`;
}

export const splash: Subject = {
  users: {
    [`GET ${widgetsModuleKeys.splash}`]: (call): SplashRow[] => {
      // Tenants of the kind `external` get pages 4 and 5, and all others get 1 to 3, which have no
      // `at`. A page with another kind in `at` would be shown to nobody.
      const kind = call.tenant.kind === 'external' ? 'external' : undefined;
      return pages
        .filter((page) => page.at === kind && !answersOf(call.tenant).has(answerTo(call, page)))
        .map(({ at, isForEverySignIn, ...row }) => row);
    },
    [`POST ${widgetsModuleKeys.splashCount}`]: (call) => {
      // An unknown or missing id finds no page and stores nothing. Answering the same page twice
      // leaves the set as it was.
      const page = pages.find(({ SplashID }) => SplashID === Number(call.query.get('SplashID')));
      if (page) answersOf(call.tenant).add(answerTo(call, page));
      return page ? 'SUCCESS' : 'NOTFOUND';
    },
  },
};
