import { DestroyRef, inject, Service } from '@angular/core';
import { filter, firstValueFrom, type Observable, startWith, Subject, timeout } from 'rxjs';
import { AppSessionObject } from '#core/app-session-object';
import { CommonService } from '#core/common.service';
import { GlobalErrorHandler } from '#core/global-error-handler';
import type { Visitor } from '#core/visitor';
import { environment } from '#protocol/environment';
import type {
  CourseStatusUpdate,
  ScormParameterValue,
  ScormUserKeyValues,
} from '#protocol/course-run/scorm';
import { adoptOlder } from '#protocol/course-run/older-progress';
import { changePlace, dropContext } from '#protocol/course-run/progress-places';
import {
  carry,
  deliver,
  isStalled,
  patience,
  postInTurn,
  Retry,
} from '#protocol/course-run/posting';
import {
  accept,
  courseOf,
  isEntry,
  isHopeless,
  isSame,
  keep,
  type Learner,
  nameOf,
  note,
  parse,
  readEntry,
  recover,
  valuesIn,
  type Waiting,
  waitingFor,
} from '#protocol/course-run/waiting-progress';
import { endsOfPlaying, isPlaying } from '#protocol/course-run/playing';
import { checkTaken, hasServerRefused } from '#protocol/says-no';
import { enAppSession } from '#protocol/session-keys';
import { AssessmentSharedDataService } from '../../assessments/assessment-shared-data.service';
import { KeptAttempts, type WaitingResult } from '../../assessments/kept-attempts';
import { newsOf, type StepEnd, StepNews } from '../../learning-paths/step-news';
import { ElearnSharedDataService } from '../elearn-shared-data.service';
import { SentProgress } from '../sent-progress';
import { LastWords } from './last-words';
import { progressReport } from './progress-report';

/** The reason in the mail about progress that can't be sent any more. */
const unreadable = new Error('The stored progress cannot be read');

/** Seconds to wait after the time limit of a quiz: a page that shows it has ended it by then. */
const margin = 6;
/** The longest timeout in milliseconds. Browsers fire a longer one at once. */
const longest = 2 ** 31 - 1;

/** Sends learning progress, and keeps it on the device until the server has accepted it. */
@Service()
export class ProgressOutbox {
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly assessments = inject(AssessmentSharedDataService);
  private readonly commonService = inject(CommonService);
  private readonly elearn = inject(ElearnSharedDataService);
  private readonly end = inject(DestroyRef);
  private readonly globalErrorHandler = inject(GlobalErrorHandler);
  private readonly kept = inject(KeptAttempts);
  private readonly lastWords = inject(LastWords);
  private readonly retry = new Retry(() => void this.send());
  private readonly sent = new Subject<void>();
  private readonly sentProgress = inject(SentProgress);
  private readonly stepNews = inject(StepNews);
  private running?: Promise<boolean>;
  private isWatching = false;
  /** Whether the last sending has left something behind. */
  private isBehind = false;
  private limit: { readonly at: number; readonly timer?: ReturnType<typeof setTimeout> } = {
    at: Infinity,
  };

  /** Sends what waits whenever the network comes back, or a course ends that no page follows. */
  watch(): void {
    if (this.isWatching) return; // a page without a frame may have begun it
    this.isWatching = true;
    window.carryProgress = (waiting, prepared, turn) =>
      carry(waiting, prepared, { ...turn, ask: this.lastWords.latest });
    const end = new AbortController();
    this.end.onDestroy(() => end.abort());
    addEventListener('online', () => void this.send(), { signal: end.signal });
    const follow = ({ key, newValue }: StorageEvent) => {
      if (isEntry(key)) this.sent.next(); // another tab may have sent it
      if (key !== 'shouldClose' || newValue !== 'yes') return;
      setTimeout(() => void this.send(), 1000); // its window sends first
    };
    addEventListener('storage', follow, { signal: end.signal });
    void this.followWindows();
  }

  /** Sends what courses leave whose page has closed or was loaded anew since it opened them. */
  private async followWindows(): Promise<void> {
    for (const end of await endsOfPlaying()) {
      void end.then(async () => {
        await this.sendLatest();
        this.sentProgress.times.update((times) => times + 1);
      });
    }
  }

  /** Like `send`, but also sends what was stored while an earlier call was sending. */
  async sendLatest(): Promise<boolean> {
    await this.running;
    return this.send();
  }

  /**
   * Sends what waits for the signed-in learner; a call meanwhile joins the one under way. False when
   * some of it has to wait on.
   */
  send(): Promise<boolean> {
    this.running ??= this.sendAll().finally(() => {
      this.running = undefined;
      this.sent.next();
    });
    return this.running;
  }

  /** Sends again when the time of a quiz that no page shows runs out. The soonest one counts. */
  sendIn(seconds: number): void {
    const at = Date.now() + (seconds + margin) * 1000;
    if (at >= this.limit.at) return;
    clearTimeout(this.limit.timer);
    const end = () => {
      this.limit = { at: Infinity };
      void this.sendLatest();
    };
    this.limit = { at, timer: setTimeout(end, Math.min(at - Date.now(), longest)) };
  }

  /** Whether the server doesn't have all of this course yet. */
  isWaiting(courseID: number): boolean {
    return this.holds((one) => courseOf(one) === String(courseID) && !isHopeless(one));
  }

  private holds(isIt: (waiting: Waiting) => boolean, learner = this.learner()): boolean {
    return Boolean(learner && waitingFor(learner).some(isIt));
  }

  /** The record that a window of this course has left; undefined once the server has it. */
  async left(courseID: number | string | undefined): Promise<ScormUserKeyValues | undefined> {
    await recover();
    const learner = this.learner();
    const record = (learner ? waitingFor(learner) : []).find(
      (waiting) => waiting.kind === 'record' && courseOf(waiting) === String(courseID),
    );
    return (parse(record?.text ?? '') as ScormUserKeyValues | null) ?? undefined;
  }

  async whenSaved(courseID: number): Promise<void> {
    await this.until(() => !this.isWaiting(courseID));
  }

  /** Resolves once everything was sent. */
  async whenSent(): Promise<void> {
    await this.until(() => !this.isBehind);
  }

  /** Whether a quiz's result waits; `of` is the name of an attempt, or an assessment's id. */
  isResultWaiting(of: number | string, learner = this.learner()): boolean {
    const isIt = ({ kind, of: id }: Waiting) =>
      kind === 'assessment' && `${id} `.startsWith(`${of} `);
    return this.holds(isIt, learner);
  }

  async whenResultSaved(of: string, learner = this.learner()): Promise<void> {
    await this.until(() => !this.isResultWaiting(of, learner));
  }

  /** When a step of a path has ended: lets its paths count anew, now or once that works. */
  async tellPaths(end: StepEnd, visitor: Visitor): Promise<void> {
    const news = newsOf(end, visitor);
    const { waiting } = keep(news);
    this.stepNews.leave(waiting.name);
    // Another window may end the step while a late answer is on its way.
    const wentOn = await this.goesOn(end);
    try {
      await this.post(waiting);
    } catch (error) {
      void this.sendLatest(); // and later again
      throw error;
    }
    if (!wentOn && !(await this.goesOn(end))) return;
    keep(news); // they count again once the server has all of it
    void this.sendLatest();
  }

  /** When a step's end has moved no path: they needn't count anew, unless it goes on elsewhere. */
  async forgetPaths(end: StepEnd, visitor: Visitor): Promise<void> {
    const waiting = readEntry(nameOf(newsOf(end, visitor)));
    if (waiting?.text && !(await this.goesOn(end))) accept(waiting);
  }

  /** Resolves once the paths of this step have counted anew. */
  async whenPathsTold(end: StepEnd, visitor: Visitor): Promise<void> {
    const name = nameOf(newsOf(end, visitor));
    await this.until(() => !readEntry(name)?.text);
  }

  private async until(isSo: () => boolean): Promise<void> {
    await firstValueFrom(this.sent.pipe(startWith(undefined), filter(isSo)));
  }

  private async sendAll(): Promise<boolean> {
    const learner = this.learner();
    if (!learner) return true;
    await this.lastWords.heard;
    await recover(() => void this.sendLatest());
    adoptOlder(learner);
    const next = await this.kept.endOverdue();
    if (next !== undefined) this.sendIn(next);
    let isDone = true;
    let hasNewer = false;
    for (const waiting of waitingFor(learner)) {
      if (waiting.kind === 'paths' && (await this.isTooEarly(waiting))) continue;
      const failure = await this.sendOne(waiting);
      if (failure && !isHopeless(readEntry(waiting.name) ?? waiting)) isDone = false;
      // A page that wanted to tell its paths once more may have closed since.
      hasNewer ||= !failure && waiting.kind === 'paths' && Boolean(readEntry(waiting.name)?.text);
      if (isStalled(failure)) break; // nothing else would get through
    }
    this.retry.follow(isDone && !hasNewer);
    this.isBehind = !isDone;
    // If somebody else has signed in meanwhile, his progress is sent now.
    return isSame(learner, this.learner()) ? isDone : this.sendAll();
  }

  /** Whether a step's paths can't count yet, since it goes on, or an open page will let them. */
  private async isTooEarly({ name, text }: Waiting): Promise<boolean> {
    return this.stepNews.isFollowed(name) || this.goesOn(JSON.parse(text) as StepEnd);
  }

  /** Whether the step is still open in some window, or the server lacks some of its progress. */
  private async goesOn(end: StepEnd): Promise<boolean> {
    if (this.isUnsent(end)) return true;
    return end.kind === 'ASSESSMENT' ? this.kept.has(end.id) : isPlaying(end.id);
  }

  private isUnsent({ id, kind }: StepEnd): boolean {
    return kind === 'ASSESSMENT' ? this.isResultWaiting(id) : this.isWaiting(Number(id));
  }

  /** Posts an entry after all earlier posts of its attempt. */
  post(waiting: Waiting, isLast = false): Promise<void> {
    const { owner, text } = waiting;
    const request = () => this.request(waiting, JSON.parse(text), isLast);
    const post = () => this.sendFor(owner, request);
    return postInTurn(waiting, post, { ask: this.lastWords.latest, isLast, closesHere: isLast });
  }

  /** Sends only while the learner is signed in, since the request carries his signature. */
  private async sendFor(owner: Learner, request: () => Observable<unknown>): Promise<void> {
    if (!isSame(owner, this.learner())) throw new Error(`${owner.userCode} has signed out`);
    checkTaken(await firstValueFrom(request().pipe(timeout(patience))));
  }

  private request(waiting: Waiting, body: unknown, isLast: boolean): Observable<unknown> {
    const { kind, owner } = waiting;
    if (kind === 'paths') return this.stepNews.request(body as StepEnd, owner.domainID);
    if (kind === 'status') return this.elearn.setStatus(body as CourseStatusUpdate);
    if (kind === 'assessment') {
      return this.assessments.setAssessmentStatus((body as WaitingResult).result);
    }
    const [value] = kind === 'values' ? valuesIn(waiting) : [];
    if (value) return this.elearn.LMSSetPendingValue(value, isLast);
    return this.elearn.sendUserKeyValues(body as ScormUserKeyValues, isLast);
  }

  /** Lets the server count an attempt at a quiz that it refused to count before. */
  private async countAttempt({ name, owner }: Waiting): Promise<void> {
    const count = async () => {
      if (!this.commonService.isOnLine() || !isSame(owner, this.learner())) return;
      const waiting = readEntry(name);
      const { isUncounted, result } = (parse(waiting?.text ?? '') ?? {}) as Partial<WaitingResult>;
      if (!waiting || !isUncounted || !result) return;
      const { assessmentId, domainID } = result;
      // Noted as counted first: after a broken connection the request may have arrived.
      const counted = note(waiting, { text: JSON.stringify({ result }) });
      const request = () => this.assessments.setAssessmentAttemptCount(domainID, assessmentId);
      try {
        await this.sendFor(owner, request);
      } catch (error) {
        if (hasServerRefused(error)) note(counted, { text: waiting.text });
      }
    };
    await ('locks' in navigator ? navigator.locks.request(name, count) : count());
  }

  /** Sends one entry. Resolves with the failure if it has to wait on. */
  private async sendOne(waiting: Waiting): Promise<unknown> {
    const { kind, name } = waiting;
    if (kind === 'assessment') {
      await this.countAttempt(waiting);
      return deliver(name, (one) => this.post(one), 1);
    }
    // Neither of these is reported by mail when it fails.
    if (kind === 'paths') return this.sendPaths(waiting).catch((error: unknown) => error);
    if (kind === 'status') return deliver(name, (one) => this.post(one), 1);
    if (!parse(waiting.text)) {
      if (await this.report(waiting, unreadable)) accept(waiting);
      return undefined;
    }
    const failure = await (kind === 'values'
      ? this.sendValues(waiting)
      : deliver(name, (one) => this.post(one)));
    const left = readEntry(name);
    if (!failure || isStalled(failure) || !left?.text || left.isReported) return failure;
    if (kind === 'record') {
      const text = `checkForPendingAPIs - Error saving SCORM data for user ${left.owner.userCode} & courseid ${courseOf(left)} & cmiId ${left.of}`;
      this.globalErrorHandler.logError(failure, 'Elearn', 'coursedetails', text);
    }
    if (await this.report(left, failure)) note(left, { isReported: true });
    return failure;
  }

  /** Lets a step's paths count anew. If the step goes on meanwhile, they count again later. */
  private async sendPaths(waiting: Waiting): Promise<void> {
    await this.post(waiting);
    const { context, kind, of, owner, text } = waiting;
    if (await this.goesOn(JSON.parse(text) as StepEnd)) keep({ context, kind, of, owner, text });
  }

  /** Posts single values, one after the other, with three tries each. Later passes try once. */
  private async sendValues(waiting: Waiting): Promise<unknown> {
    const left: [string, string][] = [];
    let failure: unknown;
    const post = async () => {
      for (const value of valuesIn(waiting)) {
        const refusal = await this.tryValue(waiting.owner, value, waiting.refusals ? 1 : 3);
        if (!refusal) continue;
        left.push([value.parameter, value.value]);
        failure = refusal;
      }
      if (failure) throw new Error('Some of them have to wait on');
    };
    await postInTurn(waiting, post).catch(() => undefined);
    if (failure) {
      const text = JSON.stringify(Object.fromEntries(left));
      const isReported = waiting.isReported && text === waiting.text;
      note(waiting, { text, refusals: waiting.refusals + 1, isReported });
    }
    return failure;
  }

  private async tryValue(owner: Learner, body: ScormParameterValue, tries: number) {
    let failure: unknown;
    for (let done = 0; done < tries && !isStalled(failure); done++) {
      try {
        await this.sendFor(owner, () => this.elearn.LMSSetPendingValue(body));
        return undefined;
      } catch (error) {
        failure = error;
      }
    }
    return failure;
  }

  /** Reports refused progress by mail. It still waits after that. */
  private async report(waiting: Waiting, failure: unknown): Promise<boolean> {
    const { message = '' } = Object(failure) as Partial<Error>;
    const text = (key: 0 | 2 | 35 | 47) => this.appSessionObject.text(key);
    const reporter = {
      version: environment.version,
      isMobile: this.commonService.isMobile(),
      appVersion: this.commonService.getVersion(),
      domainUrl: text(enAppSession.domainUrl),
      domainID: text(enAppSession.domainID),
      userID: text(enAppSession.UserAccountID),
      userCode: text(enAppSession.UserCode),
    };
    const told = { ...waiting, context: { ...waiting.context, APIError: message } };
    try {
      const mail = progressReport(told, reporter, new Date());
      await firstValueFrom(this.elearn.sendErrorLogAsEmail(mail).pipe(timeout(patience)));
    } catch (error) {
      this.globalErrorHandler.logError(error, 'Home', 'Home', 'checkNonSubmittedAPIData');
      return false;
    }
    changePlace(waiting.kind, waiting.text, '');
    dropContext(waiting.context);
    return true;
  }

  private learner(): Learner | null {
    const domainID = this.appSessionObject.text(enAppSession.domainID);
    const userCode = this.appSessionObject.text(enAppSession.UserCode);
    return this.appSessionObject.isSignedIn() && domainID && userCode
      ? { domainID, userCode }
      : null;
  }
}
