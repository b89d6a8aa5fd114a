import type { SheetData } from 'write-excel-file/browser';
import type { Device } from '#core/device/device';

export interface Sheet {
  readonly sheet: string;
  readonly data: SheetData;
  readonly columns?: { width: number }[];
}

export async function writeWorkbook(sheets: readonly Sheet[]): Promise<Blob> {
  const { default: write } = await import('write-excel-file/browser');
  const named = sheets.map((sheet, i) => ({ ...sheet, sheet: sheetName(sheet.sheet, i) }));
  return write(named, { fontFamily: 'Calibri', fontSize: 11 }).toBlob();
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
    await device.openFile(path, content.type);
    return;
  }
  const link = document.createElement('a');
  link.href = address;
  link.download = name;
  link.click();
}
