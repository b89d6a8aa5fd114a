import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { AppSessionObject } from '#core/app-session-object';
import { Device } from '#core/device/device';
import { LocalBackendService } from '#core/local-backend.service';
import { readVisitor } from '#core/visitor';
import { whenBack } from '#core/when-back';
import type { CourseListFile, CourseRecord, DeviceCourseRecord } from '#protocol/courses/paths';
import { numberOf } from '#protocol/number-of';
import { isPackage } from '../launch/launch-plan';
import { ownRows } from './device-course-list';
import { type Edition, TenantEdition } from '../../edition';
import { OfflineElearnSharedDataService } from './offline-elearn-shared-data.service';
import { LearnerRequests } from './learner-requests';
import { PhoneOutbox } from './phone-outbox';

/** A date before all courses, as each edition writes it: asks for everything. */
const ever: Readonly<Record<Edition, string>> = {
  business: '01/01/2019',
  calculator: '01/01/2019',
  b2c: '01/08/2019',
};

/** Names of a course's fields; the server sends some that no page reads. */
export type CourseFields = readonly string[];

/** The learner's courses on the phone, which serve without a network too. */
@Service()
export class DeviceCourses {
  private readonly backend = inject(LocalBackendService);
  private readonly device = inject(Device);
  private readonly edition = inject(TenantEdition);
  private readonly offline = inject(OfflineElearnSharedDataService);
  private readonly outbox = inject(PhoneOutbox);
  private readonly requests = inject(LearnerRequests);
  private readonly session = inject(AppSessionObject);

  constructor() {
    // He may have learned at his computer since: the next run must not begin at an old place.
    whenBack(() => {
      if (!this.device.isPhone || !this.session.isSignedIn()) return;
      void this.offline.getScormData().catch(() => undefined);
    });
  }

  /**
   * The learner's courses: the phone's list with the server's changes. Without an answer the
   * phone's list alone serves, unless it `hasToBeNew`. Sends waiting progress first, so that the
   * answer includes it.
   */
  async list(hasToBeNew = false): Promise<CourseListFile> {
    await this.outbox.send();
    const { courses } = await this.stored();
    try {
      const list = await this.offline.getfirttimeElearnData(hasToBeNew);
      if (courses.length && list.hasNews) void this.confirm().catch(() => undefined); // next time again
      return this.own(list);
    } catch (error) {
      if (courses.length && !hasToBeNew) return this.stored(); // as it is by now
      throw error;
    }
  }

  /** Tells the server that its changes have arrived, and loads the attempts that belong to them. */
  private async confirm(): Promise<void> {
    await firstValueFrom(this.backend.postSyncedcall(readVisitor(this.session).domainID, 0));
    await this.offline.getScormData();
  }

  /** Whether the learner has the course; asks the server only when the phone doesn't know it. */
  async find(courseID: number | string): Promise<'found' | 'not found' | 'failed'> {
    const wanted = numberOf(courseID);
    const has = ({ courses }: CourseListFile) => courses.some(({ id }) => id === wanted);
    if (has(await this.stored())) return 'found';
    try {
      return has(this.own(await this.offline.getfirttimeElearnData())) ? 'found' : 'not found';
    } catch {
      return 'failed';
    }
  }

  /** Loads a course from the server. Sends waiting progress first, or the answer would undo it. */
  async refresh(
    courseID: number,
    since = this.edition.of(ever),
  ): Promise<DeviceCourseRecord | undefined> {
    await this.outbox.send();
    const { domainID, id: userID } = readVisitor(this.session);
    const askedAt = performance.now();
    const latest = this.backend.getLatestElearnData(domainID, courseID, since);
    const reply = await this.requests.ask(latest);
    const isIt = ({ id }: CourseRecord) => numberOf(id) === courseID;
    // Or the next run without a network would begin at an old place.
    if (reply.courses.some((course) => isIt(course) && isPackage(course))) {
      await this.offline.getScormData().catch(() => undefined);
    }
    // Last, so that it knows of a download that has ended meanwhile.
    const list = await this.offline.getcourseListdata(reply, askedAt, { userID });
    return this.own(list).courses.find(isIt);
  }

  /**
   * Notes that a course was opened without a network, so that its learning paths hear of it later.
   */
  async noteUse(courseID: number, topicID: number): Promise<void> {
    const { id: learner } = readVisitor(this.session);
    const table = this.backend.table<CourseListFile>('courseList.json');
    await table.change({ topics: [], courses: [] }, ({ courses, topics }) => ({
      topics,
      courses: courses.map((course) => {
        const isIt = course.id === courseID && numberOf(course.topicId) === topicID;
        return isIt && Number(course.Ref_UserId) === learner
          ? { ...course, updatedPersentage: true }
          : course;
      }),
    }));
  }

  /** Called when the learner has given feedback on a course: loads the fields that this changes. */
  renewFeedback(courseID: number): Promise<void> {
    const fields = ['feedback_Form', 'PreAssess_Availibility', 'PostAssess_Availibility'];
    return this.renewFields(courseID, fields, '2018/10/10');
  }

  /** Takes only these fields of the course from the server. */
  async renewFields(
    courseID: number,
    fields: CourseFields,
    since: string = ever.business,
  ): Promise<void> {
    const isIt = ({ id }: CourseRecord) => numberOf(id) === courseID;
    if (!(await this.stored()).courses.some(isIt)) return;
    const { domainID, id: learner } = readVisitor(this.session);
    const reply = this.backend.getLatestElearnData(domainID, courseID, since);
    const course = (await this.requests.ask(reply)).courses.find(isIt);
    if (!course) return;
    const news: Partial<CourseRecord> = Object.fromEntries(
      fields.map((field) => [field, course[field as keyof CourseRecord]]),
    );
    const table = this.backend.table<CourseListFile>('courseList.json');
    await table.change({ topics: [], courses: [] }, (list) => ({
      ...list,
      courses: list.courses.map((row) => {
        const isOwn = isIt(row) && Number(row.Ref_UserId) === learner;
        const allRatings = news.allRatings ?? row.allRatings;
        return isOwn ? { ...row, ...news, ...(allRatings && { allRatings }) } : row;
      }),
    }));
  }

  /** The learner's courses as the phone has them. */
  async stored(): Promise<CourseListFile> {
    const list = await this.backend.get<CourseListFile>('courseList.json').catch(() => null);
    return this.own(list ?? { topics: [], courses: [] });
  }

  private own(list: CourseListFile): CourseListFile {
    return ownRows(list, readVisitor(this.session).id);
  }
}
