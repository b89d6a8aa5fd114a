/*
 * Puts rows in order for a template; being impure, it runs at each change detection, so rows added
 * to the same array are sorted too.
 */
import { Pipe, type PipeTransform } from '@angular/core';

/** Sorts the list itself, ascending by one field. */
@Pipe({ name: 'sort', pure: false })
export class SortPipe implements PipeTransform {
  transform<Row extends object>(
    list: Row[] | null | undefined,
    field: keyof Row,
  ): Row[] | undefined {
    if (!Array.isArray(list)) return undefined;
    return list.sort((a, b) => (a[field] < b[field] ? -1 : a[field] > b[field] ? 1 : 0));
  }
}
