import { inject, Service } from '@angular/core';
import { AppSessionObject } from '#core/app-session-object';
import { EncryptedStorage } from '#core/encrypted-storage';
import {
  entryNames,
  hasRoom,
  nextAt,
  parse,
  recoverEntries,
  readEntry as readStored,
  writeEntry,
} from '#protocol/course-run/entries';
import {
  keep,
  type Learner,
  nameOf,
  readEntry,
  type Waiting,
} from '#protocol/course-run/waiting-progress';
import { enAppSession, type KeptAttemptKey, keptAttempts } from '#protocol/session-keys';
import { randomId } from '#protocol/signing/service-request';
import { type Answers, limitOf, type Quiz, resultOf } from './quiz';

/** How far somebody is. It is stored with each change, and therefore small. */
export interface AttemptState {
  readonly answers: Answers;
  /** The place of the first question on show. */
  readonly at: number;
  /** Seconds that have passed at least, whatever the device's clock says. */
  readonly seconds: number;
  /** The id of the page that takes the answers. */
  readonly page: string;
  /** Whether the server has refused to count the attempt. */
  readonly isUncounted?: boolean;
}

/** What is stored once, when the questions arrive. */
export interface BegunQuiz {
  readonly quiz: Quiz;
  readonly begun: number;
  /** Whether the learner had passed before, as far as the page knew. */
  readonly hadPassed?: boolean;
}

export interface KeptAttempt extends BegunQuiz {
  readonly state: AttemptState;
}

/** The result as it waits for the server. */
export interface WaitingResult {
  readonly result: ReturnType<typeof resultOf>;
  /** Whether the attempt has to be counted first. */
  readonly isUncounted?: boolean;
  /**
   * When the learner handed it in, 0 if its time ran out. Only if he hadn't passed before: later on, he
   * may have passed on another device.
   */
  readonly handedIn?: number;
}

/** Where an attempt is kept. Whoever has begun it owns it, though he may have signed out meanwhile. */
export interface AttemptPlace {
  readonly owner: Learner;
  readonly assessmentID: string;
}

/** Seconds since the questions arrived; putting the clock back wins nothing. */
export function secondsOf({ begun, state }: KeptAttempt, now = Date.now()): number {
  return Math.max(state.seconds, (now - begun) / 1000);
}

const parts = ['quiz', 'answers'] as const;

/** Milliseconds after which a page that shows the quiz has surely ended it itself. */
const grace = 5000;

/** Assessments that have begun and not ended, on this device. */
@Service()
export class KeptAttempts {
  private readonly session = inject(AppSessionObject);
  private readonly storage = inject(EncryptedStorage);

  /** The id of this page, by which other pages see who takes the answers. */
  readonly page = randomId();
  /** What the stored texts mean, so that none is decrypted twice. */
  private readonly opened = new Map<string, { readonly text: string; readonly value: unknown }>();

  /** Where the signed-in learner has his attempt at it. */
  placeOf(assessmentID: number | string): AttemptPlace {
    return { owner: this.learner(), assessmentID: String(assessmentID) };
  }

  /** Whether its owner is still signed in. */
  isOwn({ owner }: AttemptPlace): boolean {
    return this.start(owner) === this.start(this.learner());
  }

  has(assessmentID: number | string): boolean {
    return this.read(this.placeOf(assessmentID)) !== undefined;
  }

  /** The attempt as it stands on this device, a killed browser's last minute included. */
  async find(place: AttemptPlace): Promise<KeptAttempt | undefined> {
    await recoverEntries(this.start(place.owner));
    return this.read(place);
  }

  private read(place: AttemptPlace): KeptAttempt | undefined {
    const begun = this.open(this.key(place, 'quiz')) as BegunQuiz | null;
    const state = this.open(this.key(place, 'answers')) as AttemptState | null;
    return begun && state && !this.isOver(place, begun) ? { ...begun, state } : undefined;
  }

  /**
   * Whether the attempt has ended: a page that closed right then may have left its answers behind.
   */
  private isOver(place: AttemptPlace, { begun }: BegunQuiz): boolean {
    const of = this.nameOf(place, begun);
    return readEntry(nameOf({ kind: 'assessment', owner: place.owner, of })) !== undefined;
  }

  /** Stores an attempt that begins; false when the device has no room for it. */
  begin(place: AttemptPlace, { state, ...begun }: KeptAttempt): boolean {
    this.write(this.key(place, 'quiz'), begun);
    return this.save(place, state);
  }

  /**
   * Stores how far the attempt is. False when the device has no room for all of it: answers need
   * their questions.
   */
  save(place: AttemptPlace, state: AttemptState): boolean {
    this.write(this.key(place, 'answers'), state);
    return parts.every((part) => hasRoom(this.key(place, part)));
  }

  /** The id of the page that takes the answers; undefined once the attempt has ended. */
  pageOf(place: AttemptPlace): string | undefined {
    return (this.open(this.key(place, 'answers')) as AttemptState | null)?.page;
  }

  /** Whether this stored entry tells how far the attempt is. */
  isAbout(place: AttemptPlace, key: string | null): boolean {
    return key === this.key(place, 'answers');
  }

  /** What the result of this attempt is called while it waits, whichever page makes it. */
  nameOf({ assessmentID }: AttemptPlace, begun: number): string {
    return `${assessmentID} ${begun}`;
  }

  /**
   * Puts the result in the place of the attempt, in one step, so that no other page can do it too.
   * After `seconds` that are over, the time limit counts.
   */
  end(place: AttemptPlace, attempt: KeptAttempt, seconds: number, handedIn = 0): Waiting {
    const { begun, hadPassed, quiz, state } = attempt;
    const { owner } = place;
    const limit = limitOf(quiz) ?? Infinity;
    const measured = { domainID: owner.domainID, seconds: Math.min(seconds, limit) };
    const waiting: WaitingResult = {
      result: resultOf(quiz, state.answers, measured),
      ...(state.isUncounted && { isUncounted: true }),
      ...(hadPassed === false && { handedIn }),
    };
    const { waiting: kept } = keep({
      kind: 'assessment',
      owner,
      of: this.nameOf(place, begun),
      text: JSON.stringify(waiting),
      context: {},
    });
    this.remove(place);
    return kept;
  }

  /**
   * Ends attempts whose time has run out while no page showed them; the given answers count.
   * Resolves with the seconds until the next one may end.
   */
  async endOverdue(): Promise<number | undefined> {
    let next: number | undefined;
    const owner = this.learner();
    const start = this.start(owner);
    await recoverEntries(start);
    for (const key of entryNames(start)) {
      const [assessmentID = '', part] = key.slice(start.length).split('/');
      if (part !== 'quiz') continue;
      const place = { owner, assessmentID };
      const quiz = this.open(this.key(place, 'quiz')) as BegunQuiz | null;
      if (quiz && this.isOver(place, quiz)) this.remove(place);
      const attempt = this.read(place);
      const limit = attempt && limitOf(attempt.quiz);
      if (!attempt || !limit) continue;
      const seconds = secondsOf(attempt, Date.now() - grace);
      if (seconds > limit) this.end(place, attempt, limit);
      else next = Math.min(next ?? Infinity, limit - seconds);
    }
    return next;
  }

  private remove(place: AttemptPlace): void {
    for (const part of parts) {
      const name = this.key(place, part);
      void writeEntry({ name, at: nextAt(name), text: '' });
    }
  }

  private write(name: KeptAttemptKey, value: object): void {
    const text = this.storage.encrypt(JSON.stringify(value));
    this.opened.set(name, { text, value });
    void writeEntry({ name, at: nextAt(name), text });
  }

  /** Null for what isn't there, or damaged. */
  private open(name: KeptAttemptKey): unknown {
    const text = readStored(name)?.text;
    if (!text) return null;
    const known = this.opened.get(name);
    if (known?.text === text) return known.value;
    const value = this.decrypted(text);
    this.opened.set(name, { text, value });
    return value;
  }

  private decrypted(text: string): unknown {
    try {
      return parse(this.storage.decrypt(text));
    } catch {
      return null;
    }
  }

  private key({ assessmentID, owner }: AttemptPlace, part: 'quiz' | 'answers'): KeptAttemptKey {
    return `${this.start(owner)}${assessmentID}/${part}`;
  }

  private start({ domainID, userCode }: Learner): `${typeof keptAttempts}/${string}` {
    return `${keptAttempts}/${domainID}/${userCode}/`;
  }

  private learner(): Learner {
    return {
      domainID: this.session.text(enAppSession.domainID),
      userCode: this.session.text(enAppSession.UserCode),
    };
  }
}
