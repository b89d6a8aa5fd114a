import { linkedSignal, type Signal } from '@angular/core';
import type { Loaded } from './load';

/** What has arrived last, also while it is asked for anew or when that fails. */
export function lastValue<Value>(loaded: Loaded<Value>): Signal<Value | undefined> {
  return linkedSignal<Value | undefined, Value | undefined>({
    source: () => (loaded.isReady() ? loaded.value() : undefined),
    computation: (latest, before) => latest ?? before?.value,
  }).asReadonly();
}
