/*
 * Shows one course and carries it from enrolment through launch to the next step of its learning
 * path. The course id, from the route or from a step followed on this page, drives the loading,
 * the record taken from the store, and the paths. Launching joins a path or course first if
 * needed, waits for the course to end, then refreshes the record and offers the next step or a new
 * badge. Joins share one promise, so launch, download and paths can't enrol twice at once. Edition
 * settings choose between the variants.
 */
import {
  Component,
  computed,
  DestroyRef,
  effect,
  inject,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { defer, map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { Device } from '#core/device/device';
import { EventBus } from '#core/event-bus';
import { load } from '#core/load';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { injectShownAddress } from '#core/shown-address';
import { CourseCertificate, whyNotShown } from '#data/courses/course-certificate';
import { CourseLauncher } from '#data/courses/launch/course-launcher';
import { CourseWindowError } from '#data/courses/launch/course-window';
import { CourseListStore } from '#data/courses/course-list-store';
import { getCourseType } from '#data/courses/course-type';
import { DeviceCourses } from '#data/courses/on-phone/device-courses';
import { whenProgressSent } from '#data/courses/sent-progress';
import { readStatus } from '#data/courses/status';
import { TenantEdition } from '#data/edition';
import { LearningLink } from '#data/learning-link';
import { levelTexts } from '#data/topic-lists/list-filters';
import { WayHere } from '#data/way-here';
import { type CoursePath, CoursePaths } from '#data/learning-paths/course-paths';
import { checkIfStepAlreadyCompleted, type PathStep } from '#data/learning-paths/path-steps';
import { pathsAround } from '#data/learning-paths/paths-around';
import { SavedPaths } from '#data/learning-paths/saved-paths';
import type { CourseRecord } from '#protocol/courses/paths';
import { isOff, isOn } from '#protocol/is-on';
import { BadgePopupAnimationComponent } from '#ui/badge-popup/badge-popup-animation.component';
import { CourseStage } from '#ui/course-stage/course-stage';
import { NoDetails } from '#ui/load-failed/no-details';
import { PackageDownload } from '#ui/package-download/package-download';
import { PageLink } from '#ui/page-link';
import { NextStep } from '#ui/next-step/next-step';
import { PathsBeside } from '#ui/path-steps/paths-beside';
import { Mark } from '#ui/progress/progress';
import { GiveRating } from '#ui/rating/give-rating';
import { courseNote, isPreAssessmentDone, lastOpened } from '../course-texts';
import { listDifferences } from '../courses-edition';
import { launchAnotherApp } from './another-app';
import { certificateOf } from './course-certificate-words';
import { detailsDifferences } from './course-details-edition';
import { CourseOnPhone } from './course-on-phone';
import { Enrolment, EnrolmentRefused, PathRefused } from './enrolment';
import { NewBadges } from './new-badges';

/** The page of a course, with the learner's progress and the button that starts it. */
@Component({
  selector: 'app-coursedetails',
  templateUrl: './course-details.component.html',
  imports: [
    BadgePopupAnimationComponent,
    GiveRating,
    CourseStage,
    NoDetails,
    Mark,
    NextStep,
    PackageDownload,
    PageLink,
    PathsBeside,
    TranslatePipe,
  ],
})
export class CourseDetailsComponent extends BaseComponent {
  private readonly certificate = inject(CourseCertificate);
  private readonly device = inject(Device);
  private readonly deviceCourses = inject(DeviceCourses);
  protected readonly launcher = inject(CourseLauncher);
  private readonly learningLink = inject(LearningLink);
  private readonly route = inject(ActivatedRoute);
  private readonly savedPaths = inject(SavedPaths);
  private readonly store = inject(CourseListStore);
  private readonly say = injectSay();
  private readonly showAddress = injectShownAddress();
  private readonly wayHere = inject(WayHere);

  protected readonly page = openPage({
    module: 'ELEARN',
    section: 'ELEARNDETAILS',
    action: 'ELEARNDETAILSCLICKED',
    message: 'USERCLICKEDONELEARNDETAILS',
  });
  protected readonly edition = inject(TenantEdition).of(detailsDifferences);
  private readonly countsEquivalent = inject(TenantEdition).of(listDifferences).countsEquivalent;
  private readonly enrolment = new Enrolment(this.page, this.edition);
  private readonly badgePopup = viewChild(BadgePopupAnimationComponent);
  private readonly newBadges = new NewBadges(this.page, this.badgePopup);
  private readonly openedAt = new Date();
  /**
   * The join under way, if there is one. Callers reuse it with ??=, and joinPath clears it when it
   * settles, so a later attempt starts afresh.
   */
  private joining?: Promise<void>;
  /**
   * Read once, when the page is created, so steps followed on this page keep the same source.
   */
  private readonly source = this.store.source();
  protected readonly isCatalogue = this.source === 'catalogue';

  /**
   * The route's paramMap emits on subscription, which requireSync relies on; the signal has a
   * value from the start.
   */
  private readonly parameter = toSignal(
    this.route.paramMap.pipe(map((parameters) => parameters.get('courseID') ?? '')),
    { requireSync: true },
  );
  /** The id of the next step, if that is a course and was opened on the same page. */
  private readonly followed = signal<string | undefined>(undefined);
  /**
   * A followed step wins over the route, because openStep changes the course without a new route
   * parameter. Its id is plain, while the one in the address has to be decoded.
   */
  private readonly courseID = computed(() =>
    Number(this.followed() ?? this._base._encryptedStorage.idIn(this.parameter())),
  );

  /** Whether the learner may see the course. The course itself comes from the store. */
  protected readonly loaded = load<boolean | undefined>(
    this.edition.failedLoad,
    () => {
      // Taken once before the deferred work, so that every await below is about the same course
      // even if the page moves on.
      const id = this.courseID();
      return defer(async () => {
        // The course may be known from before.
        await this.store.load(this.source).catch(() => undefined);
        // The list may have failed to load just before, so this lookup alone decides. False hides
        // the course.
        return Boolean(await this.store.findCourse(id));
      });
    },
    undefined,
  );
  /**
   * Only an explicit false hides the course. While the value is still undefined, a record the
   * store already has can show at once.
   */
  protected readonly course = computed(() =>
    this.loaded.value() === false ? undefined : this.store.course(this.courseID(), this.source),
  );

  private readonly keepsPath = this.edition.keepsPath && this.device.isPhone;
  /**
   * The id of the path that led here. openStep replaces it, and joinPath empties it when the path
   * refuses the learner.
   */
  private readonly launchedFromLP = signal(this.wayHere.pathTo(this.courseID()));
  protected readonly paths = new CoursePaths(
    computed(() => {
      const from = this.launchedFromLP();
      const all = pathsAround(this.course());
      const shown = this.edition.showsAllPaths ? all : [];
      // The path that led here wins over the edition's setting: from "7" with "7" and "9" around,
      // ids is just "7". Without such a path it is both or none, depending on showsAllPaths.
      return { own: this.courseID(), ids: from ? [from] : shown, all, from };
    }),
    this.page.visitor,
    {
      isOwn: ({ id, kind }, own) => kind === 'ELEARNING' && id === String(own),
      word: this.edition.pathWord,
      saved: this.keepsPath ? this.savedPaths : undefined,
      isPortal: inject(TenantEdition).isB2c(),
      // Shares the running join with a launch or download that began at the same time.
      join: () => (this.joining ??= this.joinPath()),
      place: ['Elearn', this.keepsPath ? 'lp Details' : 'Course Details'],
      teller: ['CourseDetailsModule', 'CourseDetailsComponent'],
    },
  );
  /** Whether the learner has to be enrolled before the course starts. */
  protected readonly mustJoin = computed(
    () => this.paths.enrollForLearningPath() || this.enrolment.unjoined() === this.courseID(),
  );
  /** Whether the course has just ended, so that the next step of the path is offered. */
  private readonly hasEnded = signal(false);
  /**
   * Stays undefined until a launch has ended, and also afterwards unless the path that led here
   * counts this course as done.
   */
  protected readonly nextStep = computed(() =>
    this.hasEnded() && this.launchedFromLP()
      ? this.paths.list().find(({ id, isHereDone }) => id === this.launchedFromLP() && isHereDone)
      : undefined,
  );

  protected readonly status = computed(() => readStatus(this.course()?.courseStatus));
  /** Why the course can't start yet; otherwise a date. */
  protected readonly note = computed(() => {
    const course = this.course();
    if (!course) return '';
    return courseNote(course, isPreAssessmentDone(course, this.countsEquivalent), this.say);
  });
  /**
   * Gets no course unless the store keeps this source on the device, so elsewhere it has nothing
   * to offer.
   */
  protected readonly onPhone = new CourseOnPhone(
    computed(() => (this.store.isOnDevice(this.source) ? this.course() : undefined)),
    this.page.visitor,
  );
  protected readonly isOn = isOn;
  /** Only the catalogue's records always say it. */
  protected readonly isEnrolled = computed(() =>
    this.isCatalogue ? isOn(this.course()?.IsEnrolled) : !isOff(this.course()?.IsEnrolled),
  );
  protected readonly asksForFeedback = this._base._appSessionObject
    .tickedValues('chkFeedBack')
    .includes('ELEARN');
  protected readonly getCourseType = getCourseType;
  protected readonly startText = computed(() => {
    const { progress } = this.status();
    if (progress === 'done') return 'OPEN_COURSE_AGAIN';
    return progress === 'begun' ? 'CONTINUE_COURSE' : 'START_COURSE';
  });
  protected readonly levelTexts: Readonly<Record<string, string | undefined>> = levelTexts;
  protected readonly lastOpened = lastOpened;

  constructor() {
    super();
    effect(() => {
      // The only signal this effect depends on. It runs again when the store yields another
      // record, also for the same course after a refresh, so arrive must bear being repeated.
      const course = this.course();
      if (course) untracked(() => this.arrive(course));
    });
    whenProgressSent(() => {
      if (this.device.isPhone)
        this.paths.reload(); // its own list has the course already
      else void this.refresh(this.courseID());
    });
    // When the network is back, sends results and updates the paths.
    const events = inject(EventBus);
    // Kept in a constant because unsubscribing needs the very function that was subscribed.
    const catchUp = () => {
      if (this.device.isPhone) void this.refresh(this.courseID());
    };
    events.subscribe('network:online', catchUp);
    inject(DestroyRef).onDestroy(() => events.unsubscribe('network:online', catchUp));
  }

  protected launchCourse(): void {
    const course = this.course();
    if (course) void this.play(course);
  }

  /** Whether the download may start. In the portal, the path that led here is joined first. */
  protected readonly joinFirst = async (): Promise<boolean> => {
    this.enrolment.forgetRefusal();
    // Of the editions only b2c joins before a download; in the others this returns true at once.
    if (!this.edition.joinsToDownload || !this.mustJoin()) return true;
    if (!this.hasNetwork()) return false;
    try {
      await (this.joining ??= this.joinPath());
      return true;
    } catch (error) {
      // The learner has already seen the reply to a refusal, so only other errors are reported and
      // shown. Either way the download doesn't start.
      if (!(error instanceof EnrolmentRefused)) {
        this.page.report(error, 'enrollofflinecourse');
        await this._base._modalService.error('SOMETHING_WENT_WRONG');
      }
      return false;
    }
  };

  protected enrollcourse(): Promise<void> {
    return this.page.run('enrollcourse', async () => {
      try {
        await this.enrolment.enrollcourse(this.courseID());
        await this.showEnrolment();
      } catch (error) {
        // A refusal ends quietly and skips showEnrolment; anything else goes on to page.run.
        if (!(error instanceof EnrolmentRefused)) throw error;
      }
    });
  }

  protected async showCertificate(): Promise<void> {
    const course = this.course();
    if (!course || !this.hasNetwork()) return;
    // With the store on the device, the certificate falls back to the course's own score and
    // completion date.
    const certifiesAssessment = this.edition.certifiesAssessment && !this.store.isOnDevice();
    try {
      await this.certificate.show(course.name, certificateOf(course, certifiesAssessment));
    } catch (error) {
      await this._base._modalService.error(whyNotShown(error));
    }
  }

  protected readonly feedbackForm = computed(() => {
    const { _encryptedStorage, _navigation } = this._base;
    // The order is fixed by the address of the form: course, form, then 0. A course without a form
    // id also gives 0.
    const ids = [this.courseID(), this.course()?.FF_ID ?? 0, 0];
    const words = ids.map((id) => _encryptedStorage.addressId(id));
    return _navigation.addressOf(['feedback', 'feedbackform', ...words], { on: 'course' });
  });

  protected loadFeedbackForm(): void {
    if (this.hasNetwork()) void this._base._navigation.follow(this.feedbackForm());
  }

  launchAnotherApp(): Promise<void> {
    const { txtAppleAppLink } = this._base._appSessionObject.readSettings('txtAppleAppLink');
    return launchAnotherApp(this.device, txtAppleAppLink);
  }

  protected stay(): void {
    this.hasEnded.set(false);
  }

  /** The path's condition for this course. Some steps close once it was begun. */
  protected readonly conditionText = ({ here }: CoursePath): string => {
    const closesOnceBegun = checkIfStepAlreadyCompleted(here?.condition ?? '', 'In Progress');
    const task = closesOnceBegun ? 'ATLEASTSTARTTHECOURSE' : 'COMPLETETHISCOURSE';
    return ['YOUNEEDTO', task].map((key) => this.say(key)).join(' ');
  };

  /** Opens another step of the path: a course on this page, others on their own. */
  protected openStep(step: PathStep, pathID: string): void {
    // Withdraws the offer first, whatever kind of step follows. If the step is the course already
    // showing, nothing more happens than this.
    this.hasEnded.set(false);
    if (this.device.isPhone && !this.device.isOnline()) {
      // Noted for any kind of step while a phone is offline, even when the check below then
      // refuses to open it.
      void this.deviceCourses.noteUse(Number(step.id), Number(step.topicID));
      if (step.kind === 'ELEARNING' && this.edition.followsOnlineOnly) {
        void this._base._modalService.error('Please check Internet connection to proceed...');
        return;
      }
    }
    const place = this.learningLink.step(step, pathID);
    // Other kinds leave this page through their own address; only courses are swapped in place
    // below.
    if (step.kind !== 'ELEARNING') void place?.open(step.kind === 'TMS');
    else if (Number(step.id) !== this.courseID()) {
      // The old course and its breadcrumb go before the ids change. The effect in the constructor
      // then adds the breadcrumb of the new course.
      this.launcher.leaveCourse();
      this._base._breadCrumbService.removeLastItem();
      this.wayHere.toCourse(step.id, { fromPath: pathID });
      // The address names the course that shows, for a reload or a copy.
      this.showAddress(place?.address ?? '');
      // Both signals are set in the same turn, so effects see the new path together with the new
      // course and never a mixture.
      this.launchedFromLP.set(pathID);
      this.followed.set(step.id);
    }
  }

  /** Starts the course. Its window must open directly in the click, or browsers block it. */
  private async play(course: CourseRecord): Promise<void> {
    this.hasEnded.set(false); // else the countdown to the next step would lead away
    this.enrolment.forgetRefusal();
    // Remembered before the launch for the comparison at the end: a course that was done already
    // brings no congratulation when it is opened again.
    const wasDone = this.isDone(course.id);
    const joinsFirst = this.mustJoin();
    if (joinsFirst && !this.hasNetwork()) return;
    try {
      // Not awaited here. The launcher gets the promise instead, so that the window can open in
      // the click while the join is still running.
      const ready = joinsFirst ? (this.joining ??= this.joinPath()) : undefined;
      const { ended, isOnPhone, reported } = this.launcher.launch(course, {
        openedAt: this.openedAt,
        fromPath: this.launchedFromLP(),
        ready,
      });
      this.paths.start();
      // A course that runs from the phone owes the paths nothing here, and tellOthers is then
      // skipped too.
      const begun = isOnPhone ? undefined : this.paths.owe();
      // Runs beside the wait for the end, since the report may arrive before or after it. It is
      // awaited further down, so the badge check sees the refreshed status.
      const told = reported.then(async (isReported) => {
        if (isReported) await this.refresh(course.id);
      });
      await ended;
      if (begun) this.paths.tellOthers(begun);
      // The learner may have moved to another step while this course was open; its end must not
      // offer a next step there.
      if (course.id === this.courseID()) this.hasEnded.set(true);
      // Skipped only when the device is offline and the course is stored on it, as there is
      // nothing to fetch then.
      if (this.device.isOnline() || !this.onPhone.isThere()) await this.refresh(course.id);
      await told;
      // isDone reads the store again. The record passed in is from before the launch and would
      // still show the old status.
      const hasCompleted = !wasDone && this.isDone(course.id);
      if (hasCompleted && this.edition.showsNewBadges) await this.newBadges.congratulate();
    } catch (error) {
      if (error instanceof EnrolmentRefused) return; // its reply was shown already
      const isKnown = error instanceof CourseWindowError;
      if (!isKnown) this.page.report(error, 'launchCourse');
      // He may have lost the path that gave him the course, and can join it again.
      else if (error.message === 'NO_COURSE_ACCESS') void this.refresh(course.id);
      // The message of a CourseWindowError is itself the text to show; other errors get a general
      // one.
      await this._base._modalService.error(isKnown ? error.message : 'SOMETHING_WENT_WRONG');
    }
  }

  /**
   * Loads the course again, also for the lists behind this page. If that fails it is tried twice more,
   * or a completed course would go on reading "Not started".
   */
  protected async refresh(courseID: number, tries = 3): Promise<void> {
    // hasNetwork also shows a message, so an offline phone tells the learner why nothing was
    // loaded.
    if (this.device.isPhone && !this.hasNetwork()) return;
    try {
      const course = await this.store.refreshCourse(courseID);
      // The page may show another course by now. The store has been asked to refresh this one, but
      // the page's own state must not change for it.
      if (courseID !== this.courseID()) return;
      this.loaded.set(Boolean(course));
      this.paths.reload();
    } catch (error) {
      // The present data stay.
      this._base._globalErrorHandler.logError(error, ...this.edition.failedLoad);
      // With 3 tries, a failing load is repeated after about 3 and 6 seconds and then given up.
      // Repeats aren't awaited, so callers carry on after the first failure, and no load error
      // reaches them.
      if (tries > 1) this.page.after(3000, () => void this.refresh(courseID, tries - 1));
    }
  }

  private arrive(course: CourseRecord): void {
    this.wayHere.atCourse(course);
    const [title, module, icon] = this.isCatalogue
      ? ['CATALOGUE', 'catalogue/elearn', 'catalogue']
      : ['ELEARN', 'elearn', 'elearn'];
    const topic = this.route.snapshot.paramMap.get('topicID') ?? '';
    this._base._breadCrumbService.add(
      course.name,
      `courses/${topic}/details/${this._base._encryptedStorage.addressId(course.id)}`,
      this.say(title),
      module,
      icon,
    );
  }

  private isDone(courseID: number): boolean {
    // Looks the course up by id, not through the page's current course, because a launch can
    // outlast a move to another step.
    return readStatus(this.store.course(courseID, this.source)?.courseStatus).progress === 'done';
  }

  private async joinPath(): Promise<void> {
    // An empty path means that only the course itself has to be joined.
    const path = this.paths.enrollForLearningPath() ? this.launchedFromLP() : '';
    try {
      await this.enrolment.enrollLearningPath(path, this.courseID());
    } catch (error) {
      // Without the path, mustJoin no longer asks for it, so the next click can start the course
      // directly.
      if (error instanceof PathRefused) this.launchedFromLP.set(''); // the course may be his anyway
      throw error;
    } finally {
      // Cleared on success and failure alike, or later clicks would get the old, settled promise.
      // The refresh isn't awaited, so it doesn't hold up a launch that waits for this join.
      this.joining = undefined;
      void this.showEnrolment();
    }
  }

  /** Shows the course as the learner's own. Phones first add it to their list. */
  private async showEnrolment(): Promise<void> {
    await this.refresh(this.courseID());
    // The list comes after the course itself, and its failure is ignored: the course on this page
    // has been refreshed by then.
    await this.store.renew(this.source).catch(() => undefined);
  }

  /**
   * Not a mere check: every call without a network opens an error message, so call it only in
   * answer to something the learner should hear about.
   */
  private hasNetwork(): boolean {
    if (this.device.isOnline()) return true;
    void this._base._modalService.error('Please check Internet');
    return false;
  }
}
