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
import {
  drop,
  isWaiting,
  keepRecord,
  setAsideOthers,
  takeRecords,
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
  /** The server has refused eleven posts in a row; what was sent waits in local storage. */
  refused(error: unknown): void;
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
  private refusals = 0;
  /** Replies may come in another order than the posts were sent in. */
  private posts = 0;
  private lastConfirmed = 0;
  /** What lies in local storage of this attempt; "" once the server has it. */
  private kept = '';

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
    setAsideOthers(localStorage, this.learner, communicationid ?? undefined);
    tell('communicationid', String(communicationid ?? ''));
    this.tellStatus();
    if (!goesOn || !isKnownToServer(this.attempt)) return;
    const left = takeRecords(localStorage, this.learner, communicationid ?? '');
    if (!left.length) return;
    this.attempt = left.reduce(takeUp, this.attempt);
    void this.post();
  }

  /** The course has gone. Whatever it set last is there by now. */
  async close(keepalive: boolean, { onlyNews = false } = {}): Promise<void> {
    this.isClosed = true;
    clearInterval(this.timer);
    if (this.kept || !onlyNews) await this.post(keepalive);
  }

  /** For the moment when there is a network again. */
  sendNews(): void {
    if (this.kept) void this.post();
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
    const text = JSON.stringify(attemptRecord(this.attempt));
    try {
      keepRecord(localStorage, this.learner, text, this.kept);
    } catch (error) {
      console.error(error);
      return false;
    }
    this.kept = text;
    return true;
  }

  /** One post, and ten more at once while the server refuses. */
  private async post(keepalive = false): Promise<void> {
    if (!isKnownToServer(this.attempt)) return;
    this.keep();
    const sent = this.attempt;
    const record = attemptRecord(sent);
    const number = ++this.posts;
    try {
      await this.page.post(record, keepalive);
    } catch (error) {
      tell('APIError', error instanceof Error ? error.message : '');
      if (this.isTakenUp()) return;
      if (++this.refusals <= 10) return this.post();
      this.refusals = 0;
      this.page.refused(error);
      return;
    }
    this.refusals = 0;
    this.forget(JSON.stringify(record));
    if (number < this.lastConfirmed) return;
    this.lastConfirmed = number;
    this.confirm(sent);
  }

  /** Whether the course has been opened again, with what this window could not send. */
  private isTakenUp(): boolean {
    const { isClosed, kept: text } = this;
    return isClosed && text !== '' && !isWaiting(localStorage, { kind: 'record', text });
  }

  private forget(text: string): void {
    drop(localStorage, { kind: 'record', text });
    if (this.kept === text) this.kept = '';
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
function tell(key: string, value: string): void {
  try {
    localStorage.setItem(key, value);
  } catch (error) {
    console.error(error);
  }
}
