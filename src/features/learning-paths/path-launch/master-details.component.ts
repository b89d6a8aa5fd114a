/*
 * Shows one learning path and turns the buttons of its steps into launches, dialogs and requests.
 * The address gives the path's ID as a signal, the tree loads the path and its steps for that ID,
 * and percentage, next step and certificate are computed from what the tree holds. A button's wish
 * is looked up in a table of actions, and launches go on to the run, which also sends progress.
 * Initialisers read fields above them, so their order matters: rules and ID come before the tree,
 * and the tree before the run. Effects in the constructor refresh the tree after downloads and
 * sent progress.
 */
import {
  afterNextRender,
  Component,
  computed,
  DestroyRef,
  effect,
  inject,
  Injector,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { Device } from '#core/device/device';
import { EventBus } from '#core/event-bus';
import { openPage } from '#core/open-page';
import { pageAddress } from '#core/page-address';
import { injectSay } from '#core/say';
import { CourseCertificate, escapedName, whyNotShown } from '#data/courses/course-certificate';
import { EnrollCourseService, pathEnrolReplies } from '#data/courses/enroll-course.service';
import { PackageDownloads } from '#data/courses/on-phone/package-downloads';
import { whenProgressSent } from '#data/courses/sent-progress';
import { TenantEdition } from '#data/edition';
import { LearningLink } from '#data/learning-link';
import { injectForgetLists } from '#data/learning-paths/forget-lists';
import { WayHere } from '#data/way-here';
import { isOff } from '#protocol/is-on';
import { numberOf } from '#protocol/number-of';
import { CourseStage } from '#ui/course-stage/course-stage';
import { DialogFrame } from '#ui/dialog-frame/dialog-frame';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { AssessmentQuizComponent } from '#ui/quiz/assessment-quiz.component';
import { LaunchAssessmentQuizComponent } from '#ui/quiz/launch-assessment-quiz.component';
import type { QuizFace } from '#ui/quiz/quiz-face';
import { followOthers } from '../follow-others';
import { PathHead } from '../path-head';
import { PathRating } from '../path-rating';
import { counting, coursesPage, masterPages } from './launch-pages';
import { isPath, kindOf, type LaunchStep, nextStep, percentOf } from './launch-rules';
import { LaunchSteps } from './launch-steps';
import type { StepWish } from './lp-module.component';
import { PathTree } from './path-tree';
import { type LocalFile, ReferenceDocuments } from './reference-documents';
import { StepRun } from './step-run';

/**
 * Keyed by what kindOf returns for a step; a kind without an entry gets an empty icon name.
 */
const descriptionIcons: Readonly<Record<string, string>> = {
  ELEARNING: 'popup_header_elern_icon',
  ASSESSMENT: 'popup_header_assess_icon',
  LEARNINGPATH: 'popup_header_lp_icon',
};

/** The page of a learning path that starts its steps itself, also those of inner paths. */
@Component({
  selector: 'app-masterlp-details',
  templateUrl: './master-details.component.html',
  imports: [
    AssessmentQuizComponent,
    LaunchAssessmentQuizComponent,
    CourseStage,
    DialogFrame,
    LaunchSteps,
    LoadFailed,
    PathRating,
    PathHead,
    TranslatePipe,
  ],
})
export class MasterDetailsComponent extends BaseComponent {
  private readonly certificate = inject(CourseCertificate);
  private readonly enrolment = inject(EnrollCourseService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly device = inject(Device);
  private readonly downloads = inject(PackageDownloads);
  private readonly forgetLists = injectForgetLists();
  private readonly injector = inject(Injector);
  private readonly learningLink = inject(LearningLink);
  private readonly route = inject(ActivatedRoute);
  private readonly say = injectSay();
  private readonly wayHere = inject(WayHere);

  protected readonly page = openPage('LearningpathModule', { component: 'MasterDetailsComponent' });
  /**
   * Chosen once from the route's snapshot, so one instance of the page keeps the same set of
   * differences for its whole life.
   */
  protected readonly differences = this.route.snapshot.data['listsCourses']
    ? coursesPage
    : inject(TenantEdition).of(masterPages);
  private readonly asksForFeedback = this._base._appSessionObject
    .tickedValues('chkFeedBack')
    .includes('LEARNINGPATH');
  /**
   * Later spreads win. Phone rules replace the normal ones on a phone if the page has any, and
   * where no feedback is asked for, the lock is lifted, since a step would otherwise wait for a
   * form that isn't offered.
   */
  private readonly rules = {
    ...((this.device.isPhone && this.differences.phoneRules) || this.differences.rules),
    ...(!this.asksForFeedback && { locksUntilFeedback: false }),
  };

  /**
   * The route's parameters emit on subscribing, which requireSync relies on, so there is an ID
   * before the tree is built. It changes when the router reuses this page for another path.
   */
  protected readonly pathID = toSignal(
    this.route.paramMap.pipe(
      map((parameters) => {
        const id = parameters.get('learningPathId') ?? '';
        return String(this._base._encryptedStorage.idIn(id));
      }),
    ),
    { requireSync: true },
  );
  /**
   * The callback reaches the run, which is created further down, so the tree must not call it from
   * its constructor.
   */
  protected readonly tree = new PathTree(
    this.pathID,
    this.page.visitor,
    this.rules,
    (pathID, mustCount) => this.begin(pathID, mustCount),
    this.differences.place,
  );
  private readonly run = new StepRun(
    this.differences,
    this.page.visitor,
    this.pathID,
    this.tree,
    () => this.showNext(),
  );

  /**
   * Undefined until the view holds the quiz, so launch may hand on undefined.
   */
  private readonly quiz = viewChild<QuizFace>('quiz');
  /** The assessment that was started last. */
  private asked?: LaunchStep;
  /** Whether the learner is taking an assessment. Then nothing else shows. */
  protected readonly isAsked = computed(() => this.quiz()?.isActive() ?? false);

  protected readonly documents = new ReferenceDocuments(this.page);

  protected readonly path = this.tree.path;
  protected readonly percent = computed(() => {
    const row = this.path.value();
    return row ? percentOf(row) : 0;
  });
  /**
   * The second signal is true while the path is loaded and below 100 percent, so a path without a
   * row yet or a completed one gives false.
   */
  protected readonly isDoneByAnother = followOthers(
    this.pathID,
    computed(() => this.path.value() !== undefined && this.percent() < 100),
  );
  protected readonly next = computed(() =>
    this.isDoneByAnother() ? undefined : nextStep(this.tree.steps())?.key,
  );
  private readonly isCatalogue = pageAddress().includes('catalogue/learningpath');
  /**
   * The catalogue's offers replace the normal ones if the page has any. Feedback is then dropped
   * from either list unless the tenant asks for it on learning paths.
   */
  protected readonly offers = (
    (this.isCatalogue && this.differences.catalogueOffers) ||
    this.differences.offers
  ).filter((offer) => offer !== 'feedback' || this.asksForFeedback);
  /**
   * A missing or empty certificate flag is passed on as 0. Anything below 100 percent hides the
   * certificate, whatever the flag says.
   */
  protected readonly hasCertificate = computed(
    () => this.percent() === 100 && !isOff(this.path.value()?.IsCertificate || 0),
  );
  /** The step whose description shows in the dialog. */
  protected readonly described = signal<LaunchStep | undefined>(undefined);

  /** The actions for the buttons of a step. */
  private readonly answers: Readonly<Record<StepWish['launchWhat'], (wish: StepWish) => unknown>> =
    {
      module: (wish) => this.launch(wish),
      offlinemodule: (wish) => this.launch(wish), // plays it from the phone
      description: ({ stepDetails }) => this.described.set(stepDetails),
      enroll: () => this.enroll(),
      feedback: ({ stepDetails }) => this.loadFeedbackForm(stepDetails),
      certificate: (wish) => this.showCourseCertificate(wish),
      openReferenceDoc: ({ stepDetails }) => this.documents.openRefDoc(stepDetails),
    };

  constructor() {
    super();
    // Reads the ID as a signal, so it runs again when the address moves on to another path.
    effect(() => {
      // Only when a path is opened, not at each load: all tabs send their results under this name.
      if (this.differences.namesPath === 'onOpening') this.wayHere.onPath(this.pathID());
    });
    // Depends on the loaded path alone; untracked keeps signals read while building the breadcrumb
    // from running it again.
    effect(() => {
      const name = this.path.value()?.LearningPathName;
      if (name) untracked(() => this.loadBreadCrumb(name));
    });
    // An effect also runs once at the start, so what the phone has stored is shown without waiting
    // for a download.
    effect(() => {
      this.downloads.changes(); // when a download ends, the steps on the phone change
      untracked(() => void this.tree.showStored());
    });
    whenProgressSent(() => void this.tree.catchUp());
    const events = inject(EventBus);
    // Kept in a constant because unsubscribing needs the same function that was subscribed.
    const catchUp = () => {
      if (this.device.isPhone) void this.tree.catchUp();
    };
    events.subscribe('network:online', catchUp);
    this.destroyRef.onDestroy(() => events.unsubscribe('network:online', catchUp));
    // Runs for each newly loaded path and each opened inner path. The reporting is untracked,
    // since it reads the steps and counting may change them, which would start the effect again.
    effect(() => {
      this.tree.opened(); // an opened inner path may have completed paths in it
      if (!this.path.value()) return;
      untracked(() => {
        this.tellInnerPaths(this.tree.steps());
        // Elsewhere the service counts them as the page opens.
        if (!this.differences.opening) void this.tree.countInnerPaths();
      });
    });
  }

  protected finishAssessment(): void {
    // Does nothing before an assessment has been launched.
    if (this.asked) void this.run.finishAssessment(this.asked);
  }

  /** The icon's name, which tenants' stylesheets know. */
  protected descriptionIcon({ Step }: LaunchStep): string {
    return descriptionIcons[kindOf(Step)] ?? '';
  }

  protected eventEmitted(wish: StepWish): void {
    // The table is typed over every value of launchWhat, so a new kind of wish won't compile until
    // it has an action.
    this.answers[wish.launchWhat](wish);
  }

  protected openFile(file: LocalFile): Promise<void> {
    return this.page.run('openofflineRefDoc', () => this.documents.openofflineRefDoc(file));
  }

  /**
   * Remembers an assessment before launching it, because finishAssessment gets no step of its own.
   * Kinds other than assessments and courses start nothing and give undefined.
   */
  private launch({ isBegun, stepDetails: step }: StepWish): Promise<void> | undefined {
    const kind = kindOf(step.Step);
    if (kind === 'ASSESSMENT') {
      this.asked = step;
      return this.run.launchAssessment(step, this.quiz(), isBegun);
    }
    return kind === 'ELEARNING' ? this.run.launchCourse(step) : undefined;
  }

  /**
   * The page's own opening wins. Without one, counting is used if mustCount is set, and otherwise
   * the result is false with no request. Module ID 0 goes along because opening concerns no single
   * step.
   */
  private async begin(pathID: string, mustCount: boolean): Promise<boolean> {
    const { opening = mustCount ? counting : undefined } = this.differences;
    if (!opening) return false;
    const { action, moduleName, place } = opening;
    return this.run.updateStatus(pathID, action, moduleName, 0, place);
  }

  /** Adds the learner to the page's own path, also from a step of an inner one. */
  private enroll(): Promise<void> {
    return this.page.run('enrollLP', async () => {
      const { domainID } = this.page.visitor;
      const reply = await firstValueFrom(
        this.enrolment.enrollLearningPath(domainID, this.pathID()),
      );
      // If tell gives false, the lists and the tree stay as they are. After joining, the reload is
      // what turns the steps' buttons from enrolling to starting.
      if (!this.page.tell(reply, pathEnrolReplies)) return;
      this.forgetLists();
      await this.tree.reload();
    });
  }

  private loadFeedbackForm({ FeedBackID = 0, ModuleID }: LaunchStep): Promise<boolean> {
    // Names the page's own path even when the step belongs to an inner one.
    const from = { pathID: this.pathID(), page: this.differences.address };
    return this.learningLink.openFeedback(ModuleID, FeedBackID, from).open();
  }

  /**
   * A certificate kind in the wish takes precedence over the page's own.
   */
  private showCourseCertificate({
    module = this.differences.certificate,
    stepDetails,
  }: StepWish): Promise<void> {
    const { CompletionDate = '', ModuleName, ModuleScore = '' } = stepDetails;
    return this.showCertificate(module, ModuleName, CompletionDate, ModuleScore);
  }

  protected showPathCertificate(): Promise<void> {
    const { CompletionDate = '', LearningPathName = '' } = this.path.value() ?? {};
    return this.showCertificate(this.differences.certificate, LearningPathName, CompletionDate, '');
  }

  /**
   * The dialog gets the plain title and the certificate the escaped one. A failure ends in an
   * error message instead of rejecting, so callers need no handling of their own.
   */
  private async showCertificate(
    kind: string,
    title: string,
    date: string,
    score: number | string,
  ): Promise<void> {
    try {
      await this.certificate.show(title, { kind, name: escapedName(title), date, score });
    } catch (error) {
      await this._base._modalService.error(whyNotShown(error));
    }
  }

  /** Shows the next step, unless the learner has left the page while the course ran. */
  private showNext(): void {
    if (this.destroyRef.destroyed) return;
    const show = () =>
      document.querySelector('.blinking_btn')?.closest('li')?.scrollIntoView({ block: 'nearest' });
    // Waits for a render because the blinking button moves to the next step only when the view has
    // been updated. The injector is passed since this runs outside an injection context.
    afterNextRender(show, { injector: this.injector });
  }

  /** Reports completed inner paths, so that the paths around them count their progress again. */
  private tellInnerPaths(steps: readonly LaunchStep[]): void {
    // Goes through the steps depth first without awaiting the reports. For example, a completed
    // step 512 held by path 511 is reported as path 511, module 512. An inner path without loaded
    // steps ends the descent.
    if (!this.differences.tellsInnerPaths) return;
    for (const step of steps) {
      const { inner, isStepCompleted, ModuleID, Ref_LearningPath_ID: holder } = step;
      if (isPath(step) && isStepCompleted) {
        void this.run.updateStatus(holder, 'Percentage', 'LEARNINGPATH', numberOf(ModuleID));
      }
      this.tellInnerPaths(inner?.steps ?? []);
    }
  }

  private loadBreadCrumb(name: string): void {
    // Uses the ID as it stands in the address, not the decoded one, so that the breadcrumb leads
    // back to this same page.
    const address = `${this.differences.address}/${this.route.snapshot.params['learningPathId']}`;
    const [title, module, icon] = this.isCatalogue
      ? ['CATALOGUE', 'catalogue/learningpath', 'learningpath']
      : ['LEARNINGPATH', 'learningpath', ''];
    this._base._breadCrumbService.add(
      name,
      address,
      this.say(title),
      module,
      icon,
      this.isCatalogue,
    );
  }
}
