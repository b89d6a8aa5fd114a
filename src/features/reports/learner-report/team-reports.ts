import { textOf } from '#data/reports/report-fields';
import type { ReportRow } from '#data/reports/report-filter-util';
import type { MasterFilterGroup } from '#protocol/reports/paths';
import { tellingMembers } from '#ui/report-grid/row-figures';
import { flagged } from './report-rows';

/** The results of all learners in a team together. */
export interface TeamReport {
  readonly series: readonly ReportRow[];
  /** How many have something to learn. Next comes how many have completed it. */
  readonly assigned: string;
  readonly completed: string;
  /** The user masters that are columns of the table. */
  readonly masters: readonly string[];
}

/**
 * Reads the rows of a reply. The letter stands for reports on courses ("C") or assessments ("A").
 */
export function readTeamReport(
  rows: readonly ReportRow[],
  letter: 'A' | 'C',
  before?: TeamReport,
): TeamReport {
  const [counts] = flagged(rows, `${letter}2`);
  const masters = flagged(rows, `${letter}3`);
  return {
    series: flagged(rows, `${letter}1`),
    assigned: counts ? textOf(counts['NoofAssignedUsers']) : (before?.assigned ?? ''),
    completed: counts ? textOf(counts['NoofcompletedUsers']) : (before?.completed ?? ''),
    masters: masters.map((row) => textOf(row[tellingMembers(masters)[0] ?? ''])),
  };
}

/** The day "2024-03-04" as the service wants it: the day first, without zeros. */
export function sentDay(day: string): string {
  return day && day.split('-').reverse().map(Number).join('/');
}

export interface MasterChoice {
  readonly master: MasterFilterGroup;
  /** The id of the chosen value; "" for none. */
  readonly value: string;
}

/**
 * The user masters with their chosen values. A value limits the next master to those below it,
 * unless none is. Choices that are no longer on offer are cleared.
 */
export function chooseMasters(
  masters: readonly MasterFilterGroup[],
  chosen: readonly string[],
  narrows: boolean,
): MasterChoice[] {
  let above = '';
  return masters.map((master, at) => {
    const parentsOf = ({ ParentID }: (typeof master.FilterCol)[number]) =>
      textOf(ParentID)
        .split(',')
        .filter((id) => Number(id));
    const isBelow = narrows && above && master.FilterCol.some((one) => parentsOf(one).length);
    const parent = above;
    const FilterCol = isBelow
      ? master.FilterCol.filter((one) => parentsOf(one).includes(parent))
      : master.FilterCol;
    const wanted = chosen[at] ?? '';
    above = FilterCol.some(({ MasterDataID }) => String(MasterDataID) === wanted) ? wanted : '';
    return { master: { ...master, FilterCol }, value: above };
  });
}
