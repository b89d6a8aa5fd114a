/*
 * Shows the learner's comment on an expired assessment, or a form to send one while there is none.
 * Which of the two appears hangs on `given`: it follows the assessment's record, and a successful
 * send writes the new comment into it, so the form gives way to the text without a reload. A
 * failed send leaves the form with its text and tells the parent through `unsent`.
 */
import { Component, inject, input, linkedSignal, output, signal } from '@angular/core';
import { form, FormField, FormRoot } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { AssessmentSharedDataService } from '#data/assessments/assessment-shared-data.service';
import { Entered } from '#core/leaving';
import type { PageVisit } from '#core/open-page';
import type { AssessmentRecord } from '#protocol/assessments/assessments';
import { showFirstFault } from '#ui/form-row/first-fault';
import { FormRow } from '#ui/form-row/form-row';
import { Lock } from '#ui/form-row/lock';
import { needed } from '#ui/form-row/needed';

/** The field in which the learner explains once why an assessment has expired. */
@Component({
  selector: 'app-expiry-comment',
  template: `
    @if (given(); as comment) {
      <h2>{{ 'EXPIRY_COMMENT' | translate }}</h2>
      <p class="prose">{{ comment }}</p>
    } @else {
      <form class="ant-form ant-form-vertical" [appLock]="form().submitting()" [formRoot]="form">
        <app-form-row label="EXPIRY_COMMENT" for="expiryComments" [field]="form.comment">
          <textarea
            class="ant-input"
            id="expiryComments"
            rows="4"
            [formField]="form.comment"
          ></textarea>
        </app-form-row>
        <button class="ant-btn ant-btn-primary" [class.ant-btn-loading]="page().busy()">
          {{ 'SEND_COMMENT' | translate }}
        </button>
      </form>
    }
    <p role="status">{{ news() | translate }}</p>
  `,
  imports: [FormField, FormRoot, FormRow, Lock, TranslatePipe],
  host: { id: 'expiryCommentsMsg' },
  styles: '@layer page { form button { margin-top: var(--s1); } }',
})
export class ExpiryComment {
  private readonly service = inject(AssessmentSharedDataService);

  readonly page = input.required<PageVisit>();
  readonly assessment = input.required<AssessmentRecord>();
  /** The service may have a comment all the same: from another tab, or its answer got lost. */
  readonly unsent = output();

  /** The comment that was sent before; the server writes "-" for none. */
  protected readonly given = linkedSignal(() => {
    const { expiry_Comment = '' } = this.assessment();
    return expiry_Comment === '-' ? '' : expiry_Comment;
  });
  /**
   * Falls back to a blank whenever `given` changes, so old news doesn't outlast the comment it was
   * about.
   */
  protected readonly news = linkedSignal({ source: this.given, computation: () => ' ' });
  protected readonly form = form(
    signal({ comment: '' }),
    ({ comment }) => {
      needed(comment, 'COMMENT_MISSING');
    },
    { submission: { action: () => this.setAssessmentExpiryComments(), onInvalid: showFirstFault } },
  );

  /**
   * Once a comment is given this yields false, though the form still holds the text that was sent.
   */
  constructor() {
    // Asks before an unsent comment is lost.
    new Entered(() => !this.given() && this.form().value());
  }

  private async setAssessmentExpiryComments(): Promise<void> {
    const { visitor } = this.page();
    // Read once before the wait, so that the text shown afterwards is the one that was sent.
    const comment = this.form.comment().value();
    const save = async () => {
      const { id } = this.assessment();
      const sent = this.service.setAssessmentExpiryComments(visitor.domainID, id, comment);
      // Any other message counts as not saved, even if the request itself succeeded.
      return (await firstValueFrom(sent)).message === 'Success';
    };
    const isSaved = await this.page().run('setAssessmentExpiryComments', save, { quiet: true });
    // Must come before the news is set: a change of `given` resets the news, and would wipe
    // COMMENT_SENT.
    if (isSaved) this.given.set(comment);
    else this.unsent.emit();
    this.news.set(isSaved ? 'COMMENT_SENT' : 'COMMENT_NOT_SENT');
    this.page().after(5000, () => this.news.set(' '));
  }
}
