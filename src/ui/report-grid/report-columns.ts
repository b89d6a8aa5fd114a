import { formatDate } from '@angular/common';
import type { Say } from '#core/say';
import { type ReportRow, ReportFilterUtil } from '#data/reports/report-filter-util';
import { textOf } from '#data/reports/report-fields';
import { yearOrDayFirst } from '#protocol/dates';
import { type CellValue, columnsOf, type GridColumn } from '../admin-grid/grid-rows';
import { readableName } from '../admin-grid/other-columns';
import type { SheetRecord } from '../sheets/report-sheet';

/** What a report's grid shows, and how. */
export interface ReportGridOptions {
  readonly data: readonly ReportRow[];
  /** Names the workbook and its sheet. */
  readonly xlsFileName: string;
  readonly pageSize?: number;
  /** What the rows were chosen by, for the workbook. */
  readonly formFillData?: SheetRecord;
  /** Members that nobody needs to see. */
  readonly deleteColumn?: readonly string[];
  /** Days, and with `Hours` 1 also their times. */
  readonly dateFormatCloumn?: readonly { readonly Column: string; readonly Hours: 0 | 1 }[];
  /** Whether masters, whose names begin with "_#", stand after all others. */
  readonly sequenceChange?: boolean;
}

const usualDays = [
  { Column: 'DateOfJoining', Hours: 0 },
  { Column: 'LastAccessedDate', Hours: 1 },
  { Column: 'CourseCompletionDate', Hours: 0 },
] as const;

const mark = '_#';

/**
 * The rows with a member for each master that `UserMasterDetails` names, "Region:North|Grade:A|".
 * Those without masters stay as they are: there may be thirty thousand.
 */
export function rowsWithMasters(rows: readonly ReportRow[]): ReportRow[] {
  return rows.map((row) => {
    const masters = textOf(row['UserMasterDetails']).split('|').slice(0, -1);
    if (!masters.length) return row;
    const whole: Record<string, unknown> = Object.assign({}, row);
    for (const master of masters) {
      const [name = ''] = master.split(':');
      whole[name] = master.slice(name.length + 1);
    }
    return whole;
  });
}

/** The columns of these rows that people see. */
export function shownNames(rows: readonly ReportRow[], options: ReportGridOptions): string[] {
  const hidden = new Set([...(options.deleteColumn ?? []), 'UserMasterDetails']);
  return columnNames(rows, options).filter((name) => !hidden.has(name));
}

/** Every column that any row has. */
export function columnNames(
  rows: readonly ReportRow[],
  { sequenceChange }: Pick<ReportGridOptions, 'sequenceChange'> = {},
): string[] {
  const names = columnsOf(rows).map(({ field }) => field);
  const isLast = (name: string) => Boolean(sequenceChange) && name.includes(mark);
  return [...names.filter((name) => !isLast(name)), ...names.filter(isLast)];
}

export function bareName(name: string): string {
  return name.slice(name.includes(mark) ? name.indexOf(mark) + mark.length : 0);
}

/** What a column is called, where the texts know it; else its bare name. */
export function columnTitle(name: string, say: Say): string {
  const key = `Report-${name}`;
  const title = say(key);
  return title === key ? bareName(name) : title;
}

/** A column's title, where a name that no text knows is written as people write it. */
export function memberTitle(name: string, say: Say): string {
  const title = columnTitle(name, say);
  return title === name ? readableName(title) : title;
}

/** Pixels for a column, by how long its name is. */
export function columnWidth({ length }: string): number {
  return length <= 15 ? 150 : length <= 20 ? 200 : length <= 25 ? 250 : 300;
}

const isoMoment = /^\d{4}-\d\d-\d\dT\d\d:\d\d/;
/** The service writes this day where there is none. */
const noMoment = /^1900-01-01/;

/** Whether a column holds days, 0, or times, 1, whatever it is called; gaps in it don't count. */
function momentsIn(rows: readonly ReportRow[], field: string): 0 | 1 | undefined {
  let hours: 0 | 1 | undefined;
  for (const row of rows) {
    const value = ReportFilterUtil.checkValue(row[field]);
    if (value === '-') continue;
    const text = textOf(value);
    if (!isoMoment.test(text)) return undefined;
    hours ||= text.includes('T00:00') ? 0 : 1;
  }
  return hours;
}

/** How the grid shows a column. Days are written in one way for everybody. */
export function gridColumn(
  field: string,
  name: string,
  { data = [], dateFormatCloumn = usualDays }: Partial<ReportGridOptions>,
): GridColumn<ReportRow> {
  const shown = (row: ReportRow) =>
    ReportFilterUtil.checkValue(noMoment.test(textOf(row[field])) ? '' : row[field]) as CellValue;
  const named = dateFormatCloumn.find(({ Column }) => Column === field);
  const hours = named?.Hours ?? momentsIn(data, field);
  if (hours === undefined) return { field, name, value: shown };
  const format = hours ? 'dd/MM/yyyy HH:mm:ss' : 'dd/MM/yyyy';
  const dayOf = (row: ReportRow) => yearOrDayFirst(textOf(shown(row)));
  return {
    field,
    name,
    value: dayOf,
    text: (row) => {
      const date = dayOf(row);
      return date ? formatDate(date, format, 'en') : String(shown(row));
    },
  };
}

/**
 * Columns for rows whose members only the server knows: all of them, in order of appearance. The
 * first names the row, so that phones write at each of the others what it is.
 */
export function columnsAsSent(rows: readonly ReportRow[], say: Say): GridColumn<ReportRow>[] {
  return columnsOf(rows).map(({ field }, i) => {
    const Hours = momentsIn(rows, field);
    const days = Hours === undefined ? {} : { dateFormatCloumn: [{ Column: field, Hours }] };
    return { ...gridColumn(field, memberTitle(field, say), days), isName: i === 0 };
  });
}
