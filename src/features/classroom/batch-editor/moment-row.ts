import { booleanAttribute, Component, computed, inject, input } from '@angular/core';
import { type FieldTree, FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { DayField } from '#ui/day-field/day-field';
import { FormRow } from '#ui/form-row/form-row';
import { BatchPage } from './batch-page';

/**
 * The fields for a day and its time. Copies have the days of the original batch, so past ones are
 * marked.
 */
@Component({
  selector: 'app-moment-row',
  template: `
    <app-form-row [for]="id()" [label]="label()" [field]="shown()" [needed]="needed()">
      <div class="pair">
        <app-day-field [id]="id()" [earliest]="batch.minDate" [formField]="day()" />
        <input
          class="ant-input"
          type="time"
          [id]="id() + '-time'"
          [attr.aria-label]="(label() | translate) + ': ' + ('TIME_OF_DAY' | translate)"
          [formField]="time()"
        />
      </div>
      @if (hasPassed()) {
        <p class="passed">{{ 'DAY_HAS_PASSED' | translate }}</p>
      }
    </app-form-row>
  `,
  styles: `
    @layer page {
      app-day-field {
        flex: 1;
        min-width: 0;
      }
      input {
        width: 120px;
      }
      .passed {
        margin-top: 4px;
        color: var(--bad);
      }
    }
  `,
  imports: [DayField, FormField, FormRow, TranslatePipe],
  host: { '[attr.id]': 'null' }, // the id is on the control within
})
export class MomentRow {
  protected readonly batch = inject(BatchPage);

  readonly id = input.required<string>();
  readonly label = input.required<string>();
  /** Whether the moment is mandatory. */
  readonly needed = input(false, { transform: booleanAttribute });
  readonly day = input.required<FieldTree<string>>();
  readonly time = input.required<FieldTree<string>>();

  /** The field whose fault shows: the day or the time. */
  protected readonly shown = computed((): FieldTree<string> => {
    const { errors, touched } = this.time()();
    return touched() && errors().length && !this.day()().errors().length ? this.time() : this.day();
  });
  protected readonly hasPassed = computed(() => {
    const day = this.day()().value();
    return this.batch.mode() === 'copy' && day !== '' && day < this.batch.minDate;
  });
}
