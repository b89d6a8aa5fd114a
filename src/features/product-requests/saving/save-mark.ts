import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { OrderedSaves } from './ordered-saves';

/** Says beside a value whether the server has it, and offers another try. */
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
      <button type="button" class="ant-btn ant-btn-link" (click)="saves().retry(key())">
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
  readonly key = input.required<string>();

  protected readonly state = computed(() => this.saves().stateOf(this.key()));
}
