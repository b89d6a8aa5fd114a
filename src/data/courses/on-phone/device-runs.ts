import { inject, Service } from '@angular/core';
import type { Visitor } from '#core/visitor';
import {
  bestScore,
  isMissing,
  noTime,
  numberAttempt,
  type OfflineRun,
  type StatusWords,
} from '#protocol/course-run/offline-run';
import { tell } from '#protocol/course-run/progress-places';
import type { ScormApi } from '#protocol/course-run/scorm';
import { scormApi } from '#protocol/course-run/scorm-api';
import type { ScormTableRow } from '#protocol/courses/device-records';
import { minuteText } from '#protocol/dates';
import { numberOf } from '#protocol/number-of';
import { ProgressOutbox } from '../outbox/progress-outbox';
import { type KeptItem, type KeptRecord, same } from './download-kinds';
import { isSame, type KeptRun, RunEnd } from './run-end';

/** A package that runs from the phone. */
export interface DeviceRun {
  readonly api: ScormApi;
  /**
   * Call it once the package was removed, and the values that it sets while it goes have arrived.
   */
  end(): Promise<void>;
}

interface RunWish {
  readonly words: StatusWords;
  /** Fields that the run's end writes to the course's record, beside the learner's progress. */
  readonly marks?: Partial<KeptRecord>;
  /** Called when the package says that it is done. */
  readonly finished: () => void;
}

const urgent = ['cmi.core.lesson_status', 'cmi.core.score.raw'];

/** Milliseconds until other values are stored; many packages never ask for that. */
const patience = 1000;

/** Runs of downloaded packages, which need no server. */
@Service()
export class DeviceRuns {
  private readonly outbox = inject(ProgressOutbox);
  private readonly runEnd = inject(RunEnd);
  private present?: KeptRun;
  private isKeeping = false;
  private soon?: ReturnType<typeof setTimeout>;
  /** Runs whose results couldn't be written yet, as on a full phone. */
  private unwritten: readonly KeptRun[] = [];
  private ending: Promise<unknown> = Promise.resolve();

  /** Whether this course plays from the phone now, so that its files have to stay. */
  isRunning(courseID: number | string): boolean {
    return same(this.present?.courseID, courseID);
  }

  /**
   * Begins a run of a downloaded package; undefined when the phone has no attempt of the learner's.
   */
  async begin(item: KeptItem, visitor: Visitor, wish: RunWish): Promise<DeviceRun | undefined> {
    await this.endLeft();
    const row = await this.attemptAt(item);
    if (!row) return undefined;
    await this.runEnd.setRoomAside();
    tell('getScore', 'false');
    const begunAt = Date.now();
    const run: KeptRun = {
      item,
      courseID: item.id,
      userID: item.userID,
      domainID: item.domainID,
      isStep: item.kind === 'step',
      words: wish.words,
      marks: wish.marks ?? {},
      startedAt: minuteText(new Date(begunAt)),
      begunAt,
      at: begunAt,
      row: await this.ahead(row),
      set: {},
    };
    return this.play(run, valuesOf(run, visitor.fullName), wish.finished);
  }

  /** The phone's attempt, with what a course window has stored and the server doesn't have yet. */
  private async ahead(row: ScormTableRow): Promise<ScormTableRow> {
    const { obj } = (await this.outbox.left(row.courseID)) ?? {};
    if (!obj) return row;
    return {
      ...row,
      LessonLocation: obj['cmi.core.lesson_location'],
      LessonStatus: obj['cmi.core.lesson_status'] || row.LessonStatus,
      SuspendData: obj['cmi.suspend_data'],
    };
  }

  /**
   * Called when the learner opens a course in a window: what still waits of his runs on the phone
   * must not undo what he does there.
   */
  async stepBack(courseID: number, userID: number): Promise<void> {
    const { attempts } = this.runEnd;
    const isBehind = (row: ScormTableRow) =>
      same(row.courseID, courseID) && same(row.userID, userID) && row.IsSyn === '0' && !row.isIdle;
    if (!(await attempts.read().catch(() => null))?.some(isBehind)) return;
    await attempts.change([], (rows) =>
      rows.map((row) => (isBehind(row) ? { ...row, isIdle: true } : row)),
    );
  }

  private play(
    run: KeptRun,
    values: Readonly<Record<string, string>>,
    finished: () => void,
  ): DeviceRun {
    const entry = run.row.LessonLocation || run.row.SuspendData ? 'resume' : 'ab-initio';
    let now = (this.present = run);
    const keep = () => this.keep();
    const end = new AbortController();
    document.addEventListener('visibilitychange', keep, { signal: end.signal });
    const write = (element: string, value: string) => {
      const isNews = now.set[element] !== value;
      now = { ...now, set: { ...now.set, [element]: value }, at: Date.now() };
      if (element === 'cmi.core.score.raw') {
        now = { ...now, best: bestScore(now.best, value) };
        tell('getScore', 'true');
      }
      if (element === 'cmi.core.session_time') tell('currentSessionTime', value);
      if (end.signal.aborted) return;
      this.present = now;
      if (!isNews) return;
      if (urgent.includes(element)) this.keep();
      else this.keepSoon();
    };
    const read = () => ({ entry, values: { ...values, ...now.set } }) as const;
    const finish = () => {
      if (!end.signal.aborted) finished(); // else the learner has closed it already
    };
    return {
      api: scormApi({ read, write, isOpen: () => true, commit: keep, finish }),
      end: () => {
        end.abort();
        this.present = undefined;
        return this.inTurn(async () => {
          this.unwritten = [...this.unwritten, now];
          await this.finish(now, new Date());
          tell('getScore', 'false');
        });
      },
    };
  }

  /** Writes the results of runs that the app's end has cut off, and waits for one that ends now. */
  endLeft(): Promise<void> {
    return this.inTurn(async () => {
      const kept = (await this.runEnd.runs.read().catch(() => null)) ?? [];
      const others = this.unwritten.filter((run) => !kept.some((one) => isSame(one, run)));
      for (const one of [...kept, ...others]) {
        if (isSame(one, this.present)) continue;
        // The file may be older, unless it holds a result that is partly written.
        const last = this.unwritten.find((run) => isSame(run, one));
        const run = one.result ? one : (last ?? one);
        await this.finish(run, new Date(run.at)).catch(console.error); // the next pass tries again
      }
    });
  }

  private async finish(run: KeptRun, end: Date): Promise<void> {
    await this.runEnd.finish(run, end);
    this.unwritten = this.unwritten.filter((one) => !isSame(one, run));
  }

  private inTurn(work: () => Promise<void>): Promise<void> {
    const turn = this.ending.then(work);
    this.ending = turn.catch(() => undefined);
    return turn;
  }

  private keepSoon(): void {
    this.soon ??= setTimeout(() => {
      this.soon = undefined;
      this.keep();
    }, patience);
  }

  /** Writes the run as it stands when its turn comes. */
  private keep(): void {
    if (this.isKeeping) return;
    this.isKeeping = true;
    void this.inTurn(async () => {
      this.isKeeping = false;
      if (this.present) await this.runEnd.keep(this.present);
    }).catch(console.error); // the run goes on, and its end tries again
  }

  /** The learner's attempt; one that the server doesn't know yet gets numbers of its own. */
  async attemptAt(item: KeptItem): Promise<ScormTableRow | undefined> {
    const isIts = ({ courseID, userID }: ScormTableRow) =>
      same(courseID, item.id) && same(userID, item.userID);
    const { attempts } = this.runEnd;
    const row = (await attempts.read().catch(() => null))?.find(isIts);
    if (!row || (numberOf(row.cmiID) && numberOf(row.communicationID))) return row;
    const numbered = await attempts.change([], (rows) => numberAttempt(rows, isIts));
    return numbered.find(isIts);
  }
}

/** What a package finds when it begins. */
function valuesOf(run: OfflineRun, fullName: string): Record<string, string> {
  const { LessonLocation, LessonStatus, RawScore, SuspendData, TotalTime } = run.row;
  return {
    'cmi.core.student_id': String(run.userID),
    'cmi.core.student_name': fullName,
    'cmi.core.lesson_status': LessonStatus || '',
    'cmi.core.lesson_location': LessonLocation || '',
    'cmi.suspend_data': SuspendData || '',
    'cmi.core.session_time': noTime,
    'cmi.core.total_time': TotalTime || noTime,
    ...(!isMissing(RawScore) && { 'cmi.core.score.raw': String(RawScore) }),
  };
}
