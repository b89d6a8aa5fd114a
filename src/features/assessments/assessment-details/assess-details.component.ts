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
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { defer, firstValueFrom } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { load } from '#core/load';
import { openPage } from '#core/open-page';
import { readReply } from '#core/reply-table';
import { injectSay } from '#core/say';
import { AssessmentListStore } from '#data/assessments/assessment-list-store';
import { AssessmentSharedDataService } from '#data/assessments/assessment-shared-data.service';
import { KeptAttempts } from '#data/assessments/kept-attempts';
import { CourseCertificate, whyNotShown } from '#data/courses/course-certificate';
import { pathEnrolReplies } from '#data/courses/enroll-course.service';
import { ProgressOutbox } from '#data/courses/outbox/progress-outbox';
import { whenProgressSent } from '#data/courses/sent-progress';
import { readStatus } from '#data/courses/status';
import { TenantEdition } from '#data/edition';
import { LearningLink } from '#data/learning-link';
import { type CoursePath, CoursePaths } from '#data/learning-paths/course-paths';
import { injectForgetLists } from '#data/learning-paths/forget-lists';
import { LearningPathService } from '#data/learning-paths/learning-path.service';
import type { PathStep } from '#data/learning-paths/path-steps';
import { pathsAround } from '#data/learning-paths/paths-around';
import { WayHere } from '#data/way-here';
import type { AssessmentRecord } from '#protocol/assessments/assessments';
import { isOn } from '#protocol/is-on';
import { CourseStage } from '#ui/course-stage/course-stage';
import { EmptyState } from '#ui/empty-state/empty-state';
import { GuidedTour, type TourStep } from '#ui/guided-tour/guided-tour';
import { NoDetails } from '#ui/load-failed/no-details';
import { NextStep } from '#ui/next-step/next-step';
import { PathsBeside } from '#ui/path-steps/paths-beside';
import { Mark } from '#ui/progress/progress';
import { AssessmentQuizComponent } from '#ui/quiz/assessment-quiz.component';
import { LaunchAssessmentQuizComponent } from '#ui/quiz/launch-assessment-quiz.component';
import type { QuizFace } from '#ui/quiz/quiz-face';
import { assessmentReader } from '../assessment-reader';
import { assessmentNote, attemptsLeft, factsOf, rulesOf, withAttempt } from '../assessment-texts';
import { assessmentEditions } from '../assessments-edition';
import { EnrollAssessService } from '../enroll-assess.service';
import { ExpiryComment } from './expiry-comment';

const tour: readonly TourStep[] = [
  { element: '.launchClass', title: 'TOUR_LAUNCH', text: 'TOUR_LAUNCH_TEXT' },
  { element: 'app-assessdetails .facts', title: 'TOUR_FACTS', text: 'TOUR_FACTS_TEXT' },
];

/** The page of an assessment, with its rules, the learner's result, and the assessment itself. */
@Component({
  selector: 'app-assessdetails',
  templateUrl: './assess-details.component.html',
  imports: [
    AssessmentQuizComponent,
    CourseStage,
    EmptyState,
    ExpiryComment,
    LaunchAssessmentQuizComponent,
    NoDetails,
    Mark,
    NextStep,
    PathsBeside,
    TranslatePipe,
  ],
})
export class AssessDetailsComponent extends BaseComponent {
  private readonly certificate = inject(CourseCertificate);
  private readonly end = inject(DestroyRef);
  private readonly enrolment = inject(EnrollAssessService);
  private readonly forgetLists = injectForgetLists();
  private readonly guidedTour = inject(GuidedTour);
  private readonly injector = inject(Injector);
  private readonly kept = inject(KeptAttempts);
  private readonly learningLink = inject(LearningLink);
  private readonly outbox = inject(ProgressOutbox);
  private readonly pathService = inject(LearningPathService);
  private readonly parameters = inject(ActivatedRoute).snapshot.paramMap;
  private readonly store = inject(AssessmentListStore);
  private readonly say = injectSay();

  protected readonly isOn = isOn;
  protected readonly page = openPage('AssessDetailsModule', {
    component: 'AssessDetailsComponent',
  });
  protected readonly edition = inject(TenantEdition).of(assessmentEditions);
  protected readonly isCatalogue = inject(AssessmentSharedDataService).isCatalogue();
  private readonly topicId = this.idAt('topicID');
  private readonly assementId = this.idAt('assessID');
  private readonly launchedFromLP = signal(inject(WayHere).pathToAssessment(this.assementId));

  protected readonly loaded = load<AssessmentRecord | undefined>(
    ['Assessment', 'assessdetails', 'getAssessmentDetails'],
    () => defer(() => this.latest()),
    undefined,
  );
  protected readonly assessment = this.loaded.value;
  protected readonly paths = new CoursePaths(
    computed(() => {
      const from = this.launchedFromLP();
      const all = pathsAround(this.assessment());
      const ids = from ? [from] : this.edition.showsAllPaths ? all : [];
      return { own: Number(this.assementId), ids: this.assessment() ? ids : [], all, from };
    }),
    this.page.visitor,
    {
      isOwn: ({ id, kind }, own) => kind === 'ASSESSMENT' && id === String(own),
      word: 'Assessment',
      body: this.edition.pathNewsBody,
      isPortal: inject(TenantEdition).isB2c(),
      join: () => this.joinPath(),
      place: ['Assessment', 'Assessment Details'],
      teller: ['AssessDetailsModule', 'AssessDetailsComponent'],
    },
  );
  /** Whether an attempt has just ended, so that the next step of the path is offered. */
  private readonly hasEnded = signal(false);
  protected readonly nextStep = computed(() =>
    this.hasEnded()
      ? this.paths.list().find(({ id, isHereDone }) => id === this.launchedFromLP() && isHereDone)
      : undefined,
  );

  private readonly quiz = viewChild<QuizFace>('quiz');
  /** Whether the learner is taking the assessment. Then nothing else shows. */
  protected readonly isAsked = computed(() => this.quiz()?.isActive() ?? false);
  private readonly refreshed = signal(0);
  /**
   * An attempt on this device: a result that must still be sent, or one that the learner can
   * continue.
   */
  protected readonly waiting = computed(() => {
    this.assessment();
    this.refreshed();
    if (this.isAsked()) return null;
    if (this.kept.has(this.assementId)) return 'attempt';
    return this.outbox.isResultWaiting(this.assementId) ? 'result' : null;
  });

  protected readonly status = computed(() =>
    readStatus(this.assessment()?.status, this.edition.countsEquivalent),
  );
  protected readonly isExpired = this.read(assessmentReader.isExpired, false);
  protected readonly note = this.read((one) => assessmentNote(one, this.say), '');
  protected readonly rules = this.read((one) => rulesOf(one, this.say).join(' '), '');
  protected readonly facts = this.read((one) => factsOf(one, this.say), []);
  protected readonly mustEnrol = computed(() => {
    if (this.waiting() === 'attempt') return false;
    const assessment = this.assessment();
    const isOffered = assessment && this.store.isOffered(assessment);
    return isOffered || this.paths.enrollForLearningPath();
  });
  /** Whether the server would refuse a start. */
  protected readonly isClosed = computed(
    () =>
      this.waiting() !== 'attempt' &&
      !this.mustEnrol() &&
      this.assessment()?.availability !== 'Launch',
  );

  constructor() {
    super();
    const isShown = computed(() => this.assessment() !== undefined);
    effect(() => {
      if (isShown()) untracked(() => this.arrive());
    });
    effect(() => {
      if (this.waiting() === 'result') void this.followResult();
    });
    whenProgressSent(() => {
      this.paths.reload();
      void this.catchUp();
    });
  }

  protected launchAssessment(): Promise<void> {
    return this.page.run('launchAssessment', () => this.launch());
  }

  /** Enrols the learner in the assessment, or in the path that led here; then it starts at once. */
  protected enrollassess(): Promise<void> {
    return this.page.run('enrollassess', async () => {
      if (this.paths.enrollForLearningPath()) {
        const { isJoined, reply } = await this.joinPath();
        if (isJoined) {
          await this.launch();
          return;
        }
        this.page.tell(reply, pathEnrolReplies);
        this._base._alertService.tellsOf(this);
        this.launchedFromLP.set(''); // the assessment may be open to him without it
        return;
      }
      const { domainID } = this.page.visitor;
      const reply = await firstValueFrom(this.enrolment.enrollassess(domainID, this.assementId));
      if (this.page.tell(reply, this.edition.enrolReplies)) {
        await this.store.renew(this.assementId).catch(() => undefined);
        this.loaded.reload();
      }
    });
  }

  /** Joins the path that led here, unless the server refuses it. */
  private async joinPath(): Promise<{ readonly isJoined: boolean; readonly reply: unknown }> {
    const { domainID } = this.page.visitor;
    const pathID = this.launchedFromLP();
    const reply = await firstValueFrom(this.enrolment.enrollLearningPath(domainID, pathID));
    const isJoined = readReply(reply, this.edition.enrolReplies).meaning.type === 'success';
    if (isJoined) {
      this.forgetLists();
      this.tellPaths([pathID], 'enrollLearningPath');
      this.paths.reload();
    }
    return { isJoined, reply };
  }

  protected async showCertificate(): Promise<void> {
    const { Date: date = '', name = '', percentage: score = 0 } = this.assessment() ?? {};
    try {
      await this.certificate.show(name, { kind: 'AMS', name, date, score });
    } catch (error) {
      await this._base._modalService.error(whyNotShown(error));
    }
  }

  /**
   * The path's condition for this assessment. Only the word in capitals means that it must be
   * passed.
   */
  protected readonly conditionText = ({ here }: CoursePath): string => {
    const task = here?.condition === 'PASSED' ? 'PASSTHISASSESSMENT' : 'ATTEMPTTHISASSESSMENT';
    return ['YOUNEEDTO', task].map((key) => this.say(key)).join(' ');
  };

  /** Opens another step of the path on its own page. */
  protected loadNextLPItem(step: PathStep, pathID: string): void {
    this.closeLP_Popup();
    if (step.kind === 'ASSESSMENT') this._base._breadCrumbService.removeLastItem();
    void this.learningLink.step(step, pathID)?.open(step.kind !== 'ELEARNING');
  }

  protected closeLP_Popup(): void {
    this.hasEnded.set(false);
  }

  /**
   * Shows what was answered or sent in another tab. If that can't be had it is tried twice more, or
   * the page would go on reading "Not started".
   */
  protected async catchUp(tries = 3): Promise<void> {
    if (this.isAsked()) return; // his own result follows
    try {
      const assessment = await this.latest();
      if (assessment && !this.isAsked()) this.loaded.set(assessment);
    } catch {
      if (tries > 1) this.page.after(3000, () => void this.catchUp(tries - 1));
    }
  }

  private async followResult(): Promise<void> {
    await this.outbox.whenResultSaved(this.assementId);
    if (!this.end.destroyed) this.refresh();
  }

  /** Loads the assessment again, since the server has the result. That still shows. */
  protected refresh(): void {
    this.refreshed.update((count) => count + 1);
    this.loaded.reload();
    this.paths.reload();
    this.paths.tellOthers();
  }

  /** Called when the learner has closed his result: offers the next step. */
  protected goOn(): void {
    this.hasEnded.set(true);
    this.refreshed.update((count) => count + 1); // it loads again when the server has the result
  }

  /**
   * Starts the assessment, or continues an attempt, even if its start has locked the assessment.
   */
  private async launch(): Promise<void> {
    this._base._alertService.clearOf(this); // the path that was refused no longer matters
    this.hasEnded.set(false); // else the countdown to the next step would lead away
    this.paths.start();
    // Another tab may have ended the attempt that the button still offers to continue.
    if (this.waiting() === 'attempt' || this.kept.has(this.assementId)) {
      await this.ask({ isBegun: true });
      if (!this.isAsked()) this.refresh();
      return;
    }
    // The portal first reports the visit to the path that led here, whether the start succeeds or
    // not.
    if (!this.edition.showsAllPaths) this.tellPaths([this.launchedFromLP()], 'launchAssessment');
    const promised = attemptsLeft(this.assessment());
    const assessment = await this.latest();
    this.loaded.set(assessment);
    if (assessment?.availability !== 'Launch') {
      const word = assessment?.availability ?? '';
      this._base._alertService.error(this.say('SORRY_ASSESSMENT_IS', { word }));
      return;
    }
    // Maybe he has taken it on another device. Now the page shows that, and he can start all the same.
    const count = attemptsLeft(assessment);
    if (count < promised) {
      this._base._alertService.warning(this.say('ATTEMPTS_LEFT', { count }));
      return;
    }
    void this.ask();
    this.tellPaths(pathsAround(assessment), 'launchAssessment');
  }

  private async ask(launch?: { readonly isBegun: boolean }): Promise<void> {
    const quiz = this.quiz();
    if (!quiz) return;
    quiz.assessID = this.assementId;
    quiz.type = this.assessment()?.type?.toLowerCase() ?? quiz.type;
    quiz.hadPassed = this.status().progress === 'done';
    await quiz.loadAssessmentDataAndInitialize(launch);
    if (!quiz.isActive()) return;
    this.paths.owe();
    // Without a network the page shows this record also when the attempt is over.
    const assessment = this.assessment();
    if (assessment && !launch) this.loaded.set(withAttempt(assessment));
  }

  /**
   * The assessment as the server has it now. Waiting results are sent first, or they would be
   * missing.
   */
  private async latest(): Promise<AssessmentRecord | undefined> {
    await this.outbox.send();
    if (this.edition.opensAfterList) await this.store.load().catch(() => undefined);
    return this.store.find(this.assementId, this.topicId);
  }

  /** Reports to learning paths that the learner has opened this step. */
  private tellPaths(ids: readonly string[], operation: string): void {
    const { domainID } = this.page.visitor;
    const { pathNewsBody: body } = this.edition;
    for (const id of ids.filter(Boolean)) {
      this.pathService
        .updateStatus(domainID, id, 'LastAccessedDate', 'Assessment', this.assementId, body)
        .subscribe({ error: (error: unknown) => this.page.report(error, operation) });
    }
  }

  private arrive(): void {
    const { name = '' } = this.assessment() ?? {};
    this.page.log({
      module: 'ASSESS',
      section: 'ASSESSMENTDETAILS',
      action: 'ASSESSDETAILCLICKED',
      message: 'USERCLICKEDONASSESSDETAILS',
      about: name,
    });
    const [title, module] = this.isCatalogue
      ? ['CATALOGUE', 'catalogue/assess']
      : ['ASSESS', 'assess'];
    const words = [
      'assesslist',
      this.parameters.get('topicID'),
      'assessdetails',
      this.parameters.get('assessID'),
    ];
    const trail = this._base._breadCrumbService;
    const add = () => trail.add(name, words.join('/'), this.say(title), module, 'assess');
    void this.afterTopics(add);
    if (!this.edition.hasTour) return;
    void this.guidedTour.offer('AssessmentTutorialUser', tour, (error) => {
      this.page.report(error, 'walkthrough');
    });
  }

  /** The topics above the assessment come first in the trail, and are known only by the list. */
  private async afterTopics(add: () => void): Promise<void> {
    await this.store.load().catch(() => undefined);
    if (!this.end.destroyed) afterNextRender(add, { injector: this.injector });
  }

  private idAt(parameter: string): string {
    return String(this._base._encryptedStorage.idIn(this.parameters.get(parameter) ?? ''));
  }

  private read<Value>(of: (assessment: AssessmentRecord) => Value, empty: Value) {
    return computed(() => {
      const assessment = this.assessment();
      return assessment ? of(assessment) : empty;
    });
  }
}
