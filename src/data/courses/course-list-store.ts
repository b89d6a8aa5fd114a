import { DestroyRef, inject, Service, signal, untracked } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { AppSessionObject } from '#core/app-session-object';
import { Device } from '#core/device/device';
import type { CourseRecord, CourseTopicList } from '#protocol/courses/paths';
import { numberOf } from '#protocol/number-of';
import { enAppSession } from '#protocol/session-keys';
import { WayHere } from '../way-here';
import { DeviceCourses } from './on-phone/device-courses';
import { ElearnSharedDataService, isCataloguePage } from './elearn-shared-data.service';
import { SentProgress } from './sent-progress';

/** The learner's own courses, the catalogue's offer, or one course that isn't assigned. */
export type CourseSource = 'own' | 'catalogue' | `course ${string}`;

const addresses = [
  'assessmentDownloadURL',
  'downloadURL',
  'pre_assessmentLaunchURL',
  'post_assessmentLaunchURL',
] as const;

/** Topics and courses, loaded once for all pages that show them. */
@Service()
export class CourseListStore {
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly device = inject(Device);
  private readonly deviceCourses = inject(DeviceCourses);
  private readonly elearn = inject(ElearnSharedDataService);
  private readonly sentProgress = inject(SentProgress);
  private readonly wayHere = inject(WayHere);

  private readonly lists = signal<ReadonlyMap<string, CourseTopicList>>(new Map());
  private readonly loading = new Map<string, Promise<CourseTopicList>>();
  /**
   * The lists that were loaded since the window was last hidden, and since the last enrolment, each
   * with the number of times that progress had been sent by then.
   */
  private readonly fresh = new Map<string, number>();
  /** Counts the requests and enrolments, to tell which was first. */
  private turn = 0;
  private lastEnrolment = 0;
  /**
   * For each course that was asked for by itself, the number of the request whose answer shows:
   * answers to older ones don't replace it.
   */
  private readonly answered = new Map<number, number>();

  constructor() {
    const look = () => {
      if (document.visibilityState === 'hidden') this.fresh.clear();
    };
    document.addEventListener('visibilitychange', look);
    inject(DestroyRef).onDestroy(() => document.removeEventListener('visibilitychange', look));
  }

  /** What the page's address and the way that led to it ask for. */
  source(): CourseSource {
    if (isCataloguePage()) return 'catalogue';
    const { unassigned } = this.wayHere;
    return unassigned === undefined ? 'own' : `course ${unassigned}`;
  }

  /** The list as far as it is known; follows every change. */
  held(source: CourseSource): CourseTopicList | undefined {
    return this.lists().get(this.key(source));
  }

  /** Whether the list may have changed since it was loaded. */
  isOld(source: CourseSource): boolean {
    return this.fresh.get(this.key(source)) !== untracked(this.sentProgress.times);
  }

  /** A course as it is known by now, of the list or of those that were asked for one by one. */
  course(courseID: number, source: CourseSource): CourseRecord | undefined {
    const lists = [this.held(source), this.held(`course ${courseID}`)];
    return lists.flatMap((list) => list?.courses ?? []).find(({ id }) => id === courseID);
  }

  /** The held list, else the server's. Calls meanwhile share one request. */
  load(source: CourseSource, { anew = false, hasToBeNew = false } = {}): Promise<CourseTopicList> {
    const key = this.key(source);
    const held = this.lists().get(key);
    // One topic may be all there was before more was assigned.
    if (held && held.topics.length > 1 && !anew) return Promise.resolve(held);
    const running = this.loading.get(key) ?? this.request(source, key, hasToBeNew);
    this.loading.set(key, running);
    return running.finally(() => this.loading.delete(key));
  }

  /** After an enrolment: the list that shows is asked for anew, the others when they show next. */
  async renew(shown: CourseSource): Promise<void> {
    this.forget(shown);
    await this.load(shown, { anew: true, hasToBeNew: true });
  }

  /**
   * Called when the learner has more courses, as by a path that he has joined: the lists are asked for
   * anew when they show next. The one that shows stays meanwhile.
   */
  forget(shown?: CourseSource): void {
    this.lastEnrolment = ++this.turn;
    this.loading.clear();
    const key = shown && this.key(shown);
    if (key) this.fresh.delete(key);
    const isKept = (other: string) => other === key || other.includes(' course ');
    this.lists.update((lists) => new Map([...lists].filter(([other]) => isKept(other))));
  }

  /** Drops a list that is known to be wrong, so that nobody reads it. */
  drop(source: CourseSource): void {
    const key = this.key(source);
    this.lists.update((lists) => new Map([...lists].filter(([other]) => other !== key)));
  }

  /** One course as its page opens: phones know the learner's own, all others come anew. */
  async findCourse(courseID: number): Promise<CourseRecord | undefined> {
    if (!this.isOnDevice()) return this.refreshCourse(courseID);
    const { courses } = this.held('own') ?? (await this.load('own'));
    return courses.find(({ id }) => id === courseID) ?? this.refreshCourse(courseID);
  }

  /** Whether the page's courses are the phone's copy of the learner's own. */
  isOnDevice(source = this.source()): boolean {
    return this.device.isPhone && source === 'own';
  }

  /** Asks for one course anew and shows it in every list that has it. */
  async refreshCourse(courseID: number): Promise<CourseRecord | undefined> {
    const turn = ++this.turn;
    const reply = await this.latest(courseID);
    const list = this.prepare(reply, this.isOnDevice());
    const course = list.courses.find(({ id }) => id === courseID);
    if (!course) this.fresh.clear(); // a list that has it is old
    const isLate = turn < (this.answered.get(courseID) ?? 0); // a newer answer was faster
    if (!course || isLate) return course;
    this.answered.set(courseID, turn);
    this.change(course, list);
    return course;
  }

  /** Shows a course as the phone's own list has it now, without a request. */
  async showStored(courseID: number): Promise<void> {
    const { courses } = await this.deviceCourses.stored();
    const single = this.prepare(
      { topics: [], courses: courses.filter(({ id }) => id === courseID) },
      true,
    );
    const [course] = single.courses;
    if (course) this.change(course, single);
  }

  /** Changes a course in every list that has it. */
  private change(change: CourseRecord, single: CourseTopicList): void {
    this.lists.update((lists) => {
      const others = [...lists].map(([key, list]) => {
        const courses = list.courses.map((course) =>
          course.id === change.id ? changed(course, change) : course,
        );
        return [key, { ...list, courses }] as const;
      });
      const own = this.key(`course ${change.id}`);
      return new Map([[own, single], ...others]);
    });
  }

  /** The list, but with newer data of courses that were asked for one by one since. */
  private withLater(list: CourseTopicList, turn: number): CourseTopicList {
    const courses = list.courses.map((course) => {
      const isLater = turn < (this.answered.get(course.id) ?? 0);
      const later = isLater && this.held(`course ${course.id}`)?.courses[0];
      return later ? changed(course, later) : course;
    });
    return { ...list, courses };
  }

  private async latest(courseID: number): Promise<CourseTopicList> {
    if (!this.isOnDevice()) {
      return firstValueFrom(this.elearn.getCourseData(this.domainID, courseID));
    }
    const course = await this.deviceCourses.refresh(courseID);
    return { topics: [], courses: course ? [course] : [] };
  }

  private async request(
    source: CourseSource,
    key: string,
    hasToBeNew: boolean,
  ): Promise<CourseTopicList> {
    const isOnDevice = this.isOnDevice(source);
    const turn = ++this.turn;
    const times = untracked(this.sentProgress.times);
    const show = (reply: CourseTopicList) => {
      const list = this.withLater(this.prepare(reply, isOnDevice), turn);
      this.lists.update((lists) => new Map(lists).set(key, list));
      return list;
    };
    if (isOnDevice && !this.lists().has(key)) {
      // The phone's own list shows at once, whatever the connection does.
      const stored = await this.deviceCourses.stored();
      if (stored.courses.length) show(stored);
    }
    const reply = await this.listOf(source, hasToBeNew);
    if (turn < this.lastEnrolment) return this.load(source); // the answer may lack that
    const isLate = !isOnDevice && times !== untracked(this.sentProgress.times);
    if (isLate) return this.request(source, key, hasToBeNew); // it may lack that progress
    if (document.visibilityState !== 'hidden') this.fresh.set(key, times);
    return show(reply);
  }

  private listOf(source: CourseSource, hasToBeNew: boolean): Promise<CourseTopicList> {
    const [, courseID = ''] = source.split(' ');
    if (this.isOnDevice(source)) return this.deviceCourses.list(hasToBeNew);
    const reply = courseID
      ? this.elearn.getCourseData(this.domainID, courseID)
      : this.elearn.getElearnData(this.domainID, source === 'catalogue');
    return firstValueFrom(reply);
  }

  /**
   * Prepares the server's courses: leaves out those without a start date, which nobody may open
   * yet, and completes addresses.
   */
  private prepare({ courses, topics }: CourseTopicList, isOnDevice: boolean): CourseTopicList {
    const protocol = this.appSessionObject.text(enAppSession.domainProtoCol);
    const whole = (address: string) =>
      /^[a-z][\w+.-]*:\/\//i.test(address) ? address : protocol + address;
    return {
      topics,
      courses: courses
        .filter(({ courseStartDate }) => isOnDevice || typeof courseStartDate === 'string')
        .map((course) => {
          const known = addresses.flatMap((field) => {
            const address = course[field];
            return address ? [[field, whole(address)]] : [];
          });
          const own = Object.fromEntries(known) as Partial<CourseRecord>;
          const isInNone = course.LearningPathIDs === 'null'; // as some records say it
          const paths = isInNone && { LearningPathIDs: '' };
          return { ...course, ...own, ...paths, id: numberOf(course.id) };
        }),
    };
  }

  /** The key of a list: each user has his own. */
  private key(source: CourseSource): string {
    return [this.domainID, this.appSessionObject.text(enAppSession.id), source].join(' ');
  }

  private get domainID(): string {
    return this.appSessionObject.text(enAppSession.domainID);
  }
}

/** A listed course with newer data. It keeps its topic, for it may stand below several. */
function changed(course: CourseRecord, change: CourseRecord): CourseRecord {
  return { ...course, ...change, topicId: course.topicId };
}
