import { injectDayText } from '#core/day-text';
import { dayText, yearFirst } from '#protocol/dates';
import type { MessageRow } from '#protocol/coaching/chat';
import { replyText } from '#protocol/reply-text';

/** A message in the list, which was stored or has just arrived. */
export interface ChatMessage {
  readonly id: string;
  /** Its id at the server; missing for a new one, which its sender stores. */
  readonly storedID?: string;
  readonly isMine: boolean;
  readonly text: string;
  readonly time: Date | undefined;
  /** Whether the server couldn't store it. */
  readonly isLost?: boolean;
}

/** The rows, newest first, with ids for those that have none. Equal messages are counted. */
export function numbered(rows: readonly MessageRow[]): MessageRow[] {
  const counts = new Map<string, number>();
  return rows
    .toReversed()
    .map((row) => {
      const words = [row.From, row.Time, row.Message].join(' ');
      const count = (counts.get(words) ?? 0) + 1;
      counts.set(words, count);
      return { ...row, MessageID: row.MessageID ?? `${words} ${count}` };
    })
    .reverse();
}

/** The text in a form that can be compared, since the service may change it a little. */
const wordsOf = ({ text }: Pick<ChatMessage, 'text'>) => replyText(text).trim().toLowerCase();

/**
 * Adds stored rows, which come newest first, to the messages that show. One that has arrived live
 * is recognised by its text, but only among rows that were stored since. At the first load these
 * are no more than have arrived.
 */
export function withStored(
  messages: readonly ChatMessage[],
  rows: readonly MessageRow[],
  userID: string,
  isFirst = false,
): ChatMessage[] {
  const all = [...messages];
  const stored = rows.toReversed().map((row) => ({
    id: String(row.MessageID),
    storedID: String(row.MessageID),
    isMine: String(row.From) === userID,
    text: row.Message,
    time: yearFirst(row.Time),
  }));
  const placeOf = (id: string) => all.findIndex(({ storedID }) => storedID === id);
  const known = stored.findLastIndex(({ id }) => placeOf(id) >= 0);
  const isOlder = known < 0 && all.some(({ storedID }) => storedID);
  const since = Math.max(known + 1, isFirst ? stored.length - all.length : 0);
  for (const row of isOlder ? [] : stored.slice(since)) {
    const arrived = all.filter((one) => !one.storedID && wordsOf(one) === wordsOf(row));
    const same = arrived.filter(({ isMine }) => isMine === row.isMine);
    // What the user writes on another device arrives like a message of the other person.
    const live = same.find(({ isLost }) => !isLost) ?? same[0] ?? (row.isMine && arrived[0]);
    if (live) {
      all[all.indexOf(live)] = { ...live, isMine: row.isMine, storedID: row.id, isLost: false };
    }
  }
  let next = 0;
  for (const message of stored) {
    const place = placeOf(message.id);
    if (place < 0) all.splice(next++, 0, message);
    else next = place + 1;
  }
  return all;
}

/** Whether a message is the first of its day. */
export function beginsDay(messages: readonly ChatMessage[], at: number): boolean {
  const day = ({ time }: Partial<ChatMessage> = {}) => time && dayText(time);
  return day(messages[at]) !== undefined && day(messages[at]) !== day(messages[at - 1]);
}

/** Returns functions that write the times of messages in the user's language. */
export function injectTimes() {
  const dayText = injectDayText();
  const day = (time: Date | undefined) =>
    time ? dayText(time, { day: 'numeric', month: 'long', year: 'numeric' }) : '';
  const clock = (time: Date | undefined) => time?.toTimeString().slice(0, 5) ?? '';
  /** The time for today, else the date. The year shows only if it is another one. */
  const moment = (time: Date | undefined) => {
    const now = new Date();
    if (!time || dayText(time, {}) === dayText(now, {})) return clock(time);
    const isOld = time.getFullYear() !== now.getFullYear();
    const year = isOld ? ({ year: 'numeric' } as const) : {};
    return dayText(time, { day: 'numeric', month: 'short', ...year });
  };
  return { day, clock, moment };
}
