import type { EventLogRecord } from '#protocol/event-log';
import { type LaunchData, readLaunchData } from '#protocol/launch-data';
import type { ScormApi, ScormInitializeReply } from '#protocol/scorm';
import { scormApi } from '#protocol/scorm-api';
import {
  attemptRecord,
  confirmAttempt,
  isKnownToServer,
  openAttempt,
  refuseAttempt,
  type ScormAttempt,
} from '#protocol/scorm-attempt';
import { type Learner, setAsideOthers } from '#protocol/waiting-progress';
import { launchQuery, refuse, stopWaiting, whenLaunched } from './gate';
import { request } from './signed-request';

declare global {
  interface Window {
    /** What the course looks for in its parent window. */
    API?: ScormApi & { showPDF(path: string): void };
    getLeaderBoardData?: () => object;
    /** The folder of a micro-learning course. */
    resolvePath?: string;
  }
}

const autosave = 420_000;

/** A course window: opens the learner's attempt, shows the course, and keeps what it stores. */
class ScormPage {
  private attempt: ScormAttempt;
  private readonly learner: Learner;
  private leaderBoard: object = {};
  private isOpen = false;
  private hasFinished = false;
  private timer?: ReturnType<typeof setInterval>;
  private refusals = 0;

  constructor(private readonly data: LaunchData) {
    this.learner = { domainID: data.domain_id, userCode: data.userCode };
    this.attempt = this.newAttempt(undefined);
  }

  async start(): Promise<void> {
    this.offerApi();
    addEventListener('pagehide', () => this.leave());
    void this.loadLeaderBoard();
    const { course_id: courseId, domain_id: domainID, userId: studentId } = this.data;
    try {
      const body = { studentId, domainID, courseId };
      const reply = await this.send('v1/Scorm/InitializeUser', body);
      const [stored] = reply as ScormInitializeReply[];
      if (stored) this.open(stored);
    } catch (error) {
      console.error(error);
    }
    this.showCourse();
  }

  private open(stored: ScormInitializeReply): void {
    this.attempt = this.newAttempt(stored);
    this.isOpen = true;
    setAsideOthers(localStorage, this.learner, stored.communicationid ?? undefined);
    localStorage.setItem('communicationid', String(stored.communicationid ?? ''));
    this.tellStatus();
  }

  private newAttempt(stored: ScormInitializeReply | undefined): ScormAttempt {
    const { course_id, student_name: name, userId: id } = this.data;
    return openAttempt({ id, name, ...this.learner }, course_id, stored);
  }

  private offerApi(): void {
    const api = scormApi({
      read: () => this.attempt,
      isOpen: () => this.isOpen,
      write: (attempt, isUrgent) => {
        this.attempt = attempt;
        this.keep();
        if (isUrgent) void this.post();
        if (!this.hasFinished) this.timer ??= setInterval(() => void this.post(), autosave);
      },
      finish: () => {
        this.hasFinished = true;
        clearInterval(this.timer);
        localStorage.setItem('shouldClose', 'yes');
      },
    });
    window.API = Object.defineProperties(
      { showPDF: (path: string) => this.showPDF(path) } as never,
      {
        ...Object.getOwnPropertyDescriptors(api),
      },
    );
    window.getLeaderBoardData = () => this.leaderBoard;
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
      await this.send('v1/Scorm/UserKeyValues', JSON.parse(text) as object, keepalive);
    } catch (error) {
      localStorage.setItem('APIError', error instanceof Error ? error.message : '');
      if (++this.refusals <= 10) return this.post();
      this.refusals = 0;
      this.attempt = refuseAttempt(this.attempt);
      this.report();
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

  /** The course sets its last values while its frame goes; only then is everything there. */
  private leave(): void {
    document.getElementById('courseHolder')?.remove();
    clearInterval(this.timer);
    void this.post(true);
  }

  private showCourse(): void {
    const frame = document.createElement('iframe');
    frame.id = 'courseHolder';
    frame.title = 'Course';
    frame.allowFullscreen = true;
    frame.src = this.frameAddress();
    const wrapper = document.getElementById('url-wrapper');
    if (/iPod|iPhone|iPad/.test(navigator.userAgent)) {
      wrapper?.classList.add('ios');
      frame.setAttribute('scrolling', 'no');
    }
    if (!this.isOpen) {
      const notice = document.createElement('p');
      notice.setAttribute('role', 'alert');
      notice.textContent = 'Your progress in this course cannot be saved at the moment.';
      wrapper?.append(notice);
    }
    wrapper?.append(frame);
    stopWaiting();
  }

  /** Micro-learning courses are played by an engine on their own host. */
  private frameAddress(): string {
    const { coursetype, url } = this.data;
    if (coursetype !== 'Microlearning Course') return url;
    window.resolvePath = url.slice(0, url.lastIndexOf('/') + 1);
    return `${new URL(url).origin}/Engines/index.html`;
  }

  private showPDF(path: string): void {
    if (this.data.mobileApp === 'mobileapp') localStorage.setItem('pdfurl', path);
    else {
      const { href, protocol } = new URL(path, this.data.url);
      if (protocol === 'http:' || protocol === 'https:') window.open(href, '_blank', 'noopener');
    }
  }

  private async loadLeaderBoard(): Promise<void> {
    const path = `v1/leaderboard/OverallRanker?DomainID=${encodeURIComponent(this.data.domain_id)}&Count=10`;
    try {
      const rows = (await request('GET', path, this.data)) as Record<string, unknown>[];
      const Table = rows.map(({ RankNo, Total_Point, full_name }) => ({
        FirstName: full_name,
        Rank: RankNo,
        Score: Total_Point,
        ModifiedDate: 'T',
      }));
      this.leaderBoard = { Table };
    } catch {
      // the course does without
    }
  }

  private report(): void {
    const { course_id, domain_id, student_name, userCode } = this.data;
    const message = `sendUserKeyValues - Error saving SCORM data for user ${userCode} & courseid ${course_id} & cmiId ${String(this.attempt.communicationID)}`;
    const record: EventLogRecord = {
      LogType: 'SCORM',
      SectionType: 'Elearn',
      SelectedLanguage: 'En',
      CurrentDomainID: domain_id,
      CurrentDomainURL: location.origin + location.pathname, // the query holds the tenant's key
      CurrentBrowser: navigator.userAgent,
      MachineUser: 'SCORM Engine',
      UserCode: userCode,
      UserName: student_name,
      UserType: 'user',
      Action: 'Error',
      Message: message,
      AlertMessage: message,
      ClientIPAddress: 'NA',
      ActionStatus: 'Failed',
    };
    request('POST', 'Admin/Logging', this.data, { body: record }).catch(() => undefined);
  }

  private send(path: string, body: object, keepalive = false): Promise<unknown> {
    const { learningPathId } = this.data;
    return request('POST', path, this.data, { body, learningPathId, keepalive });
  }
}

localStorage.setItem('APIError', '');
localStorage.setItem('shouldClose', 'no');
localStorage.setItem('courseLaunchEnvironment', navigator.userAgent);

whenLaunched(() => {
  const data = readLaunchData(launchQuery());
  if (data) void new ScormPage(data).start();
  else refuse();
});
