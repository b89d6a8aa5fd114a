import type {
  ScormApi,
  ScormInitializeReply,
  ScormUserKeyValues,
} from '#protocol/course-run/scorm';
import { scormApi } from '#protocol/course-run/scorm-api';
import {
  attemptRecord,
  confirmAttempt,
  isKnownToServer,
  openAttempt,
  type ScormAttempt,
  takeUp,
} from '#protocol/course-run/scorm-attempt';
import { alone, pauseAfter, tries } from '#protocol/course-run/posting';
import {
  drop,
  isWaiting,
  keepRecord,
  noteRefusals,
  recordIn,
  setAsideOthers,
  takeRecord,
  type Waiting,
} from '#protocol/course-run/waiting-progress';

export interface CourseLearner {
  readonly id: string | number;
  readonly name: string;
  readonly domainID: string;
  readonly userCode: string;
}

/** What a page lends to the attempt that runs in it. */
export interface AttemptPage {
  /** Milliseconds between posts that nobody asks for. */
  readonly autosave: number;
  post(record: ScormUserKeyValues, keepalive: boolean): Promise<unknown>;
  /** The server has refused eleven posts in a row; what was sent waits on. */
  refused(error: unknown): void;
  /** Nothing can be kept here, so that what the server doesn't take at once may be lost. */
  unkept(): void;
  /** The app may take over what a closing page has left: it can hear the answer. */
  handOver?(waiting: Waiting): boolean;
  /** The course says that it is done. */
  finished(): void;
}

/** The attempt that runs in this page: answers the course, keeps all it stores, and sends it. */
export class AttemptKeeper {
  readonly api: ScormApi;
  attempt: ScormAttempt;
  isOpen = false;
  private hasFinished = false;
  private isClosed = false;
  private timer?: ReturnType<typeof setInterval>;
  private retry?: ReturnType<typeof setTimeout>;
  private refusals = 0;
  /** The newest record, until the server has accepted exactly that; "" when it has everything. */
  private news = '';
  private isKept = false;
  private isWanted = false;
  private posting?: Promise<void> | undefined;

  private readonly learner: CourseLearner;
  private readonly courseID: string | number;
  private readonly page: AttemptPage;

  constructor(learner: CourseLearner, courseID: string | number, page: AttemptPage) {
    this.learner = learner;
    this.courseID = courseID;
    this.page = page;
    this.attempt = openAttempt(learner, courseID, undefined);
    this.api = scormApi({
      read: () => this.attempt,
      isOpen: () => this.isOpen,
      write: (attempt, isUrgent) => this.write(attempt, isUrgent),
      finish: () => {
        this.hasFinished = true;
        clearInterval(this.timer);
        page.finished();
      },
    });
  }

  /**
   * The server knows the learner's attempt and has told what it holds. What an earlier window could
   * not send is newer; only the storage of a phone's course windows may be older than the server.
   */
  open(stored: ScormInitializeReply, goesOn = true): void {
    const { communicationid } = stored;
    this.attempt = openAttempt(this.learner, this.courseID, stored);
    this.isOpen = true;
    try {
      setAsideOthers(localStorage, this.learner, communicationid ?? undefined);
    } catch (error) {
      console.error(error); // the course opens all the same
    }
    tell('communicationid', String(communicationid ?? ''));
    this.tellStatus();
    addEventListener('storage', this.follow);
    if (!goesOn || !isKnownToServer(this.attempt)) return;
    const left = takeRecord(localStorage, this.learner, communicationid ?? '');
    if (!left) return;
    this.attempt = takeUp(this.attempt, left);
    this.keep();
    void this.post();
  }

  /** The course has gone, but its page stays. Whatever it set last is there by now. */
  async close(): Promise<void> {
    this.end();
    await this.post();
  }

  /** The page goes too: there is no time to wait for a post that is under way. */
  leave(): void {
    this.end();
    if (!this.news || this.page.handOver?.(this.waiting())) return;
    this.page.post(attemptRecord(this.attempt), true).catch(() => undefined);
  }

  /** For the moment when there is a network again. */
  sendNews(): void {
    void this.post();
  }

  /** The same course may run in another window: what it stores there counts here as well. */
  private readonly follow = (event: StorageEvent) => {
    const record = recordIn(event, this.learner, this.attempt.communicationID ?? '');
    if (!record) return;
    this.attempt = takeUp(this.attempt, record);
    const isSame = Object.entries(this.attempt.values).every(
      ([element, value]) => (record.obj[element] ?? '') === value,
    );
    if (this.news && !isSame) this.keep();
  };

  private end(): void {
    this.isClosed = true;
    removeEventListener('storage', this.follow);
    clearInterval(this.timer);
    clearTimeout(this.retry);
  }

  private write(attempt: ScormAttempt, isUrgent: boolean): void {
    this.attempt = attempt;
    if (!this.keep() || isUrgent) void this.post();
    else if (!this.hasFinished) {
      this.timer ??= setInterval(() => void this.post(), this.page.autosave);
    }
  }

  /** Everything lies in local storage before it is sent, unless that is full. */
  private keep(): boolean {
    if (!isKnownToServer(this.attempt)) return true;
    this.news = JSON.stringify(attemptRecord(this.attempt));
    try {
      keepRecord(localStorage, this.learner, this.news);
      this.isKept = true;
    } catch (error) {
      console.error(error);
      this.isKept = false;
      this.page.unkept();
    }
    return this.isKept;
  }

  /** Sends the newest state: one post at a time, then what has come meanwhile. */
  private async post(): Promise<void> {
    this.isWanted = true;
    this.posting ??= this.postAll().finally(() => (this.posting = undefined));
    await this.posting;
  }

  private async postAll(): Promise<void> {
    while (this.isWanted && this.news) {
      this.isWanted = false;
      const failure = await alone(String(this.attempt.communicationID), () => this.postOnce());
      if (failure === undefined) continue;
      if (this.isTakenUp()) return;
      this.refusals++;
      if (this.refusals === tries) {
        this.page.refused(failure);
        this.keep(); // the page may have changed the attempt
      }
      this.noteRefusals();
      const pause = pauseAfter(this.refusals);
      if (!pause) this.isWanted = true;
      else if (!this.isClosed) this.retry = setTimeout(() => void this.post(), pause);
      if (pause) return;
    }
  }

  /** What went wrong; nothing once the server has accepted it. */
  private async postOnce(): Promise<unknown> {
    if (this.isTakenUp()) return undefined;
    const { attempt: sent, news: text } = this;
    try {
      await this.page.post(attemptRecord(sent), false);
    } catch (error) {
      tell('APIError', error instanceof Error ? error.message : '');
      return error ?? new Error('Refused');
    }
    this.refusals = 0;
    clearTimeout(this.retry);
    drop(localStorage, this.waiting(text));
    if (this.news === text) this.news = '';
    this.confirm(sent);
    return undefined;
  }

  private waiting(text = this.news): Waiting {
    const { domainID, userCode } = this.learner;
    return { kind: 'record', owner: { domainID, userCode }, text, context: {} };
  }

  /** Whoever sends it later goes on from there. */
  private noteRefusals(): void {
    try {
      noteRefusals(localStorage, this.waiting(), this.refusals);
    } catch (error) {
      console.error(error);
    }
  }

  /** Whether somebody else has sent what a closed window left, or goes on from it. */
  private isTakenUp(): boolean {
    return this.isClosed && this.isKept && !isWaiting(localStorage, this.waiting());
  }

  /** The server has what was sent; the course may have gone on since. */
  private confirm(sent: ScormAttempt): void {
    const { newScore, newStatus } = this.attempt;
    const now = confirmAttempt(sent);
    this.attempt = {
      ...this.attempt,
      status: now.status,
      score: now.score,
      newStatus: newStatus === sent.newStatus ? '' : newStatus,
      newScore: newScore === sent.newScore ? undefined : newScore,
    };
    this.tellStatus();
  }

  private tellStatus(): void {
    tell('lesson_status', this.attempt.status);
    tell('lesson_score', this.attempt.score);
  }
}

/** For whoever follows the course; a full storage must not stop it. */
export function tell(key: string, value: string): void {
  try {
    localStorage.setItem(key, value);
  } catch (error) {
    console.error(error);
  }
}
