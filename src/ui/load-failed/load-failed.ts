import { Component, computed, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Loaded } from '#core/load';
import { hopelessIn, isUnanswered, lastingReason } from '#core/refusal';

type Part = Pick<Loaded<unknown>, 'error' | 'reload'>;

/** Shown in place of what could not be loaded: what happened, and what helps, another try or the sign-in. */
@Component({
  selector: 'app-load-failed',
  template: `
    <div class="instead" role="alert">
      <strong>{{ refusal() ?? title() | translate }}</strong>
      @if (!refusal() && reason()) {
        <p>{{ reason() | translate }}</p>
      }
      @if (refusal() && !isFinal()) {
        <a class="ant-btn ant-btn-primary" href="/logout">{{ 'SIGNIN' | translate }}</a>
      } @else if (!isFinal()) {
        <button
          class="ant-btn"
          type="button"
          [class.ant-btn-primary]="text() !== ''"
          (click)="again()"
        >
          {{ button() | translate }}
        </button>
      }
    </div>
  `,
  imports: [TranslatePipe],
  host: { '[attr.title]': 'null' }, // no tooltip
})
export class LoadFailed {
  /** What can be asked for again here; of several the part that has failed. */
  readonly of = input<Part | readonly Part[]>();
  /** The failure, for pages that ask again in a way of their own. */
  readonly error = input<unknown>();
  readonly title = input('LOAD_FAILED');
  /** The explanation; unless given, there is one only when the server doesn't answer. */
  readonly text = input<string>();
  readonly button = input('Try again');
  readonly retry = output();

  private readonly parts = computed(() => [this.of() ?? []].flat());
  private readonly errors = computed(() => [
    this.error(),
    ...this.parts().map((part) => part.error()),
  ]);
  private readonly hopeless = computed(() => this.errors().find(hopelessIn));
  protected readonly refusal = computed(() => hopelessIn(this.hopeless()));
  protected readonly reason = computed(
    () => this.text() ?? (this.errors().some(isUnanswered) ? 'LOAD_FAILED_TEXT' : ''),
  );
  protected readonly isFinal = computed(() => lastingReason(this.hopeless()) !== undefined);

  protected again(): void {
    for (const part of this.parts()) if (part.error()) part.reload();
    this.retry.emit();
  }
}
