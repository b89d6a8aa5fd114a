import { DestroyRef, inject, Service } from '@angular/core';
import { filter, firstValueFrom, startWith, Subject, timeout } from 'rxjs';
import { AppSessionObject } from '#core/app-session-object';
import { CommonService } from '#core/common.service';
import { GlobalErrorHandler } from '#core/global-error-handler';
import { whenBack } from '#core/when-back';
import type { Visitor } from '#core/visitor';
import { environment } from '#protocol/environment';
import type { ScormUserKeyValues } from '#protocol/course-run/scorm';
import { adoptOlder } from '#protocol/course-run/older-progress';
import { changePlace, dropContext } from '#protocol/course-run/progress-places';
import {
  carry,
  deliver,
  isFirmRefusal,
  isStalled,
  patience,
  Retry,
} from '#protocol/course-run/posting';
import {
  accept,
  courseOf,
  isEntry,
  isHopeless,
  isResultOf,
  isSame,
  keep,
  type Learner,
  nameOf,
  note,
  parse,
  readEntry,
  recover,
  type Waiting,
  waitingFor,
} from '#protocol/course-run/waiting-progress';
import { endsOfPlaying, isPlaying } from '#protocol/course-run/playing';
import { enAppSession, keptAttempts, type SessionKey } from '#protocol/session-keys';
import { KeptAttempts } from '../../assessments/kept-attempts';
import { newsOf, type StepEnd, StepNews } from '../../learning-paths/step-news';
import { ElearnSharedDataService } from '../elearn-shared-data.service';
import { SentProgress } from '../sent-progress';
import { LastWords } from './last-words';
import { ProgressPosts } from './progress-posts';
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
  private readonly commonService = inject(CommonService);
  private readonly elearn = inject(ElearnSharedDataService);
  private readonly end = inject(DestroyRef);
  private readonly globalErrorHandler = inject(GlobalErrorHandler);
  private readonly kept = inject(KeptAttempts);
  private readonly lastWords = inject(LastWords);
  private readonly posts = inject(ProgressPosts);
  private readonly retry = new Retry(() => void this.sendLeft());
  private readonly sent = new Subject<void>();
  private readonly sentProgress = inject(SentProgress);
  private readonly stepNews = inject(StepNews);
  private running?: Promise<boolean>;
  private isWatching = false;
  private isFollowing = false;
  /** The names of what the last sending has left behind. */
  private behind: readonly string[] = [];
  /** Whether something was learned in another tab since the learner was last in this one. */
  private hasOthers = false;
  private readonly tabs = new BroadcastChannel('learned');
  private limit: { readonly at: number; readonly timer?: ReturnType<typeof setTimeout> } = {
    at: Infinity,
  };

  constructor() {
    whenBack(() => void this.catchUp());
    this.tabs.onmessage = () => (this.hasOthers = true);
    this.end.onDestroy(() => this.tabs.close());
  }

  /**
   * Called when the server has taken feedback, which may close a step of a path: other tabs show that
   * once the learner comes back to them. Progress they notice by themselves, in local storage.
   */
  tellTabs(): void {
    this.tabs.postMessage(null);
  }

  /** Sends what another tab has left, and lets this one show what was learned there. */
  private async catchUp(): Promise<void> {
    if (!this.hasOthers) return;
    this.hasOthers = false;
    void this.followWindows();
    await this.sendLatest();
    this.sentProgress.grow();
  }

  /** Sends what waits whenever the network comes back, or a course ends that no page follows. */
  watch(): void {
    if (this.isWatching) return; // a page without a frame may have begun it
    this.isWatching = true;
    window.carryProgress = carry;
    const end = new AbortController();
    this.end.onDestroy(() => end.abort());
    addEventListener('online', () => void this.sendLeft(), { signal: end.signal });
    const follow = ({ key, newValue, url }: StorageEvent) => {
      // An assessment that was begun there may be left by now, or its time be up.
      if (isEntry(key) || key?.startsWith(`${keptAttempts}/`)) {
        this.sent.next(); // another tab may have sent it
        this.hasOthers ||= !url.includes('/assets/'); // pages follow their own course windows
      }
      if (key !== 'shouldClose' || newValue !== 'yes') return;
      setTimeout(() => void this.send(), 1000); // its window sends first
    };
    addEventListener('storage', follow, { signal: end.signal });
    void this.followWindows();
  }

  /** Sends what courses leave whose page has closed or was loaded anew since it opened them. */
  private async followWindows(): Promise<void> {
    if (this.isFollowing) return;
    this.isFollowing = true;
    for (let ends = await endsOfPlaying(); ends.length; ends = await endsOfPlaying()) {
      await Promise.race(ends);
      await this.sendLatest();
      this.sentProgress.grow();
    }
    this.isFollowing = false;
  }

  /** Like `send`, but also sends what was stored while an earlier call was sending. */
  async sendLatest(): Promise<boolean> {
    await this.running;
    return this.send();
  }

  /** Sends what has waited for a while. Pages that were loaded before the server had it load anew. */
  async sendLeft(): Promise<boolean> {
    const learner = this.posts.learner();
    const count = () => (learner ? waitingFor(learner).length : 0);
    const before = count();
    const isSent = await this.send();
    if (count() < before) this.sentProgress.grow();
    return isSent;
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
      void this.sendLatest().then(() => this.sentProgress.grow());
    };
    this.limit = { at, timer: setTimeout(end, Math.min(at - Date.now(), longest)) };
  }

  /** Whether the server doesn't have all of this course yet. */
  isWaiting(courseID: number): boolean {
    return this.holds((one) => courseOf(one) === String(courseID) && !isHopeless(one));
  }

  private holds(isIt: (waiting: Waiting) => boolean, learner = this.posts.learner()): boolean {
    return this.find(isIt, learner).length > 0;
  }

  private find(isIt: (waiting: Waiting) => boolean, learner = this.posts.learner()): Waiting[] {
    return learner ? waitingFor(learner).filter(isIt) : [];
  }

  /** The record that a window of this course has left; undefined once the server has it. */
  async left(courseID: number | string | undefined): Promise<ScormUserKeyValues | undefined> {
    await recover();
    const [record] = this.find(
      (one) => one.kind === 'record' && courseOf(one) === String(courseID),
    );
    return (parse(record?.text ?? '') as ScormUserKeyValues | null) ?? undefined;
  }

  async whenSaved(courseID: number): Promise<void> {
    await this.until(() => !this.isWaiting(courseID));
  }

  /** What to tell a learner whose progress in this course waits. */
  whyProgressWaits(courseID: number): string {
    return this.why(this.find((one) => courseOf(one) === String(courseID)));
  }

  /** What to tell a learner whose result waits; `of` is the name of the attempt. */
  whyResultWaits(of: string): string {
    const waiting = this.find((one) => isResultOf(of, one));
    return this.why(waiting, 'TECHNICALISSUE');
  }

  /** What to tell of all that waits; "" if the learner knows that the service refuses it. */
  whyAnythingWaits(): string {
    const untold = this.find(({ isTold, name }) => !isTold && this.behind.includes(name));
    return untold.length ? this.why(untold) : '';
  }

  /**
   * `text`, unless the learner has to sign in again first, as after a new password, or the service
   * refuses something: it may have taken that back from him.
   */
  private why(waiting: readonly Waiting[], text = 'PROGRESS_WAITS'): string {
    if (this.posts.isSignedOut) return 'DEVICE_SIGNED_OUT';
    const refused = waiting.filter(({ isRefused }) => isRefused);
    if (!refused.length) return text;
    for (const one of refused) note(one, { isTold: true });
    const isQuiz = refused.every(({ kind }) => kind === 'assessment');
    return isQuiz ? 'RESULT_REFUSED' : 'PROGRESS_REFUSED';
  }

  /** Resolves once everything was sent. */
  async whenSent(): Promise<void> {
    await this.until(() => !this.behind.length);
  }

  /** Whether a quiz's result waits; `of` is the name of an attempt, or an assessment's id. */
  isResultWaiting(of: number | string, learner = this.posts.learner()): boolean {
    return this.holds((one) => isResultOf(of, one), learner);
  }

  async whenResultSaved(of: string, learner = this.posts.learner()): Promise<void> {
    await this.until(() => !this.isResultWaiting(of, learner));
  }

  /** Whether an attempt's result wasn't sent, since the learner had passed elsewhere meanwhile. */
  isLeftOut(of: string, owner: Learner): boolean {
    return readEntry(nameOf({ kind: 'assessment', of, owner }))?.isLeftOut ?? false;
  }

  /** When a step of a path has ended: lets its paths count anew, now or once that works. */
  async tellPaths(end: StepEnd, visitor: Visitor): Promise<void> {
    const news = newsOf(end, visitor);
    const { waiting } = keep(news);
    this.stepNews.leave(waiting.name);
    // Another window may end the step while a late answer is on its way.
    const wentOn = await this.goesOn(end);
    try {
      await this.posts.post(waiting);
    } catch (error) {
      void this.sendLatest(); // and later again
      throw error;
    }
    if (!wentOn && !(await this.goesOn(end))) return;
    keep(news); // they count again once the server has all of it
    void this.sendLatest();
  }

  /**
   * Called when a step has ended without being completed: its paths needn't be counted anew, unless
   * it still runs elsewhere.
   */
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
    const learner = this.posts.learner();
    if (!learner) return true;
    await this.lastWords.heard;
    await recover(() => void this.sendLatest());
    adoptOlder(learner);
    const next = await this.kept.endOverdue();
    if (next !== undefined) this.sendIn(next);
    const behind: string[] = [];
    let hasNewer = false;
    for (const waiting of waitingFor(learner)) {
      if (waiting.kind === 'paths' && (await this.isTooEarly(waiting))) continue;
      const failure = await this.sendOne(waiting);
      if (failure && !isHopeless(readEntry(waiting.name) ?? waiting)) behind.push(waiting.name);
      // A page that wanted to tell its paths once more may have closed since.
      hasNewer ||= !failure && waiting.kind === 'paths' && Boolean(readEntry(waiting.name)?.text);
      if (isStalled(failure)) break; // nothing else would get through
    }
    const isDone = !behind.length;
    this.retry.follow(isDone, hasNewer);
    this.behind = behind;
    // If somebody else has signed in meanwhile, his progress is sent now.
    return isSame(learner, this.posts.learner()) ? isDone : this.sendAll();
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

  /** Sends one entry. Resolves with the failure if it has to wait on. */
  private async sendOne(waiting: Waiting): Promise<unknown> {
    const { kind, name } = waiting;
    const post = (one: Waiting) => this.posts.post(one);
    if (kind === 'assessment') {
      await this.posts.countAttempt(waiting);
      return deliver(name, { post, tries: 1 });
    }
    // Neither of these is reported by mail when it fails.
    if (kind === 'paths') {
      return this.sendPaths(waiting).catch((error: unknown) => {
        note(waiting, { isRefused: isFirmRefusal(error) });
        return error;
      });
    }
    if (kind === 'status') return deliver(name, { post, tries: 1 });
    if (!parse(waiting.text)) {
      if (await this.report(waiting, unreadable)) accept(waiting);
      return undefined;
    }
    const failure = await (kind === 'values'
      ? this.posts.sendValues(waiting)
      : deliver(name, { post, look: (one) => this.posts.look(one) }));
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
    await this.posts.post(waiting);
    const { context, kind, of, owner, text } = waiting;
    if (await this.goesOn(JSON.parse(text) as StepEnd)) keep({ context, kind, of, owner, text });
  }

  /** Reports refused progress by mail. It still waits after that. */
  private async report(waiting: Waiting, failure: unknown): Promise<boolean> {
    const { message = '' } = Object(failure) as Partial<Error>;
    const text = (key: SessionKey) => this.appSessionObject.text(key);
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
    changePlace(waiting.text, '');
    dropContext(waiting.context);
    return true;
  }
}
