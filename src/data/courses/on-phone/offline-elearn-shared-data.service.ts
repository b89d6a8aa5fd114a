import { inject, Service } from '@angular/core';
import { EMPTY, firstValueFrom, type Observable, timeout } from 'rxjs';
import { askFor } from '#core/asked-for';
import { BaseService } from '#core/base.service';
import { Device } from '#core/device/device';
import type { DeviceTable } from '#core/device/device-table';
import { LocalBackendService } from '#core/local-backend.service';
import { readVisitor } from '#core/visitor';
import { tell } from '#protocol/course-run/progress-places';
import type { ScormSyncPayload, ScormTableRow, Sent } from '#protocol/courses/device-records';
import {
  type CourseListFile,
  type CourseTopicList,
  type DeviceCourseRecord,
  SynchronizationModule,
} from '#protocol/courses/paths';
import { minuteText } from '#protocol/dates';
import { numberOf } from '#protocol/number-of';
import type { PathNews } from '#protocol/learning-paths/paths';
import { queryText } from '#protocol/query-text';
import { LearningPathService } from '../../learning-paths/learning-path.service';
import { ElearnSharedDataService } from '../elearn-shared-data.service';
import { TenantEdition } from '../../edition';
import { ProgressOutbox } from '../outbox/progress-outbox';
import { caughtUp } from './caught-up';
import { isOutdated, mergeCourses, ownRows, stamp } from './device-course-list';
import { DeviceRuns } from './device-runs';
import { same } from './download-kinds';
import { LearnerRequests } from './learner-requests';
import { among } from './merge-rows';
import { PhonePackages } from './phone-packages';
import { RoomAside } from './room-aside';
import { RunEnd } from './run-end';
import { scormPayload, sentWith } from './scorm-payload';

const empty: CourseListFile = { topics: [], courses: [] };
/** Milliseconds until a request without an answer fails, since others wait behind it. */
const patience = 60_000;

/** The phone's copy of the learner's courses, and what the server has to hear of it. */
@Service()
export class OfflineElearnSharedDataService extends BaseService {
  private readonly backend = inject(LocalBackendService);
  private readonly device = inject(Device);
  private readonly edition = inject(TenantEdition);
  private readonly elearn = inject(ElearnSharedDataService);
  private readonly outbox = inject(ProgressOutbox);
  private readonly packages = inject(PhonePackages);
  private readonly paths = inject(LearningPathService);
  private readonly requests = inject(LearnerRequests);
  private readonly room = inject(RoomAside);
  private readonly runs = inject(DeviceRuns);
  private readonly courseList = this.backend.table<CourseListFile>('courseList.json');
  private readonly tables = inject(RunEnd);
  private readonly sentAt = new Map<number, number>();

  /** UTC: 03/05/2024 14:07. */
  getCurrentDateTime(): string {
    return minuteText(new Date());
  }

  /**
   * The learner's list: what the phone has with what is new, or all of it the first time. Only a
   * whole list tells which courses were withdrawn.
   */
  async getfirttimeElearnData(
    hasToBeWhole = false,
  ): Promise<CourseListFile & { readonly hasNews: boolean }> {
    const { domainID, id } = this.visitor;
    const stored = await this.courseList.read().catch(() => null);
    const own = ownRows(stored ?? empty, id);
    const isKnown = own.topics.length > 0 && own.courses.length > 0;
    const asked = this.getCurrentDateTime();
    const askedAt = performance.now();
    const attempts = isKnown ? undefined : this.getScormData().catch(() => []);
    const since = this.lastSync();
    // The list that a sign-in asks for may have got lost on the way, and with it the date.
    const isWhole = hasToBeWhole || !isKnown || !since;
    const news = isWhole
      ? this.elearn.getAllCourseData(domainID)
      : this.backend.getLatestElearnData(domainID, 0, since);
    const reply = await this.requests.ask(news);
    await attempts;
    // Last, so that it knows of downloads that have ended meanwhile.
    const merged = await this.getcourseListdata(reply, askedAt, { isWhole, userID: id });
    // Changes are always asked for since then. Others who use the phone get a whole list when they
    // sign in; a course that plays now has yet to take its change.
    const isTaken = !reply.courses.some((course) => this.runs.isRunning(course.id));
    if (isWhole && isTaken) tell('LastSyncData', asked);
    return { ...merged, hasNews: reply.courses.length > 0 };
  }

  /** Puts the server's reply into the phone's list; a whole one names all that the learner has. */
  async getcourseListdata(
    reply: CourseTopicList,
    askedAt: number,
    { isWhole = false, userID = this.visitor.id } = {},
  ): Promise<CourseListFile> {
    // A package that plays now stays as it is, until the next reply.
    const courses = reply.courses.filter(({ id }) => !this.runs.isRunning(id));
    await this.removeOutdated(courses);
    const waiting = await this.unknownCourses(askedAt);
    this.requests.check(userID);
    const owner = stamp(this.visitor);
    return this.courseList.change(empty, (list) =>
      mergeCourses(list, { ...reply, courses }, owner, {
        isWhole: isWhole && courses.length === reply.courses.length,
        waiting,
      }),
    );
  }

  /**
   * Called when the server has accepted progress of these courses: notes the time, since an answer
   * that was asked for before may lack it.
   */
  noteSent(courseIDs: readonly (string | number | undefined)[]): void {
    for (const id of courseIDs) this.sentAt.set(numberOf(id), performance.now());
  }

  /** Courses whose newest progress was missing at the server when it was asked at `askedAt`. */
  async unknownCourses(askedAt: number): Promise<ReadonlySet<number>> {
    const runs = await this.unsentRuns();
    const files = await this.packages.unsentFiles(this.visitor.id);
    return new Set([...runs, ...files, ...this.sentSince(askedAt)]);
  }

  /** Courses with a run on the phone that the server doesn't have. */
  async unsentRuns(): Promise<ReadonlySet<number>> {
    const attempts = (await this.tables.attempts.read().catch(() => null)) ?? [];
    return new Set(attempts.filter(this.waits).map((row) => numberOf(row.courseID)));
  }

  /** Courses of which the server has accepted progress since `askedAt`. */
  sentSince(askedAt: number): readonly number[] {
    return [...this.sentAt].filter(([, at]) => at > askedAt).map(([id]) => id);
  }

  /**
   * Removes packages for which the server has a newer one, so that the learner can download that.
   */
  private async removeOutdated(news: CourseTopicList['courses']): Promise<void> {
    const list = await this.courseList.read().catch(() => null);
    const { courses } = ownRows(list ?? empty, this.visitor.id);
    const outdated = courses.filter((before) => {
      const course = news.find(({ id }) => same(id, before.id));
      return course && before.IsDownloaded === '1' && isOutdated(before, course);
    });
    for (const folder of new Set(outdated.map(({ localPath = '' }) => localPath))) {
      await this.packages.remove(folder);
    }
  }

  /** The learner's attempts, for courses that run without a network. Those that wait stay. */
  async getScormData(): Promise<readonly ScormTableRow[]> {
    const askedAt = performance.now();
    const attempts = this.getScormDataFromServer(this.visitor.domainID).pipe(timeout(patience));
    const rows = await askFor(() => firstValueFrom(attempts, { defaultValue: undefined }));
    const newer = new Set(this.sentSince(askedAt));
    const isOld = (row: ScormTableRow) => newer.has(numberOf(row.courseID));
    for (const table of [this.tables.statuses, this.tables.history, this.packages.register]) {
      if (rows) void this.begin(table).catch(console.error);
    }
    return this.tables.attempts.change([], (stored) =>
      rows
        ? this.renewed(
            stored,
            rows.filter((row) => !isOld(row)),
          )
        : stored,
    );
  }

  /** An empty table where there is none yet. */
  private async begin(table: DeviceTable<readonly unknown[]>): Promise<void> {
    const isThere = await table.read().catch(() => null);
    if (!isThere) await table.change([], (rows) => rows);
  }

  /** The server's rows in place of the same ones on the phone, unless those wait to be sent. */
  private renewed(
    stored: readonly ScormTableRow[],
    rows: readonly ScormTableRow[],
  ): readonly ScormTableRow[] {
    const told = new Set(rows.map(attemptKey));
    const kept = stored.filter((row) => row.IsSyn === '0' || !told.has(attemptKey(row)));
    const known = new Set(kept.map(attemptKey));
    return [...rows.filter((row) => !known.has(attemptKey(row))), ...kept];
  }

  private readonly isOwn = ({ userID = this.visitor.id }: { readonly userID?: string | number }) =>
    same(userID, this.visitor.id);
  private readonly waits = (row: ScormTableRow) => row.IsSyn === '0' && this.isOwn(row);

  getScormDataFromServer(domainID: string | number): Observable<readonly ScormTableRow[] | null> {
    if (!this.device.isPhone || !this.device.isOnline()) return EMPTY;
    return this.api.get(queryText(SynchronizationModule.getScormData, { Domain_ID: domainID }));
  }

  postScormDatatoServer(payload: ScormSyncPayload): Observable<readonly ScormTableRow[]> {
    return this.api.post(SynchronizationModule.SynchronizationScormData, payload);
  }

  /** Sends the learner's runs, each with its course's status. What has changed since waits on. */
  async synDataWithDatabseForScormData(): Promise<void> {
    const { attempts } = this.tables;
    const all = (await attempts.read().catch(() => null))?.filter(this.waits) ?? [];
    // Progress from a course window is older than the run that followed on the phone, and goes
    // first.
    const left = await Promise.all(all.map(({ courseID }) => this.outbox.left(courseID)));
    const sent = all.filter((_, i) => !left[i]);
    if (sent.length) await this.sendRuns(sent);
    if (sent.length < all.length) throw new Error('What was learned in a window goes first');
  }

  private async sendRuns(sent: readonly ScormTableRow[]): Promise<void> {
    const { attempts, history, statuses } = this.tables;
    const { domainID, id } = this.visitor;
    const waits = ({ IsSyn }: { readonly IsSyn?: Sent }) => IsSyn === '0';
    const waiting = sentWith({
      attempts: await this.caughtUp(sent),
      statuses: ((await statuses.read().catch(() => null)) ?? []).filter(waits),
      history: ((await history.read().catch(() => null)) ?? []).filter(waits),
    });
    const payload = scormPayload(waiting, domainID);
    const reply = await this.requests.tell(id, this.postScormDatatoServer(payload));
    if (!Array.isArray(reply)) throw new Error('The service has not taken the runs');
    this.noteSent(sent.map(({ courseID }) => courseID));
    const isSent = among(sent);
    // A full phone would send them again and again, over what was learned elsewhere since.
    await this.room.use(async () => {
      // The history is sent only with a status, and that only with an attempt. So attempts are marked
      // last: the app may end in between.
      await history.change([], marked(waiting.history));
      await statuses.change([], marked(waiting.statuses));
      await attempts.change([], (stored) =>
        this.renewed(
          stored.map((row) => (isSent(row) ? { ...row, IsSyn: '1' } : row)),
          reply as readonly ScormTableRow[],
        ),
      );
    });
  }

  /** Joins attempts with what the server holds. Without an answer they go as they are. */
  private async caughtUp(sent: readonly ScormTableRow[]): Promise<readonly ScormTableRow[]> {
    const asked = this.requests.ask(this.getScormDataFromServer(this.visitor.domainID));
    const told = await asked.catch((error: unknown) => {
      if (sent.some(({ isIdle }) => isIdle)) throw error; // only the server knows their place
      return [];
    });
    const rows = new Map(told?.map((row) => [attemptKey(row), row]));
    return sent.map((row) => caughtUp(row, rows.get(attemptKey(row))));
  }

  /** Sends what the learner finished without a network. */
  synDataforSinglefile(): Promise<unknown> {
    return this.send(
      'no file to sync',
      ({ IsSyn }) => IsSyn === '0',
      async (course) => {
        const status = {
          DomainID: course.Ref_Domain_ID ?? this.visitor.domainID,
          CourseID: course.id,
          Course_Status: course.courseStatus ?? '',
          LastAccessedDate: course.lastAccessedDate ?? '',
          TotalAccessTime: course.TotalAccessTime ?? '',
        };
        const reply = await this.requests.tell(course.Ref_UserId, this.elearn.setStatus(status));
        // Only the portal's paths hear of files right away; all of them count their shares later.
        if (this.edition.isB2c()) {
          await this.tellPaths(course, 'LastAccessedDate').catch(() => undefined);
        }
        return reply;
      },
      { IsSyn: '1' },
    );
  }

  /** Tells the paths of courses that were used without a network. */
  synDataforLearningpath(): Promise<unknown> {
    return this.send(
      'no data sysn',
      ({ updatedPersentage }) => Boolean(updatedPersentage),
      (course) => this.tellPaths(course, 'LastAccessedDate'),
      { updatedPersentage: false },
    );
  }

  /** Lets paths count the courses that were used on the phone, once the server has it. */
  tellShares(): Promise<unknown> {
    return this.send(
      'no share has changed',
      ({ id, pathsOwed }, unsent) => Boolean(pathsOwed) && !unsent.has(id),
      (course) => this.tellPaths(course, 'Percentage'),
      { pathsOwed: false },
    );
  }

  /**
   * Tells a course's learning paths that it was used; does nothing for a course outside of paths.
   */
  private async tellPaths(
    { id, LearningPathIDs, Ref_Domain_ID, Ref_UserId }: DeviceCourseRecord,
    action: PathNews['action'],
  ): Promise<void> {
    if (!LearningPathIDs || LearningPathIDs === 'null') return;
    const domainID = Ref_Domain_ID ?? this.visitor.domainID;
    const news = this.paths.updateStatus(domainID, LearningPathIDs, action, 'Elearning', id);
    await this.requests.tell(Ref_UserId, news);
  }

  /** Posts for each of the learner's rows that wait, and marks those that were taken. */
  private async send(
    nothing: string,
    waits: (course: DeviceCourseRecord, unsent: ReadonlySet<number>) => boolean,
    post: (course: DeviceCourseRecord) => Promise<unknown>,
    sent: Partial<DeviceCourseRecord>,
  ): Promise<unknown> {
    const { courses } = (await this.courseList.read().catch(() => null)) ?? empty;
    // Only after the list, so that a run which has ended while that was read counts as unsent.
    const unsent = await this.unknownCourses(performance.now());
    // Also of courses that were withdrawn meanwhile.
    const waiting = courses.filter(
      (row) => this.isOwn({ userID: row.Ref_UserId }) && waits(row, unsent),
    );
    if (!waiting.length) return nothing;
    const replies = await Promise.allSettled(waiting.map(post));
    const taken = waiting.filter((_, i) => replies[i]?.status === 'fulfilled');
    const isTaken = among(taken);
    this.noteSent(taken.map(({ id }) => id));
    await this.courseList.change(empty, (list) => ({
      ...list,
      courses: list.courses.map((course) => (isTaken(course) ? { ...course, ...sent } : course)),
    }));
    if (taken.length < waiting.length) throw new Error('fail');
    const last = replies.at(-1);
    return last?.status === 'fulfilled' && last.value;
  }

  /** The day of the last whole list, year first, as the service wants it here; "" for none. */
  private lastSync(): string {
    const [, month, day, year] =
      /^(\d+)\/(\d+)\/(\d+)/.exec(localStorage.getItem('LastSyncData') ?? '') ?? [];
    return year ? `${year}/${month}/${day}` : '';
  }

  private get visitor() {
    return readVisitor(this._baseServiceHelper._appSessionObject);
  }
}

/** A learner has one attempt a course. */
function attemptKey({ courseID, userID }: ScormTableRow): string {
  return `${courseID} ${userID}`;
}

function marked<Row extends { readonly IsSyn?: Sent }>(sent: readonly Row[]) {
  const isSent = among(sent);
  return (rows: readonly Row[]) =>
    rows.map((row): Row => (isSent(row) ? { ...row, IsSyn: '1' } : row));
}
