import { codeFaults, type NumberedCode } from '#data/classroom/user-check';
import type { SheetRow } from '#ui/sheets/read-sheets';

export interface SheetTrainer extends NumberedCode {
  /** The name of his rights profile. */
  readonly authority: string;
}

/** Both travel in a list of pairs. */
const separators = /[,|]/;

/** The trainers of a sheet, and what is wrong with it, row by row. */
export function trainersIn(
  rows: readonly SheetRow[],
  missing: (row: number) => string,
): { readonly records: readonly SheetTrainer[]; readonly faults: readonly string[] } {
  const records = rows.map(({ Authority_Name = '', User_Code = '' }, i) => ({
    code: User_Code,
    authority: Authority_Name,
    row: i + 1,
  }));
  const codes = codeFaults(
    records.map(({ code }) => code),
    missing,
  );
  const faults = records.flatMap(({ authority, code, row }, i) => [
    codes[i] ?? '',
    separators.test(code) ? `'${code}' is not a valid user code at row no ${row}.` : '',
    authority ? '' : `Authority Missing at${row}.`,
    separators.test(authority) ? `'${authority}' is not a valid authority at row no ${row}.` : '',
  ]);
  return { records, faults };
}
