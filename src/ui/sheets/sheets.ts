import type { SheetData } from 'write-excel-file/browser';

export interface Sheet {
  readonly sheet: string;
  readonly data: SheetData;
  readonly columns?: { width: number }[];
}

export async function writeWorkbook(sheets: Sheet[]): Promise<Blob> {
  const { default: write } = await import('write-excel-file/browser');
  return write(sheets, { fontFamily: 'Calibri', fontSize: 11 }).toBlob();
}

/** Hands the user a file to keep. */
export function saveFile(name: string, content: Blob): void {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(content);
  link.download = name;
  link.click();
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
}
