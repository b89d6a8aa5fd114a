import {
  computed,
  inject,
  Injector,
  type ResourceStatus,
  type Signal,
  untracked,
} from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { from, type ObservableInput, tap } from 'rxjs';
import { GlobalErrorHandler } from './global-error-handler';

/** Something from the server. Its value can always be read: it is empty until it has arrived. */
export interface Loaded<Value> {
  readonly value: Signal<Value>;
  readonly status: Signal<ResourceStatus>;
  /** Why it has failed, until it is asked for again. */
  readonly error: Signal<Error | undefined>;
  /** Also while it is asked for anew, and the value is still the old one. */
  readonly isLoading: Signal<boolean>;
  /** Whether it has arrived. */
  readonly isReady: Signal<boolean>;
  reload(): boolean;
  /** Puts in its place what the page knows already. */
  set(value: Value): void;
}

/** Where a failure belongs in the log. */
export type LogPlace = readonly [module: string, component: string, operation: string];

/**
 * Asks for something at once, and again when a signal that the request reads has changed;
 * a request that is `undefined` waits, and what it does within `defer` isn't watched. Failures are logged, unless nobody needs to hear of them.
 */
export function load<Value>(
  place: LogPlace | (() => LogPlace) | 'unlogged',
  request: () => ObservableInput<Value> | undefined,
  empty: NoInfer<Value>,
  injector = inject(Injector),
): Loaded<Value> {
  const errors = injector.get(GlobalErrorHandler);
  const log = (error: unknown) => {
    const known = typeof place === 'function' ? place() : place;
    if (known !== 'unlogged') errors.logError(error, ...known);
  };
  let next: ObservableInput<Value> | undefined;
  const held = rxResource<Value, object | undefined>({
    injector,
    params: () => {
      next = request();
      return next && {}; // a new object each time: whatever the request reads asks anew
    },
    stream: () => {
      const asked = next ?? untracked(request) ?? [];
      next = undefined;
      return from(asked).pipe(tap({ error: log }));
    },
  });
  const error = computed(() => (held.isLoading() ? undefined : held.error()));
  const isReady = computed(() => !held.error() && !['idle', 'loading'].includes(held.status()));
  return {
    value: computed(() => (isReady() ? (held.value() as Value) : empty)),
    status: held.status,
    error,
    isLoading: held.isLoading,
    isReady,
    reload: () => held.reload(),
    set: (value) => held.set(value),
  };
}
