/*
 * Shows a text field for a measure with its label and its allowed range. The value lives in the
 * parent's form, which passes in the field, so nothing is stored here. The range beside the field
 * is only information: the check comes from the separate function below, which the parent uses in
 * its validator and should give the same limits.
 */
import { Component, input } from '@angular/core';
import { type FieldTree, FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { injectSay } from '#core/say';
import { FormRow } from '#ui/form-row/form-row';
import { type Bounds, isWithin } from '../selection/ranges';
import { CalcNumbersOnlyDirective, measureOf } from './calc-numbers-only.directive';

/** The user's decimal sign, since the number pads of phones have only that one. */
const decimalSign = /[.,]/.exec((1.5).toLocaleString())?.[0] ?? '.';

/** A field for a measure, with the allowed range beside it. */
@Component({
  selector: 'app-measure-field',
  template: `
    <app-form-row [for]="name()" [label]="label()" [field]="field()">
      <div>
        <input
          class="ant-input"
          autocomplete="off"
          NumbersOnly
          [id]="name()"
          [decimalSeparator]="decimalSign"
          [formField]="field()"
        />
        @if (limits(); as limits) {
          <span>
            {{
              (limits.upper === undefined ? 'MEASURE_FROM' : 'MEASURE_RANGE') | translate: limits
            }}
          </span>
        }
        <ng-content />
      </div>
    </app-form-row>
  `,
  styles: `
    @layer page {
      div {
        display: flex;
        flex-wrap: wrap;
        align-items: center;
        gap: var(--s1) var(--s2);
      }
      input {
        width: 144px;
        scroll-margin-top: 112px; /* the header covers the page's top, and the label must stay in view, too */
      }
      span {
        color: var(--ink-soft);
      }
    }
  `,
  imports: [CalcNumbersOnlyDirective, FormField, FormRow, TranslatePipe],
})
export class MeasureField {
  /**
   * It is the id of the input and the target of its label, so it must be unique on the page.
   */
  readonly name = input.required<string>();
  readonly label = input.required<string>();
  readonly field = input.required<FieldTree<string>>();
  /**
   * Without limits no range is shown, and without an upper one only the lower is named.
   */
  readonly limits = input<Bounds>();

  protected readonly decimalSign = decimalSign;
}

/** Returns a function for the message about a measure outside its limits. */
export function injectMeasureFault(): (
  text: string,
  limits: Bounds | undefined,
) => { readonly kind: string; readonly message: string } | undefined {
  // This has to run during construction, while the function returned below can be called at any
  // later time.
  const say = injectSay();
  return (text, limits) => {
    const measure = measureOf(text);
    // An empty or unreadable text is no fault here, so a form that needs the measure must check
    // that itself. With a lower limit of 300 alone, "299,5" is read as 299.5 and gives
    // MEASURE_TOO_SMALL.
    if (!limits || measure === undefined || isWithin(measure, limits)) return undefined;
    const key = limits.upper === undefined ? 'MEASURE_TOO_SMALL' : 'MEASURE_OUTSIDE';
    // The limits are passed along to fill the placeholders of the message.
    return { kind: 'limits', message: say(key, { ...limits }) };
  };
}
