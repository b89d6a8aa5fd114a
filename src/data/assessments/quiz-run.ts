import { computed, DestroyRef, inject, signal } from '@angular/core';
import { firstValueFrom, timeout } from 'rxjs';
import { AlertService } from '#core/alert.service';
import { AppSessionObject } from '#core/app-session-object';
import { CommonService } from '#core/common.service';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { EventLog } from '#core/event-log';
import { GlobalErrorHandler } from '#core/global-error-handler';
import { Leaving } from '#core/leaving';
import { ModalService } from '#core/modal.service';
import { secondsToHms } from '#protocol/dates';
import { isOn } from '#protocol/is-on';
import { numberOf } from '#protocol/number-of';
import { patience } from '#protocol/course-run/posting';
import { checkTaken, hasServerRefused } from '#protocol/says-no';
import { ProgressOutbox } from '../courses/outbox/progress-outbox';
import { AssessmentSharedDataService } from './assessment-shared-data.service';
import {
  type AttemptPlace,
  type AttemptState,
  type KeptAttempt,
  KeptAttempts,
  secondsOf,
} from './kept-attempts';
import {
  allowsBack,
  type Answer,
  buildQuiz,
  isFinished,
  limitOf,
  scoreOf,
  takesSeveral,
} from './quiz';

export interface QuizLaunch {
  readonly assessmentID: string;
  readonly domainID: string | number;
  /** The assessment's type in small letters, which decides where the questions come from. */
  readonly type: string;
  /** Whether the learner only wants to go on: an attempt that has ended meanwhile begins no other. */
  readonly isBegun?: boolean;
  /** Whether the learner has passed it before, as far as the page knows. */
  readonly hadPassed?: boolean;
}

type Phase = 'idle' | 'loading' | 'failed' | 'running' | 'result';

const noQuestions =
  'Sorry, We are unable to get the question from server. it may happen when internet connection is broken or server is down. Please contact administrator.';
const noServer =
  'Sorry, We are facing some technical issues while connecting to server. Please try after some time, if issue still persist please contact administrator.';
const openLeft = 'HAND_IN_OPEN_QUESTIONS';
/** Seconds between two notes of the time; each answer notes it as well. */
const noting = 5;

/** One learner's attempt at an assessment, from its questions to the server's receipt. */
export class QuizRun {
  private readonly alertService = inject(AlertService);
  private readonly assessments = inject(AssessmentSharedDataService);
  private readonly commonService = inject(CommonService);
  private readonly dialog = inject(ConfirmDialogService);
  private readonly errors = inject(GlobalErrorHandler);
  private readonly eventLog = inject(EventLog);
  private readonly kept = inject(KeptAttempts);
  private readonly modalService = inject(ModalService);
  private readonly outbox = inject(ProgressOutbox);
  private readonly session = inject(AppSessionObject);

  private readonly attempt = signal<KeptAttempt | undefined>(undefined);
  private launch: QuizLaunch = { assessmentID: '', domainID: '', type: '' };
  private place: AttemptPlace = this.kept.placeOf('');
  private ticker?: ReturnType<typeof setInterval>;
  /**
   * When this page took up the attempt, by its own clock, and how many seconds had passed before.
   */
  private opened = { at: 0, seconds: 0 };
  private isGone = false;

  readonly phase = signal<Phase>('idle');
  /** Whether another page has gone on with the attempt, so that this one takes no more answers. */
  readonly isTaken = signal(false);
  /** Whether that page has ended the attempt. */
  readonly isOver = signal(false);
  /** Whether the device has no room for the answers, so that a reload would lose them. */
  readonly isFull = signal(false);
  /** Whether the server has the result. */
  readonly isSent = signal(false);
  /** Whether the result was left out, since the learner has passed elsewhere meanwhile. */
  readonly isLeftOut = signal(false);
  readonly isSending = signal(false);
  readonly seconds = signal(0);

  readonly quiz = computed(() => this.attempt()?.quiz);
  readonly answers = computed(() => this.attempt()?.state.answers ?? {});
  /** The place of the first question on show. */
  readonly at = computed(() => this.attempt()?.state.at ?? 0);
  readonly size = computed(() => Math.max(1, numberOf(this.quiz()?.config.pageSize)));
  readonly count = computed(() => this.quiz()?.questions.length ?? 0);
  readonly allowBack = computed(() => {
    const quiz = this.quiz();
    return quiz !== undefined && allowsBack(quiz);
  });
  /** Seconds that are left; undefined without a limit. */
  readonly left = computed(() => {
    const quiz = this.quiz();
    const limit = quiz && limitOf(quiz);
    return limit && Math.max(0, Math.ceil(limit - this.seconds()));
  });
  /** What the clock shows: the time that is left, else the time that has passed. */
  readonly ticks = computed(() => secondsToHms(this.left() ?? this.seconds()));
  /** The places of the questions that wait for an answer. */
  readonly open = computed(() =>
    (this.quiz()?.questions ?? []).flatMap((question, i) =>
      isFinished(question, this.answers()[i]) ? [] : [i],
    ),
  );
  readonly score = computed(() => {
    const quiz = this.quiz();
    return quiz && scoreOf(quiz, this.answers());
  });

  constructor(private readonly sent: () => void) {
    const follow = ({ key }: StorageEvent) => {
      if (this.phase() === 'running' && this.kept.isAbout(this.place, key)) this.checkOwner();
    };
    const note = () => this.note();
    addEventListener('storage', follow);
    addEventListener('pagehide', note); // the last moment that a closed tab has
    const release = inject(Leaving).askWith(() => this.reasonToStay());
    inject(DestroyRef).onDestroy(() => {
      this.isGone = true;
      release();
      removeEventListener('storage', follow);
      removeEventListener('pagehide', note);
      this.note();
      const left = this.left();
      if (this.phase() === 'running' && left !== undefined) this.outbox.sendIn(left);
      clearInterval(this.ticker);
    });
  }

  /**
   * Asks before the page is left while a time limit runs, since that goes on without the learner.
   */
  private reasonToStay(): string {
    const isRunning = this.phase() === 'running' && !this.isTaken();
    return isRunning && this.left() !== undefined ? 'LEAVE_RUNNING_CLOCK' : '';
  }

  reset(): void {
    clearInterval(this.ticker);
    this.attempt.set(undefined);
    const { isFull, isLeftOut, isOver, isSending, isSent, isTaken } = this;
    for (const state of [isFull, isLeftOut, isOver, isSending, isSent, isTaken]) state.set(false);
    this.seconds.set(0);
    this.phase.set('idle');
  }

  /** Goes on with what this device has kept, else asks for the questions. */
  async load(launch: QuizLaunch): Promise<void> {
    this.reset();
    this.launch = launch;
    this.place = this.kept.placeOf(launch.assessmentID);
    this.phase.set('loading');
    // Two windows that open at once must not begin an attempt each.
    const open = () => this.findOrBegin(launch);
    const { domainID, userCode } = this.place.owner;
    const name = ['beginAssessment', domainID, userCode, launch.assessmentID].join('/');
    await ('locks' in navigator ? navigator.locks.request(name, open) : open());
  }

  /** Goes on here with what another page has taken over, as when that was closed. */
  async takeBack(): Promise<void> {
    this.checkOwner();
    if (!this.isOver()) await this.load({ ...this.launch, isBegun: true });
  }

  private async findOrBegin(launch: QuizLaunch): Promise<void> {
    const kept = await this.kept.find(this.place);
    if (!this.isWanted(launch)) return;
    if (kept) {
      const state = { ...kept.state, seconds: secondsOf(kept), page: this.kept.page };
      this.isFull.set(!this.kept.save(this.place, state));
      this.show({ ...kept, state });
      return;
    }
    if (launch.isBegun) {
      this.reset();
      return;
    }
    try {
      await this.begin(launch);
    } catch (error) {
      this.fail(noServer);
      this.errors.logError(error, 'Assessment', 'launchAssessment', 'loadQuiz');
    }
  }

  /** Whether the page still shows this quiz, and its learner is still signed in. */
  private isWanted(launch: QuizLaunch): boolean {
    if (this.isGone || this.launch !== launch) return false;
    const isOwn = this.kept.isOwn(this.place);
    if (!isOwn) this.reset();
    return isOwn;
  }

  private async begin(launch: QuizLaunch): Promise<void> {
    const { assessmentID, domainID, type } = launch;
    const asked = this.assessments.getAssessmentQuestionList(assessmentID, domainID, type);
    const record = await firstValueFrom(asked.pipe(timeout(patience)));
    if (!this.isWanted(launch)) return;
    if (!record?.questions?.length) {
      this.fail(noQuestions);
      return;
    }
    const quiz = buildQuiz({ ...record, id: record.id ?? assessmentID }, Math.random);
    const { page } = this.kept;
    const state: AttemptState = { answers: {}, at: 0, seconds: 0, page };
    const attempt = { quiz, begun: Date.now(), hadPassed: launch.hadPassed, state };
    this.isFull.set(!this.kept.begin(this.place, attempt));
    this.show(attempt);
    void this.setAttemptCount(launch);
    this.eventLog.write({
      module: 'ASSESS',
      section: 'LAUNCHASSES',
      action: 'LAUNCHASSESCLICKED',
      message: 'USERCLICKEDONLAUNCHASSESS',
      about: quiz.name,
    });
  }

  private fail(message: string): void {
    this.phase.set('failed');
    this.alertService.error(message);
  }

  private show(attempt: KeptAttempt): void {
    this.opened = { at: performance.now(), seconds: attempt.state.seconds };
    this.attempt.set(attempt);
    this.phase.set('running');
    this.ticker = setInterval(() => this.tick(), 1000);
    this.tick();
  }

  /**
   * Tells the server that an attempt begins. If it refuses, that is sent again with the result;
   * without an answer it isn't, since it may have arrived.
   */
  private async setAttemptCount({ assessmentID, domainID }: QuizLaunch): Promise<void> {
    try {
      const request = this.assessments.setAssessmentAttemptCount(domainID, assessmentID);
      checkTaken(await firstValueFrom(request));
    } catch (error) {
      if (hasServerRefused(error)) this.change({ isUncounted: true });
    }
  }

  /**
   * Shows the time, and ends the quiz. Counts nothing: browsers call it less often in hidden tabs.
   */
  private tick(): void {
    this.seconds.set(this.measure());
    if (this.phase() !== 'running' || this.isTaken()) return;
    if (this.left() === 0) this.finish();
    else if (this.seconds() - (this.attempt()?.state.seconds ?? 0) >= noting) this.note();
  }

  /** The device's clock and the page's own; the larger holds. */
  private measure(): number {
    const attempt = this.attempt();
    if (!attempt) return 0;
    const own = this.opened.seconds + (performance.now() - this.opened.at) / 1000;
    return Math.max(own, secondsOf(attempt));
  }

  private isTimeUp(): boolean {
    const quiz = this.quiz();
    return this.measure() >= ((quiz && limitOf(quiz)) ?? Infinity);
  }

  private note(): void {
    if (this.phase() === 'running') this.change({});
  }

  /** Stores each change in the step that makes it. */
  private change(change: Partial<AttemptState>): boolean {
    const attempt = this.attempt();
    if (!attempt || this.phase() !== 'running' || !this.checkOwner()) return false;
    const state = { ...attempt.state, ...change, seconds: this.measure() };
    this.isFull.set(!this.kept.save(this.place, state));
    this.attempt.set({ ...attempt, state });
    return true;
  }

  private checkOwner(): boolean {
    const owner = this.kept.pageOf(this.place);
    const isOwn = owner === this.kept.page;
    // The app has ended it by itself while this page slept: here is its result.
    const isOver = owner === undefined && !this.isTaken() && this.isTimeUp();
    if (isOver) this.finish();
    else {
      this.isTaken.set(!isOwn);
      this.isOver.set(owner === undefined);
    }
    return isOwn;
  }

  answer(place: number, answer: Answer): void {
    if (this.left() === 0) return;
    const quiz = this.quiz();
    const question = quiz?.questions[place];
    if (!question || !this.change({ answers: { ...this.answers(), [place]: answer } })) return;
    if (isOn(quiz.config.autoMove) && !takesSeveral(question) && this.isPageAnswered()) {
      this.goTo(this.at() + this.size());
    }
  }

  /** Whether nothing on show waits for an answer. */
  isPageAnswered(): boolean {
    const end = this.at() + this.size();
    return !this.open().some((place) => place >= this.at() && place < end);
  }

  /** Whether the learner may see this question now. Without a way back he takes page after page. */
  canGoTo(place: number): boolean {
    if (place < 0 || place >= this.count()) return false;
    if (this.allowBack()) return true;
    const isNext = place >= this.at() && place < this.at() + 2 * this.size();
    const isNear = place < this.at() + this.size();
    const mustAnswer = isOn(this.quiz()?.config.requiredAll);
    return isNext && (isNear || !mustAnswer || this.isPageAnswered());
  }

  goTo(place: number): void {
    if (this.canGoTo(place)) this.change({ at: place - (place % this.size()) });
  }

  /**
   * Called when the learner hands in his answers. He is asked first; the time limit asks nobody.
   */
  async handIn(): Promise<void> {
    if (!this.commonService.isOnLine()) {
      await this.modalService.error('NOINTERNETCONNETION');
      return;
    }
    this.alertService.clear();
    const count = this.open().length;
    if (count && isOn(this.quiz()?.config.requiredAll)) {
      this.alertService.error('ANSWER_ALL_QUESTIONS');
      this.goTo(this.open()[0] ?? 0);
      return;
    }
    const options = { params: { count }, button: 'HAND_IN_ANYWAY' };
    const isSure = !count || (await this.dialog.confirm(openLeft, options));
    if (isSure && this.phase() === 'running' && this.checkOwner()) this.finish(Date.now());
  }

  /** Ends the attempt: locks the answers, and stores the result until the server has it. */
  private finish(handedIn?: number): void {
    const attempt = this.attempt();
    if (!attempt) return;
    const seconds = this.measure();
    const owner = this.kept.pageOf(this.place);
    const isOwn = owner === this.kept.page;
    this.isTaken.set(!isOwn && owner !== undefined);
    if (this.isTaken()) return;
    clearInterval(this.ticker);
    // Time may run out while the learner is asked whether he is sure.
    for (const one of this.dialog.questions()) if (one.message === openLeft) one.answer(false);
    if (isOwn) this.kept.end(this.place, attempt, seconds, handedIn);
    this.phase.set('result');
    void this.deliver(attempt);
    void this.follow(attempt);
  }

  /** Sends the result again at once. */
  async sendAgain(): Promise<void> {
    const attempt = this.attempt();
    if (attempt) await this.deliver(attempt);
  }

  private async deliver({ begun }: KeptAttempt): Promise<void> {
    if (this.isSending()) return;
    this.isSending.set(true);
    await this.outbox.sendLatest().finally(() => this.isSending.set(false));
    const { owner } = this.place;
    const name = this.kept.nameOf(this.place, begun);
    const isWaiting = this.outbox.isResultWaiting(name, owner);
    if (!isWaiting || !this.commonService.isOnLine() || this.isGone) return;
    const isOwn = this.kept.isOwn(this.place);
    this.alertService.error(isOwn ? this.outbox.whyResultWaits(name) : this.session.absence());
    void this.alertService.endWith(this.outbox.whenResultSaved(name, owner));
  }

  private async follow(attempt: KeptAttempt): Promise<void> {
    const { owner } = this.place;
    const name = this.kept.nameOf(this.place, attempt.begun);
    await this.outbox.whenResultSaved(name, owner);
    if (this.isGone) return;
    if (this.attempt() === attempt) {
      this.isLeftOut.set(this.outbox.isLeftOut(name, owner));
      this.isSent.set(true);
    } // else it has been put away
    this.sent();
  }
}
