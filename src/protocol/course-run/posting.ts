import { isNewer } from '#protocol/course-run/lasting-copy';
import {
  accept,
  isLate,
  isWaiting,
  note,
  readEntry,
  takeOver,
  type Waiting,
} from '#protocol/course-run/waiting-progress';
import { checkTaken, hasServerRefused } from '#protocol/says-no';

/** Milliseconds after which a request without an answer is given up. */
export const patience = 60_000;
/** How often refused progress is posted without a pause. After that, single tries follow. */
export const series = 11;

/**
 * Does something about an attempt once all earlier posts of it have ended, also those of other windows: so
 * none overtakes another.
 */
export function inTurn<T>(name: string, work: () => Promise<T>): Promise<T> {
  return 'locks' in navigator ? navigator.locks.request(name, work) : work();
}

/**
 * Posts an entry in its turn. Then it no longer waits. False if newer progress has replaced it, so that
 * nothing was sent.
 */
export function postInTurn(waiting: Waiting, post: () => Promise<unknown>): Promise<boolean> {
  takeOver(waiting);
  return inTurn(waiting.name, async () => {
    if (!isWaiting(waiting)) return false;
    await post();
    accept(waiting);
    return true;
  });
}

/**
 * Posts an entry from a window that closes, and has no time to wait for its turn. An earlier post may
 * still arrive after this one. Then the entry keeps waiting, and is sent once more.
 */
export async function postAtOnce(waiting: Waiting, post: () => Promise<unknown>): Promise<boolean> {
  const there = readEntry(waiting.name);
  if (there && isNewer(there, waiting)) return false;
  const sent = post();
  const end = async (turn: unknown) => {
    await sent;
    if (turn) accept(waiting);
  };
  if (!('locks' in navigator)) await end(true);
  else await navigator.locks.request(waiting.name, { ifAvailable: true }, end);
  return true;
}

export interface Prepared {
  readonly address: string;
  readonly init: RequestInit;
}

export async function sendPrepared({ address, init }: Prepared): Promise<Response> {
  const reply = await fetch(address, { ...init, signal: AbortSignal.timeout(patience) });
  const { ok, status } = reply;
  if (!ok) throw Object.assign(new Error(`${new URL(address).pathname}: ${status}`), { status });
  return reply;
}

/**
 * Posts progress on behalf of a course's window, whose own requests would end when it closes. `isLast`
 * tells that this very window closes. Takes plain data only: a function of the course's window would
 * never answer once that has closed.
 */
export function carry(waiting: Waiting, prepared: Prepared, isLast = false): Promise<boolean> {
  const post = async () => {
    const text = await (await sendPrepared(prepared)).text();
    checkTaken(text && JSON.parse(text)); // a sign-in page is no answer
  };
  return (isLast ? postAtOnce : postInTurn)(waiting, post);
}

declare global {
  interface Window {
    /**
     * The app's `carry`. Course windows post by it, since it hears answers after they have closed.
     */
    carryProgress?: typeof carry;
  }
}

interface Delivery {
  readonly post: (waiting: Waiting) => Promise<unknown>;
  /** Joins what is left of minutes ago with what the server holds by now. */
  readonly look?: (waiting: Waiting) => Promise<unknown>;
  /** After so many refusals it gives up and resolves with the failure. */
  readonly tries?: number;
}

const deliveries = new Map<string, Promise<unknown>>();

/**
 * Sends an entry, and newer progress that replaces it meanwhile, until the server has accepted all.
 */
export function deliver(name: string, how: Delivery): Promise<unknown> {
  const present = deliveries.get(name);
  if (present) return present;
  const delivery = send(name, how).finally(() => deliveries.delete(name));
  deliveries.set(name, delivery);
  return delivery;
}

async function send(name: string, { look, post, tries = series }: Delivery): Promise<unknown> {
  for (;;) {
    const waiting = readEntry(name);
    if (!waiting?.text) return undefined;
    try {
      if (look && isLate(waiting)) await look(waiting);
      const newest = readEntry(name) ?? waiting;
      if (newest.text) await post(newest);
      if (isWaiting(waiting)) return undefined; // the app has something newer, and sends that
    } catch (error) {
      const newest = readEntry(name) ?? waiting;
      if (!newest.text) return undefined; // somebody else has sent it
      const change = { refusals: newest.refusals + 1, isRefused: isFirmRefusal(error) };
      const { refusals } = note(newest, change);
      if (refusals >= tries || isStalled(error)) return error;
    }
  }
}

/** Whether a post failed because no answer came in time. */
export function isStalled(error: unknown): boolean {
  // `instanceof` would miss an error of another window.
  return (Object(error) as Partial<Error>).name === 'TimeoutError';
}

/** Whether the server itself has refused, and wasn't just down or too busy. */
export function isFirmRefusal(error: unknown): boolean {
  const { status = 0 } = Object(error) as { readonly status?: number };
  return hasServerRefused(error) && ![429, 502, 503, 504].includes(status);
}

/** Who has lost the course may still tell what he did in it: only an answer that is missing holds it up. */
export function unlessRefused(error: unknown): undefined {
  if (!isFirmRefusal(error)) throw error;
}

const minute = 60_000;

/** Single tries with exponential backoff, 1 to 30 minutes apart, as long as something waits. */
export class Retry {
  private pause = minute;
  private timer?: ReturnType<typeof setTimeout>;
  private readonly again: () => void;

  constructor(again: () => void) {
    this.again = again;
  }

  /** `isDone` lets the pauses begin anew; with `hasMore` something waits all the same. */
  follow(isDone: boolean, hasMore = false): void {
    clearTimeout(this.timer);
    if (isDone) this.pause = minute;
    if (isDone && !hasMore) return;
    this.timer = setTimeout(this.again, this.pause);
    this.pause = Math.min(2 * this.pause, 30 * minute);
  }
}
