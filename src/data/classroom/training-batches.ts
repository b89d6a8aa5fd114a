import { type Progress, readStatus, type Status } from '../courses/status';
import type { TrainingRow } from '#protocol/home/home-boxes';

interface Answer {
  readonly progress: Progress;
  readonly text: string;
}

export interface TrainingBatch extends TrainingRow {
  readonly session: readonly TrainingRow[];
  readonly bulletcss: string;
}

/** One entry a batch, in the order in which the batches first appear. */
export function groupBatches(rows: readonly TrainingRow[]): TrainingBatch[] {
  const batches = new Map<number, TrainingRow[]>();
  for (const row of rows) {
    const known = batches.get(row.BatchID);
    if (known) known.push(row);
    else batches.set(row.BatchID, [row]);
  }
  return [...batches.values()].flatMap((session) =>
    session.slice(0, 1).map((first) => ({
      ...first,
      session,
      bulletcss: bulletCSS(first.ManagerStatus, first.UserStatus),
    })),
  );
}

/**
 * The class for an invitation's dot: whether learner and manager have accepted it, one of them, or
 * none.
 */
export function bulletCSS(managerStatus = '', userStatus = ''): string {
  const accepted = [managerStatus, userStatus].filter((one) => one.toUpperCase() === 'ACCEPTED');
  return (
    ['traning_cancel_bullet', 'traning_rejected_bullet', 'traning_accept_bullet'][
      accepted.length
    ] ?? ''
  );
}

/** What somebody himself has answered: "Cancelled" would sound as if the training were. */
export function ownStatus(word?: string): Status {
  const status = readStatus(word);
  return status.text === 'CANCELLED' ? { progress: 'missed', text: 'YOU_CANT_COME' } : status;
}

/** Where an invitation stands: the learner answers it, and then his manager. */
export function answerOf(
  { ManagerStatus, UserStatus }: Pick<TrainingRow, 'ManagerStatus' | 'UserStatus'>,
  /** Reads the learner's word; whoever looks at others takes `readStatus`. */
  read = ownStatus,
): Answer {
  const { progress, text } = read(UserStatus);
  const manager = readStatus(ManagerStatus).progress;
  if (progress === 'missed') return { progress, text };
  if (manager === 'missed') return { progress: manager, text: 'DECLINED_BY_MANAGER' };
  if (progress === 'done' && manager !== 'done')
    return { progress: 'begun', text: 'MANAGER_TO_ANSWER' };
  return progress ? { progress, text } : { progress: 'open', text: 'No Response' };
}
