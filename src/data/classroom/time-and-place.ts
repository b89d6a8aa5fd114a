/**
 * When and where, in one line that runs in the page's direction whatever letters the place has:
 * else a night shift from 21:45 to 05:45 could be read as a day's.
 */
export function timeAndPlace(time: string | undefined, place: string | undefined): string {
  const parts = [time, place && `\u2068${place}\u2069`].filter(Boolean);
  // Safari follows the isolate only behind a mark of the same direction.
  const start = document.dir === 'rtl' ? '\u200f\u2067' : '\u2066';
  return parts.length ? `${start}${parts.join(', ')}\u2069` : '';
}
