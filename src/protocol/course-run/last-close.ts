import { entryWords, isEntryPath } from '#protocol/page-address';

/** A page that was closed for longer signs its user out when it opens again. */
const longestBreak = 10_000;

/** `closeTime` is the last sign of life; none at all counts as long ago, an unreadable one not. */
export function wasClosedLong(closeTime: string | null, now: number): boolean {
  return now - (closeTime === null ? 0 : Date.parse(closeTime)) > longestBreak;
}

/** A link from a mail opens in the session that it finds: after a break, that may be somebody else's. */
const ownEntries = entryWords.filter((word) => word !== 'deeplinkurl');

/** Pages that sign in or out themselves don't ask how long it was. */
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
