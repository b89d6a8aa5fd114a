import {
  computed,
  DestroyRef,
  effect,
  inject,
  Injector,
  type Signal,
  signal,
  untracked,
} from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import {
  from,
  map,
  Observable,
  type ObservableInput,
  retry,
  startWith,
  Subject,
  switchMap,
  take,
  tap,
  throwIfEmpty,
} from 'rxjs';
import { listOf } from '#protocol/list-of';
import { given } from '#protocol/says-no';
import { askFor } from './asked-for';
import { Device } from './device/device';
import { GlobalErrorHandler } from './global-error-handler';

type Status = 'idle' | 'loading' | 'ready' | 'failed';

/**
 * Data that a page or block loads from the server. `value` can always be read: until the data has
 * arrived, and when the server has none, it is the `empty` value.
 */
export interface Loaded<Value> {
  readonly value: Signal<Value>;
  /** "idle" while the request is undefined; "loading" until there is something to show. */
  readonly status: Signal<Status>;
  readonly isReady: Signal<boolean>;
  /** Also true during a reload, while `value` is still the old one. */
  readonly isLoading: Signal<boolean>;
  /** Why loading has failed; undefined again once it is retried. */
  readonly error: Signal<Error | undefined>;
  /** Whether the present request was answered at least once, even if a reload has failed since. */
  readonly hasCome?: Signal<boolean>;
  /** Asks anew. An answer that is still on its way is dropped, for it may be older than a change. */
  reload(): void;
  /** Replaces the value without a request, as when the page has changed the data itself. */
  set(value: Value): void;
}

/**
 * Milliseconds to wait before failed requests are repeated once the device has a network again: it
 * tells of that a little early.
 */
const settling = 1000;

/** What a failure is logged under. */
export type LogPlace = readonly [module: string, component: string, operation: string];

export interface LoadOptions {
  readonly injector?: Injector;
  /** How often a failed request is repeated at once; each failure is logged. */
  readonly retries?: number | (() => number);
}

/**
 * Loads data now, and again when a signal that `request` reads has changed; signals read within
 * `defer` don't count. While `request` gives undefined, nothing is sent. Failures are logged under
 * `place`, and tried again when the network comes back.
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
  /** Where a text is wanted, words such as "not found" are data; elsewhere they are a refusal. */
  const isText = typeof empty === 'string';
  /** Runs what makes or starts the request, so that it fails if the server refuses it in words. */
  const begin: typeof askFor = isText ? (act) => act() : askFor;
  // Judged once more, since `begin` misses requests that start only when another one is answered.
  const read = (reply: Value): Value => (isText ? reply : given(reply)) ?? empty;
  /**
   * The request that `params` has made, until `stream` takes it. A reload calls only `stream`, which
   * makes a new one.
   */
  let next: ObservableInput<Value> | undefined;
  /**
   * Whether the present request was answered; a reload doesn't reset it, a changed request does.
   */
  let come = false;
  /** Sends the request that is under way once more, and drops its first answer. */
  const again = new Subject<void>();
  /** What was there when the page closed: a save that is still under way needs it. */
  const last = signal<{ readonly status: Status; readonly value: Value } | undefined>(undefined);
  injector.get(DestroyRef).onDestroy(() => {
    last.set(untracked(() => ({ status: status(), value: value() })));
  });
  const held = rxResource<Value, object | undefined>({
    injector,
    // Called at first, and when a signal has changed that `request` has read.
    params: () => {
      next = begin(request);
      come = false;
      return next && {}; // a new object each time, or nothing would load after a change
    },
    // Called after that, and at each reload.
    stream: () => {
      const ask = () => {
        const made = next ?? untracked(() => begin(request)) ?? [];
        next = undefined;
        return new Observable<Value>((reader) => begin(() => from(made).subscribe(reader))).pipe(
          map((reply) => withLists(read(reply), empty)),
          tap({ next: () => (come = true), error: log }),
          retry(typeof retries === 'function' ? retries() : retries),
          throwIfEmpty(),
        );
      };
      return again.pipe(startWith(undefined), switchMap(ask), take(1));
    },
  });
  const status = computed((): Status => {
    const left = last();
    if (left) return left.status;
    if (held.status() === 'idle') return 'idle';
    if (held.error()) return held.isLoading() ? 'loading' : 'failed';
    return held.status() === 'loading' ? 'loading' : 'ready';
  });
  const isReady = computed(() => status() === 'ready');
  const value = computed(() => {
    const left = last();
    if (left) return left.value;
    return (isReady() ? (held.value() as Value | null) : empty) ?? empty;
  });
  const hasCome = computed(() => {
    // `come` is no signal, but changes only together with these.
    held.status();
    held.error();
    return come;
  });
  const { isOnline } = injector.get(Device);
  let wasOnline = untracked(isOnline);
  effect(
    (onCleanup) => {
      const isBack = isOnline() && !wasOnline;
      wasOnline = isOnline();
      if (!isBack) return;
      const timer = setTimeout(() => {
        if (status() === 'failed') held.reload();
      }, settling);
      onCleanup(() => clearTimeout(timer));
    },
    { injector },
  );
  return {
    value,
    status,
    isReady,
    isLoading: held.isLoading,
    error: computed(() => (status() === 'failed' ? held.error() : undefined)),
    hasCome,
    reload: () => {
      // While it is loading, `held` refuses. A request that hasn't begun yet will do.
      if (!held.reload() && !next) again.next();
    },
    set: (value) => {
      if (untracked(last)) last.set({ status: 'ready', value });
      else held.set(value);
      come = true;
    },
  };
}

/** Makes a list of whatever the reply has where `empty` has a list, itself or in its fields. */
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
