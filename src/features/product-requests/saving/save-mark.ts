/*
 * Sums up the states of one key or several in a single mark, and offers a retry when one of them
 * has failed. The states are read from the signal inside OrderedSaves, so the mark follows each
 * change without being told.
 */
import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { OrderedSaves } from './ordered-saves';

/** Shows whether a value is saved, and offers another try. */
@Component({
  selector: 'app-save-mark',
  template: `
    <span aria-live="polite">
      @switch (state()) {
        @case ('saving') {
          {{ 'SAVING' | translate }}
        }
        @case ('saved') {
          {{ 'SAVED' | translate }}
        }
        @case ('failed') {
          <span class="late">{{ 'NOT_SAVED' | translate }}</span>
        }
      }
    </span>
    @if (state() === 'failed') {
      <button type="button" class="ant-btn ant-btn-link" (click)="retry()">
        {{ 'Try again' | translate }}
      </button>
    }
  `,
  styles: `
    @layer page {
      :host {
        color: var(--ink-soft);
      }
      .late {
        color: var(--bad);
      }
      button {
        height: auto;
        padding: 0 var(--s1);
      }
    }
  `,
  imports: [TranslatePipe],
})
export class SaveMark {
  readonly saves = input.required<OrderedSaves<string>>();
  readonly key = input.required<string | readonly string[]>();

  /**
   * `flat` makes a list of a single key too.
   */
  private readonly keys = computed(() => [this.key()].flat());
  protected readonly state = computed(() => {
    const states = this.keys().map((key) => this.saves().stateOf(key));
    // The order is the precedence: of 'saved', 'failed' and 'saving', 'failed' wins. Without a
    // known state the mark stays empty.
    return (['failed', 'saving', 'saved'] as const).find((state) => states.includes(state));
  });

  protected retry(): void {
    // Keys that haven't failed resolve at once and send nothing.
    for (const key of this.keys()) void this.saves().retry(key);
  }
}
