/*
 * Asks the learner for stars and a comment on a task group and hands them to its parent, without
 * sending anything itself. Both values start from what the group already has and can be changed in
 * the dialog. The main button checks them, then either shows what is missing or emits the opinion.
 * The parent decides when the dialog goes away, so a refused submission can be tried again with
 * the same values.
 */
import { Component, inject, input, linkedSignal, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ModalService } from '#core/modal.service';
import { injectSay } from '#core/say';
import type { AssignedTaskGroup } from '#protocol/competencies/on-the-job';
import { numberOf } from '#protocol/number-of';
import { DialogFrame } from '#ui/dialog-frame/dialog-frame';
import { FormRow } from '#ui/form-row/form-row';
import { RatingStars } from '#ui/rating/rating-stars';
import { isBlank } from '#ui/rich-text/plain-text';
import { RichText } from '#ui/rich-text/rich-text';

/** The learner's opinion on a task group. */
export interface GroupOpinion {
  readonly rating: number;
  /** HTML. */
  readonly comment: string;
}

/** The dialog that asks for an opinion before a task group is submitted. */
@Component({
  selector: 'app-submit-dialog',
  template: `
    <app-dialog-frame
      title="JOB_GROUP_SUBMIT_OF"
      button="JOB_GROUP_SUBMIT"
      [busy]="busy()"
      [holds]="[rating(), comment()]"
      [params]="{ name: group().TaskGroupName }"
      (acted)="submit()"
      (closed)="closed.emit()"
    >
      <p>{{ 'JOB_GROUP_SUBMIT_ABOUT' | translate }}</p>
      <div class="rating">
        <strong>{{ 'JOB_RATING' | translate }}</strong>
        <app-rating-stars
          changeable
          [attr.aria-label]="'JOB_RATING' | translate"
          [given]="rating()"
          (gave)="rating.set($event)"
        />
      </div>
      <app-form-row for="job-comment" label="JOB_COMMENT">
        <app-rich-text id="job-comment" [(value)]="comment" />
      </app-form-row>
    </app-dialog-frame>
  `,
  imports: [DialogFrame, FormRow, RatingStars, RichText, TranslatePipe],
})
export class SubmitDialog {
  private readonly modalService = inject(ModalService);
  private readonly say = injectSay();

  readonly group = input.required<AssignedTaskGroup>();
  readonly busy = input(false);
  readonly given = output<GroupOpinion>();
  readonly closed = output();

  /**
   * A linked signal can be changed by the learner, but starts anew from the group when the parent
   * passes another one. A rating of 0 stands for no stars given.
   */
  protected readonly rating = linkedSignal(() => numberOf(this.group().Rating));
  protected readonly comment = linkedSignal(() => this.group().Comment ?? '');

  protected submit(): void {
    const [rating, comment] = [this.rating(), this.comment()];
    // Collects a message for each missing value, so both faults are told at once. With three stars
    // and a blank comment the comment's message alone is left; with both values given the text is
    // empty and the opinion is emitted.
    const missing = [
      rating ? '' : this.say('RATINGREQUIRED'),
      isBlank(comment) ? this.say('COMMENTREQUIRED') : '',
    ].join('');
    if (missing) void this.modalService.error(missing);
    else this.given.emit({ rating, comment });
  }
}
