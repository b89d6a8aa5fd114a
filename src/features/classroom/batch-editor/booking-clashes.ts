import type { BookedSession, TrainerBookingRow } from '#protocol/classroom/masters';
import { numberOf } from '#protocol/number-of';
import { formDay, formTime, sentTime, type SessionDraft, type TrainerDraft } from './batch-draft';

type Time = Pick<
  BookedSession,
  'sessionStartDate' | 'sessionStartTime' | 'sessionEndDate' | 'sessionEndTime'
>;

/** The start and end of a session as texts that can be compared; undefined if one is incomplete. */
function spanOf(session: Time): readonly [string, string] | undefined {
  const { sessionEndDate, sessionEndTime, sessionStartDate, sessionStartTime } = session;
  if (!sessionStartDate || !sessionStartTime || !sessionEndDate || !sessionEndTime)
    return undefined;
  const moment = (day: string, time: string) => `${formDay(day)} ${sentTime(formTime(time))}`;
  return [moment(sessionStartDate, sessionStartTime), moment(sessionEndDate, sessionEndTime)];
}

/** The bookings of other batches during a session, each batch once. Common ends count, too. */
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

/** The trainers of these sessions who have other bookings at the same time. */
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
      // Compares only the trainer's own, since there may be thousands.
      return own.length ? bookingClashes([row], own, batchID) : [];
    })
    .map(
      ({ batch_ID = '', sessionName = '', userName }) =>
        `${userName} is occupied with ${batch_ID} batch for ${sessionName} session on this duration.`,
    );
}

const isServing = ({ trainerStatus, trainerType }: TrainerDraft) =>
  trainerType !== '3' && trainerStatus !== 'REJECT' && trainerStatus !== 'CANCEL';
