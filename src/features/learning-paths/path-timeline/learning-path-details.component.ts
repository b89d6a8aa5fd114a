/*
 * Runs the timeline page of a learning path in several variants, which the route's data select
 * from timelinePages; these decide on membership, expiry, visit reports and keeping rows on a
 * phone. The rows are the one source for the rest: progress and box classes come from them, then
 * the steps, and from the steps the pictures, the completion date and the next step. Loading may
 * first report the visit, and it sets isCountedAnew, which the steps read too. Enrolling, sent
 * progress and a new rating each end in a reload of the rows, so that the derived values follow.
 */
import { Component, computed, effect, inject, signal, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { defer, firstValueFrom, map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { Device } from '#core/device/device';
import { load } from '#core/load';
import { openPage } from '#core/open-page';
import { pageAddress } from '#core/page-address';
import type { ReplyTable } from '#core/reply-table';
import { injectSay } from '#core/say';
import { CourseCertificate, escapedName, whyNotShown } from '#data/courses/course-certificate';
import { EnrollCourseService, pathEnrolReplies } from '#data/courses/enroll-course.service';
import { whenProgressSent } from '#data/courses/sent-progress';
import { readStatus } from '#data/courses/status';
import { LearningLink } from '#data/learning-link';
import { injectAwaitsFeedback } from '#data/learning-paths/awaits-feedback';
import { loadCounted } from '#data/learning-paths/counted-rows';
import { injectForgetLists } from '#data/learning-paths/forget-lists';
import { hasJoined } from '#data/learning-paths/has-joined';
import { KnownItems } from '#data/learning-paths/known-items';
import { LearningPathService } from '#data/learning-paths/learning-path.service';
import { availabilityOf } from '#data/learning-paths/path-expiry';
import { type PathStep, readSteps, stateOf } from '#data/learning-paths/path-steps';
import { SavedPaths } from '#data/learning-paths/saved-paths';
import { WayHere } from '#data/way-here';
import { readableDay, yearOrDayFirst } from '#protocol/dates';
import type { RatingCounts } from '#protocol/courses/paths';
import type { LearningPathDetailsRow } from '#protocol/learning-paths/paths';
import { numberOf } from '#protocol/number-of';
import { enAppSession } from '#protocol/session-keys';
import { CourseStage } from '#ui/course-stage/course-stage';
import { EmptyState } from '#ui/empty-state/empty-state';
import { FailedLine } from '#ui/load-failed/failed-line';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { PageLink } from '#ui/page-link';
import { PathSteps } from '#ui/path-steps/path-steps';
import { GiveRating } from '#ui/rating/give-rating';
import { followOthers } from '../follow-others';
import { PathHead } from '../path-head';
import { PathRating } from '../path-rating';
import { changeImage } from '../status-image';
import { getColsureString } from './closing-words';
import { stepClasses } from './step-classes';
import { StepWay } from './step-way';
import { type TimelinePage, timelinePages } from './timeline-pages';

/**
 * The shared replies to an enrolment in a path, with MODULEENROLLED told as a success. It stands
 * after the spread so that it would win over an entry of the same name.
 */
const enrolled: ReplyTable = {
  ...pathEnrolReplies,
  MODULEENROLLED: { type: 'success', text: 'MODULEENROLLED' },
};
/** The words of servers for each status. */
const statusWords = {
  open: 'NOTSTARTED',
  begun: 'INPROGRESS',
  done: 'COMPLETED',
  missed: 'FAILED',
};
/**
 * The kinds under which a certificate is ordered, by the kind of step.
 */
const certificateKinds = { ELEARNING: 'LMS', ASSESSMENT: 'AMS', TMS: 'TMS', '': '' };

/** The page of a learning path with a timeline of its steps, which open on their own pages. */
@Component({
  selector: 'app-learningpathdetails',
  templateUrl: './learning-path-details.component.html',
  styleUrl: './learning-path-details.component.css',
  imports: [
    CourseStage,
    EmptyState,
    FailedLine,
    GiveRating,
    LoadFailed,
    PageLink,
    PathHead,
    PathRating,
    PathSteps,
    TranslatePipe,
  ],
})
export class LearningPathDetailsComponent extends BaseComponent {
  private readonly awaitsFeedback = injectAwaitsFeedback();
  private readonly certificate = inject(CourseCertificate);
  private readonly device = inject(Device);
  private readonly enrolment = inject(EnrollCourseService);
  private readonly forgetLists = injectForgetLists();
  private readonly learningLink = inject(LearningLink);
  private readonly paths = inject(LearningPathService);
  private readonly route = inject(ActivatedRoute);
  private readonly saved = inject(SavedPaths);
  private readonly say = injectSay();
  private readonly wayHere = inject(WayHere);

  protected readonly page = openPage('CourseDeatilsModule', {
    component: 'CourseDeatilsComponent',
  });
  /**
   * Read once from the snapshot: the variant stays the same for as long as this component lives,
   * even if the id in the address changes.
   */
  protected readonly differences: TimelinePage =
    timelinePages[this.route.snapshot.data['timeline'] as keyof typeof timelinePages];
  /**
   * Field initialisers run from top to bottom, so page and differences have to stand above this
   * line.
   */
  private readonly stepWay = new StepWay(this.page, this.differences);
  private readonly isCatalogue = pageAddress().includes('catalogue/learningpath');
  private readonly dayOrder = this._base._appSessionObject.text(enAppSession.DateFormatID);

  /**
   * Follows the route instead of its snapshot, because the router can keep this component while
   * the id changes. The id is a string, so numbers from the server are converted before they are
   * compared with it.
   */
  protected readonly pathID = toSignal(
    this.route.paramMap.pipe(
      map((parameters) =>
        String(this._base._encryptedStorage.idIn(parameters.get('learningPathId') ?? '')),
      ),
    ),
    { requireSync: true },
  );
  protected readonly loaded = load<readonly LearningPathDetailsRow[]>(
    ['Learning Path', 'Learning Path Details', 'getLearrningPathDetails'],
    () => {
      // Read outside defer, in the loader itself. Inside loadRows the id would only be read once
      // something subscribes, too late for the loader to depend on it.
      const pathID = this.pathID();
      // A promise would start at once and run a single time; defer starts loadRows for each
      // subscription.
      return defer(() => this.loadRows(pathID));
    },
    [],
  );

  /** Whether the service has counted the steps just now. */
  private readonly isCountedAnew = signal(false);

  /** The path's own data, which are the same in each row. */
  protected readonly path = computed(() => this.loaded.value()[0]);
  protected readonly isJoined = computed(() => hasJoined(this.path() ?? {}));
  /**
   * Only variants for members ask the learner to join first; elsewhere this is false even for
   * someone who hasn't joined.
   */
  protected readonly mustJoin = computed(() => this.differences.isForMembers && !this.isJoined());
  /**
   * A learner who hasn't joined has 0 percent, whatever the row says.
   */
  protected readonly percent = computed(() =>
    this.isJoined() ? numberOf(this.path()?.Percentage) : 0,
  );
  private readonly isWhole = computed(() => this.percent() === 100);

  protected readonly certificates = this.page.load(
    'getLearningPathCertificate',
    () => {
      const userID = this._base._appSessionObject.text(enAppSession.UserAccountID);
      this.pathID(); // another path on the same page may have other certificates
      if (!this.differences.isForMembers) return undefined;
      return this.paths.getLearningPathCertificate(this.page.visitor.domainID, userID);
    },
    [],
  );
  /**
   * The condition holds only for a joined path below 100 percent; for a path that is whole or not
   * joined it is false.
   */
  protected readonly isDoneByAnother = followOthers(
    this.pathID,
    computed(() => this.isJoined() && this.percent() < 100),
  );
  /**
   * Gives the classes by step number. A number that is missing here has no step on the page, which
   * the steps below rely on.
   */
  private readonly classesByNumber = computed(() =>
    stepClasses(this.loaded.value(), {
      percent: this.percent(),
      hasExpired:
        this.differences.heedsExpiry && availabilityOf(this.path()?.ExpiryDate) === 'expired',
      isNarrowed: this.differences.isNarrowed && !this.device.isPhone,
    }),
  );
  /**
   * The steps. Those that browsers leave out, or that the progress has passed, can't be the next
   * one.
   */
  protected readonly steps = computed(() => {
    // Rows without classes are removed before readSteps looks for the next step: if number 3 of 1
    // to 4 has none, readSteps gets 1, 2 and 4, and 3 can't block the way. LP_STEP_NO is converted
    // because a Map tells '3' from 3.
    const classes = this.classesByNumber();
    return readSteps(
      this.loaded.value().filter(({ LP_STEP_NO }) => classes.has(Number(LP_STEP_NO))),
      (number) => classes.get(number)?.includes('blue_box') ?? false,
      this.isCountedAnew() && this.isJoined() && this.awaitsFeedback,
    );
  });
  protected readonly known = new KnownItems(this.isCatalogue);
  protected readonly classes = computed(() => [...this.classesByNumber().values()]);
  /**
   * One picture for each step, in the order of the steps. A begun step gives the word INPROGRESS,
   * and a step without readable progress is drawn as open.
   */
  protected readonly pictures = computed(() => {
    const { domainID } = this.page.visitor;
    if (!this.differences.isForMembers) return [];
    return this.steps().map((step) =>
      changeImage(domainID, statusWords[stateOf(step).progress ?? 'open']),
    );
  });
  /**
   * The date of completion, only for a path at 100 percent. It is the date of the last step that
   * has one, by order of steps and not by calendar: of '03/05/2026' and an empty date, the first
   * is taken. If no step has a date, the last row's CompletionDate serves.
   */
  protected readonly completed = computed(() => {
    const dates = this.steps().map(({ date }) => date);
    const last = dates.findLast(Boolean) ?? this.loaded.value().at(-1)?.CompletionDate;
    return this.isWhole() ? last : undefined;
  });
  /** The next step for the learner, with its text. */
  protected readonly next = computed(() => {
    // A path that another one has completed has nothing left to continue, even if some of its
    // steps are still open.
    if (this.isDoneByAnother()) return undefined;
    const step = this.steps().find(({ isNext }) => isNext);
    const place = step && this.learningLink.step(step, this.pathID());
    // Undefined as well if no step is next or the next one has no link.
    return place && { step, address: place.address };
  });
  protected readonly rated = computed(() => {
    const { Rating: average, RatingOption } = this.path() ?? {};
    // Turns a list of counts into named fields: Counts 3 for Rating 5 becomes rating_5 with the
    // value 3. Without RatingOption the object is empty, and the average falls back to the path's
    // own Rating.
    const counts = RatingOption?.map(({ Counts, Rating }) => [`rating_${Rating}`, Counts]) ?? [];
    return {
      id: this.pathID(),
      avgRating: RatingOption?.[0]?.AVGRating ?? average,
      allRatings: Object.fromEntries(counts) as Partial<RatingCounts>,
    };
  });
  /**
   * Of several certificates for this path, the last in the list counts.
   */
  protected readonly certificateUrl = computed(
    () =>
      this.certificates.value().findLast((row) => String(row.ref_Course_id) === this.pathID())
        ?.CertificateUrl,
  );
  protected readonly feedbackForm = computed(() => {
    const form = numberOf(this.path()?.Ref_FF_ID);
    const asked = this._base._appSessionObject.tickedValues('chkFeedBack');
    return form && asked.includes('LEARNINGPATH') ? this.feedback(this.pathID(), form) : undefined;
  });

  /**
   * Templates can only reach members of the class, hence these references to imported functions.
   */
  protected readonly closingWords = getColsureString;
  protected readonly whyNotShown = whyNotShown;
  protected readonly stateOf = stateOf;

  constructor() {
    super();
    effect(() => {
      const name = this.path()?.LearningPath_Name;
      if (name) untracked(() => this.loadBreadCrumb(name));
    });
    effect(() => {
      // The address of the certificate is read untracked, so that the progress alone starts this
      // effect. The reload below changes the certificates and must not start it again.
      if (!this.isWhole() || untracked(this.certificateUrl)) return;
      untracked(() => this.certificates.reload()); // the server may certify the path only now
    });
    // Creates an effect, which needs the injection context of the constructor.
    if (this.differences.isForMembers) this.writeLog();
    whenProgressSent(() => this.loaded.reload());
  }

  protected homePage(): void {
    void this._base._navigation.navigate(['/index']);
  }

  protected enrolllearningpath(): Promise<void> {
    return this.page.run('enrollLP', async () => {
      const { domainID } = this.page.visitor;
      const reply = this.enrolment.enrollLearningPath(domainID, this.pathID());
      // The reply is awaited but the dialog isn't, so the rows reload while the message is still
      // open. A failed request throws here, and then neither the reload nor the forgetting of the
      // lists takes place.
      void this.page.tellInDialog(await firstValueFrom(reply), enrolled);
      this.loaded.reload();
      this.forgetLists();
    });
  }

  protected openStep(step: PathStep): Promise<unknown> {
    return this.stepWay.open(step, this.pathID(), this.mustJoin());
  }

  /**
   * Serves the path and its steps alike: for the path's own form, moduleID is the path's id. The
   * page to go back to comes from the variant.
   */
  protected feedback(moduleID: string, form: number) {
    const from = { pathID: this.pathID(), page: this.differences.back };
    return this.learningLink.openFeedback(moduleID, form, from);
  }

  protected downloadCertificate(path: string): void {
    this.certificate.showKept(path);
  }

  /** Whether there is a link to the feedback form, which some steps need to be completed. */
  protected asksForFeedback({ condition, feedbackForm, isDone, isNext }: PathStep): boolean {
    // A step with a form shows the link once it is done, or when it is next and its condition
    // names feedback. "Feedback Submitted" on the next step gives true, on a later step false.
    return Boolean(feedbackForm) && (isDone || (isNext && /feedback/i.test(condition)));
  }

  /**
   * Whether there is a certificate. That needs a success, while the step may also be completed
   * without one.
   */
  protected isCertified(step: PathStep): boolean {
    // Reads the status itself and not isDone, which is also true for a course that has merely been
    // begun if that closes its step.
    const isEarned = readStatus(step.status).progress === 'done';
    // The name on the certificate comes from the known item, so a step that can't be found there
    // offers none.
    return isEarned && step.hasCertificate && this.known.find(step) !== undefined;
  }

  protected async showCourseCertificate(step: PathStep): Promise<void> {
    const { date, kind } = step;
    const { name = '' } = this.known.find(step) ?? {};
    const score = this.known.latestScore(step);
    try {
      // The order carries the escaped name, while show gets the plain one as well.
      const order = { kind: certificateKinds[kind], name: escapedName(name), date, score };
      await this.certificate.show(name, order);
    } catch (error) {
      const { _globalErrorHandler, _modalService } = this._base;
      const component = 'LearningPathDetailsComponent';
      _globalErrorHandler.logError(error, 'LearningPath', component, 'showCourseCertificate');
      await _modalService.error(whyNotShown(error));
    }
  }

  protected dayOf(day: string): string {
    // A day that yearOrDayFirst can't read is passed on as it came.
    return readableDay(yearOrDayFirst(day) ?? day, this.dayOrder);
  }

  protected rateLater(): void {
    // The average and the counts come from the rows, so these are loaded again, one second after
    // the rating.
    this.page.after(1000, () => this.loaded.reload());
  }

  /**
   * The order matters: note the path, fall back to the stored rows if the phone is offline, report
   * the visit, and only then fetch the rows, so that they hold the new count. What this throws
   * makes the load fail.
   */
  private async loadRows(pathID: string): Promise<readonly LearningPathDetailsRow[]> {
    const { domainID } = this.page.visitor;
    const { isKept, namesPath, reportsVisit } = this.differences;
    if (namesPath) this.wayHere.onPath(pathID);
    if (isKept && this.device.isPhone && !this.device.isOnline()) return this.keptRows(pathID);
    const isReported = reportsVisit && (await this.reportVisit(pathID));
    const save = this.saved.details.saver();
    const { isCountedAnew, rows } = await loadCounted(this.paths, {
      domainID,
      pathID,
      isCountedAnew: isReported,
    });
    // Set before the rows are returned, so that the steps find the right value when the new rows
    // arrive.
    this.isCountedAnew.set(isCountedAnew);
    if (isKept && this.device.isPhone) {
      await save(rows).catch((error: unknown) => {
        this.page.report(error, 'getLearrningPathDetails'); // the path shows all the same
      });
    }
    return rows;
  }

  /** Lets the service count the path's steps. False if that fails. */
  private async reportVisit(pathID: string): Promise<boolean> {
    const { domainID } = this.page.visitor;
    try {
      const report = this.paths.updateStatus(domainID, pathID, 'UpdateLearningPath', 'ALL', 0);
      await firstValueFrom(report);
      return true;
    } catch (error) {
      // The failure ends here: with false, loadRows still fetches the rows but doesn't take the
      // steps as counted.
      this.page.report(error, 'ionViewDidEnter');
      return false;
    }
  }

  /** The steps of the path that the phone has stored, which is the one that was opened last. */
  private async keptRows(pathID: string): Promise<readonly LearningPathDetailsRow[]> {
    try {
      const rows = await this.saved.details.read();
      const kept = rows[0]?.REF_LP_ID;
      this.isCountedAnew.set(true); // nobody can give feedback without a network
      // Rows that name no path are returned as they are, and so is an empty list. If 502 is stored
      // and 501 is asked for, the error sends the learner to the message below instead of showing
      // the wrong steps.
      if (kept === undefined || String(kept) === pathID) return rows;
      throw new Error('The phone keeps another path');
    } catch (error) {
      void this._base._modalService.error('Please connect to Internet and try again.');
      // Thrown on after the message, so that the page shows a failed load and not an empty path.
      throw error;
    }
  }

  private writeLog(): void {
    effect(() => {
      const { say } = this;
      // Other states than ready and failed have no word here, so nothing is logged while the rows
      // are still loading.
      const status = { ready: say('SUCCESS'), failed: 'UNSUCCESS' }[this.loaded.status() as string];
      // Untracked: the outcome of a load is what calls for an entry, not a change in the path's
      // data.
      const name = untracked(this.path)?.LearningPath_Name ?? '';
      if (!status) return;
      const module = say('LEARNINGPATH');
      const entry = {
        ...{ module, section: module, message: module },
        action: `${name} ${say('GOTOTHISLEARNINGPATH')}`.trim(),
        result: say('CLICKEDSUCCESSFUL'),
        status,
        isPlain: true,
      };
      untracked(() => this.page.log(entry));
    });
  }

  private loadBreadCrumb(name: string): void {
    // The segments of the address joined again, with the id as it stands there: 'details' and
    // 'abc' give 'details/abc'.
    const address = this.route.snapshot.url.join('/');
    const [title, module, icon] = this.isCatalogue
      ? ['CATALOGUE', 'catalogue/learningpath', 'learningpath']
      : ['LEARNINGPATH', 'learningpath', ''];
    const trail = this._base._breadCrumbService;
    trail.add(name, address, this.say(title), module, icon, this.isCatalogue);
  }
}
