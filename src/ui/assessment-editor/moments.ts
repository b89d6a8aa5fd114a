import { storedMoment } from '#protocol/dates';

/** A day such as 2026-05-01 and a time such as 09:30; "" for none. */
export interface Moment {
  readonly day: string;
  readonly time: string;
}

const noMoment: Moment = { day: '', time: '' };
const two = (n: number) => String(n).padStart(2, '0');

/** "2026/05/01 09:30 AM", digit by digit; days of 1900 stand for none. */
export function readMoment(text = ''): Moment {
  const found = /^\s*(\d{4})\D(\d\d?)\D(\d\d?)(?:\D+(\d\d?):(\d\d)(?::\d\d)?\s*([ap]m)?)?/i.exec(
    storedMoment(text),
  );
  const [, year = '', month = '', date = '', hour = '', minute = '', half = ''] = found ?? [];
  if (!year || year === '1900') return noMoment;
  const hours = half ? (Number(hour) % 12) + (/p/i.test(half) ? 12 : 0) : Number(hour);
  return {
    day: `${year}-${two(Number(month))}-${two(Number(date))}`,
    time: hour && `${two(hours)}:${minute}`,
  };
}

/** A moment as the server takes it; `otherwise` is the time of a day without one. */
export function momentText({ day, time }: Moment, otherwise: string): string {
  if (!day) return '';
  const [hour = '', minute = ''] = (time || otherwise).split(':');
  const hours = Number(hour);
  const half = hours < 12 ? 'AM' : 'PM';
  return `${day.replaceAll('-', '/')} ${two(hours % 12 || 12)}:${minute} ${half}`;
}

export const firstMinute = '00:00';
export const lastMinute = '23:59';
