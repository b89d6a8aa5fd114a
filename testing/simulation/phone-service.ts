import { totalTime } from '#protocol/course-run/offline-run';
import { isFinal } from '#protocol/course-run/scorm-attempt';
import type { ScormSyncPayload, ScormTableRow } from '#protocol/courses/device-records';
import { type CourseTopicList, elearn, SynchronizationModule } from '#protocol/courses/paths';
import { people } from './phone';
import { type Sender, Service } from './service';

/** Milliseconds in which a phone asks for the learner's place and posts what it has. */
const exchange = 120;

/** A service that also takes what phones send and offers their courses, as the demo server does. */
export class PhoneService extends Service {
  override isSoWithAll = true;
  /** The version of the course's package. */
  version = 1;
  /** What the phone has undone that was done elsewhere. */
  readonly undone: string[] = [];
  /**
   * For each learner, the place that his phone has sent though another device's has arrived since
   * it asked. Only the service could refuse that.
   */
  readonly crossed = new Map<string, string>();
  /** When the learner was first and last at each page, by the true clock. */
  private readonly learntAt = new Map<string, readonly [first: number, last: number]>();
  /** When a phone first heard that its place has arrived, for each page. */
  private readonly confirmedAt = new Map<string, number>();
  /** What each learner's phone has last heard of his attempt; missing if it has asked in vain. */
  private readonly told = new Map<string, ScormTableRow | undefined>();
  /** The same as it was when the phone sent these runs, which may arrive late. */
  private readonly toldBefore = new WeakMap<object, ScormTableRow | undefined>();
  /** Learners who have opened their attempt in a browser. */
  private readonly begun = new Set<string>();

  override request(...[path, signer, body, options]: Parameters<Service['request']>) {
    if (path.startsWith(SynchronizationModule.SynchronizationScormData)) {
      this.toldBefore.set(body as ScormSyncPayload, this.told.get(signer));
    }
    return super.request(path, signer, body, options);
  }

  /** Called when an answer has reached the phone; without one, the phone has asked in vain. */
  noteHeard(path: string, signer: string, body: unknown, answer?: unknown): void {
    if (path.startsWith(SynchronizationModule.getScormData)) {
      if (answer) this.told.set(signer, (answer as ScormTableRow[])[0]);
      else this.told.delete(signer);
    }
    if (answer && path.startsWith(SynchronizationModule.SynchronizationScormData)) {
      for (const { LessonLocation = '' } of (body as ScormSyncPayload).Communication) {
        if (!this.confirmedAt.has(LessonLocation)) {
          this.confirmedAt.set(LessonLocation, this.clock.now);
        }
      }
    }
  }

  noteLearning(place: string): void {
    const { now } = this.clock;
    this.learntAt.set(place, [this.learntAt.get(place)?.[0] ?? now, now]);
  }

  /** Called when the app is killed: the phone may not have written yet what it was just told. */
  forgetLatest(): void {
    for (const [place, at] of this.confirmedAt) {
      if (at > this.clock.now - 5000) this.confirmedAt.delete(place);
    }
  }

  override meetsFailures(path: string): boolean {
    return (
      path.startsWith(SynchronizationModule.SynchronizationScormData) || super.meetsFailures(path)
    );
  }

  protected override take(path: string, signer: string, body: unknown, from?: Sender): unknown {
    const [name = ''] = path.split('?');
    switch (name) {
      case elearn.getCourseList:
      case elearn.getLatestElearnData:
        return this.listFor(signer);
      case SynchronizationModule.getScormData:
        return this.rowsFor(signer);
      case SynchronizationModule.SynchronizationScormData:
        this.takeRuns(signer, body as ScormSyncPayload);
        return this.rowsFor(signer);
    }
    if (name.endsWith(elearn.getCommunicationID)) this.begun.add(signer);
    if (name.endsWith('UserKeyValues')) this.crossed.delete(signer); // a newer place stands there
    return super.take(path, signer, body, from);
  }

  private listFor(signer: string): CourseTopicList {
    const { score, values } = this.of(signer);
    const status = values['cmi.core.lesson_status'] ?? '';
    const isBegun = this.begun.has(signer) && 'In Progress';
    return {
      topics: [
        { Topic_ID: 1, Topic_Name: 'Loads', ParentID: 0, IsParent: 0, IsContentAvailable: 1 },
      ],
      courses: [
        {
          id: 9,
          topicId: 1,
          name: 'Securing loads',
          type: 'SCORM Course',
          courseStatus: isFinal(status) ? 'Completed' : isBegun || 'NotStarted',
          Score: score || '-',
          courseStartDate: '01/01/2023',
          courseUpdatedDate: `2023-01-0${this.version}`,
          launchURL: 'courses/loads',
          courseStartFile: 'index.html',
          downloadURL: 'https://tenant.example/a/b/c/loads/loads.zip',
        },
      ],
    };
  }

  private rowsFor(signer: string): ScormTableRow[] {
    const { score, values } = this.of(signer);
    const communicationID = this.begun.has(signer) ? 77 : 0;
    return [
      {
        courseID: 9,
        userID: people[signer],
        courseName: 'Securing loads',
        scormItemID: 4009,
        cmiID: communicationID,
        communicationID,
        LessonStatus: values['cmi.core.lesson_status'] ?? '',
        LessonLocation: values['cmi.core.lesson_location'] ?? '',
        SuspendData: values['cmi.suspend_data'] ?? '',
        TotalTime: values['cmi.core.total_time'] ?? '',
        ...(score && { RawScore: String(score) }),
        IsSyn: '1',
      },
    ];
  }

  private takeRuns(signer: string, payload: ScormSyncPayload): void {
    for (const row of payload.Communication) {
      if (Number(row.UserID) !== people[signer]) {
        this.misnamed.push(String(row.UserID));
        continue;
      }
      this.begun.add(signer);
      const attempt = this.of(signer);
      const before = attempt.values['cmi.core.lesson_status'] ?? '';
      this.judge(row, this.toldBefore.get(payload));
      const { now } = this.clock;
      // The phone's own windows give no `from`: of their pages it has to know.
      const isCrossed = attempt.past.some(
        ({ at, from, place }) => from && place !== undefined && at > now - exchange,
      );
      if (isCrossed) this.crossed.set(signer, row.LessonLocation ?? '');
      attempt.values = {
        ...attempt.values,
        'cmi.core.lesson_status': isFinal(before) ? before : (row.LessonStatus ?? ''),
        'cmi.core.lesson_location': row.LessonLocation ?? '',
        'cmi.suspend_data': row.SuspendData ?? '',
        'cmi.core.total_time': totalTime(row.TotalTime, ''),
      };
      const [details] = row.CourseDetails;
      attempt.attempts = Math.max(attempt.attempts, Number(details?.AssessmentAttempts) || 0);
      const scores = [row.RawScore, details?.RawScore].map((score) => Number(score) || 0);
      attempt.score = Math.max(attempt.score, ...scores);
    }
  }

  /** Notes what this row would undo of what the phone knew, if the service kept all that it is sent. */
  private judge(row: ScormSyncPayload['Communication'][number], told?: ScormTableRow): void {
    const isDone = isFinal(told?.LessonStatus ?? '');
    if (isDone && !isFinal(row.LessonStatus ?? '')) this.undone.push('a completion');
    const score = Number(told?.RawScore) || 0;
    if (score > (Number(row.RawScore) || 0)) this.undone.push(`a score of ${score}`);
    const there = told?.LessonLocation ?? '';
    const here = row.LessonLocation ?? '';
    const [newer = 0] = this.learntAt.get(there) ?? [];
    const [, older = 0] = this.learntAt.get(here) ?? [];
    // What was learned on the phone counts, once: after that he has only opened the course there.
    if (there && newer > older && this.confirmedAt.has(here)) {
      this.undone.push(`${there} by ${here}`);
    }
  }
}
