/*
 * Renders the top of a path's page from inputs alone; it loads nothing itself. The dates come in
 * as the server's texts and are turned into readable days in the order that the session prefers,
 * and a text without a day hides its line. A completion day takes the place of the due day, and a
 * path completed by another shows as completed with a full tally whatever its share.
 */
import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AppSessionObject } from '#core/app-session-object';
import { availabilityOf, lastDay } from '#data/learning-paths/path-expiry';
import { readableDay, yearOrDayFirst } from '#protocol/dates';
import { enAppSession } from '#protocol/session-keys';
import { Tally } from '#ui/progress/progress';

/** The head of a learning path's page, with its name, the learner's progress, and its last day. */
@Component({
  selector: 'app-path-head',
  template: `
    <div class="page-head">
      <div>
        <h1>{{ name() }}</h1>
        <p>
          @if (isDoneByAnother()) {
            {{ 'COMPLETED' | translate }}
          } @else {
            {{ 'PATH_PERCENT' | translate: { percent: percent() } }}
          }
          @if (expiry(); as day) {
            {{ (hasExpired() ? 'PATH_EXPIRED' : 'PATH_ENDS') | translate: { day } }}
          }
          @if (dayOf(completed()); as day) {
            {{ 'STEP_DONE_ON' | translate: { day } }}
          } @else if (!isDoneByAnother() && dayOf(due()); as day) {
            {{ 'PATH_DUE' | translate: { day } }}
          }
        </p>
      </div>
      <app-tally [share]="isDoneByAnother() ? 1 : percent() / 100" />
    </div>
    @if (about(); as text) {
      <p class="prose">{{ text }}</p>
    }
  `,
  imports: [Tally, TranslatePipe],
})
export class PathHead {
  /**
   * Read once at creation, so a later change of the setting shows only in a new head.
   */
  private readonly order = inject(AppSessionObject).text(enAppSession.DateFormatID);

  readonly name = input.required<string | undefined>();
  /**
   * From 0 to 100; the tally gets it divided, so 60 becomes 0.6.
   */
  readonly percent = input.required<number>();
  readonly isDoneByAnother = input(false);
  readonly description = input<string>();
  /** The path's last day, as the server writes it. */
  readonly ends = input<string>();
  readonly due = input<string>();
  readonly completed = input<string>();

  /** The path's last day for the learner; "" for none. */
  protected readonly expiry = computed(() => this.dayOf(this.ends()));
  /** The description. Some servers send "-" for none. */
  protected readonly about = computed(() => {
    const text = this.description()?.trim();
    return text === '-' ? '' : text;
  });
  protected readonly hasExpired = computed(() => availabilityOf(this.ends()) === 'expired');

  /**
   * Tries lastDay first and the more lenient reading only if that gives null or undefined. An
   * answer that is neither of these nor a date stays as it is and ends as an empty text.
   */
  protected dayOf(text: string | undefined): string {
    const day = lastDay(text) ?? yearOrDayFirst(text ?? '');
    return day instanceof Date ? readableDay(day, this.order) : '';
  }
}
