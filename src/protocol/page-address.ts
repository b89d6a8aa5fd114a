/** First words of the addresses that are opened from outside, by other systems. */
export type EntryWord =
  | 'home'
  | 'sso'
  | 'launchscorm'
  | 'launchmedia'
  | 'redirect'
  | 'jwtauthenticate'
  | 'deeplinkurl'
  | 'b2cadminsso';

/** Whether a segment of the path begins with one of the words. */
export function isEntryPath(path: string, words: readonly EntryWord[]): boolean {
  return words.some((word) => path.includes(`/${word}`));
}

/** Administration pages lie below "/admin", learner pages elsewhere. */
export function pathSide(path: string): 'admin' | 'user' {
  return path.includes('/admin') ? 'admin' : 'user';
}

/** A text whose addresses have lost query and fragment, which may carry secrets. */
export function cutQueries(text: string): string {
  return text.replace(/([^\s?#]*\/[^\s?#]*)[?#][^\s)]*/g, '$1');
}
