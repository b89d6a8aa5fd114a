import { entryWords, isEntryPath } from '#protocol/page-address';

/** Milliseconds. If the client was closed for longer, it signs its user out when it opens again. */
const longestBreak = 10_000;

/**
 * Whether the client was closed for too long by then. `closeTime` is its last sign of life: none at
 * all counts as long ago, an unreadable one doesn't.
 */
export function wasClosedLong(closeTime: string | null, now: number): boolean {
  return now - (closeTime === null ? 0 : Date.parse(closeTime)) > longestBreak;
}

/**
 * Pages that sign people in themselves. Links from mails don't: they open in the session that they
 * find, which after a break may be somebody else's.
 */
const ownEntries = entryWords.filter((word) => word !== 'deeplinkurl');

/**
 * Whether a page opens however long the client was closed, since it signs people in or out itself.
 */
export function ignoresLastClose(path: string, referrer: string): boolean {
  return (
    path.includes('logout') || isEntryPath(path, ownEntries) || referrer.includes('/toppage.aspx')
  );
}

/** What to write so that every cookie ends, in whichever folder above the page it was set. */
export function endedCookies(cookies: string, path: string): string[] {
  const whole = `${path}/`;
  const folders = Array.from(whole, (_, at) => whole.slice(0, at + 1)).filter(
    (start) => start.endsWith('/') || whole[start.length] === '/',
  );
  const names = cookies.split(';').map((cookie) => cookie.split('=', 1)[0]?.trim() ?? '');
  return names.flatMap((name) =>
    folders.map((folder) => `${name}=; expires=Thu, 01 Jan 1970 00:00:00 GMT; path=${folder}`),
  );
}
