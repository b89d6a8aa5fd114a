import { Component, computed, effect, inject, input, untracked } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AlertService } from '#core/alert.service';
import type { Loaded } from '#core/load';
import { hopelessIn, lastingReason } from '#core/refusal';

/** Says below a field why its choices didn't load, and offers another try if that may help. */
@Component({
  selector: 'app-failed-line',
  template: `
    <p class="late" role="alert">
      {{ refusal() ?? title() | translate }}
      @if (refusal() && !isFinal()) {
        <a class="ant-btn ant-btn-sm" href="/logout">{{ 'SIGNIN' | translate }}</a>
      } @else if (!isFinal()) {
        <button type="button" class="ant-btn ant-btn-sm" (click)="of().reload()">
          {{ 'Try again' | translate }}
        </button>
      }
    </p>
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
  imports: [TranslatePipe],
})
export class FailedLine {
  private readonly alerts = inject(AlertService);

  readonly of = input.required<Pick<Loaded<unknown>, 'error' | 'reload'>>();
  readonly title = input('LOAD_FAILED');

  protected readonly refusal = computed(() => hopelessIn(this.of().error()));
  protected readonly isFinal = computed(() => lastingReason(this.of().error()) !== undefined);

  constructor() {
    // What stands here needn't be said at the top of the page too.
    effect(() => {
      const told = this.of();
      if (told.error()) untracked(() => this.alerts.clearOf(told));
    });
  }
}
