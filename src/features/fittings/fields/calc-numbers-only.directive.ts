import { Directive } from '@angular/core';
import { NumbersDirective } from '#ui/fields/numbers.directive';

/** The number in a typed measure, with a comma or a point; undefined if there is none. */
export function measureOf(text: string): number | undefined {
  const number = text.trim() ? Number(text.replace(',', '.')) : NaN;
  return Number.isNaN(number) ? undefined : number;
}

/** A field for a measure. */
@Directive({ selector: 'input[NumbersOnly], input[NewNumbersOnly]' })
export class CalcNumbersOnlyDirective extends NumbersDirective {}
