/*
 * Checks how the rows of a batch become the agenda that a role sees. Each case gives only the
 * lists it needs, since missing or null ones count as empty. Where the result depends on today,
 * the day is passed in, so the outcome doesn't change with the calendar.
 */
import type { AgendaAssessment } from '#protocol/classroom/agenda';
import { readAgenda } from './read-agenda';

/**
 * A null mark leaves the member out altogether, which differs from an empty mark.
 */
const session = (TimingID: number | string, UserAttendance: string | null) => ({
  TimingID,
  StartDate: '2026-03-09',
  ...(UserAttendance !== null && { UserAttendance }),
});
const assessment = (TimingID: number | string): AgendaAssessment => ({
  TimingID,
  TopicID: 1,
  AssessmentID: 2,
});

// "FULL" counts in any case and with blanks around it, and wants every session: two of three
// aren't enough. Any other word, or none, is content with one. A batch without sessions has nobody
// present, although 0 of 0 would match, and a trainer's marks don't count.
it.each([
  ['full ', ['Present', 'EquivalentAttended', ''], 'User', true, false],
  ['FULL', ['Present', 'EquivalentAttended'], 'USER', true, true],
  ['PARTIAL', ['Present', '', null], 'USER', true, true],
  [undefined, ['', 'Absent'], 'USER', false, false],
  ['FULL', [], 'USER', false, false],
  ['PARTIAL', ['Present'], 'TRAINER', false, false],
])('with feedback on "%s" and attendance %j as %s', (on, marks, role, present, enough) => {
  const { isUserPresent, trainingAttended } = readAgenda(
    {
      TrainingBatchDetail: [{ BatchID: 1, TrainingName: 'A', FeedBackAvailableOn: on }],
      Session: marks.map((mark, i) => session(i + 1, mark)),
    },
    role,
  );
  expect([isUserPresent, trainingAttended]).toEqual([present, enough]);
});

it('links assessments to the batch or a session, also without any before it', () => {
  // IDs are compared as numbers, so "7" and 7 meet. An assessment with the ID 0 belongs to the
  // batch as a whole.
  const agenda = readAgenda(
    { Session: [session('7', '')], PreAssess: null, PostAssess: [assessment('0'), assessment(7)] },
    'USER',
  );
  expect([agenda.before.length, agenda.after.length]).toEqual([0, 1]);
  expect(agenda.sessions[0]?.after).toHaveLength(1);
});

it('shows trainers’ documents to everybody but learners', () => {
  // The document that names nobody is kept from learners too, as they get only those marked
  // "User".
  const Document = [{ UserOrTrainer: 'User' }, { UserOrTrainer: 'Trainer' }, {}];
  const counts = ['User', 'TRAINER', 'MANAGER'].map(
    (role) => readAgenda({ Document }, role).documents.length,
  );
  expect(counts).toEqual([1, 3, 3]);
});

it('calls the first session that isn’t over the next one', () => {
  const Session = ['2026-03-08', '2026-03-09', '2026-03-10'].map((StartDate, i) => ({
    TimingID: i,
    StartDate,
  }));
  // A session on the day itself isn't over, so the one of the 9th, with the ID 1, is next.
  expect(readAgenda({ Session }, 'USER', '2026-03-09').next?.TimingID).toBe(1);
  expect(readAgenda(null, 'USER').next).toBeUndefined();
});

// The last day decides whether a session is over. An end that isn't later than the start is
// dropped, and then the start decides.
it.each([
  ['2026-03-08', '2026-03-10', false, 10],
  ['2026-03-08', '2026-03-08', true, undefined],
  ['2026-03-08', undefined, true, undefined],
  ['2026-03-08', '2026-03-07', true, undefined],
])('on the 9th, a session from %s to %s is over: %s', (StartDate, EndDate, isPast, last) => {
  const row = { TimingID: 1, StartDate, EndDate };
  const [shown] = readAgenda({ Session: [row] }, 'USER', '2026-03-09').sessions;
  expect([shown?.isPast, shown?.until?.getDate()]).toEqual([isPast, last]);
});

// The objective repeats the description once tags and white space are gone, so it is left out; the
// hotel's markup holds no words. Names are matched in small letters.
it('shows each text that says something, however its name is written, and none twice', () => {
  const header = {
    BatchID: 1,
    TrainingName: 'A',
    Description: 'Wounds and burns',
    Objective: '<p>Wounds</p><p>and burns</p>',
    Pre_Requisistes: 'Old clothes',
    hotel: '<p><br></p>',
    travel: '<p>Bus 12</p>',
  };
  expect(readAgenda({ TrainingBatchDetail: [header] }, 'USER').texts).toEqual([
    { label: 'BATCH_PREREQUISITES', html: 'Old clothes' },
    { label: 'BATCH_TRAVEL', html: '<p>Bus 12</p>' },
  ]);
});
