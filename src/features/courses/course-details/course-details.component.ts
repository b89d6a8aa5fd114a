import {
  Component,
  computed,
  effect,
  inject,
  resource,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { NzButtonModule } from 'ng-zorro-antd/button';
import { NzRateModule } from 'ng-zorro-antd/rate';
import { FormsModule } from '@angular/forms';
import { firstValueFrom, map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { Device } from '#core/device/device';
import { openPage } from '#core/open-page';
import { CourseLauncher } from '#data/course-launch/course-launcher';
import { CourseWindowError } from '#data/course-launch/course-window';
import { CourseListStore } from '#data/course-list-store';
import { TenantEdition } from '#data/edition';
import { enrolReplies, EnrollCourseService } from '#data/enroll-course.service';
import { LearningLink } from '#data/learning-link';
import { LearningPathService } from '#data/learning-path.service';
import type { PathStep } from '#data/path-steps';
import type { CourseRecord, RatingRow } from '#protocol/courses';
import { replyText } from '#protocol/reply-text';
import { CourseStage } from '#ui/course-stage/course-stage';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { PathSteps } from '#ui/path-steps/path-steps';
import { Mark } from '#ui/progress/progress';
import { NewRatingComponent } from '#ui/rating/new-rating.component';
import { progressOf } from '../course-filters';
import { getCourseType, statusText } from '../course-texts';
import { CourseCertificate } from './certificate';
import { detailsDifferences } from './course-details-edition';
import { type CoursePath, CoursePaths } from './course-path';
import { NextStep } from './next-step';

/** The server has said no, and the user knows. */
class EnrolmentRefused extends Error {}

/** One course: what it is, how far the learner is, and the way in. */
@Component({
  selector: 'app-coursedetails',
  templateUrl: './course-details.component.html',
  imports: [
    CourseStage,
    FormsModule,
    LoadFailed,
    Mark,
    NewRatingComponent,
    NextStep,
    NzButtonModule,
    NzRateModule,
    PathSteps,
    TranslatePipe,
  ],
})
export class CourseDetailsComponent extends BaseComponent {
  private readonly certificate = inject(CourseCertificate);
  private readonly device = inject(Device);
  private readonly enrollCourseService = inject(EnrollCourseService);
  private readonly launcher = inject(CourseLauncher);
  private readonly learningLink = inject(LearningLink);
  private readonly pathService = inject(LearningPathService);
  private readonly route = inject(ActivatedRoute);
  private readonly store = inject(CourseListStore);
  private readonly translate = inject(TranslateService);

  protected readonly page = openPage({
    module: 'ELEARN',
    section: 'ELEARNDETAILS',
    action: 'ELEARNDETAILSCLICKED',
    message: 'USERCLICKEDONELEARNDETAILS',
  });
  private readonly edition = inject(TenantEdition).of(detailsDifferences);
  private readonly openedAt = new Date();
  private readonly source = this.store.source();
  protected readonly isCatalogue = this.source === 'catalogue';

  private readonly parameter = toSignal(
    this.route.paramMap.pipe(map((parameters) => parameters.get('courseID') ?? '')),
    { requireSync: true },
  );
  /** Another step of the path may follow on the same page. */
  private readonly followed = signal<string | undefined>(undefined);
  private readonly courseID = computed(() =>
    Number(this.followed() ?? this.decrypt(this.parameter())),
  );

  protected readonly loaded = resource({
    params: () => this.courseID(),
    loader: async ({ params: id }) => {
      await this.store.load(this.source).catch(() => undefined); // the course may be there all the same
      return { course: await this.store.refreshCourse(id) };
    },
  });
  protected readonly course = computed<CourseRecord | undefined>(() => {
    const held = this.store.held(this.source)?.courses.find(({ id }) => id === this.courseID());
    if (!this.loaded.hasValue()) return held;
    const { course } = this.loaded.value();
    return course && (held ?? course);
  });

  private readonly launchedFromLP = signal(localStorage.getItem('launchedFromLP') ?? '');
  protected readonly paths = new CoursePaths(
    computed(() => {
      const from = this.launchedFromLP();
      const all = this.edition.showsAllPaths ? (this.course()?.LearningPathIDs ?? '') : '';
      const ids = (from || all).replace(/\s/g, '').split(',').filter(Boolean);
      return { courseID: this.courseID(), ids, from };
    }),
    this.page.visitor,
    this.edition.pathWord,
  );
  /** Names of other steps, as far as the lists know them. */
  protected readonly names = computed(() =>
    Object.fromEntries(
      (this.store.held(this.source)?.courses ?? []).map(({ id, name }) => [id, name]),
    ),
  );
  /** Whether a course has just ended, so that the next step is offered. */
  private readonly hasEnded = signal(false);
  protected readonly nextStep = computed(() =>
    this.hasEnded() && this.launchedFromLP()
      ? this.paths.list().find(({ id }) => id === this.launchedFromLP())
      : undefined,
  );

  protected readonly progress = computed(() => progressOf(this.course()?.courseStatus));
  protected readonly status = computed(() => {
    const course = this.course();
    return course ? statusText(course) : '';
  });
  protected readonly isEnrolled = computed(() => this.course()?.IsEnrolled !== 'NO');
  protected readonly asksForFeedback = this._base._appSessionObject
    .tickedValues('chkFeedBack')
    .includes('ELEARN');
  private readonly rating = viewChild(NewRatingComponent);

  constructor() {
    super();
    effect(() => {
      const course = this.course();
      if (course) untracked(() => this.arrive(course));
    });
    effect(() => {
      const course = this.course();
      const panel = this.rating();
      if (course && panel)
        untracked(() => panel.showRating(course.rating ?? 0, ratingRows(course), true));
    });
  }

  protected readonly getCourseType = getCourseType;

  protected launchCourse(): void {
    const course = this.course();
    if (course) void this.play(course);
  }

  protected enrollcourse(): Promise<void> {
    return this.page.run('enrollcourse', async () => {
      try {
        await (this.paths.enrollForLearningPath() ? this.enrollLearningPath() : this.enrol());
        this.reload();
      } catch (error) {
        if (!(error instanceof EnrolmentRefused)) throw error;
      }
    });
  }

  protected async showCertificate(): Promise<void> {
    const course = this.course();
    if (!course || !this.hasNetwork()) return;
    try {
      await this.certificate.show(course, this.edition.certifiesAssessment);
    } catch {
      await this._base._modalService.error('Certificate not found !');
    }
  }

  protected loadFeedbackForm(): void {
    const course = this.course();
    if (!course || !this.hasNetwork()) return;
    const words = [course.id, course.FF_ID ?? 0, 0].map((id) => this.encrypt(id));
    void this._base._navigation.navigate(['feedback', 'feedbackform', ...words]);
  }

  /** Everybody rates once. */
  protected async rate(stars: number): Promise<void> {
    const course = this.course();
    if (!course || course.rating) return;
    await this.rating()?.getRating('ELEARN', course.id, stars, 0);
    this.store.change(course.id, { rating: stars });
  }

  protected stay(): void {
    this.hasEnded.set(false);
  }

  /** What the path asks of this course. */
  protected conditionText({ here }: CoursePath): string {
    const isToComplete = here?.condition.toUpperCase() === 'COMPLETED';
    const task = isToComplete ? 'COMPLETETHISCOURSE' : 'ATLEASTSTARTTHECOURSE';
    return ['YOUNEEDTO', task].map((key) => this.translate.instant(key) as string).join(' ');
  }

  /** Moves to another step of the path: on this page, or on the page of its kind. */
  protected openStep(step: PathStep, pathID: string): void {
    this.hasEnded.set(false);
    if (step.kind === 'ASSESSMENT') {
      void this.learningLink.openAssessment(step.id, step.topicID, { fromPath: pathID });
    } else if (step.kind === 'TMS') {
      void this.learningLink.openAgenda(step.batchID, 'User');
    } else if (step.kind === 'ELEARNING') {
      this._base._breadCrumbService.removeLastItem();
      this.learningLink.leaveWay(Number(step.id), { fromPath: pathID });
      this.launchedFromLP.set(pathID);
      this.followed.set(step.id);
    }
  }

  protected reload(): void {
    this.loaded.reload();
    this.paths.reload();
  }

  /** Runs up to the opened window within the click, since browsers block it later. */
  private async play(course: CourseRecord): Promise<void> {
    try {
      const ready = this.paths.enrollForLearningPath() ? this.enrollLearningPath() : undefined;
      const { ended, reported } = this.launcher.launch(course, this.openedAt, ready);
      void reported.then(() => this.reload());
      await ended;
      this.hasEnded.set(true);
      this.reload();
    } catch (error) {
      if (error instanceof EnrolmentRefused) return; // its answer has been shown
      const isKnown = error instanceof CourseWindowError;
      if (!isKnown) this.page.report(error, 'launchCourse');
      await this._base._modalService.error(isKnown ? error.message : 'SOMETHING_WENT_WRONG');
    }
  }

  private arrive(course: CourseRecord): void {
    const id = String(course.id);
    localStorage.setItem('coursedetailsID', id);
    localStorage.setItem('courseId', id);
    localStorage.setItem('courseName', this.encrypt(course.name));
    const [title, module, icon] = this.isCatalogue
      ? ['CATALOGUE', 'catalogue/elearn', 'catalogue']
      : ['ELEARN', 'elearn', 'elearn'];
    const topic = this.route.snapshot.paramMap.get('topicID') ?? '';
    this._base._breadCrumbService.add(
      course.name,
      `courses/${topic}/details/${this.encrypt(course.id)}`,
      this.translate.instant(title) as string,
      module,
      icon,
    );
  }

  /** Joins the path that led here, and then the course. */
  private async enrollLearningPath(): Promise<void> {
    const { domainID } = this.page.visitor;
    const path = this.launchedFromLP();
    const reply = await firstValueFrom(this.enrollCourseService.enrollLearningPath(domainID, path));
    if (!this.page.tell(reply, enrolReplies)) throw new EnrolmentRefused();
    this.pathService
      .updateStatus(domainID, path, 'LastAccessedDate', 'ELEARNING', this.courseID())
      .subscribe({ error: (error: unknown) => this.page.report(error, 'enrollLearningPath') });
    await this.enrol();
  }

  private async enrol(): Promise<void> {
    const { domainID } = this.page.visitor;
    const reply = await firstValueFrom(
      this.enrollCourseService.enrollcourse(domainID, this.courseID()),
    );
    const isSilent = !this.edition.saysEnrolled && replyText(reply) === 'MODULEENROLLED';
    if (!isSilent && !this.page.tell(reply, enrolReplies)) {
      throw new EnrolmentRefused();
    }
    localStorage.setItem('AssingedCourse', 'true');
    void this.store.renew(this.source).catch(() => undefined);
  }

  private hasNetwork(): boolean {
    if (this.device.isOnline()) return true;
    void this._base._modalService.error('Please check Internet');
    return false;
  }

  private encrypt(value: string | number): string {
    return this._base._encryptedStorage.encrypt(String(value));
  }

  private decrypt(text: string): string {
    try {
      return this._base._encryptedStorage.decrypt(text);
    } catch {
      return '0';
    }
  }
}

function ratingRows({ allRatings = [], avgRating }: CourseRecord): RatingRow[] {
  const [counts] = [allRatings].flat();
  return ([5, 4, 3, 2, 1] as const).map((Rating) => ({
    Rating,
    Counts: counts?.[`rating_${Rating}`] ?? 0,
    AVGRating: avgRating,
  }));
}
