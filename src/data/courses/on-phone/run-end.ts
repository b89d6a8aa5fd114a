import { inject, Service } from '@angular/core';
import { LocalBackendService } from '#core/local-backend.service';
import {
  changed,
  finishAttempt,
  hasMoved,
  type ItemProgress,
  type OfflineRun,
  type RunResult,
} from '#protocol/course-run/offline-run';
import type {
  ScormTableRow,
  UserCourseStatusHistoryRow,
  UserCourseStatusRow,
} from '#protocol/courses/device-records';
import { numberOf } from '#protocol/number-of';
import { downloadKinds, type KeptItem, type KeptRecord, same } from './download-kinds';
import { PhonePackages } from './phone-packages';
import { RoomAside } from './room-aside';

/** A run as its file keeps it, in case the app ends before the run does. */
export interface KeptRun extends OfflineRun {
  readonly item: KeptItem;
  /** Milliseconds; tells runs apart. */
  readonly begunAt: number;
  /** When the package has set something last. */
  readonly at: number;
  /** What else its end notes at the item. */
  readonly marks: Partial<KeptRecord>;
  /** What its end writes; writing it again changes nothing. */
  readonly result?: RunResult;
}

/** Writes a run's result to the phone's tables. It can be repeated without counting twice. */
@Service()
export class RunEnd {
  private readonly backend = inject(LocalBackendService);
  private readonly room = inject(RoomAside);
  private readonly packages = inject(PhonePackages);
  readonly attempts = this.backend.table<readonly ScormTableRow[]>('scormTable.json');
  readonly statuses = this.backend.table<readonly UserCourseStatusRow[]>(
    'UserCourseStatusDetails.json',
  );
  readonly history = this.backend.table<readonly UserCourseStatusHistoryRow[]>(
    'UserCourseStatusDetailsHistory.json',
  );
  /** Not among the tables that are erased: what it holds waits to be written and sent. */
  readonly runs = this.backend.table<readonly KeptRun[]>('runningAttempts.json');

  /** Called before a run begins: reserves room, so that its result fits on a full phone. */
  setRoomAside(): Promise<void> {
    return this.room.set();
  }

  keep(run: KeptRun): Promise<unknown> {
    return this.room.use(() =>
      this.runs.change([], (runs) => [...runs.filter((one) => !isSame(one, run)), run]),
    );
  }

  async finish(run: KeptRun, end: Date): Promise<void> {
    const { result = await this.resultOf(run, end) } = run;
    if (!run.result) await this.keep({ ...run, result });
    await this.room.use(async () => {
      await this.write(run, result);
      await this.runs.change([], (runs) => runs.filter((one) => !isSame(one, run)));
    });
  }

  private async resultOf(run: KeptRun, end: Date): Promise<RunResult> {
    const [item, statuses, history] = await Promise.all([
      this.packages.find(run.item).catch(() => undefined),
      this.statuses.read().catch(() => null),
      this.history.read().catch(() => null),
    ]);
    const numbers = (history ?? []).map((row) => numberOf(row.Ref_UserCSDetails_ID));
    return finishAttempt(
      run,
      {
        item: item && progressOf(run.item, item),
        status: statuses?.find((row) => isRowOf(run, row)),
        lastNumber: Math.max(0, ...numbers),
      },
      end,
    );
  }

  /** Only the run's own rows: the tables may have changed since it began. */
  private async write(run: KeptRun, { history, item, row, status }: RunResult): Promise<void> {
    const moves = hasMoved(run);
    const isIts = ({ courseID, userID }: ScormTableRow) =>
      same(courseID, run.courseID) && same(userID, run.userID);
    await this.attempts.change([], (rows) =>
      rows.some(isIts)
        ? rows.map((one) =>
            isIts(one)
              ? { ...one, ...row, ...(!moves && placeOf(one)), ...changed(one, moves) }
              : one,
          )
        : [...rows, { ...run.row, ...row }],
    );
    const { progress } = downloadKinds[run.item.kind];
    await this.packages.note(run.item, {
      ...run.marks,
      [progress.status]: item.status,
      [progress.score]: item.score,
      assessmentAttempts: item.attempts,
      assessmentStatus: item.assessmentStatus,
      TotalAccessTime: item.time,
      Total_AccessTime: item.time,
      ...Object.fromEntries(progress.times.map((field) => [field, item.lastAccessed])),
    });
    await this.packages.noteDoneElsewhere(run.item, String(item.status));
    const isThisRun = (one: UserCourseStatusHistoryRow) =>
      isRowOf(run, one) && same(one.Ref_UserCSDetails_ID, history.Ref_UserCSDetails_ID);
    await this.history.change([], (rows) => [...rows.filter((one) => !isThisRun(one)), history]);
    await this.statuses.change([], (rows) =>
      rows.some((one) => isRowOf(run, one))
        ? rows.map((one) => (isRowOf(run, one) ? status : one))
        : [...rows, status],
    );
  }
}

export function isSame(run: KeptRun, other: KeptRun | undefined): boolean {
  return run.begunAt === other?.begunAt;
}

function placeOf({ LessonLocation = '', SuspendData = '' }: ScormTableRow) {
  return { LessonLocation, SuspendData };
}

function isRowOf(run: OfflineRun, row: UserCourseStatusRow | UserCourseStatusHistoryRow): boolean {
  return (
    same(row.CourseID, run.courseID) &&
    same(row.UserID, run.userID) &&
    same(row.DomainID, run.domainID)
  );
}

function progressOf({ kind }: KeptItem, record: KeptRecord): ItemProgress {
  const { score, status } = downloadKinds[kind].progress;
  const value = (field: string) => record[field] as string | number | undefined;
  return {
    status: value(status),
    score: value(score),
    attempts: value('assessmentAttempts'),
    assessmentStatus: value('assessmentStatus'),
    completed: value('CourseCompletionDate'),
  };
}
