/*
 * Starts a course in the place that its launch plan names, and does the bookkeeping beside it: a
 * log entry, a status report to the server and news to learning paths. `launch` makes the plan and
 * `play` opens it, giving a promise on which both the report and the final clean-up hang. For
 * documents and framed packages the page itself gets that promise's resolver through a signal, and
 * ends the course by calling `close`. A `ready` promise, if given, holds back the loading and the
 * bookkeeping until it has settled.
 */
import { inject, Service, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { AppSessionObject } from '#core/app-session-object';
import { Device } from '#core/device/device';
import { GlobalErrorHandler } from '#core/global-error-handler';
import { LoggingService } from '#core/logging.service';
import { openExternal, openWhenReady } from '#core/open-external';
import { pageAddress } from '#core/page-address';
import { readVisitor } from '#core/visitor';
import type { CourseRecord } from '#protocol/courses';
import { environment } from '#protocol/environment';
import { durationText, launchAddress } from '#protocol/launch-data';
import type { PathNews } from '#protocol/learning-paths';
import type { CourseStatusUpdate } from '#protocol/scorm';
import { enAppSession } from '#protocol/session-keys';
import { enqueue } from '#protocol/waiting-progress';
import { type Edition, TenantEdition } from '../edition';
import { ElearnSharedDataService } from '../elearn-shared-data.service';
import { LearningPathService } from '../learning-path.service';
import { ProgressOutbox } from '../progress-outbox/progress-outbox';
import { CourseWindow, CourseWindowError } from './course-window';
import { isPackage, type LaunchPlan, launchPlan } from './launch-plan';
import { PageRun } from './page-run';

/**
 * What varies by edition when a launch is told to the server. The plan's `reports` value is used
 * as a key into this object, so `done` and `begun` have to match its words.
 */
interface LaunchDifferences {
  /** Status words that the client itself reports. */
  readonly done: string;
  readonly begun: string;
  /** Whether every path that holds the course hears of it, or only the one that led here. */
  readonly tellsAllPaths: boolean;
  /**
   * The module name that goes with a path's update; editions differ in its capitals.
   */
  readonly pathWord: PathNews['moduleName'];
}

const portal: LaunchDifferences = {
  done: 'COMPLETED',
  begun: 'incomplete',
  tellsAllPaths: false,
  pathWord: 'ELEARNING',
};
/**
 * The `Record` over `Edition` makes the compiler demand an entry for each new edition.
 */
const differences: Readonly<Record<Edition, LaunchDifferences>> = {
  business: { done: 'Completed', begun: 'InProgress', tellsAllPaths: true, pathWord: 'Elearning' },
  calculator: { ...portal, pathWord: 'Elearning' },
  b2c: portal,
};

/** What a launch leads to. */
export interface Launch {
  /** Whether this client has told the server a status of the course, once it has. */
  readonly reported: Promise<boolean>;
  /** The learner is back, and what the course left has been sent. */
  readonly ended: Promise<void>;
}

/** Opens a course wherever it plays, and follows it to its end. */
@Service()
export class CourseLauncher {
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly courseWindow = inject(CourseWindow);
  private readonly device = inject(Device);
  private readonly edition = inject(TenantEdition);
  private readonly elearn = inject(ElearnSharedDataService);
  private readonly errors = inject(GlobalErrorHandler);
  private readonly loggingService = inject(LoggingService);
  private readonly outbox = inject(ProgressOutbox);
  private readonly pageRun = inject(PageRun);
  private readonly paths = inject(LearningPathService);
  private readonly translate = inject(TranslateService);

  /** The document that lies over the page; `close` ends its course. */
  readonly document = signal<{ address: string; name: string; close: () => void } | null>(null);
  /** The course whose package runs in the page's frame. */
  readonly framed = signal<{ name: string; close: () => void } | null>(null);

  /**
   * Must be called within the click, or browsers block the window. `ready` is what has to succeed
   * before the course may load.
   */
  launch(course: CourseRecord, openedAt: Date, ready?: Promise<unknown>): Launch {
    // Without `ready` the click itself is logged, even if the device then turns out to be offline.
    // With it, the entry waits until `ready` has succeeded.
    if (!ready) this.log(course);
    // This throws at once and doesn't reject `ended`, so callers have to handle both kinds of
    // failure.
    if (!this.device.isOnline()) throw new CourseWindowError('Please check Internet');
    const words = this.edition.of(differences);
    const visitor = readVisitor(this.appSessionObject);
    const plan = launchPlan(course, {
      isPhone: this.device.isPhone,
      edition: this.edition.name(),
      domainUrl: `${visitor.domainUrl}/`,
      protocol: this.appSessionObject.text(enAppSession.domainProtoCol),
    });
    // Nothing may be awaited before this call: `play` isn't async, so that it reaches the opening
    // of a window while the click still counts.
    const played = this.play(plan, course, ready);
    const reported = this.reportLater(course, plan.reports, words, openedAt, played, ready);
    if (!ready) this.tellPaths(course, words);
    else {
      // When `ready` fails, neither the log nor the paths hear of a launch. The second handler
      // also keeps this branch from raising an unhandled rejection.
      void ready.then(
        () => {
          this.log(course);
          this.tellPaths(course, words);
        },
        () => undefined, // `ended` tells of it
      );
    }
    // `finish` runs only after a course that has ended normally; a rejection skips it and reaches
    // the caller through `ended`.
    return { reported, ended: played.then(() => this.finish()) };
  }

  /**
   * Fulfils when the course has ended. An address opened outside is the exception: it counts as
   * ended once it has been opened, for nothing here follows it further.
   */
  private play(plan: LaunchPlan, course: CourseRecord, ready?: Promise<unknown>): Promise<void> {
    const { address } = plan;
    const visitor = readVisitor(this.appSessionObject);
    // Without `ready` the value is computed synchronously. Wrapping it in a promise each time
    // would defer the opening to a later step, outside the click.
    const after = <Value>(value: () => Value | Promise<Value>) =>
      ready ? ready.then(value) : value();
    switch (plan.opens) {
      case 'nowhere':
        return Promise.reject(new CourseWindowError('COURSE_HAS_NO_ADDRESS'));
      case 'outside':
        if (ready && !this.device.isPhone) {
          // Called at once, with the address still pending, because waiting for `ready` first
          // would lose the click.
          return openWhenReady(ready.then(() => address)).then(() => undefined);
        }
        return Promise.resolve(after(() => openExternal(this.device, address)));
      case 'document':
        // The promise's own resolver becomes `close`, so the course lasts until the page calls it.
        return Promise.resolve(ready).then(
          () => new Promise((close) => this.document.set({ address, name: course.name, close })),
        );
      case 'frame':
        // The attempt has to be open before the frame gets its address, since a package looks for
        // its run-time in this page. If `begin` fails, neither signal is set and the launch
        // rejects.
        return Promise.resolve(after(() => this.pageRun.begin(course, address, visitor))).then(
          (start) =>
            new Promise((close) => {
              this.framed.set({ name: course.name, close });
              this.pageRun.frame.set(start);
            }),
        );
      case 'window': {
        // A package has to wait for its attempt, so its address comes as a promise. Other content
        // gives a plain text, and without `ready` the window opens directly on it.
        const begin = () =>
          isPackage(course) ? this.pageRun.begin(course, address, visitor) : address;
        return this.courseWindow.open(after(begin), course);
      }
      case 'page':
        return this.courseWindow.open(
          after(() => this.launchPage(course, address)),
          course,
        );
    }
  }

  /**
   * `ended` waits for both steps: the attempt is closed first, then the outbox sends. For a course
   * that opened no attempt, `PageRun.end` finds no keeper and returns at once.
   */
  private async finish(): Promise<void> {
    this.document.set(null);
    this.framed.set(null);
    await this.pageRun.end();
    await this.outbox.send();
  }

  /** Browsers open the page at the app's own address, phones at the tenant's. */
  private launchPage(course: CourseRecord, url: string): string {
    const visitor = readVisitor(this.appSessionObject);
    // `API_BaseURL` is made absolute because the page on a phone is loaded from the tenant's
    // address, where a relative one would resolve against the wrong origin.
    const address = launchAddress(
      {
        userId: String(visitor.id),
        student_name: visitor.fullName,
        course_id: String(course.id),
        userCode: visitor.userCode,
        apiSecretKey: this.appSessionObject.text(enAppSession.apiSecretKey),
        apiId: this.appSessionObject.text(enAppSession.apiId),
        API_BaseURL: new URL(environment.apiurl, location.origin).href,
        url,
        coursetype: course.type ?? '',
        domain_id: String(visitor.domainID),
        mobileApp: this.device.isPhone ? 'mobileapp' : 'web',
        duration: durationText(Number(course.Course_Time)),
        learningPathId: '',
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
    // Both outcomes become values, so the race below can't reject and a failed launch reads as
    // false.
    const opened = played.then(
      () => true,
      () => false, // `ended` tells of it
    );
    // The second starts only when `ready` has settled. Its failure is swallowed here because it
    // makes the launch fail too.
    await Promise.resolve(ready).catch(() => undefined);
    const second = new Promise<boolean>((resolve) => setTimeout(() => resolve(true), 1000));
    // A launch that fails after 5 ms wins the race with false, and nothing is sent. One that still
    // runs after 1000 ms is reported, even if it fails later, and one that ended sooner is
    // reported at once. A plan without a kind reports nothing.
    if (!kind || !(await Promise.race([opened, second]))) return false;
    const { domainID, userCode } = readVisitor(this.appSessionObject);
    // The date is in the learner's local format without its commas: "3/5/2021, 2:07:00 PM" is sent
    // as "3/5/2021 2:07:00 PM".
    const status: CourseStatusUpdate = {
      DomainID: domainID,
      CourseID: course.id,
      Course_Status: words[kind],
      LastAccessedDate: openedAt.toLocaleString().replaceAll(',', ''),
      TotalAccessTime: durationText(Number(course.Course_Time)),
    };
    try {
      await firstValueFrom(this.elearn.setStatus(status));
      return true;
    } catch (error) {
      // The owner is stored with the entry, because `localStorage` is shared by all who sign in
      // with this browser.
      const owner = { domainID: String(domainID), userCode };
      enqueue(localStorage, { kind: 'status', owner, text: JSON.stringify(status), context: {} });
      const operation = kind === 'done' ? 'setCompletion' : 'setIncompleteStatus';
      this.errors.logError(error, 'Elearn', 'launchmedia', operation, pageAddress());
      // Tells of this attempt only; the queued status may still be sent later.
      return false;
    }
  }

  private tellPaths(
    { id, LearningPathIDs = '' }: CourseRecord,
    { pathWord, tellsAllPaths }: LaunchDifferences,
  ): void {
    // Without a stored path the text is empty, and no update goes out.
    const all = tellsAllPaths ? LearningPathIDs : (localStorage.getItem('launchedFromLP') ?? '');
    const { domainID } = readVisitor(this.appSessionObject);
    // Spaces go before the split and empty parts after it: "12, 15," gives "12" and "15".
    for (const path of all.replace(/\s/g, '').split(',').filter(Boolean)) {
      // Each path has a request of its own, so one that fails is logged and doesn't stop the
      // others.
      this.paths.updateStatus(domainID, path, 'LastAccessedDate', pathWord, id).subscribe({
        error: (error: unknown) => {
          const [module, component] = ['CourseDetailsModule', 'CourseDetailsComponent'] as const;
          this.errors.logError(error, module, component, 'launchCourse', pageAddress());
        },
      });
    }
  }

  private log({ name }: CourseRecord): void {
    // `instant` works synchronously and gives the key itself when a translation is lacking, so the
    // entry is written in any case.
    const say = (key: string) => this.translate.instant(key) as string;
    this.loggingService.setEventlog(
      say('ELEARN'),
      say('LAUNCHSCORM'),
      say('LAUNCHSCORMCLICKED'),
      say('USERCLICKEDONLAUNCHSCORM') + name,
      say('CLICKEDSUCCESSFUL'),
      say('SUCCESS'),
    );
  }
}
