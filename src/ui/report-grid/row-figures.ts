import type { Say } from '#core/say';
import { readStatus } from '#data/courses/status';
import { textOf } from '#data/reports/report-fields';
import type { ReportRow } from '#data/reports/report-filter-util';
import { columnsOf } from '../admin-grid/grid-rows';
import type { ChartFigures } from '../chart/chart-figures';
import { memberTitle } from './report-columns';

/** "Ref_UserId", "RefCourseId", "CourseID", "step_id" and "TableFlag", but not "Paid". */
const forComputers = /^Ref(_|[A-Z])|(^|[a-z_])I[Dd]s?$|(^|_)ids?$|[Ff]lag$/;

/** The members that say something to people: no ids, no flags, nothing that is empty in all rows. */
export function tellingMembers(rows: readonly ReportRow[]): string[] {
  return columnsOf(rows)
    .map(({ field }) => field)
    .filter((name) => !forComputers.test(name) && rows.some((row) => textOf(row[name]).trim()));
}

/**
 * What a chart shows of rows whose members only the server knows: the first text of a row is its
 * label, its numbers are figures under their own names. Rows without numbers are counted by their
 * status, others only if `countsStates` says so.
 */
export function rowFigures(
  rows: readonly ReportRow[],
  say: Say,
  countsStates = false,
): ChartFigures {
  const members = tellingMembers(rows);
  const every = (name: string, fits: (text: string) => boolean) =>
    rows.every((row) => !textOf(row[name]).trim() || fits(textOf(row[name])));
  const isNumber = (text: string) => Number.isFinite(Number(text));
  const figures = members.filter((name) => !/code$/i.test(name) && every(name, isNumber));
  const texts = members.filter((name) => !figures.includes(name));
  const status = texts
    .slice(1) // a status that comes first names its row
    .find((name) => every(name, (text) => readStatus(text).progress !== null));
  if (status && (countsStates || !figures.length)) return countedBy(status, rows, say);

  const [only] = rows;
  if (only && rows.length === 1 && !texts.length) {
    const values = figures.map((name) => Number(only[name]));
    return {
      labels: figures.map((name) => memberTitle(name, say)),
      series: [{ name: '', values }],
    };
  }
  const labelOf = (row: ReportRow, at: number) =>
    texts.map((name) => textOf(row[name]).trim()).find(Boolean) ?? String(at + 1);
  return {
    labels: rows.map(labelOf),
    series: figures.map((name) => ({
      name: memberTitle(name, say),
      values: rows.map((row) => Number(textOf(row[name]))),
    })),
  };
}

/** The accent says "done" everywhere, grey "still to come"; the others serve a second word for the same. */
const stateColours = { done: 0, begun: 1, missed: 2, open: 5 };
const otherColours = [4, 3];

function countedBy(status: string, rows: readonly ReportRow[], say: Say): ChartFigures {
  const counts = new Map<string, number>();
  const colours = new Map<string, number>();
  for (const row of rows) {
    const { progress, text } = readStatus(textOf(row[status]));
    if (!text) continue;
    counts.set(text, (counts.get(text) ?? 0) + 1);
    if (!progress || colours.has(text)) continue;
    const wanted = [stateColours[progress], ...otherColours];
    const taken = [...colours.values()];
    colours.set(text, wanted.find((one) => !taken.includes(one)) ?? stateColours[progress]);
  }
  return {
    labels: [...counts.keys()].map((text) => say(text)),
    series: [{ name: memberTitle(status, say), values: [...counts.values()] }],
    colours: [...colours.values()],
  };
}
