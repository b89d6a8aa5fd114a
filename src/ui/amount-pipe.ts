import { Pipe, type PipeTransform } from '@angular/core';
import { pageLanguage } from '#core/day-text';

/** Writes a number as the page's language does, with all its digits: "29,993". Other texts stay. */
export function amountText(value: number | string | null | undefined): string {
  const text = String(value ?? '');
  const [isAmount, fraction = ''] = /^-?(?:0|[1-9]\d{0,14})(?:\.(\d{1,15}))?$/.exec(text) ?? [];
  if (!isAmount) return text;
  const minimumFractionDigits = fraction.length;
  return Number(text).toLocaleString(pageLanguage(), {
    minimumFractionDigits,
    maximumFractionDigits: minimumFractionDigits,
  });
}

@Pipe({ name: 'amount' })
export class AmountPipe implements PipeTransform {
  readonly transform = amountText;
}
