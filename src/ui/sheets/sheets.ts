import type { SheetData } from 'write-excel-file/browser';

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

/** Hands the user a file to keep. */
export function saveFile(name: string, content: Blob): void {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(content);
  link.download = name;
  link.click();
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
}
