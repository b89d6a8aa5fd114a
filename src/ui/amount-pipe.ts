import { Pipe, type PipeTransform } from '@angular/core';
import { pageLanguage } from '#core/day-text';

/** An amount as the page's language writes it: "29,993". What is no number stays as it is. */
@Pipe({ name: 'amount' })
export class AmountPipe implements PipeTransform {
  transform(value: number | string | null | undefined): string {
    const text = String(value ?? '');
    const isAmount = /^-?\d{4,15}(\.\d+)?$/.test(text);
    return isAmount ? Number(text).toLocaleString(pageLanguage()) : text;
  }
}
