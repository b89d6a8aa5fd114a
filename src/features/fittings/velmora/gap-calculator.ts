/*
 * Turns three typed measures into the two gaps beside a pivoting door. The texts of the fields
 * become numbers in `measures`, from which both the limits and the gaps are computed. The
 * validators read these limits, so a new width also has the pivot's place checked again.
 */
import { afterRenderEffect, Component, computed, input, signal } from '@angular/core';
import { form, validate } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { BomCalHelper } from '../data/bom-cal-helper';
import { measureOf } from '../fields/calc-numbers-only.directive';
import { injectMeasureFault, MeasureField } from '../fields/measure-field';
import type { Calculator, CalculatorForm } from '../topics/topic-page';
import { findGaps, gapLimits } from './velmora-rules';

const empty = { a: '', b: '', d: '' };

/** The calculator for the gaps beside a door that turns on a pivot. */
@Component({
  selector: 'app-gap-calculator',
  templateUrl: './gap-calculator.html',
  styleUrl: './velmora-form.css',
  imports: [MeasureField, TranslatePipe],
})
export class GapCalculator implements CalculatorForm {
  private readonly faultOf = injectMeasureFault();

  readonly calculator = input.required<Calculator>();

  protected readonly form = form(signal(empty), (path) => {
    for (const name of ['a', 'b', 'd'] as const) {
      validate(path[name], ({ value }) => this.faultOf(value(), this.limits()[name]));
    }
  });
  private readonly measures = computed(() => {
    const { a, b, d } = this.form().value();
    return { a: measureOf(a), b: measureOf(b), d: measureOf(d) };
  });
  /**
   * Only the width changes these limits: with b = 600, d may be at most 300.
   */
  protected readonly limits = computed(() => gapLimits(this.measures()));
  protected readonly gaps = computed(() => findGaps(this.measures()));

  constructor() {
    // Waits for rendering, so that the page is up to date when the scroller runs. It runs again
    // for each new result.
    afterRenderEffect({
      write: () => {
        if (this.gaps()) BomCalHelper.scroller();
      },
    });
  }

  /** Called when the width changes: clears the pivot's place, whose limits depend on it. */
  protected changeWidth(): void {
    this.form.d().reset('');
  }

  protected resetFormField(): void {
    this.form().reset(empty);
  }
}
