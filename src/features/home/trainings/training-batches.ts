import type { TrainingRow } from '#protocol/home/home-boxes';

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

/** Whether both sides have accepted, one of them, or none. */
export function bulletCSS(managerStatus = '', userStatus = ''): string {
  const accepted = [managerStatus, userStatus].filter((one) => one.toUpperCase() === 'ACCEPTED');
  return (
    ['traning_cancel_bullet', 'traning_rejected_bullet', 'traning_accept_bullet'][
      accepted.length
    ] ?? ''
  );
}

/** "24/12/2026" is Christmas Eve; other texts are no day. */
export function readDay(text = ''): Date | undefined {
  const [, date, month, year] = /^(\d\d?)\/(\d\d?)\/(\d{4})$/.exec(text) ?? [];
  return year ? new Date(Number(year), Number(month) - 1, Number(date)) : undefined;
}
