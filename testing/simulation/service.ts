import type {
  ScormInitializeReply,
  ScormParameterValue,
  ScormUserKeyValues,
} from '#protocol/course-run/scorm';
import { isFinal } from '#protocol/course-run/scorm-attempt';
import type { Clock } from './browser';

export const manners = [
  'works',
  'refuses',
  'hangs',
  'takes all late',
  'answers late',
  'loses its replies',
] as const;

/** What the service has stored of a learner's attempt at the only course. */
export interface Attempt {
  values: Readonly<Record<string, string>>;
  score: number;
  attempts: number;
  /** The session times that have arrived. One that nobody heard confirmed may come twice. */
  readonly sessions: string[];
  /** For each path with this course, whether it counted it as completed at its last count. */
  readonly counted: Map<number, boolean>;
  /**
   * The places that have arrived, and when they were sent. An entry without one stands for a device
   * that asked for the present place.
   */
  readonly past: {
    readonly at: number;
    readonly leftAt?: number;
    readonly from?: Sender;
    /** Whether its window was closing. */
    readonly isLast?: boolean;
    /** When its device had asked a question that was still open then. */
    readonly askedAt?: number | undefined;
    readonly place?: string;
  }[];
  /** When a device heard the present place. */
  readonly heard: { readonly at: number; readonly from?: Sender }[];
  /** When a device asked in vain (`leftAt`), and when it heard of that. */
  readonly unheard: { readonly at: number; readonly leftAt: number; readonly from?: Sender }[];
  /** When a device heard that its record hasn't arrived. */
  readonly refused: { readonly at: number; readonly from?: Sender }[];
  /** When devices have asked the latest question that nobody has answered. */
  readonly asked: Map<Sender | undefined, number>;
}

/** The ids of the learners' attempts at the only course. */
const attemptOf: Readonly<Record<string, number>> = { ana: 77, ben: 78 };

/** The device that a request comes from. */
export interface Sender {
  /** When the learner last did something in a course there. */
  readonly learntAt: number;
}

/** How a record was sent. */
interface Sent {
  readonly from?: Sender;
  readonly isLast: boolean;
  readonly leftAt: number;
  /** When its device had asked a question that was still open then. */
  readonly askedAt?: number;
}

interface Completion {
  readonly at: number;
  readonly from?: Sender;
  /** Whether a device that couldn't know of it has sent a lower status since. */
  isGone?: boolean;
}

interface Options {
  /**
   * The page that waits for the answer. After it has closed, only its last request still arrives.
   */
  readonly caller: { readonly isOpen: boolean };
  readonly from?: Sender;
  readonly isLast?: boolean;
  readonly patience?: number;
}

/** Takes progress as the demo server does, but fails in the ways of `manners`. */
export class Service {
  manner: (typeof manners)[number] = 'works';
  /** Whether failures also affect the launch of courses, not only progress. */
  isSoWithAll = false;
  readonly attempts = new Map<string, Attempt>();
  /** Learners whose records arrived in another one's name. */
  readonly misnamed: string[] = [];
  /** Learners whose completion would be gone if the service kept whatever it is sent. */
  readonly lowered = new Set<string>();
  private readonly done = new Map<string, Completion>();
  /** When the newest progress that has arrived was sent. */
  private newest = 0;

  constructor(protected readonly clock: Clock) {}

  of(learner: string): Attempt {
    const attempt = this.attempts.get(learner) ?? {
      values: {},
      score: 0,
      attempts: 0,
      sessions: [],
      counted: new Map(),
      past: [],
      heard: [],
      unheard: [],
      refused: [],
      asked: new Map(),
    };
    this.attempts.set(learner, attempt);
    return attempt;
  }

  request(path: string, signer: string, body: unknown, options: Options): Promise<unknown> {
    const { caller, from, isLast = false, patience = 60_000 } = options;
    const { clock } = this;
    const leftAt = clock.now;
    const askedAt = this.of(signer).asked.get(from);
    const isProgress = this.meetsFailures(path);
    const isMet = isProgress || this.isSoWithAll || this.manner.endsWith('late');
    const manner = isMet ? this.manner : 'works';
    const late = (is: boolean) => (is ? 5000 : 50);
    const answer = new Promise((resolve, reject) => {
      const fail = (name: string, status?: number) => () =>
        reject(Object.assign(new Error(), { name, status }));
      clock.after(patience, fail('TimeoutError'));
      if (manner === 'hangs') return;
      if (manner === 'refuses') {
        clock.after(50, fail('Refused', 500));
        return;
      }
      clock.after(late(manner === 'takes all late'), () => {
        // Nothing can hold back what follows a window's last request. Here it is lost if it was
        // overtaken.
        if (!caller.isOpen && (!isLast || leftAt < this.newest)) return;
        if (isProgress) this.newest = Math.max(this.newest, leftAt);
        if (path.endsWith('UserKeyValues')) {
          const record = body as ScormUserKeyValues;
          const place = record.obj['cmi.core.lesson_location'];
          this.of(signer).past.push({ at: clock.now, leftAt, from, isLast, askedAt, place });
          this.watchStatus(signer, record, { from, isLast, leftAt, askedAt });
        }
        const reply = this.take(path, signer, body, from);
        const answer = () => {
          if (isProgress && caller.isOpen) this.confirm(signer, body);
          resolve(reply);
        };
        const isLost = manner === 'loses its replies';
        clock.after(late(manner === 'answers late'), isLost ? fail('Lost') : answer);
      });
    });
    if (path.endsWith('InitializeUser')) {
      const { asked, heard, unheard } = this.of(signer);
      asked.set(from, leftAt);
      answer.then(
        () => {
          if (asked.get(from) === leftAt) asked.delete(from); // it may have asked again since
          if (caller.isOpen) heard.push({ at: clock.now, from });
        },
        () => unheard.push({ at: clock.now, leftAt, from }),
      );
    }
    if (path.endsWith('UserKeyValues')) {
      answer.catch(() => this.of(signer).refused.push({ at: clock.now, from }));
    }
    return answer;
  }

  /** Whether requests to this path can fail: only those with progress. */
  meetsFailures(path: string): boolean {
    return /UserKeyValues|Parameter|path/.test(path);
  }

  protected take(path: string, signer: string, body: unknown, from?: Sender): unknown {
    if (path.endsWith('InitializeUser')) return [this.open(signer, from)];
    if (path.endsWith('UserKeyValues')) this.store(signer, body as ScormUserKeyValues);
    if (path.endsWith('Parameter')) this.storeValue(signer, body as ScormParameterValue);
    if (path === 'path') {
      const { pathID } = body as { readonly pathID: number };
      this.of(signer).counted.set(pathID, this.isDone(signer));
    }
    return {};
  }

  isDone(learner: string): boolean {
    return isFinal(this.of(learner).values['cmi.core.lesson_status'] ?? '');
  }

  /** Notes that a page has heard of this success, so that it mustn't send the same again. */
  private confirm(signer: string, body: unknown): void {
    const { obj, parameter, value } = body as Partial<ScormUserKeyValues & ScormParameterValue>;
    const element = 'cmi.core.session_time';
    const time = parameter === element ? value : obj?.[element];
    if (time) this.of(signer).sessions.push(time);
  }

  private open(learner: string, from?: Sender): ScormInitializeReply {
    const { attempts, past, score, values } = this.of(learner);
    past.push({ at: this.clock.now, from });
    return {
      communicationid: attemptOf[learner],
      assessmentAttempts: attempts,
      raw: score || '',
      lesson_location: values['cmi.core.lesson_location'],
      lesson_status: values['cmi.core.lesson_status'],
      suspend_data: values['cmi.suspend_data'],
    };
  }

  private storeValue(signer: string, body: ScormParameterValue): void {
    const { communicationid, parameter, value } = body;
    const attempt = this.of(signer);
    if (communicationid !== attemptOf[signer]) this.misnamed.push(String(communicationid));
    attempt.values = { ...attempt.values, [parameter]: value };
  }

  /** Notes a lower status from the device that has completed it, or from one that could have asked. */
  private watchStatus(
    learner: string,
    { obj }: ScormUserKeyValues,
    { askedAt, from, isLast, leftAt }: Sent,
  ): void {
    const done = this.done.get(learner);
    if (isFinal(obj['cmi.core.lesson_status'] ?? '')) {
      this.lowered.delete(learner); // a late record is followed by the newest
      if (!done || done.isGone) this.done.set(learner, { at: this.clock.now, from });
      return;
    }
    if (!done || !this.isDone(learner)) return;
    // A device waits for an answer for up to a minute. A window that closes can't ask: it knows what
    // the last question has told.
    const isBlind = askedAt !== undefined && (isLast || askedAt > leftAt - 70_000);
    // What counts is when the device sent it: a late record may arrive long after.
    const isPast = (at = 0, minutes = 1.5) => leftAt > at + minutes * 60_000;
    // A window that closes, or where he has just learned, asks only after a long time.
    const canAsk = isPast(done.at, 11) || (!isLast && isPast(done.at) && isPast(from?.learntAt));
    if (done.from === from || (canAsk && !isBlind && !done.isGone)) this.lowered.add(learner);
    else done.isGone = true; // asking later wouldn't bring it back
  }

  private store(signer: string, record: ScormUserKeyValues): void {
    const { assessmentAttempts = 0, obj, userCode } = record;
    if (userCode !== signer) this.misnamed.push(userCode);
    const attempt = this.of(signer);
    const before = attempt.values['cmi.core.lesson_status'] ?? '';
    attempt.values = {
      ...attempt.values,
      ...obj,
      ...(isFinal(before) && { 'cmi.core.lesson_status': before }),
    };
    attempt.attempts = Math.max(attempt.attempts, assessmentAttempts);
    attempt.score = Math.max(attempt.score, Number(obj['cmi.core.score.raw']));
  }
}
