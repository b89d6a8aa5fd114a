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
  /** The places that have arrived. */
  readonly past: { readonly at: number; readonly from?: Sender; readonly place?: string }[];
}

/** The ids of the learners' attempts at the only course. */
const attemptOf: Readonly<Record<string, number>> = { ana: 77, ben: 78 };

/** The device that a request comes from. */
export type Sender = object;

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
  /** When each learner's completion has arrived. */
  private readonly doneAt = new Map<string, number>();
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
    };
    this.attempts.set(learner, attempt);
    return attempt;
  }

  request(path: string, signer: string, body: unknown, options: Options): Promise<unknown> {
    const { caller, from, isLast = false, patience = 60_000 } = options;
    const { clock } = this;
    const leftAt = clock.now;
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
          const { obj } = body as ScormUserKeyValues;
          this.watchStatus(signer, obj['cmi.core.lesson_status'], leftAt);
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
    return answer;
  }

  /** Whether requests to this path can fail: only those with progress. */
  meetsFailures(path: string): boolean {
    return /UserKeyValues|Parameter|path/.test(path);
  }

  protected take(path: string, signer: string, body: unknown, from?: Sender): unknown {
    if (path.endsWith('InitializeUser')) return [this.open(signer)];
    if (path.endsWith('UserKeyValues')) this.store(signer, body as ScormUserKeyValues, from);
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

  private open(learner: string): ScormInitializeReply {
    const { attempts, score, values } = this.of(learner);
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

  /** Notes a lower status that was sent long after the completion had arrived. */
  private watchStatus(learner: string, status = '', leftAt: number): void {
    const { now } = this.clock;
    if (isFinal(status)) {
      this.lowered.delete(learner);
      this.doneAt.set(learner, this.doneAt.get(learner) ?? now);
    } else if (leftAt > (this.doneAt.get(learner) ?? Infinity) + 660_000) this.lowered.add(learner);
  }

  private store(signer: string, record: ScormUserKeyValues, from?: Sender): void {
    const { assessmentAttempts = 0, obj, userCode } = record;
    if (userCode !== signer) this.misnamed.push(userCode);
    const attempt = this.of(signer);
    attempt.past.push({ at: this.clock.now, from, place: obj['cmi.core.lesson_location'] });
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
