import type { Cell, CellObject, SheetData } from 'write-excel-file/browser';
import type { Device } from '#core/device/device';

export interface Sheet {
  readonly sheet: string;
  readonly data: SheetData;
  readonly columns?: { width: number }[];
}

/** Changes each cell before it is written. Rows and columns count from 0, the header among them. */
export type CellHook = (cell: CellObject, row: number, column: number) => CellObject;

export async function writeWorkbook(sheets: readonly Sheet[], change?: CellHook): Promise<Blob> {
  const { default: write } = await import('write-excel-file/browser');
  const named = sheets.map(({ data, ...sheet }, i) => ({
    ...sheet,
    sheet: sheetName(sheet.sheet, i),
    data: change
      ? data.map((cells, row) => cells.map((cell, at) => change(cellObject(cell), row, at)))
      : data,
  }));
  const book = await write(named, { fontFamily: 'Calibri', fontSize: 11 }).toBlob();
  return new Blob([book], { type: `${book.type};charset=UTF-8` });
}

function cellObject(cell: Cell): CellObject {
  if (cell === null || cell === undefined) return {};
  return typeof cell === 'object' && 'value' in cell
    ? cell
    : { value: cell as CellObject['value'] };
}

/** A workbook whose sheet has any other name doesn't open. */
function sheetName(name: string, place: number): string {
  const allowed = name.replace(/[[\]:*?/\\]/g, ' ').slice(0, 31);
  return allowed.replace(/^[\s']+|[\s']+$/g, '') || `Sheet ${place + 1}`;
}

/** Hands the user a file to keep; phones put it among his own and show it. */
export async function saveFile(device: Device, name: string, content: Blob): Promise<void> {
  const address = URL.createObjectURL(content);
  setTimeout(() => URL.revokeObjectURL(address), 60_000);
  if (device.isPhone) {
    const path = `external/Download/${name.replace(/[\\/]/g, ' ')}`;
    await device.files.download(address, path);
    await device.openFile(path, content.type.split(';')[0]); // apps are found by the bare type
    return;
  }
  const link = document.createElement('a');
  link.href = address;
  link.download = name;
  link.click();
}
