import { AttemptKeeper } from '#protocol/course-run/attempt-keeper';
import type { EventLogRecord } from '#protocol/event-log';
import { sayPlaying } from '#protocol/course-run/playing';
import { isStalled } from '#protocol/course-run/posting';
import { courseFrame, type LaunchData, readLaunchData } from '#protocol/course-run/launch-data';
import type { ScormInitializeReply } from '#protocol/course-run/scorm';
import { isKnownToServer } from '#protocol/course-run/scorm-attempt';
import { tell } from '#protocol/course-run/progress-places';
import { valuesIn, type Waiting } from '#protocol/course-run/waiting-progress';
import { launchQuery, refuse, sayWaiting, stopWaiting, whenLaunched } from './gate';
import { say } from './say';
import { postProgress, request } from './signed-request';

const autosave = 420_000;
/** Milliseconds to try until a course opens although its progress can't be saved. */
const patience = 30_000;

declare global {
  interface Window {
    /** Switched on in the browser's console, it shows there what a course asks and tells. */
    showTraceValues?: boolean;
  }
}

function traced(answer: string, ...told: unknown[]): string {
  if (window.showTraceValues) console.info(...told, answer);
  return answer;
}

/** A course window: opens the learner's attempt, shows the course, and keeps what it stores. */
class ScormPage {
  private readonly keeper: AttemptKeeper;
  private leaderBoard: object = {};
  private isLeaving = false;

  constructor(private readonly data: LaunchData) {
    const { course_id, domain_id: domainID, student_name: name, userCode, userId: id } = data;
    this.keeper = new AttemptKeeper({ id, name, domainID, userCode }, course_id, {
      autosave,
      isOnPhone: data.mobileApp !== 'web',
      post: (waiting, isLast) => this.post(waiting, isLast),
      ask: async () => (await this.askAttempt())[0],
      refused: () => this.report(),
      restart: () => this.beginAnew(),
      finished: () => {
        if (this.isLeaving) return; // courses also finish while their window loads anew
        const isTold = tell('shouldClose', 'yes');
        // On phones the app reads what is stored here before it closes the window. In browsers the
        // page that has opened it may have gone.
        if (!isTold || data.mobileApp === 'web') window.close();
      },
      unsafe: () => {
        this.warn(
          say('Your progress cannot be kept here. Stay online until the course is closed.'),
        );
      },
    });
  }

  async start(): Promise<void> {
    sessionStorage.clear(); // notes that another package has left there would mislead this one
    this.offerApi();
    sayPlaying(this.data.course_id);
    addEventListener('pagehide', () => this.leave());
    addEventListener('online', () => this.keeper.send());
    addEventListener('beforeunload', () => {
      this.isLeaving = true;
      setTimeout(() => (this.isLeaving = false), 2000); // the learner may have stayed
    });
    let loss =
      'Nothing that you do here now can be saved. Close the course and start it again later.';
    try {
      const reply = this.openAttempt();
      void this.loadLeaderBoard();
      const [stored] = await reply;
      if (stored) await this.keeper.open(stored);
      else loss = 'This course isn’t open to you. Nothing that you do here now can be saved.';
    } catch (error) {
      console.error(error);
    }
    this.showCourse(loss);
  }

  private post(waiting: Waiting, keepalive = false): Promise<boolean> {
    const { data } = this;
    const { learningPathId } = data;
    const [value] = waiting.kind === 'values' ? valuesIn(waiting) : [];
    const path = value ? 'v1/Scorm/Parameter' : 'v1/Scorm/UserKeyValues';
    const body = value ?? (JSON.parse(waiting.text) as object);
    return postProgress(waiting, path, data, { body, learningPathId, keepalive });
  }

  /** Ends the course and opens it again. What it has told as it went waits in its entry. */
  private beginAnew(): void {
    this.leave(false);
    sayWaiting(say('Please Wait...'));
    void new ScormPage(this.data).start();
  }

  private async askAttempt(): Promise<readonly ScormInitializeReply[]> {
    const { course_id: courseId, domain_id: domainID, learningPathId, userId } = this.data;
    const options = { body: { studentId: userId, domainID, courseId }, learningPathId };
    const stored = await request('POST', 'v1/Scorm/InitializeUser', this.data, options);
    return (stored ?? []) as ScormInitializeReply[]; // the service may write nothing for no attempt
  }

  /**
   * Asks the service for the learner's attempt, without which nothing can be saved. Tries for a
   * while, since a service that restarts is soon back. One that refuses has three tries.
   */
  private async openAttempt(): Promise<readonly ScormInitializeReply[]> {
    const begin = performance.now();
    for (let tries = 1; ; tries++) {
      try {
        return await this.askAttempt();
      } catch (error) {
        const { status = 0 } = Object(error) as { readonly status?: number };
        const isBarred = tries > 2 && [401, 403].includes(status);
        if (isBarred || isStalled(error) || performance.now() - begin > patience) throw error;
        sayWaiting(say('Waiting for the learning service, so that your progress is saved.'));
        await new Promise((next) => setTimeout(next, tries === 1 ? 1000 : 3000));
      }
    }
  }

  private offerApi(): void {
    const { api } = this.keeper;
    const offered = Object.defineProperties(
      { showPDF: (path: string) => this.showPDF(path) } as NonNullable<typeof window.API>,
      { ...Object.getOwnPropertyDescriptors(api) },
    );
    offered.LMSGetValue = (element) => traced(api.LMSGetValue(element), 'LMSGetValue', element);
    offered.LMSSetValue = (element, value) =>
      traced(api.LMSSetValue(element, value), 'LMSSetValue', element, value);
    offered.LMSGetErrorString = () => ''; // it never has an error to explain
    window.API = offered;
    window.getLeaderBoardData = () => this.leaderBoard;
  }

  /**
   * Called when the window closes, or the course begins anew: removes the course's frame first, since
   * courses set their last values then.
   */
  private leave(isLast = true): void {
    this.isLeaving = true;
    document.getElementById('courseHolder')?.remove();
    this.keeper.close(isLast);
  }

  /** `loss` is what the learner reads if the service has opened no attempt. */
  private showCourse(loss: string): void {
    const frame = document.createElement('iframe');
    frame.id = 'courseHolder';
    frame.title = document.title;
    frame.allowFullscreen = true;
    const { address, folder } = courseFrame(this.data.coursetype, this.data.url);
    if (folder) window.resolvePath = folder;
    frame.src = address;
    const wrapper = document.getElementById('url-wrapper');
    if (/iPod|iPhone|iPad/.test(navigator.userAgent)) {
      wrapper?.classList.add('ios');
      frame.setAttribute('scrolling', 'no');
    }
    if (!isKnownToServer(this.keeper.attempt)) this.warn(say(loss));
    wrapper?.append(frame);
    stopWaiting();
  }

  private warn(text: string): void {
    const wrapper = document.getElementById('url-wrapper');
    const present = wrapper?.querySelector('[role=alert]');
    const notice = present ?? document.createElement('p');
    notice.setAttribute('role', 'alert');
    notice.textContent = text;
    if (!present) wrapper?.prepend(notice);
  }

  private showPDF(path: string): void {
    const file = path.replace(/#(?=[^#]*\.\w+$)/g, '%23'); // but "#page=3" leads into one
    if (this.data.mobileApp === 'mobileapp') localStorage.setItem('pdfurl', file);
    else {
      const { href, protocol } = new URL(file, this.data.url);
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
      // the course runs without a leader board
    }
  }

  private report(): void {
    const { course_id, domain_id, student_name, userCode } = this.data;
    const message = `sendUserKeyValues - Error saving SCORM data for user ${userCode} & courseid ${course_id} & cmiId ${String(this.keeper.attempt.communicationID)}`;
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
}

window.showTraceValues = false;
tell('APIError', '');
tell('shouldClose', 'no');
tell('courseLaunchEnvironment', navigator.userAgent);

whenLaunched(() => {
  const data = readLaunchData(launchQuery());
  if (!data) {
    refuse();
    return;
  }
  void new ScormPage(data).start();
});
