import { columnsOf, type GridColumn } from './grid-rows';

/** "User_Code", "userCode" and "UserCode" as people write it, "User code", and "POINTS" in small letters. */
export function readableName(name: string): string {
  if (/^[A-Z]{4,}$/.test(name)) return name.slice(0, 1) + name.slice(1).toLowerCase();
  return name
    .replaceAll('_', ' ')
    .replace(/(?<=[a-z])[A-Z]/g, ' $&')
    .replace(/ [A-Z](?=[a-z])/g, (letter) => letter.toLowerCase())
    .replace(/^[a-z]/, (letter) => letter.toUpperCase());
}

/** Columns for fields that the page doesn't name itself, except those that only computers read. */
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
