import { caughtUp, noteLeaving } from '#protocol/course-run/gone-on';
import { isNewer } from '#protocol/course-run/lasting-copy';
import {
  accept,
  isWaiting,
  note,
  readEntry,
  takeOver,
  type Waiting,
} from '#protocol/course-run/waiting-progress';
import type { ScormInitializeReply } from '#protocol/course-run/scorm';
import { checkTaken } from '#protocol/says-no';

/** Milliseconds; nobody waits longer for a connection that has stalled. */
export const patience = 60_000;
/** Posts without a pause while the server refuses; after those, single ones follow. */
export const series = 11;

export interface Turn {
  readonly isLast?: boolean;
  readonly closesHere?: boolean;
  /** What the server holds by now, where the learner may have gone on elsewhere since. */
  readonly ask?: (waiting: Waiting) => Promise<ScormInitializeReply | undefined>;
}

const underWay = new Map<string, Promise<void>>();

/**
 * Posts exactly this, unless it is outdated by then, and removes it once the server has accepted it.
 * Posts of one attempt never overtake each other. Where this window posts nothing else, this one
 * leaves within the call if it `isLast`: a window that closes has no time.
 */
export function postInTurn(
  waiting: Waiting,
  post: () => Promise<unknown>,
  { ask, closesHere = false, isLast = false }: Turn = {},
): Promise<void> {
  const { name } = waiting;
  takeOver(waiting);
  const isOutdated = () => {
    const there = readEntry(name);
    return there && isNewer(there, waiting);
  };
  const catchUp = async () => {
    for (;;) {
      const first = readEntry(name);
      const stored = await ask?.(waiting).catch(() => undefined); // nobody's only copy waits for it
      const newest = readEntry(name);
      if (!stored || !newest || !isWaiting(waiting)) return;
      if (newest.noted !== first?.noted) continue; // a window that closes has sent it meanwhile
      caughtUp(newest, stored);
      return;
    }
  };
  const work = async () => {
    if (!isOutdated()) await catchUp();
    if (isOutdated()) return;
    noteLeaving(waiting);
    await post();
    accept(waiting);
  };
  const before = closesHere ? undefined : underWay.get(name);
  const leave = async () => {
    if (before) await catchUp();
    if (isOutdated()) return;
    noteLeaving(waiting);
    const sent = post();
    // What another window is posting may arrive later: then this waits on, and follows that.
    const accepted = navigator.locks.request(name, { ifAvailable: true }, async (turn) => {
      await sent;
      if (turn) accept(waiting);
    });
    await accepted;
  };
  const start = () => {
    if (!('locks' in navigator)) return work();
    return isLast ? leave() : navigator.locks.request(name, work);
  };
  const turn = before ? before.then(start, start) : start();
  underWay.set(name, turn);
  const end = () => {
    if (underWay.get(name) === turn) underWay.delete(name);
  };
  turn.then(end, end);
  return turn;
}

export interface Prepared {
  readonly address: string;
  readonly init: RequestInit;
}

/**
 * Posts for a course's window, whose own requests would end with it. Resolves with the reply;
 * undefined when something newer had already been sent.
 */
export async function carry(
  waiting: Waiting,
  { address, init }: Prepared,
  options: Turn,
): Promise<unknown> {
  let answer: unknown;
  const post = async () => {
    const reply = await fetch(address, { ...init, signal: AbortSignal.timeout(patience) });
    if (!reply.ok) throw new Error(`${new URL(address).pathname}: ${reply.status}`);
    const text = await reply.text();
    answer = text && (JSON.parse(text) as unknown); // a sign-in page is no answer
    checkTaken(answer);
  };
  await postInTurn(waiting, post, options);
  return answer;
}

declare global {
  interface Window {
    /** Set by the app: it hears what the server answers when a course's window has closed. */
    carryProgress?: typeof carry;
  }
}

const deliveries = new Map<string, Promise<unknown>>();

/**
 * Sends what an entry holds, and the newest after it, until the server has accepted that. Resolves
 * with the failure when it has to wait on.
 */
export function deliver(
  name: string,
  post: (waiting: Waiting) => Promise<void>,
  tries = series,
): Promise<unknown> {
  const present = deliveries.get(name);
  if (present) return present;
  const delivery = send(name, post, tries).finally(() => deliveries.delete(name));
  deliveries.set(name, delivery);
  return delivery;
}

async function send(
  name: string,
  post: (waiting: Waiting) => Promise<void>,
  tries: number,
): Promise<unknown> {
  for (;;) {
    const waiting = readEntry(name);
    if (!waiting?.text) return undefined;
    try {
      await post(waiting);
      if (isWaiting(waiting)) return undefined; // another window has something newer
    } catch (error) {
      const newest = readEntry(name) ?? waiting;
      if (!newest.text) return undefined; // somebody else has sent it
      const { refusals } = note(newest, { refusals: newest.refusals + 1 });
      if (refusals >= tries || isStalled(error)) return error;
    }
  }
}

/** Whether nobody has answered at all. */
export function isStalled(error: unknown): boolean {
  return (Object(error) as Partial<Error>).name === 'TimeoutError'; // also another window's
}

const minute = 60_000;

/** Single tries after growing pauses of 1 to 30 minutes, until one succeeds. */
export class Retry {
  private pause = minute;
  private timer?: ReturnType<typeof setTimeout>;
  private readonly again: () => void;

  constructor(again: () => void) {
    this.again = again;
  }

  follow(isDone: boolean): void {
    clearTimeout(this.timer);
    if (isDone) this.pause = minute;
    else {
      this.timer = setTimeout(this.again, this.pause);
      this.pause = Math.min(2 * this.pause, 30 * minute);
    }
  }
}
