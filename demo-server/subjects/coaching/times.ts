import { dayText } from '#protocol/dates';

/** A moment as messages have it: 2026-03-09 14:05:00. */
export function secondsAgo(seconds: number): string {
  const time = new Date(Date.now() - seconds * 1000);
  return `${dayText(time)} ${time.toTimeString().slice(0, 8)}`;
}
