import { inject, Service, type WritableSignal } from '@angular/core';
import { kept } from '#core/kept';
import { changeTicks } from '../lists/ticks';

type Ticks = WritableSignal<ReadonlySet<string>>;

/** Knows what is ticked in the list that was opened last, for pages that act on these rows. */
@Service()
class LastList {
  ticked?: Ticks;
}

/**
 * The keys of a list's ticked rows, as texts. They are still there when the user comes back from a
 * page that he has opened with them, unless that page has taken them away.
 */
export function keptTicks(): Ticks {
  const ticked = kept<ReadonlySet<string>>('ticks', new Set());
  inject(LastList).ticked = ticked;
  return ticked;
}

/**
 * For a page that acts on rows ticked in the list before it. Returns what unticks them there once
 * that is done, else the next action would be done to them again. Their ids are joined by ",".
 */
export function injectUntick(): (ids: string) => void {
  const { ticked } = inject(LastList);
  return (ids) => ticked?.update((all) => changeTicks(all, ids.split(','), false));
}
