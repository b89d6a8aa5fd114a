/*
 * Chooses between three views by the state of the rows. A failure is tested first, so it can't
 * pass for an empty result, and the note on missing data waits until the rows are ready. In any
 * other state, loading included, the projected form shows.
 */
import { Component, input } from '@angular/core';
import type { Loaded } from '#core/load';
import { EmptyState } from '#ui/empty-state/empty-state';
import { LoadFailed } from '#ui/load-failed/load-failed';
import type { FlatDataRow } from '../data/bom-cal-helper';

/** Shows a calculator's form once its data are loaded, or why that failed. */
@Component({
  selector: 'app-calculator-data',
  template: `
    @if (rows().error()) {
      <app-load-failed [of]="rows()" />
    } @else if (rows().isReady() && rows().value().length === 0) {
      <app-empty-state title="NO_CALCULATOR_DATA" text="NO_CALCULATOR_DATA_TEXT" />
    } @else {
      <ng-content />
    }
  `,
  imports: [EmptyState, LoadFailed],
  host: { '[attr.aria-busy]': 'rows().isLoading()' },
})
export class CalculatorData {
  readonly rows = input.required<Loaded<readonly FlatDataRow[]>>();
}
