import { inject, Service } from '@angular/core';
import { catchError, firstValueFrom, map, type Observable, of, switchMap, timeout } from 'rxjs';
import { AppSessionObject } from '#core/app-session-object';
import { CommonService } from '#core/common.service';
import { hopelessIn } from '#core/refusal';
import type { AssessmentRecord } from '#protocol/assessments/assessments';
import type {
  CourseStatusUpdate,
  ScormParameterValue,
  ScormUserKeyValues,
} from '#protocol/course-run/scorm';
import {
  isFirmRefusal,
  isStalled,
  patience,
  postAtOnce,
  postInTurn,
  unlessRefused,
} from '#protocol/course-run/posting';
import {
  catchUp,
  isSame,
  type Learner,
  note,
  parse,
  readEntry,
  valuesIn,
  type Waiting,
} from '#protocol/course-run/waiting-progress';
import { numberOf } from '#protocol/number-of';
import { checkTaken, hasServerRefused } from '#protocol/says-no';
import { enAppSession } from '#protocol/session-keys';
import { AssessmentSharedDataService } from '../../assessments/assessment-shared-data.service';
import type { WaitingResult } from '../../assessments/kept-attempts';
import { type StepEnd, StepNews } from '../../learning-paths/step-news';
import { ElearnSharedDataService } from '../elearn-shared-data.service';
import { readStatus } from '../status';
import { LastWords } from './last-words';

/** Milliseconds for which a result counts as just handed in. */
const soon = 10_000;

/** Posts single entries of learning progress, each as the server takes its kind. */
@Service()
export class ProgressPosts {
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly assessments = inject(AssessmentSharedDataService);
  private readonly commonService = inject(CommonService);
  private readonly elearn = inject(ElearnSharedDataService);
  private readonly lastWords = inject(LastWords);
  private readonly stepNews = inject(StepNews);

  /** Whether the service takes nothing more before the learner signs in again. */
  isSignedOut = false;

  /** Whose progress can be sent now. */
  learner(): Learner | null {
    const domainID = this.appSessionObject.text(enAppSession.domainID);
    const userCode = this.appSessionObject.text(enAppSession.UserCode);
    return this.appSessionObject.isSignedIn() && domainID && userCode
      ? { domainID, userCode }
      : null;
  }

  /** Posts an entry after all earlier posts of its attempt, or at once if this page closes. */
  post(waiting: Waiting, isLast = false): Promise<boolean> {
    const request = () => this.request(waiting, JSON.parse(waiting.text), isLast);
    const post = () => this.sendFor(waiting.owner, request);
    return (isLast ? postAtOnce : postInTurn)(waiting, post);
  }

  /** Joins what a course has left with what the server holds by now. */
  async look(waiting: Waiting): Promise<void> {
    this.checkSigner(waiting.owner);
    catchUp(waiting.name, await this.lastWords.latest(waiting).catch(unlessRefused), true);
  }

  /** Lets the server count an attempt at a quiz that it refused to count before. */
  async countAttempt({ name, owner }: Waiting): Promise<void> {
    const count = async () => {
      if (!this.commonService.isOnLine() || !isSame(owner, this.learner())) return;
      const waiting = readEntry(name);
      const stored = (parse(waiting?.text ?? '') ?? {}) as Partial<WaitingResult>;
      const { isUncounted, ...left } = stored;
      if (!waiting || !isUncounted || !left.result) return;
      const { assessmentId, domainID } = left.result;
      // Noted as counted first: after a broken connection the request may have arrived.
      const counted = note(waiting, { text: JSON.stringify(left) });
      const request = () => this.assessments.setAssessmentAttemptCount(domainID, assessmentId);
      try {
        await this.sendFor(owner, request);
      } catch (error) {
        if (hasServerRefused(error)) note(counted, { text: waiting.text });
      }
    };
    await ('locks' in navigator ? navigator.locks.request(name, count) : count());
  }

  /** Posts single values, one after the other, with three tries each. Later passes try once. */
  async sendValues(waiting: Waiting): Promise<unknown> {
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
      const refusals = waiting.refusals + 1;
      note(waiting, { text, refusals, isRefused: isFirmRefusal(failure), isReported });
    }
    return failure;
  }

  /** Sends only while the learner is signed in, since the request carries his signature. */
  private async sendFor(owner: Learner, request: () => Observable<unknown>): Promise<void> {
    this.checkSigner(owner);
    try {
      checkTaken(await firstValueFrom(request().pipe(timeout(patience))));
      this.isSignedOut = false;
    } catch (error) {
      this.refused(error);
    }
  }

  /** Called before each request, or it would go out in the name of whoever has signed in since. */
  private checkSigner(owner: Learner): void {
    if (!isSame(owner, this.learner())) throw new Error(`${owner.userCode} has signed out`);
  }

  private readonly refused = (error: unknown): never => {
    this.isSignedOut = hopelessIn(error) === 'DEVICE_SIGNED_OUT';
    throw error;
  };

  private request(waiting: Waiting, body: unknown, isLast: boolean): Observable<unknown> {
    const { kind, owner } = waiting;
    if (kind === 'paths') return this.stepNews.request(body as StepEnd, owner.domainID);
    if (kind === 'status') return this.setStatus(owner, body as CourseStatusUpdate);
    if (kind === 'assessment') return this.setResult(waiting, body as WaitingResult);
    const [value] = kind === 'values' ? valuesIn(waiting) : [];
    if (value) return this.elearn.LMSSetPendingValue(value, isLast);
    return this.elearn.sendUserKeyValues(body as ScormUserKeyValues, isLast);
  }

  /**
   * A film that has begun is reported only if the learner hasn't seen its end meanwhile, in another
   * tab or on another device. Until the server tells, it waits.
   */
  private setStatus(owner: Learner, status: CourseStatusUpdate): Observable<unknown> {
    const { Course_Status, CourseID, DomainID } = status;
    if (readStatus(Course_Status).progress !== 'begun') return this.elearn.setStatus(status);
    return this.elearn.getCourseData(DomainID, CourseID).pipe(
      map(({ courses: [course] }) => course),
      catchError((refusal: unknown) => this.courseInList(status, refusal)),
      switchMap((course) => {
        this.checkSigner(owner);
        const isDone = readStatus(course?.courseStatus).progress === 'done';
        return isDone ? of('') : this.elearn.setStatus(status);
      }),
    );
  }

  /**
   * A late result is sent only if it doesn't lower what the learner has passed with meanwhile, on
   * another device. Until the server tells, it waits.
   */
  private setResult(waiting: Waiting, { handedIn, result }: WaitingResult): Observable<unknown> {
    const isLate = handedIn !== undefined && Math.abs(Date.now() - handedIn) > soon;
    if (!isLate) return this.assessments.setAssessmentStatus(result);
    const { assessmentId: own, domainID, outOfMark, score } = result;
    const reached = Math.round((100 * score) / outOfMark);
    const isBetterThan = ({ percentage }: AssessmentRecord) =>
      result.status === 'Completed' && reached > numberOf(percentage);
    return this.assessments.getOwnAssessment(domainID, own).pipe(
      catchError((refusal: unknown) => {
        if (isFirmRefusal(refusal)) return this.assessments.getOwnAssessments(domainID);
        throw refusal;
      }),
      catchError((refusal: unknown) => {
        if (isFirmRefusal(refusal)) return of(undefined); // it may take the result all the same
        throw refusal;
      }),
      map((rows) => rows?.find(({ id }) => String(id) === String(own))), // none for some steps of paths
      switchMap((there) => {
        this.checkSigner(waiting.owner);
        const isDone = there && readStatus(there.status).progress === 'done';
        if (!isDone || isBetterThan(there)) return this.assessments.setAssessmentStatus(result);
        // What the server has may be this very result, if its answer got lost: a pass of the same
        // height, or anything if there are no marks.
        const isOther =
          result.status === 'Inprogress' || reached !== Math.round(numberOf(there.percentage));
        if (outOfMark && isOther) note(waiting, { isLeftOut: true });
        return of('');
      }),
    );
  }

  /** The learner's own list tells of a course, too, if the server refuses to tell of it alone. */
  private courseInList({ CourseID, DomainID }: CourseStatusUpdate, refusal: unknown) {
    if (!hasServerRefused(refusal)) throw refusal;
    return this.elearn.getElearnData(DomainID, false).pipe(
      map(({ courses }) => {
        const course = courses.find(({ id }) => String(id) === String(CourseID));
        if (!course) throw refusal; // he may have completed it
        return course;
      }),
    );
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
}
