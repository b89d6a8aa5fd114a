import type { BookedSession } from '#protocol/classroom/masters';
import { numberOf } from '#protocol/number-of';
import { formDay, formTime, sentTime, type SessionDraft } from './batch-draft';

type Time = Pick<
  BookedSession,
  'sessionStartDate' | 'sessionStartTime' | 'sessionEndDate' | 'sessionEndTime'
>;

/** Start and end as texts that sort in time; nothing without all four parts. */
function spanOf(session: Time): readonly [string, string] | undefined {
  const { sessionEndDate, sessionEndTime, sessionStartDate, sessionStartTime } = session;
  if (!sessionStartDate || !sessionStartTime || !sessionEndDate || !sessionEndTime)
    return undefined;
  const moment = (day: string, time: string) => `${formDay(day)} ${sentTime(formTime(time))}`;
  return [moment(sessionStartDate, sessionStartTime), moment(sessionEndDate, sessionEndTime)];
}

/** Bookings of other batches at the time of a session, once for each of these; ends count. */
export function bookingClashes<Booking extends BookedSession>(
  bookings: readonly Booking[],
  sessions: readonly SessionDraft[],
  batchID: number,
): Booking[] {
  const spans = sessions.map(spanOf).filter((span) => span !== undefined);
  return bookings.flatMap((booking) => {
    const booked = numberOf(booking.batchID) === batchID && batchID ? undefined : spanOf(booking);
    if (!booked) return [];
    const [from, to] = booked;
    return spans.filter(([start, end]) => from <= end && start <= to).map(() => booking);
  });
}
