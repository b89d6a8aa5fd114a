import type { MasterRow } from '#protocol/communication/records';
import { isOn } from '#protocol/is-on';

/** Codes in a text that joins them. They are the same in any case. */
export function codesIn(text: string | undefined): string[] {
  return (text ?? '')
    .toUpperCase()
    .split(',')
    .map((code) => code.trim())
    .filter(Boolean);
}

/** What can be chosen: rows in use, and those that a record has already. */
export function offeredMasters(
  rows: readonly MasterRow[],
  code: string,
  chosen: readonly string[] = [],
): { readonly id: string; readonly text: string; readonly row: MasterRow }[] {
  return rows
    .map((row) => ({
      id: String(row[code] ?? '').toUpperCase(),
      text: String(row['name'] ?? row['identifier'] ?? ''),
      row,
    }))
    .filter(
      ({ id, row }) => (isOn(row['isActive']) && !isOn(row['isDeleted'])) || chosen.includes(id),
    );
}
