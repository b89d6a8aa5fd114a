import { computed } from '@angular/core';
import type { Loaded } from '#core/load';
import type { Choice } from './choice-field';

/** Choices from the server, which can be asked for again. */
export type LoadedChoices = Omit<Loaded<readonly Choice[]>, 'set'>;

/** What a reply offers. Handed over whole, so that the field offers another try after a failure. */
export function choicesFrom<Value>(
  loaded: Loaded<Value>,
  read: (value: Value) => readonly Choice[],
): LoadedChoices {
  return { ...loaded, value: computed(() => read(loaded.value())) };
}
