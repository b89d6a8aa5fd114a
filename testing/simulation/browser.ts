import { setImmediate } from 'node:timers/promises';

interface Timer {
  at: number;
  readonly run: () => void;
  /** Milliseconds between two calls of an interval; a timer without them runs once. */
  readonly pause?: number;
}

/** A clock in milliseconds, which stands still unless a test lets time pass. */
export class Clock {
  now = 1_700_000_000_000;
  private readonly timers = new Set<Timer>();

  after(pause: number, run: () => void): Timer {
    const timer = { at: this.now + pause, run };
    this.timers.add(timer);
    return timer;
  }

  every(pause: number, run: () => void): Timer {
    const timer = { at: this.now + pause, run, pause };
    this.timers.add(timer);
    return timer;
  }

  stop(timer: Timer): void {
    this.timers.delete(timer);
  }

  async pass(time: number): Promise<void> {
    const end = this.now + time;
    for (;;) {
      await setImmediate(); // promises that need no timer come first
      let next: Timer | undefined;
      for (const timer of this.timers) if (!next || timer.at < next.at) next = timer;
      if (!next || next.at > end) break;
      this.now = next.at;
      if (next.pause) next.at += next.pause;
      else this.timers.delete(next);
      next.run();
    }
    this.now = end;
  }
}

/** Local storage, with its entries as properties, as browsers have it. */
class Items {
  readonly #changed: (event: object, writer?: Page) => void;
  /** How many more letters fit in. */
  #room = Infinity;

  constructor(changed: (event: object, writer?: Page) => void) {
    this.#changed = changed;
  }

  getItem(key: string): string | null {
    return (Object.getOwnPropertyDescriptor(this, key)?.value as string | undefined) ?? null;
  }

  setItem(key: string, value: string, writer?: Page): void {
    const more = value.length + key.length - this.#sizeOf(key);
    if (more > Math.max(0, this.#room)) throw new Error('The storage is full');
    this.#room -= more;
    Object.assign(this, { [key]: value });
    this.#changed({ key, newValue: value, url: '' }, writer);
  }

  removeItem(key: string, writer?: Page): void {
    if (this.getItem(key) !== null) this.#changed({ key, newValue: null, url: '' }, writer);
    this.#room += this.#sizeOf(key);
    Reflect.deleteProperty(this, key);
  }

  /** Local storage as one page sees it: the other pages hear of what this one writes. */
  for(page: Page): object {
    const own = {
      getItem: this.getItem.bind(this),
      setItem: (key: string, value: string) => this.setItem(key, value, page),
      removeItem: (key: string) => this.removeItem(key, page),
    };
    return new Proxy(this, { get: (_, name) => own[name as keyof typeof own] });
  }

  /** Sets how much room other sites leave. */
  leave(room: number): void {
    this.#room = room;
  }

  get isShort(): boolean {
    return this.#room < Infinity;
  }

  #sizeOf(key: string): number {
    const value = this.getItem(key);
    return value === null ? 0 : key.length + value.length;
  }

  replace(items: object): void {
    for (const key of Object.keys(this)) this.removeItem(key);
    for (const [key, value] of Object.entries(items))
      this.#room -= key.length + String(value).length;
    Object.assign(this, items);
  }
}

interface Channel {
  readonly page: Page;
  readonly name: string;
  readonly hear: (event: object) => void;
}

interface Turn {
  readonly mode: LockMode;
  readonly page: Page;
  readonly start: () => void;
}

/** A browser, and what its pages share. */
export class Browser {
  readonly storage = new Items((event, writer) => {
    for (const page of this.pages) {
      if (page !== writer) this.clock.after(1, () => page.isOpen && page.tell('storage', event));
    }
  });
  readonly database = new Map<string, unknown>();
  /** The pages that hold or wait for each lock. */
  readonly locks = new Map<string, Turn[]>();
  readonly pages = new Set<Page>();
  readonly channels: Channel[] = [];
  /** Milliseconds by which the browser's clock is wrong. */
  shift = 0;
  /** Whether somebody has set that clock. */
  isReset = false;
  /** What the disk has of local storage. Browsers write it up to a minute late. */
  private disk = {};

  constructor(readonly clock: Clock) {
    clock.every(60_000, () => (this.disk = Object.assign({}, this.storage)));
  }

  setClock(change: number): void {
    this.shift += change;
    this.isReset = true;
  }

  /** Removes pages from those that hold or wait for a lock. */
  free(name: string, isOver: (turn: Turn) => boolean): void {
    const turns = this.locks.get(name) ?? [];
    const left = turns.filter((turn) => !isOver(turn));
    this.locks.set(name, left);
    if (left[0] !== turns[0]) left[0]?.start();
  }

  /** Ends all pages without their last events. Local storage goes back to what the disk has. */
  kill(): void {
    for (const page of this.pages) page.isOpen = false; // none takes over another's lock
    for (const page of this.pages) page.end();
    this.storage.replace(this.disk);
  }
}

type Script = (...globals: readonly unknown[]) => void;
const compiled = new Map<string, Script>();

function compile(globals: readonly string[], script: string): Script {
  // eslint-disable-next-line @typescript-eslint/no-implied-eval -- the client's own code
  const run = new Function(...globals, script) as Script;
  compiled.set(script, run);
  return run;
}

/** A page that runs a script of the client, with globals of its own. */
export class Page {
  isOpen = true;
  readonly window: Record<string, unknown>;
  private listeners: (readonly [string, (event: object) => void])[] = [];

  constructor(
    private readonly browser: Browser,
    script: string,
    more: (page: Page) => Readonly<Record<string, unknown>>,
  ) {
    browser.pages.add(this);
    this.window = { ...this.globals(), ...more(this) };
    this.window['window'] = this.window;
    const run = compiled.get(script) ?? compile(Object.keys(this.window), script);
    run(...Object.values(this.window));
  }

  tell(type: string, event: object = {}): void {
    for (const [wanted, listener] of this.listeners) if (wanted === type) listener(event);
  }

  /** Hides the page or shows it again, as when its device is locked. */
  hide(isHidden: boolean): void {
    Object.assign(this.window['document'] as object, { hidden: isHidden });
    this.tell('visibilitychange');
  }

  /** Its timers stop, its locks are free, and what it waits for never comes. */
  end(): void {
    this.isOpen = false;
    this.browser.pages.delete(this);
    for (const name of this.browser.locks.keys()) {
      this.browser.free(name, ({ page }) => page === this);
    }
  }

  /** Waits for something outside the page; never resolves once the page has ended. */
  async hear<T>(work: Promise<T>): Promise<T> {
    try {
      const result = await work;
      if (this.isOpen) return result;
    } catch (error) {
      if (this.isOpen) throw error;
    }
    return new Promise(() => undefined);
  }

  private globals(): Record<string, unknown> {
    const { clock, database, locks, storage } = this.browser;
    const held = () =>
      [...locks].flatMap(([name, [turn]]) => (turn ? [{ name, mode: turn.mode }] : []));
    const now = () => clock.now + this.browser.shift;
    const here = (run: () => void) => () => {
      if (this.isOpen) run();
    };
    return {
      addEventListener: (type: string, listener: () => void) =>
        this.listeners.push([type, listener]),
      AbortSignal: { timeout: (patience: number) => patience },
      BroadcastChannel: channelsOf(this, this.browser),
      removeEventListener: (type: string, listener: () => void) => {
        this.listeners = this.listeners.filter((one) => one[0] !== type || one[1] !== listener);
      },
      clearInterval: (timer: Timer) => clock.stop(timer),
      clearTimeout: (timer: Timer) => clock.stop(timer),
      close: () => undefined,
      console: { error: () => undefined },
      Date: class extends Date {
        static override readonly now = now;
        constructor() {
          super(now());
        }
      },
      document: {
        getElementById: () => null,
        createElement: () => ({ setAttribute: () => null }),
        hasFocus: () => true,
      },
      indexedDB: {
        open() {
          const request = { result: openDatabase(database, soon), onsuccess: () => undefined };
          soon(() => request.onsuccess());
          return request;
        },
      },
      localStorage: storage.for(this),
      location: {},
      // Session storage stays empty in these stories.
      sessionStorage: Object.create({ clear: () => undefined }) as object,
      performance: { now: () => clock.now },
      navigator: {
        locks: {
          request: this.lock.bind(this),
          query: () => Promise.resolve({ held: held() }),
        },
        userAgent: '',
      },
      setInterval: (run: () => void, pause: number) => clock.every(pause, here(run)),
      setTimeout: (run: () => void, pause = 0) => clock.after(pause, here(run)),
    };

    function soon(run: () => void) {
      clock.after(1, here(run));
    }
  }

  private lock(name: string, ...rest: [...unknown[], (lock: object | null) => unknown]) {
    const { locks } = this.browser;
    const work = rest.at(-1) as (lock: object | null) => unknown;
    const { ifAvailable = false, mode = 'exclusive' } = (
      rest.length > 1 ? rest[0] : {}
    ) as LockOptions;
    const turns = locks.get(name) ?? [];
    if (turns.length && ifAvailable) return Promise.resolve(null).then(work);
    return new Promise((resolve, reject) => {
      if (!this.isOpen) return;
      const start = () => {
        if (!this.isOpen) return;
        const done = Promise.resolve({ name }).then(work);
        const end = () => this.browser.free(name, (one) => one === turn);
        done.then(end, end);
        done.then(resolve, reject); // the lock is free by then
      };
      const turn = { mode, page: this, start };
      locks.set(name, [...turns, turn]);
      if (!turns.length) start();
    });
  }
}

function channelsOf(page: Page, { channels, clock }: Browser) {
  return class {
    onmessage: (event: object) => void = () => undefined;

    constructor(private readonly name: string) {
      channels.push({ page, name, hear: (event) => this.onmessage(event) });
    }

    postMessage(data: unknown): void {
      const event = { data: structuredClone(data) };
      for (const one of channels) {
        if (one.page === page || one.name !== this.name) continue;
        clock.after(1, () => one.page.isOpen && one.hear(event));
      }
    }

    close(): void {
      this.onmessage = () => undefined;
    }
  };
}

/** The part of IndexedDB that the client uses: entries by name, in one store. */
function openDatabase(entries: Map<string, unknown>, soon: (run: () => void) => void) {
  return {
    transaction() {
      const work: (() => void)[] = [];
      const ask = (answer: () => unknown) => {
        const request = { result: undefined as unknown, onsuccess: () => undefined };
        work.push(() => {
          request.result = answer();
          request.onsuccess();
        });
        return request;
      };
      const run = {
        oncomplete: () => undefined,
        objectStore: () => ({
          get: (name: string) => ask(() => entries.get(name)),
          getAll: () => ask(() => [...entries.values()]),
          put: (entry: { readonly name: string }) => ask(() => entries.set(entry.name, entry)),
          delete: (name: string) => ask(() => entries.delete(name)),
        }),
      };
      soon(() => {
        for (const step of work) step(); // a step may add others
        run.oncomplete();
      });
      return run;
    },
  };
}
