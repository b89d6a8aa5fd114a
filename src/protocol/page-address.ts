/** First words of the addresses that are opened from outside, by other systems. */
export const entryWords = [
  'home',
  'sso',
  'launchscorm',
  'launchmedia',
  'redirect',
  'jwtauthenticate',
  'deeplinkurl',
  'b2cadminsso',
  'approot/sharecode',
] as const;
export type EntryWord = (typeof entryWords)[number];

/** Whether the path leads to one of these pages. A partner's name may begin with the same letters. */
export function isEntryPath(path: string, words: readonly EntryWord[]): boolean {
  return new RegExp(`^/(approot/|b2croot/)?(${words.join('|')})([/;]|$)`).test(path);
}

/** Administration pages lie below "/admin", learner pages elsewhere. */
export function pathSide(path: string): 'admin' | 'user' {
  return path.includes('/admin') ? 'admin' : 'user';
}

/** Whether one of the windows around a page shows the service's older administration page. */
export function holdsAdminPage(
  windows: readonly ({ readonly location: { readonly pathname: string } } | null)[],
): boolean {
  return windows.some((window) => {
    try {
      return window?.location.pathname.includes('admin_home') ?? false;
    } catch {
      return false; // a window of another origin
    }
  });
}

/** A text whose addresses have lost query and fragment, which may carry secrets. */
export function cutQueries(text: string): string {
  return text.replace(/([^\s?#]*\/[^\s?#]*)[?#][^\s)]*/g, '$1');
}
