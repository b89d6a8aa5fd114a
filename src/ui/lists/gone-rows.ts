import { effect, inject, Injector } from '@angular/core';
import { whenEnded } from '#core/when-ended';
import type { LoadedRows } from '../admin-grid/grid-rows';
import { reloadRows } from './latest-row';

/**
 * For a save that names rows of a list, which colleagues may have deleted. The returned function loads
 * the list anew, and gives the ids of all rows that were in it since the page opened and are no more.
 * What it never had may still be in use, and a list that can't be loaded keeps nobody from saving.
 */
export function injectFindGone<Row extends object>(
  rows: LoadedRows<Row>,
  key: keyof Row & string,
): () => Promise<readonly string[]> {
  const injector = inject(Injector);
  const idsOf = (all: readonly Row[]) => all.map((row) => String(row[key]));
  const known = new Set<string>();
  let gone: readonly string[] = [];
  effect(() => idsOf(rows.value()).forEach((id) => known.add(id)));

  return async () => {
    const now = known.size > 0 && (await reloadRows(rows, injector).catch(() => undefined));
    if (!now) return gone; // what it told before still holds
    const left = new Set(idsOf(now));
    gone = [...known].filter((id) => !left.has(id));
    return gone;
  };
}

/**
 * Whether a colleague has deleted what was chosen in a form. `findGone` gives the ids of all that is
 * gone; it is asked only if the choice isn't the stored one.
 */
export async function isChoiceGone(
  chosen: number | string | null | undefined,
  stored: typeof chosen,
  findGone: () => Promise<readonly string[]>,
): Promise<boolean> {
  if (!chosen || String(chosen) === String(stored)) return false;
  return (await findGone()).includes(String(chosen));
}

/**
 * For a deletion that the server has refused: whether the list, which is being loaded anew, has none
 * of the rows any more. Then the deletion counts as done: another tab has deleted them, or this one
 * without an answer.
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
export async function whenDeleted<Row extends object>(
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
