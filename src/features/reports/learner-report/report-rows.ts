import type { Say } from '#core/say';
import { readStatus } from '#data/courses/status';
import { textOf } from '#data/reports/report-fields';
import type { ReportRow } from '#data/reports/report-filter-util';
import { firstLook, type GridColumn, type GridLook } from '#ui/admin-grid/grid-rows';
import { columnsAsSent } from '#ui/report-grid/report-columns';
import { tellingMembers } from '#ui/report-grid/row-figures';

/**
 * The columns that mean something to people. User masters keep the tenant's names, and statuses are
 * translated.
 */
export function tellingColumns(
  rows: readonly ReportRow[],
  say: Say,
  masters: readonly string[] = [],
): GridColumn<ReportRow>[] {
  const told = new Set(tellingMembers(rows));
  return (
    columnsAsSent(rows, say)
      .filter(({ field }) => told.has(field))
      // Cards on phones have names beside their values.
      .map((column, i, all) => ({ ...column, isName: !i && all.length > 3 }))
      .map((column) => {
        const { field } = column;
        if (masters.includes(field)) return { ...column, name: field };
        const statusOf = (row: ReportRow) => readStatus(textOf(row[field]));
        const isStatus = rows.every((row) => !textOf(row[field]) || statusOf(row).progress);
        return isStatus ? { ...column, text: (row) => say(statusOf(row).text) } : column;
      })
  );
}

interface ShownReport {
  readonly type: number;
}

/**
 * The state of the list for a new view, which begins on the first page. For another report, order
 * and page size are reset, too.
 */
export function lookAnew(
  { type }: ShownReport,
  before?: { readonly source: ShownReport; readonly value: GridLook },
): GridLook {
  return before?.source.type === type ? { ...before.value, page: 1 } : firstLook;
}

/** A course or assessment to which a report can be limited. */
export interface ReportItem {
  readonly id: string;
  readonly text: string;
}

/** The rows of a reply, which may also be a record with the list. */
export function rowsIn(reply: unknown): ReportRow[] {
  if (Array.isArray(reply)) return reply.filter(Boolean) as ReportRow[];
  if (!reply || typeof reply !== 'object') return [];
  const lists = Object.values(reply).filter(Array.isArray);
  return lists.length ? rowsIn(lists[0]) : [reply as ReportRow];
}

export function flagged(rows: readonly ReportRow[], flag: number | string): ReportRow[] {
  return rows.filter(({ TableFlag }) => textOf(TableFlag).trim() === String(flag));
}

/**
 * The choices for a drop-down. Their members have no fixed names, so each row's text and value are
 * found by their form.
 */
export function itemsIn(rows: readonly ReportRow[]): ReportItem[] {
  const telling = tellingMembers(rows);
  const isWords = (name: string) => rows.some((row) => Number.isNaN(Number(textOf(row[name]))));
  const name = telling.find(isWords) ?? telling[0] ?? '';
  return rows.map((row) => {
    const value = Object.keys(row).find((key) => key !== 'TableFlag' && key !== name);
    return { id: textOf(row[value ?? name]), text: textOf(row[name]) };
  });
}

/** The rows about one course or assessment, found by its id or its name. */
export function about(rows: readonly ReportRow[], item: ReportItem | undefined): ReportRow[] {
  if (!item) return [...rows];
  const isId = (name: string) => /id$/i.test(name) && !/user|domain/i.test(name);
  const named = rows.filter((row) =>
    Object.entries(row).some(([name, value]) => !isId(name) && textOf(value) === item.text),
  );
  // Names go first: a row has ids of several kinds, so another one's may be the same number.
  if (named.length) return named;
  return rows.filter((row) =>
    Object.entries(row).some(([name, value]) => isId(name) && textOf(value) === item.id),
  );
}
