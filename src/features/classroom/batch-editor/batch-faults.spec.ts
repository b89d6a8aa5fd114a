/*
 * Tests the rules for faults and booking clashes on plain drafts, without a page. `session` builds
 * the drafts from short texts, and the expectations compare message keys, field names or batch
 * ids.
 */
import type { BookedSession } from '#protocol/classroom/masters';
import { newSession, readBatch, type SessionDraft } from './batch-draft';
import { batchFaults, sessionFaults } from './batch-faults';
import { bookingClashes } from './booking-clashes';

/**
 * Takes each moment as a day and a time with a space between them. The defaults only satisfy the
 * compiler when a part is absent.
 */
function session(start: string, end: string): SessionDraft {
  const [sessionStartDate = '', sessionStartTime = ''] = start.split(' ');
  const [sessionEndDate = '', sessionEndTime = ''] = end.split(' ');
  const times = { sessionStartDate, sessionStartTime, sessionEndDate, sessionEndTime };
  return { ...newSession(), sessionName: 'One', ...times };
}

const tooEarly = 'STARTTIMECANTLASSTHANSESSONENDTIME';
const endsFirst = 'SESSIONENDDATECANTLESSTHANSTARTDATE';

// A session may not even start in the minute in which the one before ends: 12:00 after 12:00 is a
// fault, 06:01 after 06:00 is not.
it.each<[name: string, sessions: SessionDraft[], faults: string[]]>([
  [
    'starts when the one before ends',
    [
      session('2026-03-09 09:00', '2026-03-09 12:00'),
      session('2026-03-09 12:00', '2026-03-09 13:00'),
    ],
    [`${tooEarly} 2`],
  ],
  [
    'starts a day before the other ends, and ends at once',
    [
      session('2026-03-09 09:00', '2026-03-11 12:00'),
      session('2026-03-10 12:00', '2026-03-10 12:00'),
    ],
    [`${tooEarly} 2`, `${endsFirst} 2`],
  ],
  ['ends before it starts', [session('2026-03-09 09:00', '2026-03-08 12:00')], [`${endsFirst} 1`]],
  [
    'lasts over midnight',
    [
      session('2026-03-09 22:00', '2026-03-10 06:00'),
      session('2026-03-10 06:01', '2026-03-10 07:00'),
    ],
    [],
  ],
])('judges a session that %s', (_, sessions, faults) => {
  const found = sessions.flatMap((__, at) => sessionFaults(sessions, at));
  expect(found.map(({ message, number }) => `${message} ${number}`)).toEqual(faults);
});

it('never requires what the template hides', () => {
  // Has a time for self-nomination but no day, which is a fault only where the template shows that
  // section.
  const draft = { ...readBatch({}, 'new'), selfNomination: true, selfNominationStartTime: '09:00' };
  const fields = (isShown: boolean) =>
    batchFaults(draft, () => isShown).map(({ field, part }) => part ?? field);
  const always = [
    'categoryID',
    'language_ID',
    'sessionName',
    'sessionStartDate',
    'sessionStartTime',
    'sessionEndDate',
    'sessionEndTime',
  ];
  expect(fields(false)).toEqual(always);
  // Compared as sets, since the name of the batch comes first in the list and would shift the
  // order.
  expect(new Set(fields(true))).toEqual(
    new Set([...always, 'training_ID', 'capacity', 'selfNominationStartDate']),
  );
});

it('finds bookings of other batches while a session runs', () => {
  const booking = (batchID: number, day: string, from: string, to: string) => ({
    batchID,
    sessionStartDate: day,
    sessionStartTime: from,
    sessionEndDate: day,
    sessionEndTime: to,
  });
  // The session runs from 11:00 to 13:00. Batch 3 starts just as it ends and still clashes, while
  // batch 4 ends a second too early. Batch 5 is found despite its slashes and missing seconds.
  const bookings: BookedSession[] = [
    booking(1, '2026-03-09', '10:00:00', '12:00:00'),
    booking(2, '2026-03-10', '10:00:00', '12:00:00'),
    booking(3, '2026-03-09', '13:00:00', '14:00:00'),
    booking(4, '2026-03-09', '08:00:00', '10:59:59'),
    booking(5, '2026/03/09', '12:00', '12:30'),
    booking(57, '2026-03-09', '11:00:00', '13:00:00'),
    {},
  ];
  // The empty second session has no times and so clashes with nothing. The last argument, 57,
  // leaves out the batch's own bookings.
  const sessions = [session('2026-03-09 11:00', '2026-03-09 13:00'), newSession()];
  expect(bookingClashes(bookings, sessions, 57).map(({ batchID }) => batchID)).toEqual([1, 3, 5]);
});
