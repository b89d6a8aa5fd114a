import { computed, linkedSignal, type Signal, type WritableSignal } from '@angular/core';
import { injectSay } from '#core/say';

export interface Entry {
  readonly id: string;
  /** Servers leave out empty names. */
  readonly text: string | null | undefined;
  /** Whether only a search finds it. */
  readonly isHidden?: boolean;
}

/**
 * Ticks on what a list doesn't offer, as entries of their own: stored values that nobody can choose
 * any more. They can be taken, and given back.
 */
export function goneEntries(
  offered: Signal<ReadonlySet<string>>,
  ticked: Signal<ReadonlySet<string>>,
): Signal<readonly Entry[]> {
  const say = injectSay();
  const seen = linkedSignal<readonly string[], readonly string[]>({
    source: () => [...ticked()].filter((id) => !offered().has(id)),
    computation: (now, before) => [...new Set([...(before?.value ?? []), ...now])],
    equal: (one, other) => one.join() === other.join(),
  });
  return computed(() =>
    seen()
      .filter((id) => !offered().has(id))
      .map((id) => ({ id, text: say('NO_LONGER_OFFERED', { id }) })),
  );
}

/** The ids of ticked entries. Entries that are gone from their list take their ticks along. */
export function ticksAmong(ids: () => readonly string[]): WritableSignal<ReadonlySet<string>> {
  return linkedSignal<readonly string[], ReadonlySet<string>>({
    source: ids,
    computation: (now, before) => {
      const left = new Set(now);
      return new Set([...(before?.value ?? [])].filter((id) => left.has(id)));
    },
  });
}

/** Ticks entries or takes their ticks; `replaced` lose theirs to new ones. All others keep their order. */
export function changeTicks(
  ticked: ReadonlySet<string>,
  ids: readonly string[],
  isOn: boolean,
  replaced: Iterable<string> = [],
): ReadonlySet<string> {
  const changed = new Set(ticked);
  if (isOn) for (const id of replaced) changed.delete(id);
  for (const id of ids) changed[isOn ? 'add' : 'delete'](id);
  return changed;
}
