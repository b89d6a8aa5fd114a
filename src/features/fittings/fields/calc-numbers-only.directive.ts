import { Directive } from '@angular/core';
import { NumbersDirective } from '#ui/fields/numbers.directive';

/** A typed measure as a number, whichever sign parts its decimals; nothing without one. */
export function measureOf(text: string): number | undefined {
  const number = text.trim() ? Number(text.replace(',', '.')) : NaN;
  return Number.isNaN(number) ? undefined : number;
}

/** A field for a measure. */
@Directive({ selector: 'input[NumbersOnly], input[NewNumbersOnly]' })
export class CalcNumbersOnlyDirective extends NumbersDirective {}
