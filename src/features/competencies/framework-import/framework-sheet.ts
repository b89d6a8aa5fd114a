/*
 * Checks the rows of a sheet and turns them into records for the import. The checks run in a fixed
 * order and the first that fails ends the work, so a result has either records or faults. Only
 * rows that are empty in all the columns are reported together.
 */
import type { CompetencyImportRow } from '#protocol/competencies/competencies';
import type { SheetRow } from '#ui/sheets/read-sheets';

const columns = [
  'Competency_Type',
  'Competency_Name',
  'Proficiency_Name',
  'Alias_Name',
  'Sequence',
  'Proficiency_Description',
  'Is_Active',
] as const satisfies readonly (keyof CompetencyImportRow)[];

interface SheetFault {
  readonly text: string;
  /** The beginning of the message, in bold. */
  readonly strong?: string;
  /** The number of the faulty row; missing if the text names it. */
  readonly row?: number;
  /** Whether the message stays until the user closes it. */
  readonly isBlocking?: boolean;
}

interface FrameworkSheet {
  readonly records: readonly CompetencyImportRow[];
  /** The reasons why the sheet is refused. */
  readonly faults: readonly SheetFault[];
}

const mandatory = 'All fields are mandatory.';
const letters = /^[A-Za-z ]+$/;

/** The competencies and levels in a sheet, or its first fault. */
export function frameworkIn(rows: readonly SheetRow[]): FrameworkSheet {
  // The number counts from the header as 0, so the first row below it is 1. Blank lines that the
  // reader skipped still count if the row brings its own number.
  const numbered = rows.map((cells, i) => ({ cells, row: Number(cells['__rowNum__'] ?? i + 1) }));
  const empty = numbered.filter(({ cells }) => columns.every((name) => !cells[name]));
  if (!rows.length || empty.length) {
    // Without any rows the message names row 0.
    const places = rows.length ? empty.map(({ row }) => row) : [0];
    return refusal(
      { text: 'Please upload valid Excel with only one Sheet.' },
      { text: `Row No : ${places.join(' | ')}\n${mandatory}`, strong: mandatory },
    );
  }
  const asInSheet = numbered.map(({ cells, row }) => ({ cells, row: row + 1 })); // below the header
  for (const { cells, row } of asInSheet) {
    // A missing name passes here and is caught at the end, but a missing Is_Active is refused at
    // once as not boolean.
    const { Competency_Name: name, Is_Active } = cells;
    if (name && !letters.test(name)) {
      return refusal({
        text: 'Please fill only alphabets in Competency Name!!',
        row,
        isBlocking: true,
      });
    }
    if (Is_Active !== 'TRUE' && Is_Active !== 'FALSE') {
      return refusal({
        text: 'Please fill only boolean values in Is Active field !!',
        row,
        isBlocking: true,
      });
    }
  }
  const seen = new Set<string | undefined>();
  for (const { cells, row } of asInSheet) {
    const { Sequence } = cells;
    // An empty text is left to the check for missing fields. An undefined sequence isn't skipped,
    // so a second one counts as a duplicate.
    if (Sequence === '') continue;
    if (seen.has(Sequence)) {
      return refusal({ text: 'sequence number is duplicate', row, isBlocking: true });
    }
    seen.add(Sequence);
  }
  const lacking = asInSheet.find(({ cells }) => columns.some((name) => !cells[name]));
  if (lacking) return refusal({ text: 'EXCELDATAINVALID', row: lacking.row });
  // Copies only the known columns, in their fixed order, so further columns in the sheet are never
  // sent.
  const records = rows.map(
    (cells) =>
      Object.fromEntries(
        columns.map((name) => [name, cells[name]]),
      ) as unknown as CompetencyImportRow,
  );
  return { records, faults: [] };
}

/**
 * Can stand below its use, because frameworkIn() is called only after the module has loaded.
 */
const refusal = (...faults: readonly SheetFault[]): FrameworkSheet => ({ records: [], faults });
