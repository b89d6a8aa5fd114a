import { codeFaults, type NumberedCode } from '#data/classroom/user-check';
import type { SheetRow } from '#ui/sheets/read-sheets';

export interface SheetTrainer extends NumberedCode {
  /** The name of the rights profile that he gets. */
  readonly authority: string;
}

/** Characters that codes and names can't have, since they are sent in a list. */
const separators = /[,|]/;

/** The trainers in a sheet, with the faults of its rows. */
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
