import { columnsOf, type GridColumn } from './grid-rows';

/** "User_Code" and "UserCode" as people write it: "User code". */
export const readableName = (name: string) =>
  name
    .replaceAll('_', ' ')
    .replace(/(?<=[a-z])[A-Z]/g, ' $&')
    .replace(/ [A-Z](?=[a-z])/g, (letter) => letter.toLowerCase());

/** What the server tells beside the columns that a page knows, but for what only computers read. */
export function otherColumns<Row extends object>(
  rows: readonly Row[],
  ...known: readonly (keyof Row & string)[]
): GridColumn<Row>[] {
  return columnsOf(rows)
    .filter(({ field }) => !known.some((one) => one === field) && !/^ref_|^domain/i.test(field))
    .map(({ field }, i) => ({
      field: field as keyof Row & string,
      name: readableName(field),
      isSpare: i > 0 && !/status/i.test(field),
    }));
}
