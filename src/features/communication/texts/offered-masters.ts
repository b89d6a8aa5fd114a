import type { MasterRow } from '#protocol/communication/records';
import { isOn } from '#protocol/is-on';

/**
 * The codes in a text, where they are joined. They are returned in capitals, since they may have
 * any case.
 */
export function codesIn(text: string | undefined): string[] {
  return (text ?? '')
    .toUpperCase()
    .split(',')
    .map((code) => code.trim())
    .filter(Boolean);
}

/** The choices of a drop-down: the entries in use, and those that the record has. */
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
