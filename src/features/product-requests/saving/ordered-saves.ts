import { signal } from '@angular/core';
import { defer, type ObservableInput } from 'rxjs';
import { whenDone } from '#core/when-done';

export type SaveState = 'saving' | 'saved' | 'failed';

type Request = () => ObservableInput<unknown>;

/**
 * Saves values that change often. Each key has one request at a time, and of the values that wait
 * only the newest is sent. A failed one is remembered until a later try succeeds.
 */
export class OrderedSaves<Key> {
  private readonly states = signal<ReadonlyMap<Key, SaveState>>(new Map());
  private readonly waiting = new Map<Key, Request>();
  private readonly failed = new Map<Key, Request>();
  private readonly running = new Map<Key, Promise<void>>();

  /** `report` is told of each failure. */
  constructor(private readonly report: (error: unknown, key: Key) => void) {}

  /** The state of a value; undefined if it was never saved here. */
  stateOf(key: Key): SaveState | undefined {
    return this.states().get(key);
  }

  /** The keys whose newest value isn't saved. */
  unsaved(): readonly Key[] {
    return [...this.states()].filter(([, state]) => state !== 'saved').map(([key]) => key);
  }

  /**
   * Saves a value. Resolves when nothing more of this key is under way, with whether the newest is
   * saved.
   */
  async save(key: Key, request: Request): Promise<boolean> {
    this.waiting.set(key, request);
    this.failed.delete(key);
    this.tell(key, 'saving');
    const run = this.running.get(key) ?? this.run(key);
    this.running.set(key, run);
    await run;
    return !this.failed.has(key);
  }

  async retry(key: Key): Promise<boolean> {
    const request = this.failed.get(key);
    return request ? this.save(key, request) : true;
  }

  /** Forgets these keys, since what they stood for was deleted. */
  forget(keys: readonly Key[]): void {
    for (const key of keys) this.failed.delete(key);
    this.states.update((all) => new Map([...all].filter(([key]) => !keys.includes(key))));
  }

  /** Waits for all requests. Resolves with whether everything is saved. */
  async settled(): Promise<boolean> {
    while (this.running.size) await Promise.all(this.running.values());
    return !this.failed.size;
  }

  private async run(key: Key): Promise<void> {
    for (let request = this.take(key); request; request = this.take(key)) {
      try {
        await whenDone(defer(request));
        if (!this.waiting.has(key)) this.tell(key, 'saved');
      } catch (error) {
        this.report(error, key);
        if (this.waiting.has(key)) continue; // the newer value may be accepted
        this.failed.set(key, request);
        this.tell(key, 'failed');
      }
    }
    this.running.delete(key);
  }

  private take(key: Key): Request | undefined {
    const request = this.waiting.get(key);
    this.waiting.delete(key);
    return request;
  }

  private tell(key: Key, state: SaveState): void {
    this.states.update((all) => new Map(all).set(key, state));
  }
}
