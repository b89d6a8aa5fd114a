/*
 * Reads invitations from the rows of a sheet and collects what is wrong with them. Codes and
 * answers are trimmed first, and both results are built from these cells, so records and faults
 * agree on row numbers, which start at 1 for the first row given.
 */
import { codeFaults, type NumberedCode } from '#data/classroom/user-check';
import type { SheetRow } from '#ui/sheets/read-sheets';

export interface SheetInvitation extends NumberedCode {
  readonly isAccepted: boolean;
}

/** Characters that user codes can't have, since they are sent in a list. */
const separators = /[,|]/;

/** The users in a sheet, with the faults of its rows. */
export function invitationsIn(rows: readonly SheetRow[]): {
  readonly records: readonly SheetInvitation[];
  readonly faults: readonly string[];
} {
  const cells = rows.map((row) => ({
    code: row['User_Code']?.trim() ?? '',
    answer: row['Auto Accept']?.trim().toUpperCase() ?? '',
  }));
  const codes = codeFaults(
    cells.map(({ code }) => code),
    (row) => `User_Code column is missing or value is empty at row no ${row}.`,
  );
  // Each row adds three entries to the faults, with '' where a check passes. A row with a faulty
  // code still has a record.
  return {
    records: cells.map(({ answer, code }, i) => ({
      code,
      row: i + 1,
      isAccepted: answer === 'YES',
    })),
    faults: cells.flatMap(({ answer, code }, i) => [
      codes[i] ?? '',
      separators.test(code) ? `'${code}' is not a valid user code at row no ${i + 1}.` : '',
      acceptFault(answer, i + 1),
    ]),
  };
}

function acceptFault(answer: string, row: number): string {
  if (!answer) return `Auto accept column is missing or value is empty at row no ${row}.`;
  return ['NO', 'YES'].includes(answer)
    ? ''
    : `Auto accept should be 'YES' or 'NO' at row no ${row}.`;
}
