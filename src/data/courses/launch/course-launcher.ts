import { inject, Service, type Signal, signal, type WritableSignal } from '@angular/core';
import { AlertService } from '#core/alert.service';
import { AppSessionObject } from '#core/app-session-object';
import { Device } from '#core/device/device';
import { ModalService } from '#core/modal.service';
import { readVisitor } from '#core/visitor';
import type { CourseRecord, DeviceCourseRecord } from '#protocol/courses/paths';
import type { ScormApi } from '#protocol/course-run/scorm';
import { enAppSession } from '#protocol/session-keys';
import { CourseListStore } from '../course-list-store';
import { TenantEdition } from '../../edition';
import { ElearnSharedDataService } from '../elearn-shared-data.service';
import { PhoneOutbox } from '../on-phone/phone-outbox';
import { ProgressOutbox } from '../outbox/progress-outbox';
import { SentProgress } from '../sent-progress';
import { CourseWindow, CourseWindowError, openTab } from './course-window';
import { DeviceLaunch, type KeptCourse } from './device-launch';
import { launchDifferences } from './launch-edition';
import { launchPage } from './launch-page';
import { isOnPhone, type LaunchPlan, launchPlan, type PhonePlan, singleFile } from './launch-plan';
import { launchedOffline, LaunchReports } from './launch-reports';
import { PageRun } from './page-run';
import { WaitingNotice } from './waiting-notice';

/** Milliseconds that a page waits for the server once a course has ended. */
const patience = 5000;

/** What the page that launches a course knows about it. */
export interface LaunchContext {
  /** When the learner came to the page. The service dates by it what counts by being opened. */
  readonly openedAt: Date;
  /** The learning path that led to the course; "" for none. */
  readonly fromPath: string;
  readonly ready?: Promise<unknown>;
  /** Given when a learning path's own page opens the course as a step. It tells the path itself. */
  readonly asStep?: StepLaunch;
}

/** What differs when a page of a learning path launches a course. */
export interface StepLaunch {
  /** The status of a course that has no run-time of its own. */
  readonly done: string;
  /** The path whose id the course's window gets; "" for none. */
  readonly toldPath: string;
  /** The step's downloaded copy on a phone. */
  readonly kept?: KeptCourse;
}

/** What a launch leads to. */
export interface Launch {
  /** Whether the course plays from its download, so that the server hears of it later. */
  readonly isOnPhone?: boolean;
  /** Resolves with whether the client itself has reported a status to the server. */
  readonly reported: Promise<boolean>;
  /** Resolves when the course has ended and its progress was sent. */
  readonly ended: Promise<void>;
}

export interface Shown {
  readonly address: string;
  /** The run-time for a downloaded package; `orientation` says how the phone has to be held. */
  readonly api?: ScormApi;
  readonly orientation?: string;
  readonly name: string;
  readonly close: () => void;
  /** Called once it shows. */
  readonly opened?: () => void;
  /** Whether the course says that it is done, and may go. */
  readonly hasFinished?: Signal<boolean>;
}

interface PlayContext extends Pick<LaunchContext, 'ready'>, Pick<Shown, 'opened'> {
  readonly toldPath?: string;
}

/** Opens a course wherever it plays, and follows it to its end. */
@Service()
export class CourseLauncher {
  private readonly alertService = inject(AlertService);
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly courses = inject(CourseListStore);
  private readonly courseWindow = inject(CourseWindow);
  private readonly device = inject(Device);
  private readonly deviceLaunch = inject(DeviceLaunch);
  private readonly edition = inject(TenantEdition);
  private readonly elearn = inject(ElearnSharedDataService);
  private readonly modal = inject(ModalService);
  private readonly outbox = inject(ProgressOutbox);
  private readonly pageRun = inject(PageRun);
  private readonly phoneOutbox = inject(PhoneOutbox);
  private readonly reports = inject(LaunchReports);
  private readonly sentProgress = inject(SentProgress);
  private readonly waitingNotice = inject(WaitingNotice);

  /** The document that lies over the page; `close` ends its course. */
  readonly document = signal<Shown | null>(null);
  /** The course whose package runs in the page's frame. */
  readonly framed = signal<Shown | null>(null);
  /** The downloaded package that runs in the page; only the stage ends it. */
  readonly onPhone = signal<Shown | null>(null);
  /** While the learner's attempt is being opened, before its frame can show. */
  readonly isOpening = signal(false);
  /** The course that plays. With `isHere` it covers the page, and is forgotten when that is left. */
  private present?: {
    readonly courseID: number;
    readonly launch: Launch;
    readonly isHere: boolean;
  };
  /**
   * Counts how often a learner has left a course: its page, or for the next course on that. What was
   * only about to open by then stays closed, which each launch tells by the number it began with.
   */
  private stage = 0;

  /**
   * Must be called within the click, or browsers block the window. `ready` is what has to succeed
   * before the course may load. A course that plays already is only shown again.
   */
  launch(course: DeviceCourseRecord, context: LaunchContext): Launch {
    const { openedAt, fromPath, ready, asStep } = context;
    if (this.present?.courseID === course.id && this.courseWindow.show()) {
      return this.present.launch;
    }
    const edition = this.edition.of(launchDifferences);
    const words = asStep ? { ...edition, done: asStep.done, tellsAllPaths: false } : edition;
    const visitor = readVisitor(this.appSessionObject);
    const around = {
      isPhone: this.device.isPhone,
      edition: this.edition.name(),
      site: `${this.device.isPhone ? visitor.domainUrl : location.origin}/`,
      protocol: this.appSessionObject.text(enAppSession.domainProtoCol),
      isStep: Boolean(asStep),
    };
    const plan = launchPlan(course, around);
    if (isOnPhone(plan)) return this.launchOnPhone(course, plan, context);
    const tellPaths = () => this.reports.tellPaths(course, words, fromPath);
    const announce = () => {
      if (words.tellsPathFirst) tellPaths();
      this.reports.log(course);
    };
    if (!ready) announce();
    if (!this.device.isOnline()) throw new CourseWindowError('Please check Internet');
    let opened: (() => void) | undefined;
    const { isPhone } = this.device;
    const isKnown = isPhone || plan.opens !== 'outside'; // browsers don't tell of other sites
    const shown = isKnown ? new Promise<void>((resolve) => (opened = resolve)) : undefined;
    const played = this.play(plan, course, { opened, ready, toldPath: asStep?.toldPath });
    const opening = { file: singleFile(course, around), played, ready, shown };
    const reported = this.reports.reportLater(course, plan.reports, words, openedAt, opening);
    const tellRest = () => {
      if (!words.tellsPathFirst) tellPaths();
    };
    if (!ready) tellRest();
    else {
      void ready.then(
        () => {
          announce();
          tellRest();
        },
        () => undefined, // whoever waits for `ended` hears of the failure
      );
    }
    return this.follow(
      course,
      { reported, ended: played.then(() => this.settle(course.id)) },
      played,
      isPhone || plan.opens === 'frame' || plan.opens === 'document',
    );
  }

  private follow(
    { id }: CourseRecord,
    launch: Launch,
    played: Promise<void>,
    isHere: boolean,
  ): Launch {
    const present = (this.present = { courseID: id, launch, isHere });
    const forget = () => {
      if (this.present === present) this.present = undefined;
    };
    played.then(forget, forget);
    return launch;
  }

  /** Opens a downloaded course. Nothing on the way there and back waits for the network. */
  private launchOnPhone(
    course: DeviceCourseRecord,
    plan: PhonePlan,
    { asStep, fromPath, openedAt, ready }: LaunchContext,
  ): Launch {
    const { domainID, id: userID } = readVisitor(this.appSessionObject);
    const words = this.edition.of(launchDifferences);
    const kept = asStep?.kept ?? {
      item: { kind: 'course', id: course.id, userID, domainID },
      words: words.offline,
    };
    const tellPaths = () => {
      if (asStep || !this.device.isOnline()) return;
      this.reports.tellPaths(course, words, fromPath, words.offlineTeller);
    };
    const { stage } = this;
    const begin = async () => {
      await ready;
      if (stage !== this.stage) return false; // he has left: it would open over another page
      if (words.tellsPathFirst) tellPaths();
      this.reports.log(course, launchedOffline);
      await this.deviceLaunch.check(plan.address, kept);
      if (plan.opens === 'file on phone') await this.deviceLaunch.openFile(plan.address);
      if (!plan.reports) return false;
      const isOnline = this.device.isOnline();
      const done = isOnline && !asStep ? words.done : kept.words.done;
      await this.deviceLaunch.noteDone(kept, done, course, openedAt);
      // The path counts what the server knows by then.
      if (!words.tellsPathFirst) void this.phoneOutbox.send().then(tellPaths);
      return isOnline;
    };
    const reported = begin();
    const ended = reported.then(() => this.playOnPhone(course, plan, kept, stage));
    const settle = async () => {
      if (await inTime(this.phoneOutbox.send())) return;
      this.alertService.warning('RESULT_WAITS');
      void this.alertService.endWith(this.phoneOutbox.whenSent());
    };
    void ended.then(settle).catch(() => undefined); // the page tells of it
    const launch = { isOnPhone: true, reported: reported.catch(() => false), ended };
    return this.follow(course, launch, ended, true);
  }

  private async playOnPhone(
    course: CourseRecord,
    { address, opens }: PhonePlan,
    kept: KeptCourse,
    stage: number,
  ): Promise<void> {
    if (stage !== this.stage || opens === 'file on phone') return; // another app shows files
    if (opens === 'player on phone') {
      const player = this.deviceLaunch.playerFor(course, address);
      return this.show(this.framed, player, course);
    }
    const hasFinished = signal(false);
    this.isOpening.set(true);
    const begun = this.deviceLaunch.beginRun(kept, () => hasFinished.set(true));
    const run = await begun.finally(() => this.isOpening.set(false));
    const { api } = run;
    const more = { api, hasFinished, orientation: course.CourseOrientations };
    if (stage === this.stage) {
      await this.show(this.onPhone, Promise.resolve(address), course, more);
    }
    await this.deviceLaunch.endRun(run, kept);
  }

  /** Plays a film or talk that lies on the phone, until it is closed. */
  playFile(type: string, path: string, name: string): Promise<void> {
    return this.show(this.framed, this.deviceLaunch.playerFor({ type }, path), { name });
  }

  /** When a course has ended: sends its progress. The page waits for that only a short time. */
  private async settle(courseID: number): Promise<void> {
    if (!this.appSessionObject.isSignedIn()) {
      this.waitingNotice.tell(this.appSessionObject.absence()); // the page shows what it knew before
      return;
    }
    const isSaved = this.outbox.sendLatest().then(() => !this.outbox.isWaiting(courseID));
    if (await inTime(isSaved)) return;
    void this.waitingNotice.show(courseID, isSaved);
    void this.refreshWhenSaved(courseID);
  }

  /** The course's page, if it still shows, then also lets paths count the course. */
  private async refreshWhenSaved(courseID: number): Promise<void> {
    await this.outbox.whenSaved(courseID);
    await this.courses.refreshCourse(courseID).catch(() => undefined);
    this.sentProgress.grow();
  }

  /** Called when the page closes: ends the course that plays in its frame or over it. */
  leaveStage(): void {
    this.leaveCourse();
    this.framed()?.close();
    this.document()?.close();
  }

  /** Called when the page shows another course: what hasn't opened yet never will. */
  leaveCourse(): void {
    this.stage++;
    // The learner may start it anew, but a downloaded package only once it has ended.
    if (this.present?.isHere && !this.onPhone()) this.present = undefined;
    this.isOpening.set(false);
  }

  private async play(
    plan: LaunchPlan,
    course: CourseRecord,
    { opened, ready, toldPath }: PlayContext,
  ) {
    const { address } = plan;
    const { stage } = this;
    switch (plan.opens) {
      case 'nowhere':
        throw new CourseWindowError('COURSE_HAS_NO_ADDRESS');
      case 'outside':
        if (this.device.isPhone) {
          await ready;
          if (stage !== this.stage) return;
          await this.device.openOutside(address); // what no app opens isn't done
          opened?.();
          return;
        }
        return openTab(Promise.resolve(ready).then(() => address));
      case 'document': {
        const known = Promise.resolve(ready).then(() => address);
        return this.show(this.document, known, course, { opened });
      }
      case 'frame':
        return this.playInPage(course, address, { opened, ready });
      case 'window':
        return this.openWindow(ready ? ready.then(() => address) : address, course, opened);
      case 'page':
        return this.playOnLaunchPage(course, address, { opened, ready, toldPath });
    }
  }

  /** Browsers open it within the click. On phones it covers the page, if the learner is still there. */
  private async openWindow(
    address: string | Promise<string>,
    course: CourseRecord,
    opened?: () => void,
  ): Promise<void> {
    if (!this.device.isPhone) return this.courseWindow.open(address, course, opened);
    const { stage } = this;
    const known = await address;
    if (stage === this.stage) await this.courseWindow.open(known, course, opened);
  }

  private async playInPage(
    course: CourseRecord,
    address: string,
    { opened, ready }: PlayContext,
  ): Promise<void> {
    const { stage } = this;
    const hasFinished = signal(false);
    const begin = async () => {
      await ready;
      if (stage !== this.stage) return undefined; // he has left: nobody would see his attempt
      const visitor = readVisitor(this.appSessionObject);
      const begun = this.pageRun.begin(course, address, visitor, () => hasFinished.set(true));
      return begun.catch((error: unknown) => {
        if (stage === this.stage) throw error;
        return undefined; // he has left, and the course may play anew by now
      });
    };
    this.isOpening.set(true);
    const run = begin().finally(() => {
      if (stage === this.stage) this.isOpening.set(false); // else another one may be opening
    });
    let present: typeof this.present;
    const known = run.then((begun) => {
      present = this.present;
      return begun?.address ?? '';
    });
    await this.show(this.framed, known, course, { hasFinished, opened });
    const begun = await run;
    begun?.end();
    if (!begun?.isOutdated()) return;
    void this.outbox.sendLatest(); // the time until now, which that from now on would replace
    this.present = present; // or a click would start it a second time meanwhile
    await this.playInPage(course, address, {}).catch((error: unknown) => {
      // What he has done before counts all the same, so the page behind has to hear of the end.
      const isKnown = error instanceof CourseWindowError;
      void this.modal.error(isKnown ? error.message : 'SOMETHING_WENT_WRONG');
    });
  }

  /** Shows a course in the page until it is closed; not if another page has opened meanwhile. */
  private async show(
    place: WritableSignal<Shown | null>,
    ready: Promise<string>,
    { name }: Pick<CourseRecord, 'name'>,
    more: Pick<Shown, 'api' | 'hasFinished' | 'opened' | 'orientation'> = {},
  ): Promise<void> {
    const { stage } = this;
    const address = await ready;
    if (stage !== this.stage) return;
    await new Promise<void>((close) => place.set({ address, name, close, ...more }));
    place.set(null);
    this.present = undefined; // it may begin again while its last values are on their way
  }

  private playOnLaunchPage(
    course: CourseRecord,
    url: string,
    { opened, ready, toldPath = '' }: PlayContext,
  ) {
    // A phone sends waiting progress first, or the course would begin at an older place.
    const sent =
      this.device.isPhone &&
      Promise.allSettled([this.outbox.sendLatest(), this.phoneOutbox.send()]);
    const first = sent ? Promise.all([ready, sent]) : ready;
    const { isPhone } = this.device;
    const more = { isPhone, learningPathId: toldPath, url };
    const address = () => launchPage(course, this.appSessionObject, more);
    return this.openWindow(first ? first.then(address) : address(), course, opened);
  }
}

/** Whether something succeeds within `patience`. */
function inTime(isDone: Promise<boolean>): Promise<boolean> {
  const late = new Promise<false>((resolve) => setTimeout(() => resolve(false), patience));
  return Promise.race([isDone, late]);
}
