import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Loaded } from '#core/load';
import { lastingReason } from '#core/refusal';
import { LoadFailed } from './load-failed';

/** Stands where details would: while they load, when they can't be had, or aren't for the learner. */
@Component({
  selector: 'app-no-details',
  template: `
    @if (loaded().error() && !isRefused()) {
      <app-load-failed [of]="loaded()" />
    } @else if (loaded().isReady() || isRefused()) {
      <div class="instead">
        <strong>{{ refusal() | translate }}</strong>
        <p>{{ 'NOT_ASSIGNED_TEXT' | translate }}</p>
      </div>
    } @else {
      <span class="bones" aria-busy="true">
        <span class="bone"></span>
        <span class="bone picture"></span>
      </span>
    }
  `,
  imports: [LoadFailed, TranslatePipe],
})
export class NoDetails {
  readonly loaded = input.required<Loaded<unknown>>();
  /** Says that the learner has no access. */
  readonly refusal = input.required<string>();

  protected readonly isRefused = computed(() => lastingReason(this.loaded().error()) !== undefined);
}
