import { computed, Directive, inject, output } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { Device } from '#core/device/device';
import { QuizRun } from '#data/assessments/quiz-run';
import { type CourseFields, DeviceCourses } from '#data/courses/on-phone/device-courses';
import { numberOf } from '#protocol/number-of';
import { enAppSession } from '#protocol/session-keys';

/** What pages that hold a quiz set and hear of. */
@Directive()
export abstract class QuizFace extends BaseComponent {
  private readonly deviceCourses = inject(DeviceCourses);
  private readonly isPhone = inject(Device).isPhone;

  /** Both name the assessment; the first one wins. */
  assessID: number | string = '';
  assessmentID: number | string = '';
  /** The tenant, where the session may not name it. */
  domainID: number | string = '';
  /** The course that it was launched from. */
  courseID: number | string = '';
  /** The assessment's type in small letters. */
  type = 'blended';
  /** Whether the learner has passed it before, where the page knows. */
  hadPassed?: boolean;

  /** Tells "close" once the server has the result, which still shows. */
  readonly onAssessFormSubmit = output<'close'>();
  /** Tells that the learner has read his result. */
  readonly resultPutAway = output();

  protected readonly run = new QuizRun(() => {
    this.onAssessFormSubmit.emit('close');
    if (this.isPhone) void this.updateCoursedata();
  });

  /** Whether there is anything to see of it. */
  readonly isActive = computed(() => !['idle', 'failed'].includes(this.run.phase()));

  /** Whether the questions couldn't be had. */
  readonly hasFailed = computed(() => this.run.phase() === 'failed');

  /** Fields of the course that phones keep, which an assessment changes. */
  protected abstract readonly courseFields: CourseFields;

  /** With `isBegun` it only goes on, and isn't active afterwards if there is nothing to go on with. */
  loadAssessmentDataAndInitialize({ isBegun = false } = {}): Promise<void> {
    if (this.assessID) this.assessmentID = this.assessID;
    return this.run.load({
      assessmentID: String(this.assessmentID),
      domainID: this.domainID || this._base._appSessionObject.text(enAppSession.domainID),
      type: this.type,
      hadPassed: this.hadPassed,
      isBegun,
    });
  }

  protected putAway(): void {
    this.run.reset();
    this.resultPutAway.emit();
  }

  /** A failure leaves the phone's list as it was. */
  private async updateCoursedata(): Promise<void> {
    const courseID = numberOf(this.courseID);
    if (!courseID) return;
    await this.deviceCourses.renewFields(courseID, this.courseFields).catch(() => undefined);
  }
}
