import { linkedSignal, type Signal } from '@angular/core';
import type { Loaded } from './load';

/**
 * The latest data that has arrived. It stays while it is loaded anew, and if that fails: "stale
 * while revalidating".
 */
export function lastValue<Value>(loaded: Loaded<Value>): Signal<Value | undefined> {
  return linkedSignal<Value | undefined, Value | undefined>({
    source: () => (loaded.isReady() ? loaded.value() : undefined),
    computation: (latest, before) => latest ?? before?.value,
  }).asReadonly();
}
