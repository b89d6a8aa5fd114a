import { type Signal, signal } from '@angular/core';
import { defer, map, type Observable } from 'rxjs';
import { type Loaded, load, type LogPlace } from '#core/load';
import { rowsIn } from '#protocol/support/tickets';

export interface GrowingRows<Row> extends Loaded<readonly Row[]> {
  /** How many rows the last request asked for. */
  readonly count: Signal<number>;
}

/** Rows that always come from the first one on; each request asks for 20 more than the last. */
export function growingRows<Row>(
  place: LogPlace,
  request: () => (count: number) => Observable<readonly (Row | '')[] | null>,
): GrowingRows<Row> {
  const count = signal(0);
  const loaded = load<readonly Row[]>(place, () => {
    const ask = request();
    return defer(() => {
      count.update((before) => before + 20);
      return ask(count()).pipe(map((reply) => rowsIn(reply)));
    });
  }, []);
  return { ...loaded, count: count.asReadonly() };
}
