import { computed, linkedSignal, type Signal, signal, type TemplateRef } from '@angular/core';
import type { Loaded } from '#core/load';
import { hopelessIn } from '#core/refusal';
import type { Say } from '#core/say';
import { searched } from '#core/searched';
import type { Segment } from '#core/target-address';
import { readableDay, yearFirst } from '#protocol/dates';
import { fieldNames } from '#protocol/field-names';

/** A list that may be on its way, or have failed. */
export type LoadedRows<Row> = Pick<
  Loaded<readonly Row[]>,
  'value' | 'status' | 'error' | 'isLoading' | 'hasCome' | 'reload'
> & {
  /** Loads the rows on view again, for lists where `reload` would begin at the first ones. */
  readonly renew?: () => unknown;
};

/**
 * The rows stay in view when they can't be loaded anew, as after an action without a network;
 * `error` tells that. They go when their user may no longer have them, or nobody asks for any.
 */
export function lastingRows<Row>(rows: LoadedRows<Row>): LoadedRows<Row> {
  const { error, hasCome, isLoading, status, value } = rows;
  if (!hasCome) return rows;
  const kept = linkedSignal<
    [mayStay: boolean, latest?: readonly Row[]],
    readonly Row[] | undefined
  >({
    source: () => [
      hasCome() && status() !== 'idle' && !hopelessIn(error()),
      status() === 'ready' ? value() : undefined,
    ],
    computation: ([mayStay, latest], before) => latest ?? (mayStay ? before?.value : undefined),
  });
  return {
    value: computed(() => kept() ?? value()),
    status: computed(() => (kept()?.length ? 'ready' : status())),
    error,
    isLoading,
    reload: () => rows.reload(),
    renew: rows.renew ?? (() => rows.reload()),
  };
}

/** Wraps rows that the page has already, for blocks that want a loaded list. */
export function rowsAtHand<Row>(value: Signal<readonly Row[]>): LoadedRows<Row> {
  const [status, error, isLoading] = [signal('ready' as const), signal(undefined), signal(false)];
  return { value, status, error, isLoading, reload: () => undefined };
}

export type CellValue = string | number | boolean | Date | null | undefined;

export interface GridColumn<Row> {
  /** Tells the columns apart. Its value is what the column shows, unless the column says otherwise. */
  readonly field: keyof Row & string;
  /** The title's text key. */
  readonly title?: string;
  /** A title that isn't translated, such as the name of a master. */
  readonly name?: string;
  /** The heading that it shares with the columns beside it. */
  readonly group?: string;
  /** Whether it names the row; else the first column does. */
  readonly isName?: boolean;
  /**
   * What the column sorts and exports by: numbers and days as such, read by a function that knows
   * how the server writes them.
   */
  readonly value?: (row: Row) => CellValue;
  /** The cell's text, if it differs from the value. */
  readonly text?: (row: Row) => string;
  /**
   * Draws the cell, with the row in `let-row`. Without text or value there is nothing to sort,
   * filter or export.
   */
  readonly template?: Signal<TemplateRef<unknown> | undefined>;
  /** The least room for it, in pixels; unless given, what its texts need. */
  readonly width?: number;
  /** Whether narrow screens leave the column out. */
  readonly isSpare?: boolean;
  /** Whether the column is hidden until the user picks it. */
  readonly isHidden?: boolean;
  /** Its texts open their rows: on a page of their own, whose words it gives, or as the list does. */
  readonly opens?: boolean | ((row: Row) => readonly Segment[]);
  /** Makes the cell a field, and gets what the user enters: a boolean from a tick, else a text. */
  readonly change?: (row: Row, entered: string | boolean) => void;
  /** What is wrong with the cell. */
  readonly fault?: (row: Row) => string;
}

export interface Order {
  readonly field: string;
  readonly isDescending?: boolean;
}

/** How a list is looked at. */
export interface GridLook {
  /** The texts to filter by, for each column. */
  readonly wanted: Readonly<Record<string, string>>;
  /** The order that the user has chosen; without it the list's own counts. */
  readonly order?: Order;
  /** Rows on a page; 0 until somebody chooses. */
  readonly size: number;
  readonly page: number;
}

export const firstLook: GridLook = { wanted: {}, size: 0, page: 1 };

export function hasText<Row>({ template, text, value }: GridColumn<Row>): boolean {
  return !template || Boolean(text ?? value);
}

export function cellValue<Row>(row: Row, { field, text, value }: GridColumn<Row>): CellValue {
  return value ? value(row) : text ? text(row) : (row[field] as CellValue);
}

/** What a column is called where its heading is out of sight. */
export function wholeTitle<Row>({ group, name, title }: GridColumn<Row>, say: Say): string {
  const own = name ?? (title ? say(title) : '');
  return group ? `${group} – ${own}` : own;
}

/** Neighbours with the same heading; a column without one stands alone. */
export function groupColumns<Row>(
  columns: readonly GridColumn<Row>[],
): { readonly group: string; readonly columns: readonly GridColumn<Row>[] }[] {
  const groups: { group: string; columns: GridColumn<Row>[] }[] = [];
  for (const column of columns) {
    const { group = '' } = column;
    const last = groups.at(-1);
    if (group && last?.group === group) last.columns.push(column);
    else groups.push({ group, columns: [column] });
  }
  return groups;
}

/** What a cell says; days stand in the user's own order. */
export function cellText<Row>(row: Row, column: GridColumn<Row>, dayOrder: string): string {
  if (column.text) return column.text(row);
  const value = cellValue(row, column);
  if (value instanceof Date) return readableDay(value, dayOrder);
  const text = String(value ?? '');
  // A day without a time may be somebody’s name for the row, and stays as written.
  const moment = /^\d{4}-\d\d-\d\dT\d\d:\d\d/.test(text) ? yearFirst(text) : undefined;
  if (!moment) return text;
  if (moment.getFullYear() === 1900) return ''; // the service writes such days for none
  const clock = moment.toTimeString().slice(0, 5);
  return `${readableDay(moment, dayOrder)} ${clock}`.replace(' 00:00', '');
}

/** Whether a value is more than blank or dashes. */
export function isFilled(value: CellValue): boolean {
  return value !== '' && value !== '-' && /[^\s-]/.test(String(value ?? ''));
}

/** Whether a column's cells mean nothing without its name: those of numbers, days and flags. */
export function isBare<Row>(
  rows: readonly Row[],
  column: GridColumn<Row>,
  dayOrder: string,
): boolean {
  if (column.template || column.change) return false;
  const row = rows.find((one) => isFilled(cellText(one, column, dayOrder)));
  return (
    row !== undefined &&
    /^([\d\s.,:/%+-]+|true|false|yes|no)$/i.test(cellText(row, column, dayOrder))
  );
}

/** Columns for rows whose members nobody knows before: each member of any row, under its name. */
export function columnsOf(rows: readonly object[]): GridColumn<Record<string, unknown>>[] {
  return fieldNames(rows).map((name) => ({ field: name, name }));
}

/** Rows whose cells contain what is looked for in their columns, in any case. */
export function filterRows<Row>(
  rows: readonly Row[],
  columns: readonly GridColumn<Row>[],
  wanted: Readonly<Record<string, string>>,
  dayOrder: string,
): readonly Row[] {
  const conditions = columns
    .filter(({ field }) => wanted[field]?.trim())
    .map((column) => ({ column, isFound: searched(wanted[column.field] ?? '') }));
  if (!conditions.length) return rows;
  return rows.filter((row) =>
    conditions.every(({ column, isFound }) => isFound(cellText(row, column, dayOrder))),
  );
}

const collator = new Intl.Collator('en', { sensitivity: 'base', numeric: true });

/** Numbers by their size, days by time, all else by the alphabet; equal ones keep their places. */
export function sortRows<Row>(
  rows: readonly Row[],
  columns: readonly GridColumn<Row>[],
  { field, isDescending = false }: Order,
): Row[] {
  const sign = isDescending ? -1 : 1;
  const column = columns.find((one) => one.field === field) ?? {
    field: field as keyof Row & string,
  };
  return rows
    .map((row) => ({ row, value: cellValue(row, column) }))
    .sort((one, other) => sign * compare(one.value, other.value))
    .map(({ row }) => row);
}

/** Compares two values; empty ones come first. */
function compare(one: CellValue, other: CellValue): number {
  const isMissing = (value: CellValue) => value === undefined || value === null || value === '';
  if (isMissing(one) || isMissing(other)) return Number(isMissing(other)) - Number(isMissing(one));
  return typeof one === 'string' || typeof other === 'string'
    ? collator.compare(String(one), String(other))
    : Number(one) - Number(other);
}

/** Choices for the rows on a page: 10, then steps of 50 below the count, and all of them. */
export function pageSizes(count: number): number[] {
  if (count <= 10) return count ? [count] : [];
  const steps = Array.from({ length: Math.ceil(count / 50) - 1 }, (_, i) => 50 * (i + 1));
  return [10, ...steps, count];
}
