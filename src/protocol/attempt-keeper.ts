import type { ScormApi, ScormInitializeReply, ScormUserKeyValues } from '#protocol/scorm';
import { scormApi } from '#protocol/scorm-api';
import {
  attemptRecord,
  confirmAttempt,
  isKnownToServer,
  openAttempt,
  type ScormAttempt,
} from '#protocol/scorm-attempt';
import { setAsideOthers } from '#protocol/waiting-progress';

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
  private timer?: ReturnType<typeof setInterval>;
  private refusals = 0;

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

  /** The server knows the learner's attempt and has told what it holds. */
  open(stored: ScormInitializeReply): void {
    this.attempt = openAttempt(this.learner, this.courseID, stored);
    this.isOpen = true;
    setAsideOthers(localStorage, this.learner, stored.communicationid ?? undefined);
    localStorage.setItem('communicationid', String(stored.communicationid ?? ''));
    this.tellStatus();
  }

  /** The course has gone. Whatever it set last is there by now. */
  close(keepalive: boolean): Promise<void> {
    clearInterval(this.timer);
    return this.post(keepalive);
  }

  private write(attempt: ScormAttempt, isUrgent: boolean): void {
    this.attempt = attempt;
    this.keep();
    if (isUrgent) void this.post();
    if (!this.hasFinished) this.timer ??= setInterval(() => void this.post(), this.page.autosave);
  }

  /** Everything lies in local storage before it is sent. */
  private keep(): string {
    const text = JSON.stringify(attemptRecord(this.attempt));
    if (isKnownToServer(this.attempt)) localStorage.setItem('UserKeyValues', text);
    return text;
  }

  /** One post, and ten more at once while the server refuses. */
  private async post(keepalive = false): Promise<void> {
    if (!isKnownToServer(this.attempt)) return;
    const text = this.keep();
    const sent = this.attempt;
    try {
      await this.page.post(JSON.parse(text) as ScormUserKeyValues, keepalive);
    } catch (error) {
      localStorage.setItem('APIError', error instanceof Error ? error.message : '');
      if (++this.refusals <= 10) return this.post();
      this.refusals = 0;
      this.page.refused(error);
      return;
    }
    this.refusals = 0;
    if (localStorage.getItem('UserKeyValues') === text) localStorage.setItem('UserKeyValues', '');
    this.confirm(sent);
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
    localStorage.setItem('lesson_status', this.attempt.status);
    localStorage.setItem('lesson_score', this.attempt.score);
  }
}
