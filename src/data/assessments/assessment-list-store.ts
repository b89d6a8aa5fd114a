import { inject, Service, signal } from '@angular/core';
import { ask } from '#core/asked-for';
import { AppSessionObject } from '#core/app-session-object';
import type { AssessmentListData, AssessmentRecord } from '#protocol/assessments/assessments';
import { isOn } from '#protocol/is-on';
import { enAppSession } from '#protocol/session-keys';
import { SentProgress } from '../courses/sent-progress';
import { AssessmentSharedDataService } from './assessment-shared-data.service';

/** Topics and assessments, loaded once for the pages that lie in one another. */
@Service()
export class AssessmentListStore {
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly assessments = inject(AssessmentSharedDataService);
  private readonly sentProgress = inject(SentProgress);

  private readonly lists = signal<ReadonlyMap<string, AssessmentListData>>(new Map());
  /** What the learner has enrolled in: the catalogue's list needn't tell. */
  private readonly enrolments = signal<ReadonlySet<string>>(new Set());
  private readonly loading = new Map<string, Promise<AssessmentListData>>();
  /**
   * For each list, how often progress had been sent when it was asked for. It has no entry if it only
   * still shows, though the learner has more assessments by now.
   */
  private readonly fresh = new Map<string, number>();
  /** Counts the enrolments: answers to requests before the last one may lack it. */
  private turn = 0;

  /** The assessments that the page shows, as far as they are known; follows every change. */
  held(): AssessmentListData | undefined {
    return this.lists().get(this.key());
  }

  /** The held list, else the server's. Calls meanwhile share one request. */
  load({ anew = false } = {}): Promise<AssessmentListData> {
    const key = this.key();
    const held = this.lists().get(key);
    if (held && !anew && this.fresh.has(key)) return Promise.resolve(held);
    const running = this.loading.get(key) ?? this.request(key);
    this.loading.set(key, running);
    return running.finally(() => this.loading.delete(key));
  }

  /** Whether there is no list to show, or one that lacks something, such as another tab's results. */
  isOld(): boolean {
    return this.fresh.get(this.key()) !== this.sentProgress.times();
  }

  /**
   * Loads the list for a page that shows it. One that lacks assessments goes first, or nobody would see
   * that the new one can't be had.
   */
  open({ anew = false } = {}): Promise<AssessmentListData> {
    if (!this.fresh.has(this.key())) this.keepLists((key) => key !== this.key());
    return this.load({ anew: anew || this.isOld() });
  }

  /** Whether the learner has to enrol before he can start it. */
  isOffered({ id, IsEnrolled }: AssessmentRecord): boolean {
    if (!this.assessments.isCatalogue()) return false;
    return IsEnrolled === undefined
      ? !this.enrolments().has(`${this.key()} ${id}`)
      : !isOn(IsEnrolled);
  }

  /**
   * Called after an enrolment: loads the shown list anew. The others follow when they show next, and
   * so does this one if that fails.
   */
  async renew(enrolledIn: number | string): Promise<void> {
    this.enrolments.update((known) => new Set(known).add(`${this.key()} ${enrolledIn}`));
    this.forget();
    await this.load();
  }

  /**
   * Called when the learner has more assessments, as by a path that he has joined: the lists are asked
   * for anew when they are needed next. The one that shows stays meanwhile, or the pages below this one
   * would open anew and change the trail.
   */
  forget(): void {
    this.turn++;
    this.loading.clear();
    this.fresh.clear();
    this.keepLists((key) => key === this.key());
  }

  private keepLists(isKept: (key: string) => boolean): void {
    this.lists.update((lists) => new Map([...lists].filter(([key]) => isKept(key))));
  }

  /**
   * One assessment as the server has it now, and the lists too from then on. Undefined when the
   * learner may not see it. The catalogue has no request of its own for that.
   */
  async find(assessmentID: string, topicID: string): Promise<AssessmentRecord | undefined> {
    const list = this.assessments.isCatalogue()
      ? (await this.load({ anew: true })).assessmentList
      : await this.latest(assessmentID);
    const found = list.filter(({ id }) => String(id) === assessmentID);
    return found.find(({ Topic_ID }) => String(Topic_ID) === topicID) ?? found[0];
  }

  private async latest(assessmentID: string): Promise<readonly AssessmentRecord[]> {
    const reply = await ask(this.assessments.getAssessmentDetails(this.domainID, assessmentID));
    const rows = this.prepare(reply ?? []);
    const change = new Map(rows.map((row) => [String(row.id), row]));
    this.lists.update(
      (lists) =>
        new Map(
          [...lists].map(([key, list]) => [
            key,
            {
              ...list,
              assessmentList: list.assessmentList.map((row) => ({
                ...row,
                ...change.get(String(row.id)),
                Topic_ID: row.Topic_ID, // it may stand below several topics
              })),
            },
          ]),
        ),
    );
    return rows;
  }

  /** Addresses get their protocol. Each page has its own for a missing picture. */
  private prepare(rows: readonly AssessmentRecord[]): readonly AssessmentRecord[] {
    const protocol = this.appSessionObject.text(enAppSession.domainProtoCol);
    const whole = (address = '') =>
      /^([a-z][\w+.-]*:|\/|$)/i.test(address) ? address : protocol + address;
    return rows.map((row) => ({
      ...row,
      downloadURL: whole(row.downloadURL),
      thumbnailURL: row.thumbnailURL?.includes('assessment_dummy') ? '' : whole(row.thumbnailURL),
    }));
  }

  private async request(key: string): Promise<AssessmentListData> {
    const { turn } = this;
    const times = this.sentProgress.times();
    const reply = await ask(this.assessments.getAssessmentData(this.domainID));
    if (turn !== this.turn) return this.load();
    const isLate = times !== this.sentProgress.times(); // it may lack that progress
    // Another page would ask for a list of its own. This one is then asked for when it shows next.
    if (isLate && key === this.key()) return this.request(key);
    const { assessmentList, topics } = reply ?? {};
    const list = { topics: topics ?? [], assessmentList: this.prepare(assessmentList ?? []) };
    this.fresh.set(key, times);
    this.lists.update((lists) => new Map(lists).set(key, list));
    return list;
  }

  /** The key of the shown list: each user has his own one and that of the catalogue. */
  private key(): string {
    const source = this.assessments.isCatalogue() ? 'catalogue' : 'own';
    return [this.domainID, this.appSessionObject.text(enAppSession.id), source].join(' ');
  }

  private get domainID(): string {
    return this.appSessionObject.text(enAppSession.domainID);
  }
}
