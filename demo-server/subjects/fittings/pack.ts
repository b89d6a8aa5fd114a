import type { FlatDataRecord } from '#protocol/fittings/records';

/** A combination of inputs, with the articles for it. */
export type Line = readonly [inputs: readonly string[], outputs: readonly string[]];

/** A calculator's data in the form in which the service sends it. */
export function pack(
  CalCode: string,
  inputs: readonly string[],
  outputs: readonly string[],
  lines: readonly Line[],
): FlatDataRecord {
  return {
    CalCode,
    InputMaster: inputs.join('~|'),
    InputData: lines.map(([values]) => values.join('~|')).join(),
    OutputMaster: outputs.join('~|'),
    OutputData: lines.map(([, values]) => values.join('~|')).join('*~'),
    IsLatestData: 1,
  };
}

/** Every combination of these columns' values. */
export function combine(...columns: readonly (readonly string[])[]): string[][] {
  return columns.reduce<string[][]>(
    (rows, values) => rows.flatMap((row) => values.map((value) => [...row, value])),
    [[]],
  );
}
