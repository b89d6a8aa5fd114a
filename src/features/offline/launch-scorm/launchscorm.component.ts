/*
 * Runs a SCORM course and answers its calls through window.API. The constructor publishes that
 * interface and starts begin(), which reads the route and, for a downloaded course, checks the
 * file and shows the device stage. launchCourse() is the way for online courses: it gets a
 * communication id and then shows the address in a frame. Both ways share the map of values, the
 * error code and the communication id. Every value set goes into the map, and online also to the
 * server.
 */
import { Component, DestroyRef, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { Device } from '#core/device/device';
import { LoginService } from '#core/login.service';
import { MultiTenancy } from '#core/multi-tenancy';
import { openPage } from '#core/open-page';
import type { Shown } from '#data/courses/launch/course-launcher';
import { DeviceRuns } from '#data/courses/on-phone/device-runs';
import type { KeptItem } from '#data/courses/on-phone/download-kinds';
import { PhonePackages } from '#data/courses/on-phone/phone-packages';
import { LearningLink } from '#data/learning-link';
import { noTime } from '#protocol/course-run/offline-run';
import { tell } from '#protocol/course-run/progress-places';
import { scormApi } from '#protocol/course-run/scorm-api';
import type { ScormTableRow } from '#protocol/courses/device-records';
import { numberOf } from '#protocol/number-of';
import { DeviceStage } from '#ui/course-stage/device-stage';
import { SafePipe } from '#ui/document-dialog/safe.pipe';
import { EmptyState } from '#ui/empty-state/empty-state';
import { LaunchSCORMService } from './launch-scorm.service';

/**
 * Plays a course in the app's own window. Values that a downloaded course sets are lost with the
 * page.
 */
@Component({
  selector: 'app-launchscorm',
  template: `
    @if (onPhone(); as course) {
      <app-device-stage [course]="course" />
    } @else if (courseURL(); as address) {
      <div class="course-stage">
        <iframe [src]="address | safe" [title]="'ONE_COURSE' | translate"></iframe>
      </div>
    } @else if (hasStarted()) {
      <main><app-empty-state title="NO_COURSE_PLAYS" text="NO_COURSE_PLAYS_TEXT" /></main>
    }
  `,
  imports: [DeviceStage, EmptyState, SafePipe, TranslatePipe],
})
export class LaunchScormComponent extends BaseComponent {
  private readonly destroyRef = inject(DestroyRef);
  private readonly device = inject(Device);
  private readonly learningLink = inject(LearningLink);
  private readonly loginService = inject(LoginService);
  private readonly multiTenancy = inject(MultiTenancy);
  private readonly packages = inject(PhonePackages);
  private readonly runs = inject(DeviceRuns);
  private readonly service = inject(LaunchSCORMService);
  private readonly route = inject(ActivatedRoute);

  protected readonly page = openPage('Elearn', { component: 'launchscorm' });
  /**
   * True once begin() is through, even after a failure. Until then the template shows no "nothing
   * plays" message, which would otherwise flash up before a course.
   */
  protected readonly hasStarted = signal(false);
  protected readonly onPhone = signal<Shown | undefined>(undefined);
  protected readonly courseURL = signal('');

  /**
   * The course's values by SCORM element name. Reads are answered from here, so they need no
   * request.
   */
  private readonly cmi_data = new Map<string, string>();
  /**
   * "0" is SCORM's code for no error. Any other code from the server makes isOpen() false.
   */
  private errorCode = '0';
  private offlineMode = false;
  private courseId = 0;
  /**
   * 0 means that there is no attempt on the server, and values then stay in the map.
   */
  private CommunicationId = 0;
  private chkUndertaking?: ReturnType<typeof setInterval>;

  /** The SCORM interface for the course. */
  private readonly api = scormApi({
    // Builds a new object on each call, so later writes don't change one that was handed out
    // before.
    read: () => ({ entry: 'ab-initio', values: Object.fromEntries(this.cmi_data) }),
    isOpen: () => this.errorCode === '0',
    write: (element, value) => {
      // The map comes first and the request isn't awaited: SCORM calls are synchronous, so the
      // course must be able to read its value back at once.
      this.cmi_data.set(element, value);
      if (this.device.isOnline() && !this.offlineMode && this.CommunicationId) {
        void this.send(element, value);
      }
    },
    finish: () => {
      // A course may still finish while its page goes away. By then the timer is cleared, and the
      // flag for closing is left alone.
      if (!this.destroyRef.destroyed) this.finish();
    },
  });

  constructor() {
    super();
    // Both flags are reset before a course starts, so that a "yes" from an earlier one doesn't
    // count for this one.
    tell('shouldClose', 'no');
    tell('loadUndertaking', 'no');
    window.API = this.api;
    this._base._navigation.route = this.route;
    this.destroyRef.onDestroy(() => {
      clearInterval(this.chkUndertaking);
      // Another instance may have put its own interface there by now, and that one must stay.
      if (window.API === this.api) delete window.API;
    });
    void this.begin();
  }

  /**
   * The constructor can't wait for this, so the page is drawn before it ends.
   */
  private async begin(): Promise<void> {
    const { courseId, Offline, offlineCourseURL } = this.route.snapshot.params;
    this.offlineMode = Offline === 'Offline';
    // The address holds the id in an encoded form, which has to be turned back into the number
    // that the stored records use.
    this.courseId = this._base._encryptedStorage.idIn(courseId as string | undefined);
    try {
      await this.multiTenancy.initMultiTenancy(this.multiTenancy.domainName);
      if (this.offlineMode) await this.initOffline(String(offlineCourseURL));
    } catch (error) {
      this.page.report(error, 'initOffline');
    }
    this.hasStarted.set(true);
  }

  /**
   * Plays a downloaded course. Only files in the folder of the learner's own download are accepted.
   */
  private async initOffline(offlineCourseURL: string): Promise<void> {
    const { domainID, fullName, id: userID } = this.page.visitor;
    const item: KeptItem = { kind: 'course', id: this.courseId, userID, domainID };
    const course = await this.packages.find(item);
    // Only the text "1" marks a finished download. With anything else the folder is empty, and the
    // check below ends the launch, which leaves the empty state on the page.
    const folder = course?.['IsDownloaded'] === '1' ? (course.newUpdatedPath ?? '') : '';
    if (!folder || !isBelow(folder, offlineCourseURL)) return;
    const row = await this.runs.attemptAt(item);
    if (!row) return;
    this.CommunicationId = numberOf(row.communicationID);
    // The map has to be full before the stage appears at the end of this method, since a course
    // may read its values as soon as it loads.
    for (const [element, value] of valuesOf(row)) this.cmi_data.set(element, value);
    this.cmi_data.set('cmi.core.student_name', fullName);
    this.cmi_data.set('cmi.core.student_id', String(userID));
    // Finishing and unlocking the screen happen even if the page is gone, but only a page that
    // still exists may navigate. A failure to unlock is ignored because it mustn't keep the
    // learner here.
    const close = () => {
      this.finish();
      void this.device.lockOrientation(null).catch(() => undefined);
      if (this.destroyRef.destroyed) return; // the learner has left the page
      void this.closeOfflineCourse(numberOf(course?.['topicId'] as string), this.courseId);
    };
    const name = String(course?.['name']);
    this.OfflinelaunchCourse({ address: offlineCourseURL, name, close });
  }

  /**
   * May run more than once for a course, as both its own finish call and the close button lead
   * here. Clearing a timer that is gone or was never set does nothing.
   */
  private finish(): void {
    clearInterval(this.chkUndertaking);
    tell('shouldClose', 'yes');
  }

  private OfflinelaunchCourse(course: Pick<Shown, 'address' | 'close' | 'name'>): void {
    this.onPhone.set({ ...course, api: this.api });
  }

  /** Leads back to the course's page. */
  async closeOfflineCourse(topicID: number, courseID: number): Promise<void> {
    // Both ways of showing a course are emptied before the navigation, so the course is off the
    // screen while the next page loads.
    this.onPhone.set(undefined);
    this.courseURL.set('');
    await this.learningLink.course(courseID, topicID).open();
  }

  /** Plays a course from the server. Each value that it sets is sent there. */
  async launchCourse(courseID: number, url: string): Promise<void> {
    const { domainID, id } = this.page.visitor;
    // Only the first attempt in the reply counts. If the reply is empty, the id becomes 0 and
    // values aren't sent. If the request fails, the address is never set and no course appears.
    const [attempt] = await firstValueFrom(this.service.lmsinitialize(id, courseID, domainID));
    this.courseId = courseID;
    this.CommunicationId = numberOf(attempt?.communicationid ?? 0);
    // Comes after the communication id, because values that a course sets before the id is known
    // wouldn't reach the server.
    this.courseURL.set(url);
    // Looks at the flag every three seconds, so a "yes" after four seconds is seen after six. The
    // timer stops itself there, and the undertaking opens only once.
    this.chkUndertaking = setInterval(() => {
      if (localStorage.getItem('loadUndertaking') !== 'yes') return;
      clearInterval(this.chkUndertaking);
      void this.launchUndertaking();
    }, 3000);
  }

  private async launchUndertaking(): Promise<void> {
    if (this.courseId) await this._base._navigation.follow('/undertaking');
  }

  /** Sends a value. A failure doesn't stop the course, which has gone on by then. */
  private async send(element: string, value: string): Promise<void> {
    try {
      const [reply] = (await this.syncSetCall(element, value)) ?? [];
      // A reply that is null, empty or without a code keeps the current one. The course has had
      // its answer by now, so a code such as 101 only affects its later calls.
      this.errorCode = String(reply?.ErrorCode ?? this.errorCode);
    } catch (error) {
      this.page.report(error, `LMSSetValue(${element} , ${value})`);
    }
  }

  /**
   * Passes failures on to the caller. send() catches and reports them, onSessionTime() doesn't.
   */
  syncSetCall(element: string, value: string) {
    const { domainID } = this.page.visitor;
    return firstValueFrom(this.service.lmssetvalue(domainID, this.CommunicationId, element, value));
  }

  /**
   * Sends nothing as long as the time is missing or empty.
   */
  async onSessionTime(): Promise<void> {
    const time = this.cmi_data.get('cmi.core.session_time');
    if (time) await this.syncSetCall('cmi.core.session_time', time);
  }

  /** Signs in the user in a text that the app has made. Addresses can't contain such a text. */
  async decryptSessionAndAssignToStorage(session: string): Promise<void> {
    await this.multiTenancy.initMultiTenancy();
    const text = this._base._encryptedStorage.decrypt(session);
    const [userCode = '', password = '', domainID = ''] = text.split(':');
    try {
      const user = await firstValueFrom(this.loginService.login(userCode, password, domainID));
      await this.loginService.setUserSession(user, password, false, userCode);
    } catch (error) {
      this.page.report(error, 'decryptSessionAndAssignToStorage()');
    }
  }
}

/** Whether a file lies in the folder, even if its address contains "..". */
function isBelow(folder: string, file: string): boolean {
  // The query and the fragment don't belong to the file's path, so a slash or dots in them mustn't
  // count.
  const [path = ''] = file.split(/[?#]/, 1);
  const isPlain = !path.split('/').some((name) => ['', '.', '..'].includes(name));
  // Browsers read a backslash as a slash and "%2e" as a dot, so both characters are refused
  // outright. The slash after the folder keeps "lessons2/a.html" from passing as a file in
  // "lessons".
  return isPlain && !/[\\%]/.test(path) && path.startsWith(`${folder}/`);
}

/**
 * An empty status also becomes "incomplete", while the other values are replaced only if they're
 * missing. The session time starts anew, as it covers one session and not the whole attempt.
 */
function valuesOf(row: ScormTableRow): readonly (readonly [element: string, value: string])[] {
  return [
    ['cmi.core.lesson_status', row.LessonStatus || 'incomplete'],
    ['cmi.core.lesson_location', row.LessonLocation ?? ''],
    ['cmi.suspend_data', row.SuspendData ?? ''],
    ['cmi.core.session_time', noTime],
  ];
}
