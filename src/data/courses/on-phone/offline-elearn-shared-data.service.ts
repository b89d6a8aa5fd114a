import { inject, Service } from '@angular/core';
import { EMPTY, firstValueFrom, type Observable, timeout } from 'rxjs';
import { BaseService } from '#core/base.service';
import { Device } from '#core/device/device';
import { LocalBackendService } from '#core/local-backend.service';
import { readVisitor } from '#core/visitor';
import {
  type CourseListFile,
  type CourseTopicList,
  type DeviceCourseRecord,
  type ScormTableRow,
  SynchronizationModule,
} from '#protocol/courses/paths';
import { minuteText } from '#protocol/dates';
import { queryText } from '#protocol/query-text';
import { LearningPathService } from '../../learning-paths/learning-path.service';
import { ElearnSharedDataService } from '../elearn-shared-data.service';
import { mergeCourses, ownRows, stamp } from './device-course-list';

const empty: CourseListFile = { topics: [], courses: [] };
/** Milliseconds; what follows a request waits for it, also on a connection that has stalled. */
const patience = 60_000;
/** Older than any course. */
const longAgo = '01/01/2019';

/** The phone's copy of the learner's courses, and what the server has to hear of it. */
@Service()
export class OfflineElearnSharedDataService extends BaseService {
  private readonly backend = inject(LocalBackendService);
  private readonly device = inject(Device);
  private readonly elearn = inject(ElearnSharedDataService);
  private readonly paths = inject(LearningPathService);
  private readonly courseList = this.backend.table<CourseListFile>('courseList.json');
  private readonly scormTable = this.backend.table<readonly ScormTableRow[]>('scormTable.json');

  /** UTC: 03/05/2024 14:07. */
  getCurrentDateTime(): string {
    return minuteText(new Date());
  }

  /** The learner's list: what the phone has with what is new, or all of it the first time. */
  async getfirttimeElearnData(): Promise<CourseListFile & { readonly hasNews: boolean }> {
    const { domainID, id } = this.visitor;
    const stored = await this.courseList.read().catch(() => null);
    const own = ownRows(stored ?? empty, id);
    const isKnown = own.topics.length > 0 && own.courses.length > 0;
    const asked = this.getCurrentDateTime();
    const news = isKnown
      ? this.backend.getLatestElearnData(domainID, 0, this.lastSync())
      : this.elearn.getAllCourseData(domainID);
    const reply = await firstValueFrom(news.pipe(timeout(patience)));
    const merged = await this.getcourseListdata(reply);
    localStorage.setItem('LastSyncData', asked);
    if (!isKnown) await this.getScormData().catch(() => []);
    return { ...merged, hasNews: reply.courses.length > 0 };
  }

  /** Puts the server's reply into the phone's list. */
  getcourseListdata(reply: CourseTopicList): Promise<CourseListFile> {
    const owner = stamp(this.visitor);
    return this.courseList.change(empty, (list) => mergeCourses(list, reply, owner));
  }

  /** The learner's attempts, for courses that run without a network. Those that wait stay. */
  async getScormData(): Promise<readonly ScormTableRow[]> {
    const attempts = this.getScormDataFromServer(this.visitor.domainID).pipe(timeout(patience));
    const rows = await firstValueFrom(attempts, { defaultValue: [] });
    return this.scormTable.change([], (stored) => {
      const waiting = stored.filter(({ IsSyn }) => IsSyn === '0');
      const known = new Set(waiting.map(attemptKey));
      return [...rows.filter((row) => !known.has(attemptKey(row))), ...waiting];
    });
  }

  getScormDataFromServer(domainID: string | number): Observable<readonly ScormTableRow[]> {
    if (!this.device.isPhone || !this.device.isOnline()) return EMPTY;
    return this.api.get(queryText(SynchronizationModule.getScormData, { Domain_ID: domainID }));
  }

  /** Courses don't run offline yet; a row that waits all the same must not pass for sent. */
  async synDataWithDatabseForScormData(): Promise<void> {
    const rows = await this.scormTable.read().catch(() => null);
    const { id } = this.visitor;
    const waits = ({ IsSyn, userID = id }: ScormTableRow) => IsSyn === '0' && Number(userID) === id;
    if (rows?.some(waits)) throw new Error('fail');
  }

  /** Sends what the learner finished without a network. */
  synDataforSinglefile(): Promise<unknown> {
    return this.send(
      'no file to sync',
      ({ IsSyn }) => IsSyn === '0',
      (course) =>
        this.elearn.setStatus({
          DomainID: course.Ref_Domain_ID ?? this.visitor.domainID,
          CourseID: course.id,
          Course_Status: course.courseStatus ?? '',
          LastAccessedDate: course.lastAccessedDate ?? '',
          TotalAccessTime: course.TotalAccessTime ?? '',
        }),
      { IsSyn: '1' },
    );
  }

  /** Tells the paths of courses that were used without a network. */
  synDataforLearningpath(): Promise<unknown> {
    return this.send(
      'no data sysn',
      ({ updatedPersentage }) => Boolean(updatedPersentage),
      ({ id, LearningPathIDs, Ref_Domain_ID }) =>
        this.paths.updateStatus(
          Ref_Domain_ID ?? this.visitor.domainID,
          LearningPathIDs ?? '',
          'LastAccessedDate',
          'Elearning',
          id,
        ),
      { updatedPersentage: false },
    );
  }

  /** Posts for each of the learner's rows that wait, and marks those that were taken. */
  private async send(
    nothing: string,
    waits: (course: DeviceCourseRecord) => boolean,
    post: (course: DeviceCourseRecord) => Observable<unknown>,
    sent: Partial<DeviceCourseRecord>,
  ): Promise<unknown> {
    const list = await this.courseList.read().catch(() => null);
    const waiting = ownRows(list ?? empty, this.visitor.id).courses.filter(waits);
    if (!waiting.length) return nothing;
    const replies = await Promise.allSettled(
      waiting.map((row) => firstValueFrom(post(row).pipe(timeout(patience)))),
    );
    const taken = waiting.filter((_, i) => replies[i]?.status === 'fulfilled');
    const known = new Set(taken.map((course) => JSON.stringify(course)));
    await this.courseList.change(empty, ({ courses, topics }) => ({
      topics,
      courses: courses.map((course) =>
        known.has(JSON.stringify(course)) ? { ...course, ...sent } : course,
      ),
    }));
    if (taken.length < waiting.length) throw new Error('fail');
    const last = replies.at(-1);
    return last?.status === 'fulfilled' && last.value;
  }

  /** Year first, as the service wants it here. */
  private lastSync(): string {
    const [, month, day, year] =
      /^(\d+)\/(\d+)\/(\d+)/.exec(localStorage.getItem('LastSyncData') ?? '') ?? [];
    return year ? `${year}/${month}/${day}` : longAgo;
  }

  private get visitor() {
    return readVisitor(this._baseServiceHelper._appSessionObject);
  }
}

/** A learner has one attempt a course. */
function attemptKey({ courseID, userID }: ScormTableRow): string {
  return `${courseID} ${userID}`;
}
