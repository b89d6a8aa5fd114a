import { inject, Service, type Signal, signal, type WritableSignal } from '@angular/core';
import { AlertService } from '#core/alert.service';
import { AppSessionObject } from '#core/app-session-object';
import { Device } from '#core/device/device';
import { EventLog } from '#core/event-log';
import { GlobalErrorHandler } from '#core/global-error-handler';
import { openExternal, openWhenReady } from '#core/open-external';
import { readVisitor } from '#core/visitor';
import type { CourseRecord } from '#protocol/courses/paths';
import { secondText } from '#protocol/dates';
import { environment } from '#protocol/environment';
import { durationText, launchAddress } from '#protocol/course-run/launch-data';
import type { CourseStatusUpdate } from '#protocol/course-run/scorm';
import { enAppSession } from '#protocol/session-keys';
import { keep } from '#protocol/course-run/waiting-progress';
import { CourseListStore } from '../course-list-store';
import { TenantEdition } from '../../edition';
import { ElearnSharedDataService } from '../elearn-shared-data.service';
import { LearningPathService } from '../../learning-paths/learning-path.service';
import { ProgressOutbox } from '../outbox/progress-outbox';
import { CourseWindow, CourseWindowError } from './course-window';
import { type LaunchDifferences, launchDifferences } from './launch-edition';
import { type LaunchPlan, launchPlan } from './launch-plan';
import { PageRun } from './page-run';

/** Milliseconds that a page waits for the server once a course has ended. */
const patience = 5000;

/** What the page knows of the launch. */
export interface LaunchContext {
  /** When the learner came to the page. */
  readonly openedAt: Date;
  /** The learning path that led to the course; "" for none. */
  readonly fromPath: string;
  readonly ready?: Promise<unknown>;
  /** The course opens as a step of a path, on the path's own page, which tells the path itself. */
  readonly asStep?: StepLaunch;
}

/** What differs when a page of a learning path launches a course. */
export interface StepLaunch {
  /** The status of a course that has no run-time of its own. */
  readonly done: string;
  /** The path that the course's window learns of; "" for none. */
  readonly toldPath: string;
}

/** What a launch leads to. */
export interface Launch {
  /** Whether this client has told the server a status of the course, once it has. */
  readonly reported: Promise<boolean>;
  /** The learner is back, and what the course left has been sent. */
  readonly ended: Promise<void>;
}

interface Shown {
  readonly address: string;
  readonly name: string;
  readonly close: () => void;
  /** Whether the course says that it is done, and may go. */
  readonly hasFinished?: Signal<boolean>;
}

/** Opens a course wherever it plays, and follows it to its end. */
@Service()
export class CourseLauncher {
  private readonly alertService = inject(AlertService);
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly courses = inject(CourseListStore);
  private readonly courseWindow = inject(CourseWindow);
  private readonly device = inject(Device);
  private readonly edition = inject(TenantEdition);
  private readonly elearn = inject(ElearnSharedDataService);
  private readonly errors = inject(GlobalErrorHandler);
  private readonly eventLog = inject(EventLog);
  private readonly outbox = inject(ProgressOutbox);
  private readonly pageRun = inject(PageRun);
  private readonly paths = inject(LearningPathService);

  /** The document that lies over the page; `close` ends its course. */
  readonly document = signal<Shown | null>(null);
  /** The course whose package runs in the page's frame. */
  readonly framed = signal<Shown | null>(null);
  /** While the learner's attempt is being opened, before its frame can show. */
  readonly isOpening = signal(false);
  /** The course that plays. */
  private present?: { readonly courseID: number; readonly launch: Launch };
  /** Counts the pages that had a frame to offer. */
  private stage = 0;

  /**
   * Must be called within the click, or browsers block the window. `ready` is what has to succeed
   * before the course may load. A course that plays already is only shown again.
   */
  launch(course: CourseRecord, { openedAt, fromPath, ready, asStep }: LaunchContext): Launch {
    if (this.present?.courseID === course.id && this.courseWindow.show()) {
      return this.present.launch;
    }
    if (!ready) this.log(course);
    if (!this.device.isOnline()) throw new CourseWindowError('Please check Internet');
    const edition = this.edition.of(launchDifferences);
    const words = asStep ? { ...edition, done: asStep.done, tellsAllPaths: false } : edition;
    const visitor = readVisitor(this.appSessionObject);
    const plan = launchPlan(course, {
      isPhone: this.device.isPhone,
      edition: this.edition.name(),
      domainUrl: `${visitor.domainUrl}/`,
      protocol: this.appSessionObject.text(enAppSession.domainProtoCol),
      isStep: Boolean(asStep),
    });
    const played = this.play(plan, course, ready, asStep?.toldPath);
    const reported = this.reportLater(course, plan.reports, words, openedAt, played, ready);
    if (!ready) this.tellPaths(course, words, fromPath);
    else {
      void ready.then(
        () => {
          this.log(course);
          this.tellPaths(course, words, fromPath);
        },
        () => undefined, // `ended` tells of it
      );
    }
    const launch = { reported, ended: played.then(() => this.settle(course.id)) };
    const present = (this.present = { courseID: course.id, launch });
    const forget = () => {
      if (this.present === present) this.present = undefined;
    };
    played.then(forget, forget);
    return launch;
  }

  /** Sends what the course has left. What the server doesn't take soon follows, and shows then. */
  private async settle(courseID: number): Promise<void> {
    const isSaved = this.outbox.sendLatest().then(() => !this.outbox.isWaiting(courseID));
    const soon = new Promise<false>((resolve) => setTimeout(() => resolve(false), patience));
    if (await Promise.race([isSaved, soon])) return;
    this.alertService.warning('PROGRESS_WAITS');
    void this.refreshWhenSaved(courseID);
  }

  private async refreshWhenSaved(courseID: number): Promise<void> {
    await this.outbox.whenSaved(courseID);
    await this.courses.refreshCourse(courseID).catch(() => undefined);
  }

  /** The page that offers the frame goes, and what plays in it or over it ends. */
  leaveStage(): void {
    this.stage++;
    this.framed()?.close();
    this.document()?.close();
  }

  private async play(
    plan: LaunchPlan,
    course: CourseRecord,
    ready?: Promise<unknown>,
    toldPath = '',
  ) {
    const { address } = plan;
    switch (plan.opens) {
      case 'nowhere':
        throw new CourseWindowError('COURSE_HAS_NO_ADDRESS');
      case 'outside':
        if (ready && !this.device.isPhone) await openWhenReady(ready.then(() => address));
        else {
          await ready;
          openExternal(this.device, address);
        }
        return;
      case 'document':
        return this.show(
          this.document,
          Promise.resolve(ready).then(() => address),
          course,
        );
      case 'frame':
        return this.playInPage(course, address, ready);
      case 'window':
        return this.courseWindow.open(ready ? ready.then(() => address) : address, course);
      case 'page':
        return this.playOnLaunchPage(course, address, toldPath, ready);
    }
  }

  private async playInPage(course: CourseRecord, address: string, ready?: Promise<unknown>) {
    const hasFinished = signal(false);
    const begin = async () => {
      await ready;
      const visitor = readVisitor(this.appSessionObject);
      return this.pageRun.begin(course, address, visitor, () => hasFinished.set(true));
    };
    this.isOpening.set(true);
    const run = begin().finally(() => this.isOpening.set(false));
    await this.show(
      this.framed,
      run.then((begun) => begun.address),
      course,
      hasFinished,
    );
    (await run).end();
  }

  /** Until the course is closed there; not at all on a page that comes later. */
  private async show(
    place: WritableSignal<Shown | null>,
    ready: Promise<string>,
    { name }: CourseRecord,
    hasFinished?: Signal<boolean>,
  ): Promise<void> {
    const { stage } = this;
    const address = await ready;
    if (stage !== this.stage) return;
    await new Promise<void>((close) => place.set({ address, name, close, hasFinished }));
    place.set(null);
    this.present = undefined; // it may begin again while its last values are on their way
  }

  private playOnLaunchPage(
    course: CourseRecord,
    url: string,
    toldPath: string,
    ready?: Promise<unknown>,
  ) {
    // A phone waits for what the server doesn't have yet, or the course would begin before that.
    const sent = this.device.isPhone && this.outbox.sendLatest().catch(() => undefined);
    const first = sent ? Promise.all([ready, sent]) : ready;
    const address = () => this.launchPage(course, url, toldPath);
    return this.courseWindow.open(first ? first.then(address) : address(), course);
  }

  /** Browsers open the page at the app's own address, phones at the tenant's. */
  private launchPage(course: CourseRecord, url: string, learningPathId: string): string {
    const visitor = readVisitor(this.appSessionObject);
    const address = launchAddress(
      {
        userId: String(visitor.id),
        student_name: visitor.fullName,
        course_id: String(course.id),
        userCode: visitor.userCode,
        apiSecretKey: this.appSessionObject.text(enAppSession.apiSecretKey),
        apiId: this.appSessionObject.text(enAppSession.apiId),
        API_BaseURL: new URL(environment.apiurl, location.origin).href.replace(/\/$/, ''),
        url,
        coursetype: course.type ?? '',
        domain_id: String(visitor.domainID),
        mobileApp: this.device.isPhone ? 'mobileapp' : 'web',
        duration: durationText(Number(course.Course_Time)),
        learningPathId,
      },
      Date.now(),
    );
    return `${this.device.isPhone ? visitor.domainUrl : ''}/${address}`;
  }

  /** A second after the launch, unless nothing has opened. What the server refuses waits. */
  private async reportLater(
    course: CourseRecord,
    kind: LaunchPlan['reports'],
    words: LaunchDifferences,
    openedAt: Date,
    played: Promise<void>,
    ready?: Promise<unknown>,
  ): Promise<boolean> {
    const opened = played.then(
      () => true,
      () => false, // `ended` tells of it
    );
    await Promise.resolve(ready).catch(() => undefined);
    const second = new Promise<boolean>((resolve) => setTimeout(() => resolve(true), 1000));
    if (!kind || !(await Promise.race([opened, second]))) return false;
    const { domainID, userCode } = readVisitor(this.appSessionObject);
    const status: CourseStatusUpdate = {
      DomainID: domainID,
      CourseID: course.id,
      Course_Status: words[kind],
      LastAccessedDate: secondText(openedAt),
      TotalAccessTime: durationText(Number(course.Course_Time)),
    };
    const owner = { domainID: String(domainID), userCode };
    const text = JSON.stringify(status);
    const { waiting } = keep({ kind: 'status', owner, of: course.id, text, context: {} });
    if (waiting.text !== text) return false; // it is completed, as the server will hear
    try {
      await this.outbox.post(waiting);
      return true;
    } catch (error) {
      const operation = kind === 'done' ? 'setCompletion' : 'setIncompleteStatus';
      this.errors.logError(error, 'Elearn', 'launchmedia', operation);
      return false;
    }
  }

  private tellPaths(
    { id, LearningPathIDs = '' }: CourseRecord,
    { pathWord, tellsAllPaths }: LaunchDifferences,
    fromPath: string,
  ): void {
    const all = tellsAllPaths ? LearningPathIDs : fromPath;
    const { domainID } = readVisitor(this.appSessionObject);
    for (const path of all.replace(/\s/g, '').split(',').filter(Boolean)) {
      this.paths.updateStatus(domainID, path, 'LastAccessedDate', pathWord, id).subscribe({
        error: (error: unknown) => {
          const [module, component] = ['CourseDetailsModule', 'CourseDetailsComponent'] as const;
          this.errors.logError(error, module, component, 'launchCourse');
        },
      });
    }
  }

  private log({ name }: CourseRecord): void {
    this.eventLog.write({
      module: 'ELEARN',
      section: 'LAUNCHSCORM',
      action: 'LAUNCHSCORMCLICKED',
      message: 'USERCLICKEDONLAUNCHSCORM',
      about: name,
    });
  }
}
