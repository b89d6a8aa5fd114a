import type { AttemptPage, AttemptTurn, CourseLearner } from '#protocol/course-run/attempt-page';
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
import { hasRoom, putBack } from '#protocol/course-run/entries';
import { clearPlaces } from '#protocol/course-run/older-progress';
import { presentContext, tell, tellResult } from '#protocol/course-run/progress-places';
import {
  answerOf,
  answerOfReached,
  caughtUp,
  type Earlier,
  hasSlept,
  isAhead,
  isAway,
  markOf,
  mayBeElsewhere,
  mayBeOlder,
  movedTo,
  placeOf,
  soon,
  valuesOf,
} from '#protocol/course-run/gone-on';
import { deliver, isStalled, resultPatience, Retry, series } from '#protocol/course-run/posting';
import {
  accept,
  entriesOf,
  isWaiting,
  keep,
  nameOf,
  type News,
  note,
  parse,
  reachedByOther,
  readEntry,
  recover,
  supersede,
  valuesIn,
  type Waiting,
} from '#protocol/course-run/waiting-progress';

/**
 * Milliseconds after the learner's last step until it is sent by itself. So another device that he
 * turns to begins there, and the server needn't be asked first where he is. A phone's course window
 * sends it when the phone locks.
 */
const pause = soon - 10_000;
const sessionTime = 'cmi.core.session_time';
const scoreElement = 'cmi.core.score.raw';
const statusElement = 'cmi.core.lesson_status';
const locationElement = 'cmi.core.lesson_location';
/** Milliseconds before the end of a course in which it sets its last values by itself. */
const farewell = 1000;

/**
 * Runs a learner's attempt at a course in this page: answers the course's calls, stores all that it
 * sets, and sends that to the server.
 */
export class AttemptKeeper {
  readonly api: ScormApi;
  attempt: ScormAttempt;
  isOpen = false;
  /** Whether the course has said that it is done. */
  private hasFinished = false;
  /** When it last said so. */
  private endedAt = 0;
  /** When it last told a new status or score. */
  private resultAt = 0;
  /** Whether something is on its way, and newer progress will follow it. */
  private isSending = false;
  /** The score as the course knows it. */
  private scored?: string;
  /** Whether the learner has left the course. */
  private isClosed = false;
  private timer?: ReturnType<typeof setInterval>;
  private resting?: ReturnType<typeof setTimeout>;
  private readonly retry = new Retry(() => this.send());
  private context: News['context'] = {};
  /**
   * The marks of the place that the server had when the course opened, and of the last ones that it
   * can have from this window. The stored entry has them, too, but when storage is full another
   * window may overwrite that.
   */
  private marks: readonly string[] = [];
  // These go with each record, see `News`.
  private learntAt = 0;
  private heardAt = 0;
  private hasStayed = true;
  private placedAt = 0;
  /** The same by a clock that nobody sets back. Before the first step here, when the course opened. */
  private placedTick = performance.now();
  /** What the server had from another device as he came back, until he does something here again. */
  private there?: ScormInitializeReply;
  private lookedAt = 0;
  /** How all this was shortly before, see `farewell`. */
  private earlier: Earlier = { at: 0, learntAt: 0, placedAt: 0, hasStayed: true };
  /**
   * The learner's entries from before the server was asked for the attempt. One that it has
   * accepted meanwhile may be missing in its answer.
   */
  private readonly before: readonly Waiting[];
  /** The attempt's record as this window last read or wrote it. */
  private last?: Waiting;
  /** While the course has set values that `write` hasn't stored yet: the values before them. */
  private written?: ScormAttempt['values'];
  /** His latest place, once the course has to begin anew: the old one no longer tells where he is. */
  private latest: ScormAttempt['values'] = {};
  /** Whether its last page was turned without the focus, maybe in a window that it has opened itself. */
  private isApart = false;
  /** The entry that holds the session's time alone, when the learner did nothing. */
  private time?: Waiting;

  /** Called when the page is hidden or shows again. */
  private readonly turn = () => {
    const learntAt = Math.max(this.learntAt, this.heardAt, this.lookedAt);
    // Phones, and computers that are put to sleep, often tell nothing more before the page ends.
    if (document.hidden) this.send();
    // He may only want to close the course now, and then there is no time to ask.
    else if (mayBeElsewhere({ learntAt })) void this.look();
  };

  constructor(
    private readonly learner: CourseLearner,
    private readonly courseID: string | number,
    private readonly page: AttemptPage,
  ) {
    this.before = entriesOf(learner);
    this.attempt = openAttempt(learner, courseID, undefined);
    this.api = scormApi({
      read: () => this.attempt,
      isOpen: () => this.isOpen,
      write: (element, value) => this.set(element, value),
      commit: () => this.write(),
      end: () => {
        this.endedAt = Date.now();
        this.write();
      },
      finish: () => {
        if (this.isClosed) return; // the learner has closed it before
        this.hasFinished = true;
        this.settle(); // the app may send it before the window has closed
        this.stopSaving();
        page.finished();
      },
    });
  }

  /**
   * Called when the server has told what it holds of the attempt (`stored`). Goes on from progress
   * that an earlier window couldn't send, which is newer.
   */
  async open(stored: ScormInitializeReply): Promise<void> {
    await recover();
    clearPlaces(this.learner);
    this.attempt = openAttempt(this.learner, this.courseID, stored);
    this.isOpen = true;
    this.heardAt = this.placedAt = Date.now();
    tell('communicationid', String(stored.communicationid ?? ''));
    tellResult(this.attempt);
    this.context = { ...presentContext(), courseId: String(this.courseID) };
    supersede(this.learner, this.courseID, this.attempt.communicationID ?? '');
    const name = this.name();
    const entry = readEntry(name);
    const asked = this.before.find((one) => one.name === name);
    this.last = entry?.text ? entry : asked;
    this.marks = [markOf(stored)];
    addEventListener('visibilitychange', this.turn);
    // What the app has sent for a phone's window still stands here.
    if (this.page.isCopied && this.last?.text && !isAhead(this.last, stored)) {
      accept(this.last);
      return;
    }
    if (this.last?.text) {
      // An entry that was replaced or sent since the server was asked may be newer than its answer. But
      // a completion counts in any case.
      const isAnswered = this.last.at === asked?.at && this.last.sent === asked.sent;
      const { communicationid, lesson_status } = stored;
      const isTold = isAnswered || !mayBeOlder(this.last);
      this.last = caughtUp(this.last, isTold ? stored : { communicationid, lesson_status });
    }
    this.learntAt = this.last?.learntAt ?? 0;
    const record = parse(this.last?.text ?? null) as Partial<ScormUserKeyValues> | null;
    if (!record?.obj) return;
    this.hasStayed = this.last?.hasStayed ?? false;
    this.placedAt = this.last?.placedAt ?? 0;
    this.attempt = takeUp(this.attempt, record as ScormUserKeyValues);
    this.send();
  }

  /**
   * Called after the course was left, so that its last values are there: stores and sends them.
   * `isLast` tells that the page closes, too. It may do so later, while a result still waits.
   */
  close(isLast: boolean): void {
    if (this.isClosed && !this.hasResult(resultPatience)) return;
    this.isClosed = true;
    this.stopSaving();
    removeEventListener('visibilitychange', this.turn);
    this.retry.follow(true);
    this.write();
    const isNoted = this.settle();
    const asksFirst = isNoted || (this.isHere() && this.hasResult(2 * farewell)); // see `sendResult`
    putBack();
    if (!isLast) {
      this.send(); // the record; an entry with the session's time is sent by the app
      return;
    }
    const { last, time } = this;
    if (last && isWaiting(last)) this.post(last, { isLast, asksFirst }).catch(console.error);
    // A closing page has time for one request. Several values need one each: the app sends those.
    const isAlone = time && isWaiting(time) && valuesIn(time).length === 1;
    if (isAlone) this.page.post(time, { isLast }).catch(console.error);
  }

  /**
   * New data that the course notes by itself as it closes is no step of the learner. If he has
   * continued in another window or on another device since his last one here, that place stays.
   * Returns whether the record holds only such notes.
   */
  private settle(): boolean {
    const { at, location: _, there, ...earlier } = this.earlier;
    if (!this.last || this.page.isCopied || !this.isFarewell(at)) return false;
    this.last = note(this.last, earlier);
    if (!this.isHere() && !document.hidden) return false;
    if (there) this.last = keep(movedTo(there, this.last), { last: this.last }).waiting;
    this.earlier = { ...this.earlier, there: undefined };
    return true;
  }

  /** Sends what the course has stored since the last accepted post; without news it sends nothing. */
  send(): void {
    this.write();
    putBack();
    const { last } = this;
    if (!last || !isWaiting(last) || this.isSending) return;
    this.isSending = true;
    void deliver(last.name, (waiting) => this.post(waiting)).then((failure) => {
      this.isSending = false;
      const { refusals, sent } = readEntry(last.name) ?? {};
      if (failure && refusals === series) this.page.refused(failure);
      // A result that came while something older got no answer goes now.
      const isResult = this.hasResult(soon);
      if (isStalled(failure) && !sent && isResult) this.send();
      // A new result doesn't wait as long as what has failed before it.
      else if (!this.isClosed) this.retry.follow(!failure || isResult, failure !== undefined);
    });
  }

  /**
   * Takes over the newer status and score that were reached elsewhere in this attempt, by default in
   * another window; the place stays this window's.
   */
  private catchUp(reached = reachedByOther(this.name(), this.last)): void {
    if (!reached) return;
    const { attempts = 0, score = '', status = '' } = reached;
    const obj = { [statusElement]: status, [scoreElement]: score };
    const next = takeUp(this.attempt, { assessmentAttempts: attempts, obj });
    this.attempt = { ...next, entry: this.attempt.entry };
  }

  /** Hears whether the learner has gone on on another device. */
  private async look(isAgain = false): Promise<void> {
    const before = readEntry(this.name());
    const { heardAt } = this;
    this.heardAt = 0; // so what he does before the answer has come asks by itself
    // He did something on this device last. If that was in another window, it may be on its way.
    const isSoon = !isAgain && this.elsewhere().there;
    if (before?.text && isSoon) setTimeout(() => this.look(true), farewell);
    else if (before?.text) this.send(); // which asks, too
    if (before?.text) return;
    this.lookedAt = Date.now();
    const stored = await this.page.ask().catch(() => undefined); // or his next step asks
    const isSame = String(stored?.communicationid) === String(this.attempt.communicationID);
    if (!stored || !isSame) return;
    const status = stored.lesson_status ?? '';
    const isDone = isFinal(this.attempt.values[statusElement] ?? '');
    const hasScored = Number(stored.assessmentAttempts) > this.attempt.attempts;
    if (isFinal(status)) this.catchUp({ status }); // it stays, whatever he does here next
    // After a result from there his next step asks, too, so that the better score stays.
    if (!hasScored && (isDone || !isFinal(status))) this.heardAt ||= heardAt;
    const newest = readEntry(this.name());
    if (newest?.at !== before?.at) return; // he does something here already
    const known = ['', ...this.marks, ...(newest?.known ?? [])];
    this.there = known.includes(markOf(stored)) ? undefined : stored;
    this.follow(this.elsewhere().there);
  }

  /**
   * Begins the course anew if the learner is at another place in it by now. A window that it has opened
   * would lose its way to the run-time with that, and all that he does there.
   */
  private follow(there?: ScormInitializeReply): void {
    const isEnding = this.isClosed || Math.abs(Date.now() - this.endedAt) < 2 * farewell;
    const isApart = this.isApart && !document.hasFocus();
    if (!there || isEnding || isApart || !isAway(there, this.attempt.values)) return;
    this.latest = valuesOf(there);
    this.attempt = takeUp(this.attempt, { assessmentAttempts: 0, obj: this.latest });
    this.page.restart();
  }

  /** Where he has gone on since his last step here, which has led to the place in `values`. */
  private elsewhere(values = this.attempt.values): Partial<Earlier> {
    const name = this.name();
    const { hasStayed = false, heardAt, learntAt = 0, placedAt = 0 } = readEntry(name) ?? {};
    // The clock may have been set back since, and by more than it corrects itself.
    const placedHere = Date.now() - (performance.now() - this.placedTick);
    const isLater = placedAt > Math.min(this.placedAt, placedHere + 60_000);
    const window = isLater ? answerOfReached(reachedByOther(name, this.last)) : undefined;
    const inWindow = { there: window, hasStayed, heardAt, learntAt, placedAt };
    const onDevice = { there: this.there, placedAt: this.lookedAt };
    const all = placedAt > this.lookedAt ? [inWindow, onDevice] : [onDevice, inWindow];
    const place = placeOf(answerOf({ obj: values }));
    const found = all.find(({ there }) => there && placeOf(there) !== place);
    // At the same place, the other window's step still counts as the last one.
    return found ?? (window ? { ...inWindow, there: undefined } : {});
  }

  private set(element: string, value: string): void {
    if (Object.hasOwn(this.latest, element)) return;
    this.scored ??= this.attempt.values[scoreElement] ?? '';
    if (element === scoreElement) {
      if (value === this.scored) return; // many courses repeat it as they save: a better one stays
      this.scored = value;
    }
    if (isKnownToServer(this.attempt) && !this.written) this.catchUp();
    const { attempt, isUrgent } = storeValue(this.attempt, element, value);
    if (attempt === this.attempt) return;
    this.written ??= this.attempt.values;
    this.attempt = attempt;
    if (isUrgent) {
      this.resultAt = Date.now();
      this.write(true);
    } else queueMicrotask(() => this.write()); // courses set hundreds of answers at once
  }

  /** Stores what the course has set since this was last called. */
  private write(isUrgent = false): void {
    const { attempt, written: before } = this;
    this.written = undefined;
    if (!before || !isKnownToServer(attempt)) return;
    const { values } = attempt;
    const isIdle = isSameButTime(values, before);
    // What a course notes while nobody sees it is no step of the learner. But he may turn its pages in a
    // tab that it has opened.
    const hasTurned = values[locationElement] !== before[locationElement];
    // On phones nobody knows whether a course's window always tells that it has the focus.
    if (hasTurned) this.isApart = !this.page.isCopied && !document.hasFocus();
    const isSeen = hasTurned || !document.hidden;
    // The learner did nothing here, and may have continued on another device since, or has done so in
    // another window. A whole record would undo that, so only the session's time is sent.
    const isBehind = !isSeen && !isUrgent && isAway(this.elsewhere(before).there, before);
    if (isBehind || (isIdle && !(this.last && isWaiting(this.last)))) {
      this.keepTime(values[sessionTime]);
      return;
    }
    if (!isIdle && isSeen) {
      const { hasStayed, learntAt, placedAt } = this;
      const at = Date.now();
      if (!this.isFarewell(this.earlier.at)) {
        const standing = { at, hasStayed, learntAt, location: before[locationElement], placedAt };
        this.earlier = { ...standing, ...this.elsewhere(before) };
      }
      this.there = undefined;
      this.learntAt = this.placedAt = at;
      this.placedTick = performance.now();
    }
    const [here, there] = [values, before].map((obj) => placeOf(answerOf({ obj })));
    if (here !== there) this.hasStayed = false;
    const record = JSON.stringify(attemptRecord(attempt));
    // Closing and counted time add no marks: only what he does here is newer than what the server held
    // at the opening.
    const news = { ...this.news('record', record), ...(isIdle && { known: [] }) };
    const { isSafe, waiting } = keep(news, { last: this.last });
    if (this.page.isCopied) this.remember(attemptRecord(attempt)); // the app may send it, too
    this.last = waiting;
    if (this.time && isWaiting(this.time)) accept(this.time); // the record tells it, too
    void isSafe.then((is) => {
      if (is) return;
      this.page.unsafe();
      this.send();
    });
    // After a long break the learner may have gone on elsewhere. `send` asks the server for that
    // now, since a closing window has no time to.
    const isBack = hasSlept(this.heardAt) && !waiting.refusals;
    if (isUrgent || isBack) {
      // If the window closes now, `close` sends the result.
      if (this.isFarewell(this.resultAt)) setTimeout(() => this.sendResult());
      else this.send();
    } else if (!this.hasFinished && !this.isClosed) {
      this.timer ??= setInterval(() => this.send(), this.page.autosave);
      // Some courses tell their time every few seconds. That is no step of the learner.
      if (isIdle || this.page.isCopied) return;
      clearTimeout(this.resting);
      this.resting = setTimeout(() => this.send(), pause);
    }
  }

  /**
   * Some courses tell their result only as they end. If the learner has turned no page here, and may
   * have gone on elsewhere, it waits until `finish` and `close` have told whether this is the end.
   */
  private sendResult(): void {
    const { placedAt: learntAt, there } = this.earlier;
    // Once the app's page has gone, nobody can ask later. What has found no room, others can't read.
    const canWait = this.page.hasApp() && !this.page.isCopied && hasRoom(this.name());
    const isUnsure = this.isHere() && (there || mayBeElsewhere({ learntAt }));
    if (canWait && isUnsure) setTimeout(() => this.send(), 2 * farewell);
    else this.send();
  }

  /** Whether the learner has turned no page since what `earlier` tells. */
  private isHere(): boolean {
    return this.attempt.values[locationElement] === this.earlier.location;
  }

  /** Whether a moment lies so shortly before that this can be the course's end, see `farewell`. */
  private isFarewell(at: number): boolean {
    // After its own "Exit" the course's window stays for another second.
    return Math.abs(Date.now() - at) < (this.hasFinished ? 2 * farewell : farewell);
  }

  /** Whether the course has told a result in the last so many milliseconds. */
  private hasResult(time: number): boolean {
    return Math.abs(Date.now() - this.resultAt) < time;
  }

  private stopSaving(): void {
    clearInterval(this.timer);
    clearTimeout(this.resting);
  }

  private keepTime(time: string | undefined): void {
    if (time === undefined) return;
    const news = this.news('values', JSON.stringify({ [sessionTime]: time }));
    this.time = keep(news, { isShown: false, last: this.time }).waiting;
  }

  private news(kind: 'record' | 'values', text: string): News {
    const { domainID, userCode } = this.learner;
    const of = this.attempt.communicationID ?? '';
    const { context, hasStayed, heardAt, learntAt, marks: known, placedAt } = this;
    const news = { kind, owner: { domainID, userCode }, of, text, context };
    if (kind === 'values') return news;
    // What the server has already isn't new, though some courses set it anew as they end.
    const { score, status, values } = this.attempt;
    const isKnown = values[statusElement] === status && values[scoreElement] === score;
    const toldAt = isKnown ? 0 : this.resultAt;
    const place = { known, learntAt, heardAt, hasStayed, placedAt };
    // A phone's window opened with what the app had, which the server may never have got.
    return { ...news, ...place, toldAt, ...(!this.page.isCopied && { scoreBefore: score }) };
  }

  /** Notes that the server can have this record's place from here. */
  private remember(record: ScormUserKeyValues): void {
    this.marks = [...new Set([...this.marks, markOf(answerOf(record))])].slice(-10);
  }

  private async post(waiting: Waiting, turn: AttemptTurn = {}): Promise<void> {
    const record = JSON.parse(waiting.text) as ScormUserKeyValues;
    const { last = waiting } = this;
    this.remember(record);
    try {
      await this.page.post(waiting, turn);
    } catch (error) {
      tell('APIError', (Object(error) as Partial<Error>).message ?? '');
      throw error;
    }
    const there = readEntry(waiting.name);
    if (there?.text && (there.untold || there.failed)) return; // newer progress goes in its place
    this.heardAt = Date.now();
    this.attempt = confirmAttempt(this.attempt, record.obj); // the course may have gone on since
    tellResult(this.attempt);
    // `caughtUp` may have joined it with his page on another device, and he has done nothing here since.
    const isMixed = waiting.hasStayed && waiting.at > last.at && waiting.learntAt === last.learntAt;
    if (isMixed && this.last?.at === last.at) this.follow(answerOf(record));
  }

  private name(): string {
    return nameOf({ kind: 'record', owner: this.learner, of: this.attempt.communicationID ?? '' });
  }
}
