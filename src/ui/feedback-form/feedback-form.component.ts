import { Component, computed, ElementRef, inject, input, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, retry, tap } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { askBeforeLoss } from '#core/leaving';
import { openPage } from '#core/open-page';
import { DeviceCourses } from '#data/courses/on-phone/device-courses';
import { ProgressOutbox } from '#data/courses/outbox/progress-outbox';
import { FeedbackFormService } from '#data/surveys/feedback-form.service';
import { isOn } from '#protocol/is-on';
import { numberOf } from '#protocol/number-of';
import { checkTaken } from '#protocol/says-no';
import type { FeedbackFormRecord } from '#protocol/surveys/feedback';
import { EmptyState } from '../empty-state/empty-state';
import { Lock } from '../form-row/lock';
import { LoadFailed } from '../load-failed/load-failed';
import { Waiting } from '../load-failed/waiting';
import { OutsideLinks } from '../outside-links';
import { SafeHtmlPipe } from '../rich-text/safe-html.pipe';
import { type Answer, answerTexts, type AskedQuestion, groupQuestions } from './feedback-answers';

type Id = string | number;

/**
 * A feedback form on something learned. Once it is sent it gives thanks, followed by what stands
 * inside.
 */
@Component({
  selector: 'app-feedbackform',
  templateUrl: './feedback-form.component.html',
  hostDirectives: [OutsideLinks],
  styleUrl: './feedback-form.component.css',
  imports: [EmptyState, LoadFailed, Lock, SafeHtmlPipe, TranslatePipe, Waiting],
})
export class FeedbackFormComponent extends BaseComponent {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly outbox = inject(ProgressOutbox);
  private readonly phoneCourses = inject(DeviceCourses);
  private readonly service = inject(FeedbackFormService);

  /** What the feedback is about: a course, a path or a training's batch. */
  readonly id = input.required<Id>();
  readonly feedbackFromID = input.required<Id>();
  /** The id of the manager's feedback; 0 when somebody answers for himself. */
  readonly managerFeedBackID = input<Id>(0);
  readonly moduleType = input.required<string>();
  /** The user code of the employee whom a manager answers about. */
  readonly reporteeUserCode = input<string>();
  /** 1 for a form whose host waits until it is done. */
  readonly isFeedbackMandatory = input<Id>(0);
  readonly onFormSubmit = output<'complete'>();
  /** Tells that the server has the answers. */
  readonly sent = output();
  /** Tells that the form couldn't be loaded or sent, so that a host that waits for it goes on. */
  readonly failed = output();

  protected readonly page = openPage('Feedback', { component: 'feedbackform' });
  protected readonly records = this.page.load<readonly FeedbackFormRecord[]>(
    'getFeedbackFormDetails',
    () => {
      const ids = [this.id(), this.feedbackFromID(), this.managerFeedBackID()].map(numberOf);
      const [module = 0, form = 0, manager = 0] = ids;
      return this.service.getFormDetails(this.page.visitor.domainID, module, form, manager).pipe(
        retry(3),
        tap({
          next: (records) => records.length || this.failed.emit(),
          error: () => this.failed.emit(),
        }),
      );
    },
    [],
  );
  /** The server may send further records, which belong to no form. */
  protected readonly form = computed(() => this.records.value()[0]);
  protected readonly groups = computed(() => groupQuestions(this.form()?.FeedbackForm ?? []));
  protected readonly answers = signal<readonly Answer[]>([]);
  protected readonly isFBSubmitted = signal(false);
  protected readonly fault = signal('');

  constructor() {
    super();
    askBeforeLoss(() => !this.isFBSubmitted() && this.answers().some(Boolean));
  }

  protected onDataUpdated(at: number, answer: string): void {
    this.answers.update((answers) => Object.assign([...answers], { [at]: answer }));
  }

  protected async submitFeedback(): Promise<void> {
    if (this.page.busy()) return;
    this.page.log({
      module: 'FEEDBACKFORMSUBMIT',
      section: 'FEEDBACK',
      action: 'FEEDBACKFORMSUBMIT',
      message: 'FEEDBACKFORMDATA',
      result: 'FEEDBACKFORMSUBMITSUCCESS',
    });
    const questions = this.groups().flatMap((group) => group.questions);
    const missing = questions.find(({ at, isNeeded }) => isNeeded && !this.answers()[at]);
    if (missing) return this.askFor(missing);
    this.fault.set('');
    const isSent = await this.page.run('submitFeedback', () => this.send(questions), {
      adding: this,
      failure: { type: 'error', text: 'FEEDBACK_NOT_SENT' },
      says: (text) => {
        this.fault.set(text); // a message at the top of the page would lie behind the host's dialog
        this.failed.emit();
      },
    });
    if (!isSent) return;
    this.isFBSubmitted.set(true);
    this.sent.emit();
    if (isOn(this.isFeedbackMandatory())) this.onFormSubmit.emit('complete');
  }

  private async askFor({ at, isChoice }: AskedQuestion): Promise<void> {
    await this._base._modalService.error(isChoice ? 'SELECTALLOPTIONS' : 'FILLALLFBTEXT');
    const controls = this.host.querySelectorAll<HTMLElement>('select, textarea');
    controls[at]?.focus();
  }

  private async send(questions: readonly AskedQuestion[]): Promise<true> {
    const moduleID = numberOf(this.id());
    const reporteeCode = this.reporteeUserCode();
    const reply = this.service.postFormDetails({
      feedBackID: numberOf(this.feedbackFromID()),
      managerFeedBackID: numberOf(this.managerFeedBackID()),
      domainID: this.page.visitor.domainID,
      moduleID,
      moduleType: this.moduleType(),
      ...(reporteeCode && { reporteeCode }),
      ...answerTexts(questions, this.answers()),
      feedbackComment: '',
    });
    checkTaken(await firstValueFrom(reply, { defaultValue: undefined }));
    this.outbox.tellTabs();
    try {
      await this.phoneCourses.renewFeedback(moduleID);
    } catch (error) {
      this.page.report(error, 'submitFeedback'); // the server has the answers all the same
    }
    return true;
  }
}
