import {
  askIfElsewhere,
  caughtUp,
  hasSlept,
  mayBeElsewhere,
  noteLeaving,
  withOwn,
} from '#protocol/course-run/gone-on';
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
import { checkTaken, hasServerRefused } from '#protocol/says-no';
import { signedAnew } from '#protocol/signing/signature';

/** Milliseconds after which a post without an answer is given up. */
export const patience = 60_000;
/** Milliseconds that a result waits for the answer where the learner is. Then it leaves without. */
export const resultPatience = 10_000;
/** How often refused progress is posted without a pause. After that, single tries follow. */
export const series = 11;

export interface Turn {
  /** Whether the course's window is closing, so that the post has to leave at once. */
  readonly isLast?: boolean;
  /** Whether the closing window is this one: then the post can't wait for earlier ones. */
  readonly closesHere?: boolean;
  /** Whether the closing window's post can wait for `ask`, as long as the app's page stays. */
  readonly asksFirst?: boolean;
  /** Asks the server what it holds, if the learner may have continued on another device since. */
  readonly ask?: (waiting: Waiting) => Promise<ScormInitializeReply | undefined>;
}

/** Whether this page closes. Browsers may still bring it back. */
let isClosing = false;
addEventListener('pagehide', () => (isClosing = true));
addEventListener('pageshow', () => (isClosing = false));

/** This window's latest post of each attempt, by the entry's name. */
const underWay = new Map<string, Promise<void>>();

/**
 * Posts an entry after all earlier posts of its attempt, also those of other windows, so that none
 * overtakes another: a queue by Web Locks. Newer progress makes it needless. Once the server has
 * accepted it, it no longer waits. With `isLast` it leaves within the call, unless it `asksFirst` or
 * this window posts something else: a closing window has no time.
 */
export function postInTurn(
  waiting: Waiting,
  post: (newest: Waiting) => Promise<unknown>,
  { ask, asksFirst = false, closesHere = false, isLast = false }: Turn = {},
): Promise<void> {
  const { name } = waiting;
  takeOver(waiting);
  /** Whether newer progress has replaced the entry meanwhile. */
  const isOutdated = (one = waiting) => {
    const there = readEntry(name);
    return there && isNewer(there, one);
  };
  /**
   * Joins the entry with what the learner has done on another device since, and resolves with the
   * result. If that differs, the entry counts as outdated, and `deliver` sends the joined one next.
   */
  const catchUp = async () => {
    for (;;) {
      const first = readEntry(name);
      if ((first?.untold ?? 0) >= enough) return waiting; // newer than what has waited in vain
      const stored = await ask?.(waiting).catch((error: unknown) => {
        // The record waits until the next try asks again: sent now, it might replace a newer place
        // from another device.
        if (!neverTells(waiting, error)) throw error;
        return undefined; // it goes as it is
      });
      const newest = readEntry(name);
      if (!stored || !newest?.text) return waiting;
      // A window that closes may have sent it meanwhile. A newer record counts anew how often it left.
      const sent = newest.at === first?.at ? first.sent : undefined;
      if (newest.sent !== sent) continue;
      return caughtUp(newest, stored);
    }
  };
  let hasLeft = false;
  const send = async (one = waiting) => {
    hasLeft = true;
    noteLeaving(one);
    await post(one);
    accept(one);
  };
  /** The usual way, in the attempt's lock: windows post one after the other. */
  const work = async () => {
    const joined = isOutdated() ? waiting : await catchUp();
    // A window that stays open sends the joined entry next, and so hears of it. For one that closes it
    // leaves now.
    const next = isLast ? joined : waiting;
    if (!hasLeft && !isOutdated(next)) await send(next);
  };
  /** The way of a closing window that can ask first. If the app's page closes, too, it posts at once. */
  const linger = async () => {
    const close = () => {
      if (!hasLeft && !isOutdated()) send().catch(console.error);
    };
    addEventListener('pagehide', close);
    // A page that leaves ends its question first, and only then tells this listener.
    const forget = () => setTimeout(() => removeEventListener('pagehide', close));
    await navigator.locks.request(name, work).finally(forget);
  };
  const before = closesHere ? undefined : underWay.get(name);
  /** The way of a window that closes. It posts without waiting for the lock. */
  const leave = async () => {
    // Without an earlier post there is no time to ask: the window may be gone after this call.
    if (before) await catchUp();
    if (isOutdated()) return;
    noteLeaving(waiting);
    const sent = post(waiting);
    // An older post of another window may still arrive after this one. Then this entry keeps
    // waiting, and is sent once more after that.
    const accepted = navigator.locks.request(name, { ifAvailable: true }, async (turn) => {
      await sent;
      if (turn) accept(waiting);
    });
    await accepted;
  };
  const start = () => {
    if (!('locks' in navigator)) return work();
    if (!isLast) return navigator.locks.request(name, work);
    return asksFirst && !closesHere && !isClosing ? linger() : leave();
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
  readonly init: Omit<RequestInit, 'headers'> & {
    readonly headers: Readonly<Record<string, string>>;
  };
}

export async function sendPrepared(
  { address, init }: Prepared,
  limit = patience,
): Promise<Response> {
  const reply = await fetch(address, { ...init, signal: AbortSignal.timeout(limit) });
  const { ok, status } = reply;
  if (!ok) throw Object.assign(new Error(`${new URL(address).pathname}: ${status}`), { status });
  return reply;
}

/** The same request with a newer record, still signed by the learner. */
function withText({ address, init }: Prepared, text: string): Prepared {
  const authorization = signedAnew(init.headers['authorization'] ?? '', text);
  return { address, init: { ...init, headers: { ...init.headers, authorization }, body: text } };
}

/** Plain data only: a function of the course's window would never answer once that has closed. */
export interface Errand extends Omit<Turn, 'ask'> {
  /**
   * Asks the server what it holds. The learner signs it, since somebody else may have signed in to
   * the app.
   */
  readonly question?: Prepared;
}

/**
 * Posts progress on behalf of a course's window, whose own requests would end when it closes.
 * Resolves with the reply; undefined when newer progress had already been sent.
 */
export async function carry(
  waiting: Waiting,
  prepared: Prepared,
  { question, ...turn }: Errand,
): Promise<unknown> {
  let answer: unknown;
  const post = async (newest: Waiting) => {
    const isSame = newest.text === waiting.text;
    const reply = await sendPrepared(isSame ? prepared : withText(prepared, newest.text));
    const text = await reply.text();
    answer = text && (JSON.parse(text) as unknown); // a sign-in page is no answer
    checkTaken(answer);
  };
  const ask = async () => {
    if (!question) return undefined;
    const reply = await sendPrepared(question, patienceFor(waiting));
    const attempts = (await reply.json()) as readonly ScormInitializeReply[] | null;
    return attempts?.[0]; // none if the learner doesn't have the course any more
  };
  const askFirst = () => askIfElsewhere(waiting, ask, turn.isLast);
  await postInTurn(waiting, post, { ...turn, ask: askFirst });
  return answer;
}

declare global {
  interface Window {
    /**
     * The app's `carry`. Course windows post by it, since it hears answers after they have closed.
     */
    carryProgress?: typeof carry;
  }
}

const deliveries = new Map<string, Promise<unknown>>();

/**
 * Sends an entry, and newer progress that replaces it meanwhile, until the server has accepted all.
 * After `tries` refusals it gives up and resolves with the failure.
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
      const { refusals } = note(newest, {
        refusals: newest.refusals + 1,
        isRefused: isFirmRefusal(error),
        // The server may have what was posted. Without room in storage, the note of that may be lost.
        ...(newest.known && { known: withOwn({ ...newest, text: waiting.text }) }),
      });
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

/** So many unanswered questions about the learner's place mean that the server never tells it. */
const enough = 24;
/** A refusal counts for so many of them: a missing answer may also be the network's fault. */
const refusal = 6;
/** A single try counts for so many of a series, since it usually comes a minute later or more. */
const single = 4;

/** Whether this tells a result of the last minute or so, which waits for one answer only. */
function isResult({ toldAt }: Waiting): boolean {
  return !mayBeElsewhere({ learntAt: toldAt });
}

/** How much a question counts that got no answer in time, see `enough`. */
function hungFor(waiting: Waiting): number {
  if (isResult(waiting)) return enough;
  // A result mustn't wait for hours. But the older it is, the likelier he has gone on elsewhere.
  if (!waiting.toldAt) return 1;
  return hasSlept(waiting.toldAt) ? single : 2 * single;
}

/**
 * Counts a failed question about the learner's place, and tells whether there were enough by now. A
 * server that can't be reached, or is down or too busy, may still answer later: that counts only
 * while a new result waits for it, and then a series of tries is enough.
 */
function neverTells(waiting: Waiting, error: unknown): boolean {
  const newest = readEntry(waiting.name) ?? waiting;
  if (isFirmRefusal(error) || isStalled(error)) {
    const untold = (newest.untold ?? 0) + (isStalled(error) ? hungFor(waiting) : refusal);
    note(newest, { untold });
    return untold >= enough;
  }
  if (hasSlept(waiting.toldAt ?? 0)) return false;
  const failed = (newest.failed ?? 0) + (newest.refusals < series ? 1 : single);
  const isEnough = failed > series;
  note(newest, { failed, ...(isEnough && { untold: enough }) });
  return isEnough;
}

/** Milliseconds to wait for the answer where the learner is, before this is sent. */
export function patienceFor(waiting: Waiting): number {
  return isResult(waiting) ? resultPatience : patience;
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
