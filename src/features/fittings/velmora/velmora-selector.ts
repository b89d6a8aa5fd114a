import { Component, computed, inject, input, signal } from '@angular/core';
import { form, validate } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { ArticleActions } from '../articles/article-actions';
import { openRows } from '../data/open-rows';
import { type DoorWeight, SubCalComponent } from '../door-weight/sub-cal.component';
import { measureOf } from '../fields/calc-numbers-only.directive';
import { injectMeasureFault, MeasureField } from '../fields/measure-field';
import { CalculatorData } from '../selection/calculator-data';
import type { Calculator, CalculatorForm } from '../topics/topic-page';
import { findFittings, isOffCentre, selectorLimits } from './velmora-rules';

const columns = ['DoorWeight', 'DoorWidth', 'TowardsHingeSide', 'TowardsLockSide'];
const empty = { a: '', b: '', d: '' };

/**
 * The calculator for the articles of a door that turns on a pivot, by the pivot's place and the
 * door's weight.
 */
@Component({
  selector: 'app-velmora-selector',
  templateUrl: './velmora-selector.html',
  styleUrl: './velmora-form.css',
  imports: [ArticleActions, CalculatorData, MeasureField, SubCalComponent, TranslatePipe],
})
export class VelmoraSelector implements CalculatorForm {
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly faultOf = injectMeasureFault();

  readonly calculator = input.required<Calculator>();

  protected readonly rows = openRows('app-bomcal-velmora', () => ({ code: 'VELMORA', columns }));
  protected readonly limits = computed(() => selectorLimits(this.rows.value()));
  protected readonly form = form(signal(empty), (path) => {
    for (const name of ['a', 'b', 'd'] as const) {
      validate(path[name], ({ value }) => this.faultOf(value(), this.limits()[name]));
    }
  });
  private readonly measures = computed(() => {
    const { a, b, d } = this.form().value();
    return { a: measureOf(a), b: measureOf(b), d: measureOf(d) };
  });
  protected readonly found = computed(() => findFittings(this.rows.value(), this.measures()));
  protected readonly loadSubCalculator = signal(false);

  /**
   * Warns if the pivot is off centre. It waits until the field is left, since the number isn't
   * complete before.
   */
  protected async warn(): Promise<void> {
    if (!isOffCentre(this.rows.value(), this.measures())) return;
    if (await this.dialogs.confirm('PIVOT_OFF_CENTRE', { button: 'RESET' })) this.resetFormField();
  }

  protected resetFormField(): void {
    this.form().reset(empty);
  }

  /** Takes over a calculated weight, unless the user has closed the dialog without it. */
  protected takeWeight({ Value, hideModal }: DoorWeight): void {
    if (!hideModal) return;
    this.loadSubCalculator.set(false);
    this.form.d().value.set(Value);
    this.form.d().markAsTouched();
  }
}
