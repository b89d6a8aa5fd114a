import { computed, effect, inject, Injector, type Signal, untracked } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { from, map, Observable, type ObservableInput, retry, tap } from 'rxjs';
import { listOf } from '#protocol/list-of';
import { given } from '#protocol/says-no';
import { askFor } from './asked-for';
import { Device } from './device/device';
import { GlobalErrorHandler } from './global-error-handler';

/** Something from the server. Its value can always be read: it is empty until it has arrived, and when the server has nothing. */
export interface Loaded<Value> {
  readonly value: Signal<Value>;
  /** Nobody has asked yet, there is nothing to show yet, it has arrived, or it won't. */
  readonly status: Signal<'idle' | 'loading' | 'ready' | 'failed'>;
  readonly isReady: Signal<boolean>;
  /** Also while it is asked for anew, and the value is still the old one. */
  readonly isLoading: Signal<boolean>;
  /** Why it has failed, until it is asked for again. */
  readonly error: Signal<Error | undefined>;
  /** Whether this request has been answered before, though asking once more may have failed. */
  readonly hasCome?: Signal<boolean>;
  reload(): boolean;
  /** Puts in its place what the page knows already. */
  set(value: Value): void;
}

/** Where a failure belongs in the log. */
export type LogPlace = readonly [module: string, component: string, operation: string];

export interface LoadOptions {
  readonly injector?: Injector;
  /** How often it is asked for again by itself; each failure is logged. */
  readonly retries?: number | (() => number);
}

/**
 * Asks for something at once, and again when a signal that the request reads has changed;
 * a request that is `undefined` waits, and what it does within `defer` isn't watched. Failures are logged, unless nobody needs to hear of them.
 * What has failed is asked for again when the network comes back.
 */
export function load<Value>(
  place: LogPlace | (() => LogPlace) | 'unlogged',
  request: () => ObservableInput<Value> | undefined,
  empty: NoInfer<Value>,
  { injector = inject(Injector), retries = 0 }: LoadOptions = {},
): Loaded<Value> {
  const errors = injector.get(GlobalErrorHandler);
  const log = (error: unknown) => {
    const known = typeof place === 'function' ? place() : place;
    if (known !== 'unlogged') errors.logError(error, ...known);
  };
  /** A text in place of a text is what was asked for, whatever it says. */
  const isText = typeof empty === 'string';
  const ask = isText ? <Result>(work: () => Result) => work() : askFor;
  const read = (reply: Value): Value => (isText ? reply : given(reply)) ?? empty;
  let next: ObservableInput<Value> | undefined;
  /** Whether what is asked for now has come; asking anew for the same doesn't change that. */
  let come = false;
  const held = rxResource<Value, object | undefined>({
    injector,
    params: () => {
      next = ask(request);
      come = false;
      return next && {}; // a new object each time: whatever the request reads asks anew
    },
    stream: () => {
      const asked = next ?? untracked(() => ask(request)) ?? [];
      next = undefined;
      return new Observable<Value>((reader) => ask(() => from(asked).subscribe(reader))).pipe(
        map((reply) => withLists(read(reply), empty)),
        tap({ next: () => (come = true), error: log }),
        retry(typeof retries === 'function' ? retries() : retries),
      );
    },
  });
  const status = computed(() => {
    if (held.status() === 'idle') return 'idle';
    if (held.error()) return held.isLoading() ? 'loading' : 'failed';
    return held.status() === 'loading' ? 'loading' : 'ready';
  });
  const isReady = computed(() => status() === 'ready');
  const hasCome = computed(() => {
    held.status();
    held.error();
    return come;
  });
  const { isOnline } = injector.get(Device);
  let wasOnline = untracked(isOnline);
  effect(
    () => {
      const isBack = isOnline() && !wasOnline;
      wasOnline = isOnline();
      if (isBack && untracked(status) === 'failed') held.reload();
    },
    { injector },
  );
  return {
    value: computed(() => (isReady() ? ((held.value() as Value | null) ?? empty) : empty)),
    status,
    isReady,
    isLoading: held.isLoading,
    error: computed(() => (status() === 'failed' ? held.error() : undefined)),
    hasCome,
    reload: () => held.reload(),
    set: (value) => {
      held.set(value);
      come = true;
    },
  };
}

/** Where `empty` has lists, itself or within its fields, so has the reply. */
function withLists<Value>(reply: Value, empty: Value): Value {
  if (Array.isArray(empty)) return listOf(reply as readonly unknown[]) as Value;
  if (!isRecord(reply) || !isRecord(empty)) return reply;
  const parts = Object.entries(empty).filter(([, part]) => isRecord(part));
  const read = parts.map(([name, part]) => [name, withLists(reply[name], part)] as const);
  return read.length ? { ...reply, ...Object.fromEntries(read) } : reply;
}

function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null;
}
