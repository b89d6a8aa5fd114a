/*
 * Turns the trainer rows of the sessions into picks, with one priority for each session, and turns
 * changed picks back into rows. `withPicks` reads the old picks from the same sessions and writes
 * only where the new ones differ, so positions must mean the same sessions in both. Priority '3'
 * stands for no service and fills each place that has no row. The arguments are never changed.
 * Separately, the list of trainers on offer is built and filtered here.
 */
import { searched } from '#core/searched';
import type { TrainerAnswer, TrainerPriority } from '#protocol/classroom/batches';
import type { TrainerBookingRow } from '#protocol/classroom/masters';
import { isOn } from '#protocol/is-on';
import { numberOf } from '#protocol/number-of';
import type { SessionDraft, TrainerDraft } from './batch-draft';

/** A trainer on offer. */
export interface TrainerEntry {
  readonly trainer_ID: number;
  readonly user_Code: string;
  readonly userName: string;
  readonly company: string;
  readonly isActive: 'Active' | 'Inactive';
}

export interface TrainerFilter {
  readonly searchedTrainerCodeName: string;
  readonly searchTrainerByCodeName: 'byCode' | 'byName';
  readonly trainerCompanyName: string;
  readonly trainerStatusSelected: 'ALL' | TrainerEntry['isActive'];
}

/** A trainer's priority in a session. */
interface SessionPick {
  readonly priority: TrainerPriority;
  /** Why he is removed from it. */
  readonly rejectionReason?: string;
}

export interface TrainerPick {
  /**
   * One mark for all of his sessions, though each row stores its own.
   */
  readonly isAutoAccept: boolean;
  /** His priorities, in the order of the sessions. */
  readonly sessionData: readonly SessionPick[];
}

/** The chosen trainers by their ids. */
export type TrainerPicks = ReadonlyMap<number, TrainerPick>;

/** The trainers without duplicates, since the list has a row for each booking. */
export function trainerEntries(rows: readonly TrainerBookingRow[]): TrainerEntry[] {
  const entries = new Map<number, TrainerEntry>();
  for (const { company = '', isActive, trainer_ID, user_Code = '', userName = '' } of rows) {
    const id = numberOf(trainer_ID);
    // The first row of a trainer decides his texts and status. The map keeps the order in which
    // the trainers first appear.
    if (entries.has(id)) continue;
    const status = isOn(isActive) ? 'Active' : 'Inactive';
    entries.set(id, { trainer_ID: id, user_Code, userName, company, isActive: status });
  }
  return [...entries.values()];
}

/**
 * The name or code, the company and the status must all fit. An empty search text fits everybody.
 */
export function filterTrainers(
  entries: readonly TrainerEntry[],
  filter: TrainerFilter,
): readonly TrainerEntry[] {
  const isNamed = searched(filter.searchedTrainerCodeName);
  const isThere = searched(filter.trainerCompanyName);
  const field = filter.searchTrainerByCodeName === 'byCode' ? 'user_Code' : 'userName';
  const status = filter.trainerStatusSelected;
  return entries.filter(
    (one) =>
      isNamed(one[field]) && isThere(one.company) && (status === 'ALL' || one.isActive === status),
  );
}

/**
 * There is an entry for each session from the start, since `with` throws for a position outside
 * the array.
 */
const noPick = (count: number): TrainerPick => ({
  isAutoAccept: false,
  sessionData: Array.from({ length: count }, () => ({ priority: '3' })),
});

/**
 * The fresh pick isn't put into the map, so merely looking at a trainer doesn't choose him.
 */
export const pickOf = (picks: TrainerPicks, trainer: number, sessions: number): TrainerPick =>
  picks.get(trainer) ?? noPick(sessions);

/** The trainers of the sessions. Those who were rejected or have cancelled don't count. */
export function readPicks(sessions: readonly SessionDraft[]): TrainerPicks {
  const picks = new Map<number, TrainerPick>();
  for (const [at, { batchTrainer }] of sessions.entries()) {
    for (const { isAutoAccept, trainer_ID, trainerStatus, trainerType } of batchTrainer) {
      // The place keeps its '3'. A trainer with no other rows gets no entry at all.
      if (trainerStatus === 'REJECT' || trainerStatus === 'CANCEL') continue;
      // Builds on what earlier sessions have set. With three sessions and a row of type '1' in the
      // second, the result is '3', '1', '3'.
      const { sessionData } = pickOf(picks, trainer_ID, sessions.length);
      const priority = { priority: trainerType };
      // Each row overwrites the mark, so the last session in which he serves decides it.
      picks.set(trainer_ID, { isAutoAccept, sessionData: sessionData.with(at, priority) });
    }
  }
  return picks;
}

/** The sessions with the chosen trainers. Unchanged rows keep the trainer's own answer. */
export function withPicks(
  sessions: readonly SessionDraft[],
  picks: TrainerPicks,
  /** The names and places of trainers in the sessions when these were loaded. */
  known: {
    readonly nameOf: (trainer: number) => string;
    readonly wasOn: (session: SessionDraft, trainer: number) => boolean;
  },
): SessionDraft[] {
  const before = readPicks(sessions);
  return sessions.map((session, at) => {
    let { batchTrainer } = session;
    for (const [trainer, { isAutoAccept, sessionData }] of picks) {
      const { priority, rejectionReason = '' } = sessionData[at] ?? { priority: '3' };
      const old = pickOf(before, trainer, sessions.length);
      const isMoved = priority !== old.sessionData[at]?.priority;
      // A change of the mark alone concerns only sessions in which he serves. With '3' there is
      // nothing to accept.
      const isSwitched = isAutoAccept !== old.isAutoAccept && priority !== '3';
      // A rejected row reads as '3', so a pick that is still '3' there ends here, and the row
      // keeps its status and reason.
      if (!isMoved && !isSwitched) continue;
      const place = batchTrainer.findIndex(({ trainer_ID }) => trainer_ID === trainer);
      // A trainer who was added here and taken off again leaves no trace. One who was there at
      // loading goes on and keeps a row that says so.
      if (priority === '3' && !known.wasOn(session, trainer)) {
        batchTrainer = batchTrainer.filter((_, i) => i !== place);
        continue;
      }
      const stored = batchTrainer[place];
      // A changed row starts with a new answer. Only the name, `noTrainerAccept` and
      // `isTrainerHide` are carried over from the old one.
      const row: TrainerDraft = {
        trainer_ID: trainer,
        trainerName: stored?.trainerName ?? known.nameOf(trainer),
        trainerType: priority,
        trainerStatus: answerTo(priority, isAutoAccept, rejectionReason),
        rejectionReason,
        noTrainerAccept: stored?.noTrainerAccept ?? 0,
        isAutoAccept: isAutoAccept && priority !== '3',
        isTrainerHide: stored?.isTrainerHide ?? false,
      };
      // A new trainer has the place -1 and must be appended: `with` counts negative positions from
      // the end and would overwrite the last row.
      batchTrainer = place < 0 ? [...batchTrainer, row] : batchTrainer.with(place, row);
    }
    return { ...session, batchTrainer };
  });
}

/**
 * A reason comes first, as only a removal has one. Priority '3' with "Ill" gives REJECT, '1' with
 * the mark ACCEPT, and '2' without it No Response, even if he had accepted '1' before.
 */
function answerTo(priority: string, isAutoAccept: boolean, rejectionReason: string): TrainerAnswer {
  if (rejectionReason) return 'REJECT';
  return isAutoAccept && priority !== '3' ? 'ACCEPT' : 'No Response';
}
