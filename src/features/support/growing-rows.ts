import { type Signal, signal } from '@angular/core';
import { defer, map, type Observable } from 'rxjs';
import { type Loaded, load, type LogPlace } from '#core/load';
import { listOf } from '#protocol/list-of';

export interface GrowingRows<Row> extends Loaded<readonly Row[]> {
  /** Whether as many came as were asked for. */
  readonly hasMore: Signal<boolean>;
}

/** Rows that always come from the first one on; each request asks for 20 more than the last. */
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
