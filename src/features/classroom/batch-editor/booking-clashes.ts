import type { BookedSession, TrainerBookingRow } from '#protocol/classroom/masters';
import { numberOf } from '#protocol/number-of';
import { formDay, formTime, sentTime, type SessionDraft, type TrainerDraft } from './batch-draft';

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

/** Trainers of these sessions who are somewhere else at the time. */
export function trainerClashes(
  bookings: readonly TrainerBookingRow[],
  sessions: readonly SessionDraft[],
  batchID: number,
): string[] {
  return bookings
    .flatMap((row) => {
      const trainer = numberOf(row.trainer_ID);
      const own = sessions.filter(({ batchTrainer }) =>
        batchTrainer.some((one) => one.trainer_ID === trainer && isServing(one)),
      );
      return own.length ? bookingClashes([row], own, batchID) : []; // there may be thousands
    })
    .map(
      ({ batch_ID = '', sessionName = '', userName }) =>
        `${userName} is occupied with ${batch_ID} batch for ${sessionName} session on this duration.`,
    );
}

const isServing = ({ trainerStatus, trainerType }: TrainerDraft) =>
  trainerType !== '3' && trainerStatus !== 'REJECT' && trainerStatus !== 'CANCEL';
