import { codeFaults, type NumberedCode } from '#data/classroom/user-check';

export interface SheetAttendance extends NumberedCode {
  /** "P" for present or "A" for absent, for each session, joined by ",". */
  readonly attendance: string;
}

const firstSession = 'Session1';

/** A mark in Latin letters. Russian and Greek keyboards have others that look just like them. */
const markIn = (cell = '') =>
  cell.replace(/^[\u0420\u03a1]$/i, 'P').replace(/^[\u0410\u0391]$/i, 'A');

/**
 * The attendance in a sheet, with the faults of its rows. The first row names the columns, the
 * second says which are sessions.
 */
export function attendanceIn(
  cells: readonly (readonly string[])[],
  batchID: string,
): { readonly records: readonly SheetAttendance[]; readonly faults: readonly string[] } {
  const [head = [], sessionRow = [], ...rows] = cells.map((row) => row.map((cell) => cell.trim()));
  const start = head.indexOf(firstSession);
  const named = head
    .map((name, at) => ({ name, at }))
    .filter(({ at }) => start >= 0 && at >= start && sessionRow[at]);
  // Without any session, each row has a fault.
  const sessions = named.length ? named : [{ name: firstSession, at: -1 }];
  const column = (name: string) => {
    const at = head.indexOf(name);
    return (row: readonly string[]) => row[at] ?? '';
  };
  const [batchOf, codeOf] = [column('Batch_ID'), column('UserCode')];
  const empty = (name: string, row: number) =>
    `${name} column is missing or value is empty at row no ${row}.`;
  const codes = codeFaults(rows.map(codeOf), (row) => empty('UserCode', row), true);
  return {
    records: rows.map((row, i) => ({
      code: codeOf(row),
      row: i + 1,
      attendance: sessions.map(({ at }) => markIn(row[at])).join(),
    })),
    faults: rows.flatMap((row, i) => {
      const [batch, code, n] = [batchOf(row), codeOf(row), i + 1];
      return [
        !batch
          ? empty('Batch_ID', n)
          : batch === batchID
            ? ''
            : `Batch_ID is wrong at row no ${n}.`,
        codes[i] ?? '',
        /[,|]/.test(code) ? `'${code}' is not a valid user code at row no ${n}.` : '',
        ...sessions.map(({ at, name }) => {
          const mark = markIn(row[at]).toUpperCase();
          if (!mark) return empty(name, n);
          const isMark = mark === 'A' || mark === 'P';
          return isMark ? '' : `${name} column value should be 'A' or 'P' at row no ${n}.`;
        }),
      ];
    }),
  };
}
