import { computed, effect, inject, Injector } from '@angular/core';
import { AlertService } from '#core/alert.service';
import type { PageVisit } from '#core/open-page';
import { repeatable } from '#core/refusal';
import { whenEnded } from '#core/when-ended';
import type { LoadedRows } from '../admin-grid/grid-rows';

/** Loads rows anew, and returns them as the server has them now; undefined if the page is left. */
export async function rowsNow<Row>(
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
 * For a save that names some of a list's rows. The returned function loads the list anew, and gives
 * the ids of all rows that it has had since the page opened and has no more. What it never had may
 * still be in use.
 */
export function injectGoneIDs<Row extends object>(
  rows: LoadedRows<Row>,
  key: keyof Row & string,
): () => Promise<readonly string[]> {
  const injector = inject(Injector);
  const idsOf = (all: readonly Row[]) => all.map((row) => String(row[key]));
  const known = new Set<string>();
  effect(() => idsOf(rows.value()).forEach((id) => known.add(id)));

  return async () => {
    const now = known.size > 0 && (await repeatable(rowsNow(rows, injector)));
    if (!now) return [];
    const left = new Set(idsOf(now));
    return [...known].filter((id) => !left.has(id));
  };
}

/**
 * Whether a colleague has deleted what was chosen in a form. `findGone` gives the ids of all that is
 * gone; it is asked only if the choice isn't the stored one. Where it fails, the choice counts as
 * there: a list that can't be loaded keeps nobody from saving.
 */
export async function isChoiceGone(
  chosen: number | string | null | undefined,
  stored: typeof chosen,
  findGone: () => Promise<readonly string[]>,
): Promise<boolean> {
  if (!chosen || String(chosen) === String(stored)) return false;
  const gone = await findGone().catch((): string[] => []);
  return gone.includes(String(chosen));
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
  const now = await rowsNow(rows, injector);
  return now ? now.find((one) => idOf(one) === idOf(row)) : row;
}

/**
 * Whether a list that is being loaded anew has none of these rows any more. A deletion that the
 * server refuses then counts as done: another tab has deleted them, or this one without an answer.
 */
export async function areGone<Row extends object>(
  rows: readonly Row[],
  { error, isLoading, value }: Pick<LoadedRows<Row>, 'error' | 'isLoading' | 'value'>,
  key: (keyof Row & string) | undefined,
  injector: Injector,
): Promise<boolean> {
  if (!key || !(await whenEnded(isLoading, injector)) || error()) return false;
  const left = new Set(value().map((row) => String(row[key])));
  return !rows.some((row) => left.has(String(row[key])));
}

/**
 * Waits for a deletion after which the list loads anew. One that fails counts as done if the row is
 * gone all the same.
 */
export async function whenGone<Row extends object>(
  deletion: Promise<unknown>,
  row: Row,
  rows: Parameters<typeof areGone<Row>>[1],
  key: keyof Row & string,
  injector: Injector,
): Promise<void> {
  try {
    await deletion;
  } catch (error) {
    if (!(await areGone([row], rows, key, injector))) throw error;
  }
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
