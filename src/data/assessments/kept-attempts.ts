import { inject, Service } from '@angular/core';
import { AppSessionObject } from '#core/app-session-object';
import { EncryptedStorage } from '#core/encrypted-storage';
import { copy, type Copy, dropCopy, isNewer, readCopies } from '#protocol/course-run/lasting-copy';
import {
  keep,
  type Learner,
  nameOf,
  parse,
  readEntry,
  type Waiting,
} from '#protocol/course-run/waiting-progress';
import { enAppSession, type KeptAttemptKey, keptAttempts } from '#protocol/session-keys';
import { randomId } from '#protocol/signing/service-request';
import { type Answers, limitOf, type Quiz, resultOf } from './quiz';

/** How far somebody is. It is stored with each change, and therefore small. */
export interface AttemptState {
  readonly answers: Answers;
  /** The first question on show. */
  readonly at: number;
  /** Seconds that have passed at least, whatever the device's clock says. */
  readonly seconds: number;
  /** The page that takes the answers. */
  readonly page: string;
  /** Whether the server has refused to count the attempt. */
  readonly isUncounted?: boolean;
}

interface Changed {
  readonly changed: number;
}

/** What is stored once, when the questions arrive. */
export interface BegunQuiz {
  readonly quiz: Quiz;
  readonly begun: number;
}

export interface KeptAttempt extends BegunQuiz {
  readonly state: AttemptState;
}

/** The result as it waits for the server. */
export interface WaitingResult {
  readonly result: ReturnType<typeof resultOf>;
  /** Whether the attempt has to be counted first. */
  readonly isUncounted?: boolean;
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
const day = 86_400_000;

/** Assessments that have begun and not ended, on this device. */
@Service()
export class KeptAttempts {
  private readonly session = inject(AppSessionObject);
  private readonly storage = inject(EncryptedStorage);

  /** This page, as others see it. */
  readonly page = randomId();
  /** When each entry has changed last, whatever the device's clock says. */
  private readonly latest = new Map<string, number>();
  /** Entries that local storage has no room for; the second copy holds them too. */
  private readonly withoutRoom = new Map<string, string>();

  /** Where the signed-in learner has his attempt at it. */
  placeOf(assessmentID: number | string): AttemptPlace {
    return { owner: this.learner(), assessmentID: String(assessmentID) };
  }

  has(assessmentID: number | string): boolean {
    return this.read(this.placeOf(assessmentID)) !== undefined;
  }

  /** The attempt as it stands on this device, a killed browser's last minute included. */
  async find(place: AttemptPlace): Promise<KeptAttempt | undefined> {
    await this.recover();
    return this.read(place);
  }

  private read(place: AttemptPlace): KeptAttempt | undefined {
    const begun = this.parsed(this.key(place, 'quiz')) as BegunQuiz | null;
    const state = this.parsed(this.key(place, 'answers')) as AttemptState | null;
    return begun && state && !this.isOver(place, begun) ? { ...begun, state } : undefined;
  }

  /** A page that closed at once may have left a copy of what it had handed in. */
  private isOver(place: AttemptPlace, { begun }: BegunQuiz): boolean {
    const of = this.nameOf(place, begun);
    return readEntry(nameOf({ kind: 'assessment', owner: place.owner, of })) !== undefined;
  }

  /** False when the device has no room for it. */
  begin(place: AttemptPlace, { begun, quiz, state }: KeptAttempt): boolean {
    this.write(this.key(place, 'quiz'), { quiz, begun });
    return this.save(place, state);
  }

  /** False when the device has no room for all of the attempt: answers need their questions. */
  save(place: AttemptPlace, state: AttemptState): boolean {
    this.write(this.key(place, 'answers'), state);
    return !parts.some((part) => this.withoutRoom.has(this.key(place, part)));
  }

  /** The page that takes the answers; nobody once the attempt has ended. */
  pageOf(place: AttemptPlace): string | undefined {
    return (this.parsed(this.key(place, 'answers')) as AttemptState | null)?.page;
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
  end(place: AttemptPlace, attempt: KeptAttempt, seconds: number): Waiting {
    const { begun, quiz, state } = attempt;
    const { owner } = place;
    const limit = limitOf(quiz) ?? Infinity;
    const measured = { domainID: owner.domainID, seconds: Math.min(seconds, limit) };
    const waiting: WaitingResult = {
      result: resultOf(quiz, state.answers, measured),
      ...(state.isUncounted && { isUncounted: true }),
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
   * Attempts whose time has run out while nobody looked have ended with what was answered. Resolves
   * with the seconds until the next one may have.
   */
  async endOverdue(): Promise<number | undefined> {
    await this.recover();
    let next: number | undefined;
    const owner = this.learner();
    const start = this.start(owner);
    for (const key of new Set([...Object.keys(localStorage), ...this.withoutRoom.keys()])) {
      const [assessmentID = '', part] = key.slice(start.length).split('/');
      if (!key.startsWith(start) || part !== 'quiz') continue;
      const place = { owner, assessmentID };
      const quiz = this.parsed(this.key(place, 'quiz')) as BegunQuiz | null;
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
      this.drop(name);
      void copy({ name, at: this.next(name), text: '' });
    }
  }

  private drop(name: KeptAttemptKey): void {
    this.withoutRoom.delete(name);
    this.storage.remove(name);
  }

  private write(name: KeptAttemptKey, value: object): void {
    const at = this.next(name);
    const plain = JSON.stringify({ ...value, changed: at });
    try {
      this.storage.set(name, plain);
      this.withoutRoom.delete(name);
      void copy({ name, at, text: localStorage.getItem(name) ?? '' });
    } catch {
      this.withoutRoom.set(name, plain);
      void copy({ name, at, text: this.storage.encrypt(plain) });
    }
  }

  private next(name: string): number {
    const at = Math.max(Date.now(), (this.latest.get(name) ?? 0) + 1);
    this.latest.set(name, at);
    return at;
  }

  /** The newer of the two copies holds. */
  private async recover(): Promise<void> {
    for (const there of await readCopies<Copy>(this.start(this.learner()))) {
      const name = there.name as KeptAttemptKey;
      if (!there.text && Date.now() - there.at > day) dropCopy(name);
      const text = this.withoutRoom.get(name) ?? localStorage.getItem(name);
      const at = this.parsed(name)?.changed ?? 0;
      this.latest.set(name, Math.max(at, there.at));
      if (!isNewer(there, text === null ? undefined : { name, at, text })) continue;
      if (!there.text) this.drop(name);
      else {
        try {
          localStorage.setItem(name, there.text);
          this.withoutRoom.delete(name);
        } catch {
          this.withoutRoom.set(name, this.storage.decrypt(there.text));
        }
      }
    }
  }

  /** The newer one, since another tab may have found room. */
  private parsed(key: KeptAttemptKey): Changed | null {
    const stored = parse(String(this.storage.read(key) ?? '')) as Changed | null;
    const other = parse(this.withoutRoom.get(key) ?? '') as Changed | null;
    return (other?.changed ?? 0) > (stored?.changed ?? 0) ? other : stored;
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
