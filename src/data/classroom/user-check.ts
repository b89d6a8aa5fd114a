import type { UserCheckRow } from '#protocol/classroom/paths';

type Wording = Readonly<Record<string, (code: string, row: string, batch: string) => string>>;

const sheet: Wording = {
  USERNOTEXISTS: (code, row) => `'${code}' is not a valid user code at row no ${row}.`,
  USERISTRAINER: (code, row, batch) =>
    `'${code}' is a trainer of '${batch}' Training Batch at row no ${row}.`,
  USERDEACTIVATE: (code, row) => `'${code}' user is incative at row no ${row}.`,
};

const wordings = {
  sheet,
  /** An import of trainers, who may well train. */
  trainers: { ...sheet, USERISTRAINER: () => '' },
  /** Users who stand in a sheet several times. */
  codes: {
    USERNOTEXISTS: (code) => `'${code}' is not a valid user code`,
    USERDEACTIVATE: (code) => `'${code}' user is Inactive.`,
  },
  /** Users that somebody has ticked. */
  selection: {
    USERNOTEXISTS: (code) => `'${code}' is not a valid user code.`,
    USERISTRAINER: (code, _, batch) => `'${code}' is a trainer of '${batch}' Training Batch.`,
    USERDEACTIVATE: (code) => `'${code}' user is Inactive.`,
  },
} satisfies Record<string, Wording>;

export type CheckWording = keyof typeof wordings;

/** A user code with the number of its row. */
export interface NumberedCode {
  readonly code: string;
  readonly row: number;
}

/** Users as the server checks them. */
export function checkList(codes: readonly NumberedCode[]): string {
  return codes.map(({ code, row }) => `${code}|${row}`).join();
}

/** What the server has against users; it may have something against them and not say what. */
export function userFaults(
  rows: readonly UserCheckRow[],
  kind: CheckWording,
  batchNames: ReadonlyMap<string, string>,
): string[] {
  const wording: Wording = wordings[kind];
  return rows.flatMap(({ BatchID = '', Response, User_Code = '' }) => {
    const [, code = '', row = ''] = /^(.*?)\|(.*)$/s.exec(User_Code) ?? [];
    const batch = batchNames.get(String(BatchID)) ?? String(BatchID);
    const text = User_Code.includes('|') && wording[Response]?.(code, row, batch);
    return text || [];
  });
}

/**
 * What is wrong with the user codes of a sheet, row by row: "" for a right one, undefined for the
 * further rows of a code that was told already.
 */
export function codeFaults(
  codes: readonly string[],
  missing: (row: number) => string,
  isToldOnEachRow = false,
): (string | undefined)[] {
  const counts = new Map<string, number>();
  for (const code of codes) counts.set(code, (counts.get(code) ?? 0) + 1);
  const told = new Set<string>();
  return codes.map((code, i) => {
    if (!code) return missing(i + 1);
    if (counts.get(code) === 1) return '';
    if (isToldOnEachRow) return `User '${code}' is duplicate in sheet at row no ${i + 1}.`;
    if (told.has(code)) return undefined;
    told.add(code);
    return `User '${code}' is duplicate in sheet.`;
  });
}
