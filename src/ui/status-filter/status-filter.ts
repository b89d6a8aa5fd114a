import { Component, computed, input, model } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { injectSay } from '#core/say';
import type { Progress } from '#data/courses/status';
import type { StatusCounts } from '#data/topic-lists/list-filters';
import { Mark } from '../progress/progress';

export const usualStatuses: readonly { readonly of: Progress; readonly text: string }[] = [
  { of: 'open', text: 'NOT_STARTED' },
  { of: 'begun', text: 'IN_PROGRESS' },
  { of: 'done', text: 'COMPLETED' },
];

/** How many things stand where; the chosen counts narrow the list to theirs. */
@Component({
  selector: 'app-status-filter',
  template: `
    <div
      class="status-filter filter_area"
      role="group"
      [attr.aria-label]="'STATUS' | translate"
      [class.two_filter]="statuses().length === 1"
      [class.wordy]="isWordy()"
    >
      <button
        type="button"
        class="m-widget24"
        [attr.aria-pressed]="!chosen().length"
        (click)="chosen.set([])"
      >
        <b class="m-widget24__stats">{{ all() ?? '–' }}</b>
        <span class="m-widget24__change">{{ label() | translate }}</span>
      </button>
      @for (status of statuses(); track status.of) {
        <button
          type="button"
          class="m-widget24"
          [attr.aria-pressed]="chosen().includes(status.of)"
          (click)="toggle(status.of)"
        >
          <b class="m-widget24__stats">{{ counts()?.[status.of] ?? '–' }}</b>
          <span class="state m-widget24__change">
            <app-mark [of]="status.of" />
            {{ status.text | translate }}
          </span>
        </button>
      }
    </div>
  `,
  imports: [Mark, TranslatePipe],
})
export class StatusFilter {
  /** The label for all things together. */
  readonly label = input.required<string>();
  /** How many things stand where; undefined until that is known. */
  readonly counts = input.required<StatusCounts | undefined>();
  /** The chosen counts; none means all. */
  readonly chosen = model<readonly Progress[]>([]);

  /** The statuses that are counted, in this order. */
  readonly statuses = input(usualStatuses);

  protected readonly all = computed(() => {
    const counts = this.counts();
    return counts && this.statuses().reduce((sum, { of }) => sum + counts[of], 0);
  });

  private readonly say = injectSay();
  /** Phones show long words in two rows, where four columns would cut them. */
  protected readonly isWordy = computed(() =>
    [this.label(), ...this.statuses().map(({ text }) => text)].some((text) =>
      this.say(text)
        .split(' ')
        .some((word) => word.length > 10),
    ),
  );

  protected toggle(status: Progress): void {
    this.chosen.update((chosen) =>
      chosen.includes(status) ? chosen.filter((one) => one !== status) : [...chosen, status],
    );
  }
}
