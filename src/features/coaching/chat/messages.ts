import { injectDayText } from '#core/day-text';
import { dayText, yearFirst } from '#protocol/dates';
import type { MessageRow } from '#protocol/coaching/chat';

/** A message on the screen, whether stored or live. */
export interface ChatMessage {
  readonly id: string;
  readonly isMine: boolean;
  readonly text: string;
  readonly time: Date | undefined;
  /** The server hasn't kept it. */
  readonly isLost?: boolean;
}

/** Puts older rows, which come newest first, before the others; those that are there already go. */
export function withOlder(
  messages: readonly ChatMessage[],
  rows: readonly MessageRow[],
  userID: string,
): ChatMessage[] {
  const known = new Set(messages.map(({ id }) => id));
  const older = rows
    .map((row) => ({
      id: String(row.MessageID),
      isMine: String(row.From) === userID,
      text: row.Message,
      time: yearFirst(row.Time),
    }))
    .filter(({ id }) => !known.has(id))
    .reverse();
  return [...older, ...messages];
}

/** Whether a message is the first of its day. */
export function beginsDay(messages: readonly ChatMessage[], at: number): boolean {
  const day = ({ time }: Partial<ChatMessage> = {}) => time && dayText(time);
  return day(messages[at]) !== undefined && day(messages[at]) !== day(messages[at - 1]);
}

/** Writes times of messages in the user's language. */
export function injectTimes() {
  const dayText = injectDayText();
  const day = (time: Date | undefined) =>
    time ? dayText(time, { day: 'numeric', month: 'long', year: 'numeric' }) : '';
  const clock = (time: Date | undefined) => time?.toTimeString().slice(0, 5) ?? '';
  /** The clock for today; the year only where it is another. */
  const moment = (time: Date | undefined) => {
    const now = new Date();
    if (!time || dayText(time, {}) === dayText(now, {})) return clock(time);
    const isOld = time.getFullYear() !== now.getFullYear();
    const year = isOld ? ({ year: 'numeric' } as const) : {};
    return dayText(time, { day: 'numeric', month: 'short', ...year });
  };
  return { day, clock, moment };
}
