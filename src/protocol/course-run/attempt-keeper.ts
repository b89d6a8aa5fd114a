import type { AttemptPage, CourseLearner } from '#protocol/course-run/attempt-page';
import { putBack } from '#protocol/course-run/entries';
import {
  hasGoneOn,
  join,
  movedTo,
  placeElements,
  placeOf,
  type Progress,
  progressOf,
} from '#protocol/course-run/join';
import { clearPlaces } from '#protocol/course-run/older-progress';
import { deliver, inTurn, series, unlessRefused } from '#protocol/course-run/posting';
import { presentContext, tell, tellResult } from '#protocol/course-run/progress-places';
import type {
  ScormApi,
  ScormInitializeReply,
  ScormUserKeyValues,
} from '#protocol/course-run/scorm';
import { scormApi } from '#protocol/course-run/scorm-api';
import {
  attemptRecord,
  confirmAttempt,
  isFinal,
  isKnownToServer,
  isSameButTime,
  openAttempt,
  type ScormAttempt,
  storeValue,
  takeUp,
} from '#protocol/course-run/scorm-attempt';
import {
  accept,
  catchUp,
  entriesOf,
  isLate,
  isWaiting,
  keep,
  nameOf,
  type News,
  note,
  reachedIn,
  readEntry,
  recover,
  supersede,
  valuesIn,
  type Waiting,
} from '#protocol/course-run/waiting-progress';

/*
 * How a learner's progress in a course is kept:
 *
 * 1. All that a course tells is written to this device at once, as one record of the attempt, and stays
 *    until the server has accepted exactly that.
 * 2. It leaves with a new status or score, when the learner pauses, every few minutes, when the page is
 *    hidden, and at the end.
 * 3. If he may have been elsewhere since (two minutes out of sight, ten without a step), the server is
 *    asked first what it holds.
 * 4. `join` keeps a completion and the better score of both. The place is the server's only if it can't have
 *    come from here, and then the course begins anew there.
 * 5. In doubt the course is left alone, and a page that closes sends only what undoes nothing.
 */

/** Milliseconds after the learner's last step until it is sent by itself, so that another device has it. */
const pause = 80_000;
/** Milliseconds between two steps after which he may have been elsewhere, though the course stayed in sight. */
const longPause = 600_000;
/** Milliseconds in which a course usually closes once it has said that it is done. */
const ending = 2000;

const sessionTime = 'cmi.core.session_time';
const scoreElement = 'cmi.core.score.raw';
const statusElement = 'cmi.core.lesson_status';

/**
 * Runs a learner's attempt at a course in this page: answers the course's calls, stores all that it
 * sets, and sends that to the server.
 */
export class AttemptKeeper {
  readonly api: ScormApi;
  attempt: ScormAttempt;
  /** "outdated": it has to begin anew, since its place no longer tells where the learner is. */
  private state: 'opening' | 'open' | 'outdated' | 'closed' = 'opening';
  private endedAt = 0;
  /** The score as the course knows it. */
  private scored?: string;
  /** While the course has set values that `write` hasn't stored yet: the values before them. */
  private before?: ScormAttempt['values'];

  /** The learner's entries from before the server was asked. */
  private readonly left: readonly Waiting[];
  /** The name of the entry that holds the attempt's record. */
  private name = '';
  /** That entry as this window last read or wrote it. */
  private record?: Waiting;
  /** The entry of a value that leaves alone, since the whole record would say too much. */
  private single?: Waiting;
  private context: News['context'] = {};
  /** See `News`. Lacks what other windows have reached since this one opened. */
  private base: readonly string[] = [];
  /** See `News`. 0 once he has come back, until the server has told that he wasn't elsewhere. */
  private hereAt = 0;

  private isSending = false;
  /** These send every few minutes, and once the learner pauses. */
  private autosave?: ReturnType<typeof setInterval>;
  private pausing?: ReturnType<typeof setTimeout>;

  constructor(
    private readonly learner: CourseLearner,
    private readonly courseID: string | number,
    private readonly page: AttemptPage,
  ) {
    this.left = entriesOf(learner);
    this.attempt = openAttempt(learner, courseID, undefined);
    this.api = scormApi({
      read: () => this.attempt,
      isOpen: () => this.state !== 'opening',
      write: (element, value) => this.set(element, value),
      commit: () => this.write(),
      end: () => {
        this.write();
        this.endedAt = Date.now();
      },
      finish: () => {
        if (this.state === 'closed') return; // the learner has closed it before
        this.stopSaving();
        page.finished();
      },
    });
  }

  /**
   * Called when the server has told what it holds of the attempt (`stored`). Goes on from progress
   * that an earlier window couldn't send.
   */
  async open(stored: ScormInitializeReply): Promise<void> {
    await recover();
    clearPlaces(this.learner);
    this.attempt = openAttempt(this.learner, this.courseID, stored);
    this.state = 'open';
    this.hereAt = Date.now();
    const of = this.attempt.communicationID ?? '';
    tell('communicationid', String(of));
    tellResult(this.attempt);
    this.context = { ...presentContext(), courseId: String(this.courseID) };
    supersede(this.learner, this.courseID, of);
    addEventListener('visibilitychange', this.showOrHide);

    const name = (this.name = nameOf({ kind: 'record', owner: this.learner, of }));
    const there = progressOf(stored);
    // The server's answer may lack what was sent since it was asked.
    const left = [readEntry(name), ...this.left].find((one) => one?.name === name && one.text);
    const reached = left && reachedIn(left);
    if (left && this.page.isOnPhone && isLate(left)) {
      accept(left); // the app has copied it, and sends it
    } else if (reached) {
      this.attempt = takeUp(this.attempt, join(reached, there, left.base));
      catchUp(name, stored, true);
    }
    this.record = readEntry(name);
    this.base = [there.obj, this.attempt.values].map(placeOf).concat(this.record?.base ?? []);
    this.send();
  }

  /** Called for each value that the course sets. */
  private set(element: string, value: string): void {
    if (this.state === 'outdated' && placeElements.includes(element)) return;
    this.scored ??= this.attempt.values[scoreElement] ?? '';
    if (element === scoreElement) {
      if (value === this.scored) return; // many courses repeat it as they save: a better one stays
      this.scored = value;
    }
    const { attempt, isUrgent } = storeValue(this.attempt, element, value);
    if (attempt === this.attempt) return;
    this.before ??= this.attempt.values;
    this.attempt = attempt;
    if (isUrgent) {
      this.write();
      setTimeout(() => this.send()); // if the window closes now, `close` sends it
    } else queueMicrotask(() => this.write()); // courses set hundreds of answers at once
  }

  /** Stores what the course has set since this was last called. */
  private write(): void {
    const { before } = this;
    this.before = undefined;
    if (!before || !isKnownToServer(this.attempt)) return;
    const { values } = this.attempt;
    const isIdle = isSameButTime(values, before);
    if (isIdle && !(this.record && isWaiting(this.record))) {
      this.writeAlone(sessionTime, values[sessionTime]);
      return;
    }
    // What a course notes while nobody sees it is no step of the learner.
    const hasTurned = !document.hidden && placeOf(values) !== placeOf(before);
    if (!isIdle && !document.hidden) this.step();
    const text = JSON.stringify(this.recordAfter(hasTurned));
    this.base = [...new Set([...this.base, placeOf(values)])];
    // A score that the server has may be replaced by a lower one, but one that it lacks has to reach it.
    const replaces = before[scoreElement] === this.attempt.score;
    const { isSafe, waiting } = keep(this.news('record', text), replaces);
    this.record = waiting;
    if (this.single && isWaiting(this.single)) accept(this.single); // the record tells it, too
    void isSafe.then((is) => {
      if (is) return;
      this.page.unsafe();
      this.send();
    });
    if (this.state === 'closed') return;
    this.autosave ??= setInterval(() => this.send(), this.page.autosave);
  }

  /**
   * The attempt's record. Of two windows on this device, the place of the one counts in which the learner
   * has last turned a page. The other may only note something as it closes.
   */
  private recordAfter(hasTurned: boolean): ScormUserKeyValues {
    const entry = readEntry(this.name);
    const there = entry && reachedIn(entry);
    if (there && entry.at !== this.record?.at) this.adopt(there, false); // another window has written it
    const own = attemptRecord(this.attempt);
    return there && !hasTurned && hasGoneOn(there, this.base) ? movedTo(there, own) : own;
  }

  /** Stores a value that says nothing about where the learner is. */
  private writeAlone(element: string, value: string | undefined): void {
    if (value === undefined) return;
    const news = this.news('values', JSON.stringify({ [element]: value }));
    this.single = keep(news).waiting;
  }

  private news(kind: 'record' | 'values', text: string): News {
    const { domainID, userCode } = this.learner;
    const { base, context, hereAt } = this;
    const of = this.attempt.communicationID ?? '';
    const news = { kind, owner: { domainID, userCode }, of, text, context };
    return kind === 'values' ? news : { ...news, base, hereAt };
  }

  /** Called when the learner has done something here. */
  private step(): void {
    if (!this.stay()) setTimeout(() => this.send()); // which asks where he was meanwhile
    clearTimeout(this.pausing);
    if (this.state === 'closed' || this.page.isOnPhone) return; // which soon locks, and then sends
    this.pausing = setTimeout(() => this.send(), pause);
  }

  /** Notes that the learner is still here. After a long pause that isn't sure: then it returns false. */
  private stay(): boolean {
    const isSure = Math.abs(Date.now() - this.hereAt) < longPause;
    if (isSure) this.hereAt = Date.now();
    return isSure;
  }

  /** Called when the page is hidden or shows again. */
  private readonly showOrHide = () => {
    if (document.hidden) {
      this.stay();
      // Phones, and computers that are put to sleep, often tell nothing more before the page ends.
      this.send();
    } else if (isLate({ hereAt: this.hereAt })) {
      this.hereAt = 0;
      this.look().then(
        () => this.send(),
        () => undefined, // his next step asks again
      );
    }
  };

  /** Sends what the course has stored since the last accepted post; without news it sends nothing. */
  send(): void {
    this.write();
    putBack();
    const { name, record } = this;
    if (!record || !isWaiting(record) || this.isSending) return;
    this.isSending = true;
    const how = { look: () => this.look(), post: (waiting: Waiting) => this.post(waiting) };
    void deliver(name, how).then((failure) => {
      this.isSending = false;
      if (failure && readEntry(name)?.refusals === series) this.page.refused(failure);
    });
  }

  private async post(waiting: Waiting): Promise<void> {
    try {
      if (!(await this.page.post(waiting))) return;
    } catch (error) {
      tell('APIError', (Object(error) as Partial<Error>).message ?? '');
      throw error;
    }
    const { obj } = JSON.parse(waiting.text) as ScormUserKeyValues;
    // The record may have been joined with a place from elsewhere.
    const isOwn = this.base.includes(placeOf(obj));
    if (isOwn) this.base = [placeOf(obj), placeOf(this.attempt.values)];
    this.attempt = confirmAttempt(this.attempt, obj); // the course may have gone on since
    tellResult(this.attempt);
  }

  /**
   * Asks the server where the learner is by now, and takes over what he has reached elsewhere. If he has
   * gone on there, the course begins anew.
   */
  private async look(): Promise<void> {
    const { name, page } = this;
    const stored = await inTurn(name, () => page.ask()).catch(unlessRefused);
    this.write();
    this.hereAt = Date.now();
    catchUp(name, stored);
    if (String(stored?.communicationid) !== String(this.attempt.communicationID)) return;
    const there = progressOf(stored ?? {});
    const isElsewhere = this.state === 'open' && hasGoneOn(there, this.base);
    const isEnding = Math.abs(Date.now() - this.endedAt) < ending;
    // A window that the course has opened would lose its run-time with that: it waits until he is back here.
    const isHere = page.isOnPhone || document.hasFocus();
    const mustBegin = isElsewhere && !isEnding && isHere;
    this.adopt(there, mustBegin);
    if (mustBegin) {
      this.state = 'outdated';
      page.restart();
    } else if (isElsewhere) this.hereAt = 0; // what he does next asks again
  }

  /** Takes over the better results from elsewhere, and with `isMoved` the place, too. */
  private adopt(there: Progress, isMoved: boolean): void {
    const joined = join(attemptRecord(this.attempt), there, isMoved ? this.base : undefined);
    this.attempt = takeUp(this.attempt, joined);
  }

  /**
   * Called after the course was left, so that its last values are there: stores and sends them.
   * `isLast` tells that the page closes, too.
   */
  close(isLast: boolean): void {
    if (this.state === 'closed') return;
    this.state = 'closed';
    this.stopSaving();
    removeEventListener('visibilitychange', this.showOrHide);
    this.write();
    putBack();
    if (!isLast) this.send();
    else this.sendLast();
    // Several values need a request each: the app sends those.
    const { single } = this;
    const isAlone = single && isWaiting(single) && valuesIn(single).length === 1;
    if (isAlone) this.page.post(single, isLast).catch(console.error);
  }

  /**
   * A page that closes has no time to ask where the learner is, and a late record could undo what he did
   * elsewhere. Of that, only a completion leaves now; the app sends the rest.
   */
  private sendLast(): void {
    const { attempt, page, record } = this;
    if (!record || !isWaiting(record)) return;
    if (page.isOnPhone || !isLate(record)) {
      page.post(record, true).catch(console.error); // he has been here, or the phone had locked itself
      return;
    }
    note(record, { refusals: record.refusals + 1 }); // or the app would think that this page has sent it
    if (isFinal(attempt.newStatus)) this.writeAlone(statusElement, attempt.newStatus);
  }

  private stopSaving(): void {
    clearInterval(this.autosave);
    clearTimeout(this.pausing);
  }
}
