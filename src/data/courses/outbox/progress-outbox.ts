import { inject, Service } from '@angular/core';
import { firstValueFrom, timeout, TimeoutError } from 'rxjs';
import { AppSessionObject } from '#core/app-session-object';
import { CommonService } from '#core/common.service';
import { GlobalErrorHandler } from '#core/global-error-handler';
import { environment } from '#protocol/environment';
import type { CourseStatusUpdate, ScormUserKeyValues } from '#protocol/course-run/scorm';
import { enAppSession } from '#protocol/session-keys';
import { ElearnSharedDataService } from '../elearn-shared-data.service';
import { progressReport } from './progress-report';
import { alone, pauseAfter, tries } from '#protocol/course-run/posting';
import {
  attemptOf,
  drop,
  dropContext,
  isWaiting,
  keepReported,
  type Learner,
  noteRefusals,
  parse,
  refusalsOf,
  replaceValues,
  restoreWaiting,
  setAsideOthers,
  type Waiting,
  waitingFor,
} from '#protocol/course-run/waiting-progress';

/** Milliseconds; pages wait for the sending, also on a connection that has stalled. */
const patience = 60_000;
/** Somebody has to look at it, since it can't be sent any more. */
const unreadable = new Error('The stored progress cannot be read');

/**
 * Learning progress that waits until the server has accepted exactly that. Nothing else removes it,
 * not even the mail that tells of it.
 */
@Service()
export class ProgressOutbox {
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly commonService = inject(CommonService);
  private readonly elearn = inject(ElearnSharedDataService);
  private readonly globalErrorHandler = inject(GlobalErrorHandler);
  private readonly restored = restoreWaiting(localStorage).catch(console.error);
  private running?: Promise<boolean>;
  /** Sendings in a row that have left something. */
  private failures = 0;
  private timer?: ReturnType<typeof setTimeout>;
  private told: (() => void)[] = [];

  /** What waits leaves as soon as there is a network, or a course has ended that nobody follows. */
  watch(): void {
    addEventListener('online', () => void this.send());
    addEventListener('storage', ({ key, newValue }) => {
      if (key !== 'shouldClose' || newValue !== 'yes') return;
      setTimeout(() => void this.send(), 1000); // its window sends first
    });
    window.takeProgress = (waiting) => this.takeOver(waiting);
  }

  /** Also what was stored after the sending under way had begun. */
  async sendLatest(): Promise<boolean> {
    await this.running;
    return this.send();
  }

  /** Resolves when nothing waits any more. */
  whenSent(): Promise<void> {
    return new Promise((resolve) => this.told.push(resolve));
  }

  /**
   * Sends what waits for the signed-in learner; a call meanwhile joins the one under way. False when
   * some of it has to wait on: then it is tried again after a while.
   */
  send(): Promise<boolean> {
    this.running ??= this.restored
      .then(() => this.sendAll())
      .catch((error: unknown) => {
        if (error instanceof TimeoutError) return false;
        throw error;
      })
      .then((isSent) => {
        this.plan(isSent);
        return isSent;
      })
      .finally(() => (this.running = undefined));
    return this.running;
  }

  private plan(isSent: boolean): void {
    clearTimeout(this.timer);
    this.failures = isSent ? 0 : this.failures + 1;
    if (isSent) for (const tell of this.told.splice(0)) tell();
    else {
      const pause = pauseAfter(tries - 1 + this.failures);
      this.timer = setTimeout(() => void this.send(), pause);
    }
  }

  /**
   * Called while a course window closes: the request has to leave within the call, since this page
   * may close as well. Nobody's signature carries another learner's progress.
   */
  private takeOver(waiting: Waiting): boolean {
    const learner = this.learner();
    const { domainID, userCode } = waiting.owner;
    if (learner?.domainID !== domainID || learner.userCode !== userCode) return false;
    if (this.running) return false; // it may be sending just that
    const record = parse(waiting.text) as ScormUserKeyValues;
    this.running = firstValueFrom(this.elearn.sendUserKeyValues(record, true))
      .then(
        () => {
          drop(localStorage, waiting);
          return true;
        },
        () => {
          this.plan(false);
          return false;
        },
      )
      .finally(() => (this.running = undefined));
    return true;
  }

  private async sendAll(): Promise<boolean> {
    const learner = this.learner();
    if (!learner) return true;
    setAsideOthers(localStorage, learner);
    // Single values without an attempt stay where they are: nobody could take them.
    const all = waitingFor(localStorage, learner).filter(
      ({ context, kind }) => kind !== 'values' || Number(context.communicationid),
    );
    for (const waiting of all) {
      if (waiting.kind === 'values') await this.sendValues(waiting);
      else if (waiting.kind === 'record') await this.sendRecord(waiting);
      else await this.sendStatus(waiting);
    }
    return !all.some((waiting) => isWaiting(localStorage, waiting));
  }

  /** Eleven posts at once, then the report and single posts. */
  private async sendRecord(waiting: Waiting): Promise<void> {
    const record = parse(waiting.text) as ScormUserKeyValues | null;
    if (!record && Number(waiting.context.communicationid)) {
      if (await this.report(waiting, unreadable)) drop(localStorage, waiting);
      return;
    }
    if (!record || !Number(record.communicationid)) {
      drop(localStorage, waiting); // it belongs to no attempt
      return;
    }
    // The course may go on meanwhile: nothing old may follow what it has sent itself.
    const failure = await alone(attemptOf(waiting), () =>
      this.attempt(
        Math.max(1, tries - refusalsOf(localStorage, waiting)),
        () => this.elearn.sendUserKeyValues(record),
        () => isWaiting(localStorage, waiting),
      ),
    );
    if (failure === undefined) {
      drop(localStorage, waiting);
      return;
    }
    const { courseId = '' } = waiting.context;
    const text = `checkForPendingAPIs - Error saving SCORM data for user ${record.userCode || waiting.owner.userCode} & courseid ${courseId} & cmiId ${record.communicationid ?? ''}`;
    this.log(failure, 'Elearn', 'coursedetails', text);
    noteRefusals(localStorage, waiting, tries);
    await this.report(waiting, failure);
  }

  /** One try each time; nobody needs a report of it. */
  private async sendStatus(waiting: Waiting): Promise<void> {
    const status = parse(waiting.text) as CourseStatusUpdate | null;
    const failure = status && (await this.attempt(1, () => this.elearn.setStatus(status)));
    if (!failure) drop(localStorage, waiting);
  }

  /** Each value gets three tries, one after the other; the report lists those left. */
  private async sendValues(waiting: Waiting): Promise<void> {
    const parsed = parse(waiting.text) as Record<string, string> | null;
    const communicationid = Number(waiting.context.communicationid);
    if (!parsed) {
      if (await this.report(waiting, unreadable)) drop(localStorage, waiting);
      return;
    }
    const left: [string, string][] = [];
    let lastFailure: unknown;
    for (const [parameter, value] of Object.entries(parsed)) {
      const domainid = Number(waiting.owner.domainID);
      const failure = await this.attempt(waiting.isReported ? 1 : 3, () =>
        this.elearn.LMSSetPendingValue({
          domainid,
          communicationid,
          parameter,
          value,
          interactionid: '',
        }),
      );
      if (failure === undefined) continue;
      left.push([parameter, value]);
      lastFailure = failure;
    }
    if (!left.length) drop(localStorage, waiting);
    else {
      const rest = replaceValues(localStorage, waiting, JSON.stringify(Object.fromEntries(left)));
      await this.report(rest, lastFailure);
    }
  }

  /** The failure of the last try, or nothing once one was accepted. */
  private async attempt(
    tries: number,
    send: () => ReturnType<ElearnSharedDataService['sendUserKeyValues']>,
    isWanted = () => true,
  ) {
    let failure: unknown;
    for (let done = 0; done < tries; done++) {
      if (!isWanted()) return undefined;
      try {
        await firstValueFrom(send().pipe(timeout(patience)));
        return undefined;
      } catch (error) {
        if (error instanceof TimeoutError) throw error;
        failure = error;
      }
    }
    return failure;
  }

  /** Tells somebody, once; the progress waits on. False when the mail has failed. */
  private async report(waiting: Waiting, failure: unknown): Promise<boolean> {
    if (waiting.isReported) return true;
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
      this.log(error, 'Home', 'Home', 'checkNonSubmittedAPIData');
      return false;
    }
    keepReported(localStorage, waiting);
    dropContext(localStorage, waiting);
    return true;
  }

  private learner(): Learner | null {
    const domainID = this.appSessionObject.text(enAppSession.domainID);
    const userCode = this.appSessionObject.text(enAppSession.UserCode);
    return this.appSessionObject.isSignedIn() && domainID && userCode
      ? { domainID, userCode }
      : null;
  }

  private log(error: unknown, module: string, component: string, operation: string): void {
    this.globalErrorHandler.logError(error, module, component, operation);
  }
}
