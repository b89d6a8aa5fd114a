import { Component, computed, inject, input, output, ViewEncapsulation } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AppSessionObject } from '#core/app-session-object';
import { Device } from '#core/device/device';
import { pageAddress } from '#core/page-address';
import { KeptAttempts } from '#data/assessments/kept-attempts';
import { readStatus } from '#data/courses/status';
import { checkIfStepAlreadyCompleted } from '#data/learning-paths/path-steps';
import { readVisitor } from '#core/visitor';
import { isDownloadable } from '#data/courses/launch/launch-plan';
import type { Wanted } from '#data/courses/on-phone/package-downloads';
import { isOn } from '#protocol/is-on';
import { numberOf } from '#protocol/number-of';
import { enAppSession } from '#protocol/session-keys';
import { PackageDownload } from '#ui/package-download/package-download';
import { changeImage } from '../status-image';
import type { Offer } from './launch-pages';
import { hasFeedbackForm, isPath, kindOf, type LaunchStep } from './launch-rules';
import { courseOf, keptStep } from './step-run';

/** Something that the learner wants to do with a step. */
export interface StepWish {
  readonly launchWhat:
    | 'module'
    | 'offlinemodule'
    | 'description'
    | 'enroll'
    | 'feedback'
    | 'certificate'
    | 'openReferenceDoc';
  readonly stepDetails: LaunchStep;
  readonly ModuleDescription?: string;
  /** Whether the learner continues an assessment. */
  readonly isBegun?: boolean;
  /** The module to which the certificate belongs. */
  readonly module?: string;
}

const kinds: Readonly<Record<string, string>> = {
  ELEARNING: 'ONE_COURSE',
  ASSESSMENT: 'ASSESSMENT',
  LEARNINGPATH: 'LEARNINGPATH',
  TMS: 'TRAINING',
};

const certificateKinds: Readonly<Record<string, string>> = { ELEARNING: 'LMS', ASSESSMENT: 'AMS' };

/** A step of a path with its buttons. It only reports the learner's clicks to the page. */
@Component({
  selector: 'lp-module-comp',
  templateUrl: './lp-module.component.html',
  styleUrl: './lp-module.component.css',
  imports: [PackageDownload, TranslatePipe],
  encapsulation: ViewEncapsulation.None,
  host: { '[class]': "'path-step ' + getParentClass(stepDetails())" },
})
export class LpModuleComponent {
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly device = inject(Device);
  private readonly kept = inject(KeptAttempts);

  readonly stepDetails = input.required<LaunchStep>();
  readonly index = input(0);
  readonly level = input(0);
  /** The buttons that the page supports, beside start and description. */
  readonly offers = input<readonly Offer[]>([]);
  /** Whether it is the next step for the learner. */
  readonly isNext = input(false);
  readonly emitEvent = output<StepWish>();

  protected readonly domainId = this.appSessionObject.text(enAppSession.domainID);
  protected readonly isPath = computed(() => isPath(this.stepDetails()));
  protected readonly kindText = computed(() => kinds[kindOf(this.stepDetails().Step)] ?? 'STEP');
  protected readonly status = computed(() => {
    const { lacksFeedback, ModuleStatus = '' } = this.stepDetails();
    if (lacksFeedback) return 'FEEDBACKPENDING';
    return readStatus(ModuleStatus).text || 'NOT_STARTED';
  });
  /** The status that its picture shows. Of an inner path, its share tells more. */
  protected readonly shownStatus = computed(() => {
    const { isStepCompleted, lacksFeedback, ModuleScore, ModuleStatus } = this.stepDetails();
    if (this.isPath() && isStepCompleted) return 'COMPLETED';
    const isBegun = this.isPath() && numberOf(ModuleScore) > 0;
    return lacksFeedback || isBegun ? 'INPROGRESS' : ModuleStatus;
  });
  /** Whether an assessment can be continued, even if its start has locked it. */
  protected readonly isBegun = computed(() => {
    const { ModuleID, Step } = this.stepDetails();
    return kindOf(Step) === 'ASSESSMENT' && this.kept.has(ModuleID);
  });
  /** Whether the step can be started. Completed ones can be repeated. */
  protected readonly canLaunch = computed(() => {
    const { isStepCompleted, linearActive } = this.stepDetails();
    if (this.isBegun()) return true;
    return !this.isPath() && (linearActive || isStepCompleted) && this.isAvailable();
  });
  protected readonly launchText = computed(() => {
    const { isStepCompleted, ModuleStatus } = this.stepDetails();
    if (this.isBegun()) return 'CONTINUE';
    const { progress } = readStatus(ModuleStatus);
    if (isStepCompleted || progress === 'done') return 'OPEN_AGAIN';
    return progress === 'begun' ? 'CONTINUE' : 'START';
  });
  protected readonly hasDescription = computed(
    () => !['', '-'].includes((this.stepDetails().ModuleDescription ?? '').trim()),
  );
  /** Whether there is a link to the feedback form, which some steps need to be completed. */
  protected readonly hasFeedback = computed(() => {
    const step = this.stepDetails();
    const { Condition, isStepCompleted, linearActive } = step;
    const isTime = isStepCompleted || (linearActive && /feedback/i.test(String(Condition)));
    return this.offers().includes('feedback') && hasFeedbackForm(step) && isTime;
  });
  /**
   * Whether there is a certificate. That needs a success, while the step may also be completed
   * without one.
   */
  protected readonly hasCertificate = computed(() => {
    const step = this.stepDetails();
    const isEarned = readStatus(step.ModuleStatus).progress === 'done';
    return isEarned && this.offers().includes('certificate') && this.isCertificateAvailable(step);
  });
  protected readonly hasDocument = computed(
    () => this.offers().includes('document') && Boolean(this.stepDetails().DocumentUrl),
  );

  /** The files to download, also for later steps, since there may be no network then. */
  protected readonly package = computed((): Wanted | undefined => {
    const step = this.stepDetails();
    const course = courseOf(step);
    const isOffered = kindOf(step.Step) === 'ELEARNING' && isDownloadable(course);
    if (!this.device.isPhone || !isOffered || !this.isAvailable() || this.isOutside()) return;
    const { downloadURL, name, type } = course;
    const item = keptStep(step, readVisitor(this.appSessionObject));
    const isCoursesPage = pageAddress().includes('/withcoursedetails/');
    const page = isCoursesPage && { loggedIn: 'LEARNINGPATH' };
    return { ...item, ...page, name, type, address: downloadURL ?? '' };
  });

  protected tell(launchWhat: StepWish['launchWhat'], more: Partial<StepWish> = {}): void {
    this.emitEvent.emit({ launchWhat, stepDetails: this.stepDetails(), ...more });
  }

  onClick(): void {
    const isThere = this.device.isPhone && this.stepDetails().IsDownloadedOffline === '1';
    this.tell(isThere ? 'offlinemodule' : 'module', { isBegun: this.isBegun() });
  }

  showDescription(): void {
    this.tell('description', { ModuleDescription: this.stepDetails().ModuleDescription });
  }

  showCourseCertificate(): void {
    this.tell('certificate', { module: certificateKinds[kindOf(this.stepDetails().Step)] });
  }

  /** The picture for a status. Unknown ones count as not begun. */
  changeImage(status?: string): string | undefined {
    return changeImage(this.domainId, status) ?? changeImage(this.domainId, 'NOTSTARTED');
  }

  isCertificateAvailable({ Condition, IsCertificate, ModuleStatus }: LaunchStep): boolean {
    return isOn(IsCertificate) && this.chkStepCompleted(ModuleStatus, Condition);
  }

  chkStepCompleted(status = '', condition: number | string = ''): boolean {
    return checkIfStepAlreadyCompleted(String(condition), status);
  }

  /** Whether the button to join the path shows. It does at the first step, even if that is done. */
  showLPEnrolledBtn(): boolean {
    const { isStepCompleted, linearActive, StepNo } = this.stepDetails();
    const isTime = linearActive || isStepCompleted;
    return this.isOutside() && numberOf(StepNo) <= 1 && isTime && this.isAvailable();
  }

  private isOutside(): boolean {
    return this.offers().includes('enrol') && !isOn(this.stepDetails().IsEnrolled);
  }

  getParentClass({ isStepCompleted, linearActive }: LaunchStep): string {
    if (isStepCompleted) return 'blue_box';
    return linearActive ? 'purple_box' : 'grey_box';
  }

  private isAvailable(): boolean {
    const { Availability = '', IsMobileCompatible } = this.stepDetails();
    return kindOf(Availability) === 'LAUNCH' && (!this.device.isPhone || isOn(IsMobileCompatible));
  }
}
