/*
 * Gathers what an export needs while injection is possible, and returns a function that sorts,
 * builds and saves.
 */
import { inject } from '@angular/core';
import { AppSessionObject } from '#core/app-session-object';
import { Device } from '#core/device/device';
import { injectSay } from '#core/say';
import { enAppSession } from '#protocol/session-keys';
import { type GridColumn, sortRows } from '../admin-grid/grid-rows';
import { listSheet } from './list-sheet';
import { type CellHook, saveFile, writeWorkbook } from './sheets';

/** Saves the rows of a list as a workbook that is named after it, in the order of one field. */
export function injectListExport() {
  // `inject` works only in an injection context, so these are fetched now; the returned function
  // can then be called later, such as from a click.
  const device = inject(Device);
  const say = injectSay();
  const dayOrder = inject(AppSessionObject).text(enAppSession.DateFormatID);
  return async <Row>(
    title: string,
    all: readonly Row[],
    columns: readonly GridColumn<Row>[],
    field?: keyof Row & string,
    change?: CellHook,
  ): Promise<void> => {
    const name = say(title);
    // Without a field the rows keep the order they came in.
    const rows = field ? sortRows(all, columns, { field }) : all;
    const sheet = listSheet(name, rows, columns, say, dayOrder);
    await saveFile(device, `${name}.xlsx`, await writeWorkbook([sheet], change));
  };
}
