import { inject, Service } from '@angular/core';
import { Device } from '#core/device/device';
import { Helpers } from '#core/helpers';
import { injectSay, type Say } from '#core/say';
import { fieldNames } from '#protocol/field-names';
import { plainValue, reportSheet, type SheetRecord } from './report-sheet';
import { saveFile, type Sheet, writeWorkbook } from './sheets';

const criteriaHeader = ['Field Name', 'Field Value'];

/** Whether a value leaves its cell empty; 0 doesn't. */
const isNothing = (value: unknown) =>
  value === false || (Array.isArray(value) ? !value.length : value === '');

/** Writes records into a workbook and hands it to the user, after what they were chosen by. */
@Service()
export class ExcelExportService {
  private readonly device = inject(Device);

  /** The columns are those of all records unless they are given. */
  async exportAsExcelFile(
    rows: readonly SheetRecord[],
    name: string,
    criteria: SheetRecord | '' | null = {},
    columns: readonly string[] = [],
  ): Promise<void> {
    const header = columns.length ? columns : fieldNames(rows);
    if (!header.length) return;
    const chosen = this.customizeObject(criteria || {});
    const sheets = chosen.length
      ? this.createExcel([], chosen, criteriaHeader, 'SearchCriteria')
      : [];
    await whileLoading(async () => {
      const book = await writeWorkbook(this.createExcel(sheets, rows, header, name));
      await saveFile(this.device, `${name}_export_${Date.now()}.xlsx`, book);
    });
  }

  customizeObject(criteria: SheetRecord): SheetRecord[] {
    return Object.entries(criteria).map(([name, value]) => ({
      'Field Name': name,
      'Field Value': isNothing(value) ? '-' : value,
    }));
  }

  /** The workbook with one more sheet. */
  createExcel(
    workbook: readonly Sheet[],
    rows: readonly SheetRecord[],
    columns: readonly string[],
    sheetName: string,
  ): Sheet[] {
    return [...workbook, reportSheet(sheetName, rows, columns, this.say)];
  }

  protected readonly say: Say = (name) => name;
}

/** Writes workbooks whose header is in the user's language. */
@Service()
export class LocalizedExcelExportService extends ExcelExportService {
  protected override readonly say = injectSay();
}

/** One plain sheet with every column that any record has, the given ones first. */
@Service()
export class SheetExportService {
  private readonly device = inject(Device);

  async exportAsExcelFile(
    rows: readonly SheetRecord[],
    name: string,
    columns: readonly string[] = [],
  ): Promise<void> {
    const header = [...new Set([...columns, ...fieldNames(rows)])];
    const data = [header, ...rows.map((row) => header.map((column) => plainValue(row[column])))];
    await whileLoading(async () =>
      this.saveAsExcelFile(await writeWorkbook([{ sheet: 'data', data }]), name),
    );
  }

  saveAsExcelFile(content: Blob, name: string): Promise<void> {
    return saveFile(this.device, `${name}.xlsx`, content);
  }
}

/** Shows the loader while a workbook is written, which takes seconds for long lists. */
async function whileLoading(save: () => Promise<void>): Promise<void> {
  Helpers.setLoading(true, true);
  try {
    await new Promise((resolve) => setTimeout(resolve)); // lets the loader appear
    await save();
  } finally {
    Helpers.setLoading(false);
  }
}
