import type { Say } from '#core/say';
import { readStatus } from '#data/courses/status';
import { textOf } from '#data/reports/report-fields';
import type { ReportRow } from '#data/reports/report-filter-util';
import { firstLook, type GridColumn, type GridLook } from '#ui/admin-grid/grid-rows';
import { columnsAsSent } from '#ui/report-grid/report-columns';
import { tellingMembers } from '#ui/report-grid/row-figures';

/**
 * Columns for what the rows tell people. Masters keep the names that the tenant gave them, and
 * statuses stand in the reader's language.
 */
export function tellingColumns(
  rows: readonly ReportRow[],
  say: Say,
  masters: readonly string[] = [],
): GridColumn<ReportRow>[] {
  const told = new Set(tellingMembers(rows));
  return columnsAsSent(rows, say)
    .filter(({ field }) => told.has(field))
    .map((column, i, all) => ({ ...column, isName: !i && all.length > 3 })) // phones tell what is what
    .map((column) => {
      const { field } = column;
      if (masters.includes(field)) return { ...column, name: field };
      const statusOf = (row: ReportRow) => readStatus(textOf(row[field]));
      const isStatus = rows.every((row) => !textOf(row[field]) || statusOf(row).progress);
      return isStatus ? { ...column, text: (row) => say(statusOf(row).text) } : column;
    });
}

interface ShownReport {
  readonly type: number;
}

/** Each view begins on the first page; another report also in its own order and size. */
export function lookAnew(
  { type }: ShownReport,
  before?: { readonly source: ShownReport; readonly value: GridLook },
): GridLook {
  return before?.source.type === type ? { ...before.value, page: 1 } : firstLook;
}

/** A course or assessment to narrow a report to. */
export interface ReportItem {
  readonly id: string;
  readonly text: string;
}

/** The rows of a reply, whether they stand alone or in a record. */
export function rowsIn(reply: unknown): ReportRow[] {
  if (Array.isArray(reply)) return reply.filter(Boolean) as ReportRow[];
  if (!reply || typeof reply !== 'object') return [];
  const lists = Object.values(reply).filter(Array.isArray);
  return lists.length ? rowsIn(lists[0]) : [reply as ReportRow];
}

export function flagged(rows: readonly ReportRow[], flag: number | string): ReportRow[] {
  return rows.filter(({ TableFlag }) => textOf(TableFlag).trim() === String(flag));
}

/** Only the service knows what it calls a drop-down's members: a text to read, and a value. */
export function itemsIn(rows: readonly ReportRow[]): ReportItem[] {
  const telling = tellingMembers(rows);
  const isWords = (name: string) => rows.some((row) => Number.isNaN(Number(textOf(row[name]))));
  const name = telling.find(isWords) ?? telling[0] ?? '';
  return rows.map((row) => {
    const value = Object.keys(row).find((key) => key !== 'TableFlag' && key !== name);
    return { id: textOf(row[value ?? name]), text: textOf(row[name]) };
  });
}

/** Rows about one item, which they name by its id or by its text. */
export function about(rows: readonly ReportRow[], item: ReportItem | undefined): ReportRow[] {
  if (!item) return [...rows];
  const isId = (name: string) => /id$/i.test(name) && !/user|domain/i.test(name);
  const named = rows.filter((row) =>
    Object.entries(row).some(([name, value]) => !isId(name) && textOf(value) === item.text),
  );
  // A row has ids of several kinds, and another item's may be the same number.
  if (named.length) return named;
  return rows.filter((row) =>
    Object.entries(row).some(([name, value]) => isId(name) && textOf(value) === item.id),
  );
}
