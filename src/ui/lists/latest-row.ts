import { computed, inject, Injector } from '@angular/core';
import { AlertService } from '#core/alert.service';
import type { PageVisit } from '#core/open-page';
import { whenEnded } from '#core/when-ended';
import type { LoadedRows } from '../admin-grid/grid-rows';

/** Loads rows anew, and returns them as the server has them now; undefined if the page is left. */
export async function reloadRows<Row>(
  { error, isLoading, reload, renew = reload, value }: LoadedRows<Row>,
  injector: Injector,
): Promise<readonly Row[] | undefined> {
  renew();
  if (!(await whenEnded(isLoading, injector))) return undefined;
  const failure = error();
  if (failure) throw failure;
  return value();
}

/**
 * Loads the rows anew before a save, and returns the edited one as the server has it now; undefined
 * if it was deleted. If the page is left meanwhile, it is the row as it was.
 */
export async function rowToSave<Row extends object>(
  row: Row,
  rows: LoadedRows<Row>,
  key: string,
  injector: Injector,
): Promise<Row | undefined> {
  const idOf = (one: Row) => String(one[key as keyof Row]);
  const now = await reloadRows(rows, injector);
  return now ? now.find((one) => idOf(one) === idOf(row)) : row;
}

/**
 * Gives a row as the server has it now, since a form would overwrite what others have changed. It
 * waits for rows that are on their way, and asks once more for those that couldn't be loaded anew.
 * If it is gone or can't be had, the user reads that, and nothing comes. Who may only look gets
 * the row as it was.
 */
export function injectLatestRow() {
  const alerts = inject(AlertService);
  const injector = inject(Injector);

  return async <Row extends object>(
    row: Row,
    page: PageVisit,
    rows: Omit<LoadedRows<Row>, 'status'>,
    key?: keyof Row & string,
  ): Promise<Row | undefined> => {
    const { error, isLoading, value } = rows;
    const isOld = () => Boolean(error()) && (page.can('edit') || !page.can('view'));
    if (isOld()) (rows.renew ?? rows.reload)();
    if (isLoading() && !(await page.run('open', () => whenEnded(isLoading, injector)))) {
      return undefined;
    }
    if (isOld()) {
      alerts.error('ROW_MAY_BE_OLD');
      void alerts.endWith(whenEnded(computed(isOld), injector));
      return undefined;
    }
    if (error() || !key || value().includes(row)) return row;
    const latest = value().find((one) => String(one[key]) === String(row[key]));
    if (!latest) alerts.error('ROW_GONE');
    return latest;
  };
}
