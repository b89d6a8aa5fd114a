import type { Signal, TemplateRef } from '@angular/core';
import type { Loaded } from '#core/load';
import { readableDay } from '#protocol/dates';

/** What identifies a row. */
export type RowKey = string | number;

/** A list that may be on its way, or have failed. */
export type LoadedRows<Row> = Pick<
  Loaded<readonly Row[]>,
  'value' | 'status' | 'error' | 'isLoading' | 'reload'
>;

export interface GridColumn<Row> {
  readonly field: keyof Row & string;
  /** The title's text key. */
  readonly title?: string;
  /** A title that is nobody's to translate, such as the name of a master. */
  readonly name?: string;
  /** What the cell says, where that isn't the field's own value. */
  readonly text?: (row: Row) => string;
  /** Text unless given. */
  readonly kind?: 'date' | 'number';
  /** One can do without it on a narrower screen. */
  readonly isSpare?: boolean;
  /** Its texts open their rows. */
  readonly opens?: boolean;
  /** Draws the cell, with the row in `let-row`. */
  readonly template?: Signal<TemplateRef<unknown> | undefined>;
}

export interface Order {
  readonly field: string;
  readonly isDescending?: boolean;
}

/** What a cell says; days stand in the user's own order. */
export function cellText<Row>(
  row: Row,
  { field, kind, text: say }: GridColumn<Row>,
  dayOrder: string,
): string {
  if (say) return say(row);
  const text = plain(row[field]);
  return kind === 'date' ? readableDay(text, dayOrder) : text;
}

const collator = new Intl.Collator('en', { sensitivity: 'base' });

/** Rows whose cells contain what is looked for in their columns, in any case. */
export function filterRows<Row>(
  rows: readonly Row[],
  columns: readonly GridColumn<Row>[],
  wanted: Readonly<Record<string, string>>,
  dayOrder: string,
): readonly Row[] {
  const conditions = columns
    .map((column) => ({ column, text: (wanted[column.field] ?? '').trim().toLowerCase() }))
    .filter(({ text }) => text);
  if (!conditions.length) return rows;
  return rows.filter((row) =>
    conditions.every(({ column, text }) =>
      cellText(row, column, dayOrder).toLowerCase().includes(text),
    ),
  );
}

/** Numbers by their size, all else by the alphabet; equal ones keep their places. */
export function sortRows<Row extends object>(
  rows: readonly Row[],
  { field, isDescending = false }: Order,
): Row[] {
  const sign = isDescending ? -1 : 1;
  return rows
    .map((row) => ({ row, value: (row as Record<string, unknown>)[field] }))
    .sort((one, other) => sign * compare(one.value, other.value))
    .map(({ row }) => row);
}

function compare(one: unknown, other: unknown): number {
  return typeof one === 'number' && typeof other === 'number'
    ? one - other
    : collator.compare(plain(one), plain(other));
}

function plain(value: unknown): string {
  return String((value as string | number | boolean | null | undefined) ?? '');
}

/** Choices for the rows on a page: 10, then steps of 50 below the count, and all of them. */
export function pageSizes(count: number): number[] {
  if (count <= 10) return count ? [count] : [];
  const steps = Array.from({ length: Math.ceil(count / 50) - 1 }, (_, i) => 50 * (i + 1));
  return [10, ...steps, count];
}
