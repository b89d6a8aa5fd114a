import { booleanAttribute, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** A part of a long form, which folds. While it is closed it says what it holds. */
@Component({
  selector: 'app-form-section',
  template: `
    <details [attr.aria-label]="title() | translate" [open]="open()">
      <summary>
        {{ title() | translate }}
        <span>{{ holds() }}</span>
      </summary>
      <div class="fields">
        <ng-content />
      </div>
    </details>
  `,
  styles: `
    @layer page {
      details {
        padding-block: var(--s3);
        border-top: 1px solid var(--line);
      }
      summary span {
        padding-inline-start: var(--s2);
        font: var(--type-small);
        color: var(--ink-soft);
        overflow-wrap: anywhere;
      }
      details[open] span {
        display: none;
      }
    }
  `,
  imports: [TranslatePipe],
  host: { '[attr.title]': 'null' }, // no tooltip
})
export class FormSection {
  readonly title = input.required<string>();
  readonly holds = input('');
  /** Whether it begins open. */
  readonly open = input(false, { transform: booleanAttribute });
}
