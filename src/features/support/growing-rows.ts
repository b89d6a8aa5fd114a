import { type Signal, signal } from '@angular/core';
import { defer, map, type Observable } from 'rxjs';
import { type Loaded, load, type LogPlace } from '#core/load';
import { listOf } from '#protocol/list-of';

export interface GrowingRows<Row> extends Loaded<readonly Row[]> {
  /** Whether there may be more: the last request got as many rows as it asked for. */
  readonly hasMore: Signal<boolean>;
}

/** A list that grows by 20 rows. Each request loads it from the first row on. */
export function growingRows<Row>(
  place: LogPlace,
  request: () => (count: number) => Observable<readonly Row[] | '' | null>,
): GrowingRows<Row> {
  let count = 0;
  const hasMore = signal(false);
  const loaded = load<readonly Row[]>(place, () => {
    const ask = request();
    return defer(() => {
      count += 20;
      return ask(count).pipe(
        map((reply) => {
          const rows = listOf(reply);
          hasMore.set(rows.length >= count);
          return rows;
        }),
      );
    });
  }, []);
  return { ...loaded, hasMore: hasMore.asReadonly() };
}
