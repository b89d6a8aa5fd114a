/*
 * Tests reading, changing and saving the picks on three sessions and two trainers, and then the
 * filters. The helper `pick` takes the same path as the dialog: it reads the picks, changes those
 * of one trainer and saves them over the same sessions. The table compares the rows of all three
 * sessions, so a change that spills into another session fails as well.
 */
import { newSession, type TrainerDraft } from './batch-draft';
import {
  filterTrainers,
  pickOf,
  readPicks,
  trainerEntries,
  type TrainerPick,
  withPicks,
} from './trainer-picks';

const rosa = 5;
const ivo = 6;

/**
 * An accepted row with priority '1'. The cases name only the fields that differ from it.
 */
const row = (trainer_ID: number, fields: Partial<TrainerDraft> = {}): TrainerDraft => ({
  trainer_ID,
  trainerName: trainer_ID === rosa ? 'Rosa' : 'Ivo',
  trainerType: '1',
  trainerStatus: 'ACCEPT',
  rejectionReason: '',
  noTrainerAccept: 0,
  isAutoAccept: false,
  isTrainerHide: false,
  ...fields,
});

const off = row(rosa, { trainerStatus: 'REJECT', rejectionReason: 'On leave' });

/**
 * Three sessions: Rosa was removed from the first and has accepted the second. The third is new.
 */
const sessions = [[off], [row(rosa)], []].map((batchTrainer, i) => ({
  ...newSession(),
  timing_ID: i < 2 ? 71 + i : 0,
  batchTrainer,
}));

function pick(trainer: number, change: (pick: TrainerPick) => TrainerPick) {
  const picks = readPicks(sessions);
  // Ivo is in none of the sessions, so his change starts from a pick with '3' in all three.
  const changed = new Map(picks).set(trainer, change(pickOf(picks, trainer, 3)));
  const saved = withPicks(sessions, changed, {
    // The answer is Ivo for Rosa, too. So the expected name shows its source: a new row asks here,
    // while a stored row keeps Rosa.
    nameOf: () => 'Ivo',
    // Rosa is known in the sessions 71 and 72, but not in the new one with the id 0.
    wasOn: ({ timing_ID }, id) => timing_ID > 0 && id === rosa,
  });
  return saved.map(({ batchTrainer }) => batchTrainer);
}

const put = (at: number, choice: TrainerPick['sessionData'][number]) => (pick: TrainerPick) => ({
  ...pick,
  sessionData: pick.sessionData.with(at, choice),
});

// The rejected row reads as '3', the accepted one as '1', and the session without a row as '3'.
it('shows who serves where, but for those who were taken off', () => {
  expect(
    readPicks(sessions)
      .get(rosa)
      ?.sessionData.map(({ priority }) => priority),
  ).toEqual(['3', '1', '3']);
});

// Each case lists the rows expected in the three sessions. Rosa keeps a rejected row when she is
// taken off session 72, because she was known there. Ivo with '3' gets no row, since that is no
// change for him.
it.each<[name: string, trainer: number, (pick: TrainerPick) => TrainerPick, expected: unknown]>([
  ['nothing of what nobody has changed', rosa, (same) => same, [[off], [row(rosa)], []]],
  [
    'another session, and leaves the answers in the others',
    rosa,
    put(2, { priority: '2' }),
    [
      [off],
      [row(rosa)],
      [row(rosa, { trainerName: 'Ivo', trainerType: '2', trainerStatus: 'No Response' })],
    ],
  ],
  [
    'that he accepts at once, where he serves',
    rosa,
    (pick) => ({ ...pick, isAutoAccept: true }),
    [[off], [row(rosa, { isAutoAccept: true })], []],
  ],
  [
    'why he is taken off',
    rosa,
    put(1, { priority: '3', rejectionReason: 'Ill' }),
    [[off], [row(rosa, { trainerType: '3', trainerStatus: 'REJECT', rejectionReason: 'Ill' })], []],
  ],
  [
    'somebody new',
    ivo,
    (pick) => put(2, { priority: '1' })({ ...pick, isAutoAccept: true }),
    [[off], [row(rosa)], [row(ivo, { isAutoAccept: true })]],
  ],
  ['nobody without a session', ivo, put(0, { priority: '3' }), [[off], [row(rosa)], []]],
])('saves %s', (_, trainer, change, expected) => {
  expect(pick(trainer, change)).toEqual(expected);
});

it('finds trainers by code, name, company and status', () => {
  // The first trainer is listed twice, as with two bookings, and must be found once. The last has
  // no company.
  const trainers = trainerEntries([
    { trainer_ID: 5, user_Code: 'T-1', userName: 'Rosa Blom', company: 'Harbour', isActive: true },
    { trainer_ID: 5, user_Code: 'T-1', userName: 'Rosa Blom', company: 'Harbour', isActive: true },
    { trainer_ID: 6, user_Code: 'T-2', userName: 'Ivo Rost', isActive: false },
  ]);
  const all = {
    searchedTrainerCodeName: '',
    searchTrainerByCodeName: 'byName',
    trainerCompanyName: '',
    trainerStatusSelected: 'ALL',
  } as const;
  const found = (filter: object) =>
    filterTrainers(trainers, { ...all, ...filter }).map(({ trainer_ID }) => trainer_ID);
  expect(found({})).toEqual([5, 6]);
  // The text is in both Rosa and Rost, whatever the case of its letters.
  expect(found({ searchedTrainerCodeName: 'ROS' })).toEqual([5, 6]);
  expect(found({ searchedTrainerCodeName: 't-2', searchTrainerByCodeName: 'byCode' })).toEqual([6]);
  expect(found({ trainerCompanyName: 'harb' })).toEqual([5]);
  expect(found({ trainerStatusSelected: 'Inactive' })).toEqual([6]);
});
