/** First words of addresses that other systems open. */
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

/** Whether a path leads to one of these pages, not to that of a partner whose name begins alike. */
export function isEntryPath(path: string, words: readonly EntryWord[]): boolean {
  return new RegExp(`^/(approot/|b2croot/)?(${words.join('|')})([/;]|$)`).test(path);
}

/** Whether a path lies in the administration, which is below "/admin". */
export function pathSide(path: string): 'admin' | 'user' {
  return path.includes('/admin') ? 'admin' : 'user';
}

/** Whether one of the windows around this page shows the service's older administration page. */
export function holdsAdminPage(
  windows: readonly ({ readonly location: { readonly pathname: string } } | null)[],
): boolean {
  return windows.some((window) => {
    try {
      return window?.location.pathname.includes('admin_home') ?? false;
    } catch {
      return false; // a window of another site
    }
  });
}

/**
 * A text in which addresses have no query and fragment any more, since these may contain secrets.
 */
export function cutQueries(text: string): string {
  return text.replace(/([^\s?#]*\/[^\s?#]*)[?#][^\s)]*/g, '$1');
}
