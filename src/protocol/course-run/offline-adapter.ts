/*
 * Lets a package talk to a SCORM API whose answers come from memory and whose changes go into
 * tables of JSON text in the storage. The opening page first fills the tables, then calls
 * `setData`, which loads the attempt into `cmi_data` and notes the launch in the status tables.
 * After that, each value the package sets goes into `cmi_data` and from there into the attempt and
 * the course list. An end adds up the time and completes the rows that the launch wrote. Both
 * depend on the course, user and run number kept from `setData`.
 */
import { isDone, noTime, numberAttempt, totalTime } from '#protocol/course-run/offline-run';
import type { ScormApi } from '#protocol/course-run/scorm';
import { scormApi } from '#protocol/course-run/scorm-api';
import type {
  ScormTableRow,
  UserCourseStatusHistoryRow,
  UserCourseStatusRow,
} from '#protocol/courses/device-records';
import type { CourseListFile } from '#protocol/courses/paths';
import { dayMinuteText, minuteText } from '#protocol/dates';
import { numberOf } from '#protocol/number-of';

type Id = string | number;

/**
 * Ids come as numbers or as text, depending on the table and the caller: 7 and "7" are the same.
 */
const same = (one: unknown, other: unknown) => String(one) === String(other);

/** The tables that the page which opens a package has to put into the storage before. */
interface Stored {
  readonly scormTable: readonly ScormTableRow[];
  readonly UserCourseStatusDetails: readonly UserCourseStatusRow[];
  readonly UserCourseStatusDetailsHistory: readonly UserCourseStatusHistoryRow[];
  readonly coursedata: CourseListFile;
}

/** Reads and changes these tables; fails for a missing one. */
class Tables {
  constructor(private readonly storage: Pick<Storage, 'getItem' | 'setItem'>) {}

  tell(key: string, value: unknown): void {
    this.storage.setItem(key, String(value));
  }
  read<Key extends keyof Stored>(key: Key): Stored[Key] {
    const text = this.storage.getItem(key);
    if (text === null) throw new Error(`No table "${key}"`);
    return JSON.parse(text) as Stored[Key];
  }
  /**
   * Reads, changes and writes the whole table in one go. If reading or `change` throws, nothing is
   * written and the old table stays.
   */
  change<Key extends keyof Stored>(key: Key, change: (table: Stored[Key]) => Stored[Key]): void {
    this.tell(key, JSON.stringify(change(this.read(key))));
  }
}

/** Runs a package with the tables in a browser's storage alone: no server, no files, no app. */
export class OfflineAdapter {
  private readonly tables: Tables;
  private readonly cmi_data = new Map<string, string>();
  private exit = '';
  private course: Id = '';
  private user: Id = '';
  private domain: Id = '';
  /**
   * The time of all runs before this one. Adding to it, and not to the stored sum, counts a run
   * once even if it ends twice.
   */
  private timeBefore = '';
  /** The number of this run's row in the history. */
  private run = 0;
  /**
   * Set once an end has reached all tables; until then `finish` leaves "shouldClose" alone.
   */
  private hasEnded = false;

  /**
   * The `API` that the package finds. It never answers with an error, even if a table is missing.
   */
  readonly api: ScormApi & { showPDF(path: string): void };

  constructor(storage: Pick<Storage, 'getItem' | 'setItem'>) {
    this.tables = new Tables(storage);
    const api = scormApi({
      read: () => ({ entry: 'ab-initio', values: Object.fromEntries(this.cmi_data) }),
      isOpen: () => true,
      write: (element, value) => {
        console.debug('LMSSetValue', element, value);
        // Comes before the tables: `setvaluefromScorm` takes the place, data, time and status from
        // `cmi_data`, not from its arguments.
        this.cmi_data.set(element, value);
        this.attempt(() => this.setvaluefromScorm(element, value));
      },
      end: () => this.attempt(() => this.CallLMSFinish()),
      finish: () => {
        if (this.hasEnded) this.tables.tell('shouldClose', 'yes');
      },
    });
    // Taken before `Object.assign` replaces the method on the same object; otherwise the new one
    // would call itself without end.
    const read = api.LMSGetValue.bind(api);
    this.api = Object.assign(api, {
      LMSGetValue: (element = '') => {
        const value = read(element);
        console.debug('LMSGetValue', element, value);
        return value;
      },
      showPDF: (path: string) => this.tables.tell('pdfurl', path),
    });
  }

  /** Called by the page that opens the package: tells who learns which course. */
  setData(course: Id, user: Id, domain: Id): void {
    [this.course, this.user, this.domain] = [course, user, domain];
    // 0 means that no launch is noted. If a table is missing below, it stays 0 and `CallLMSFinish`
    // does nothing.
    this.run = 0;
    this.hasEnded = false;
    this.tables.tell('course_id', course);
    this.tables.tell('userId', user);
    this.attempt(() => this.getRequiredValues());
  }

  /**
   * Keeps a failure from the package: the error is logged, and the steps of `work` after it are
   * left out, while tables already written keep their changes.
   */
  private attempt(work: () => void): void {
    try {
      work();
    } catch (error) {
      console.error(error);
    }
  }

  /**
   * An arrow function in a field keeps its `this` when it is handed on to `find` and
   * `numberAttempt`.
   */
  private readonly isIts = (row: ScormTableRow) =>
    same(row.courseID, this.course) && same(row.userID, this.user);
  private readonly isRowOf = ({ CourseID, UserID }: UserCourseStatusRow) =>
    same(CourseID, this.course) && same(UserID, this.user);

  private row(): ScormTableRow | undefined {
    return this.tables.read('scormTable').find(this.isIts);
  }

  private getRequiredValues(): void {
    const given = { student_id: this.user, course_id: this.course, domain_id: this.domain };
    this.know(given);
    const before = this.row();
    if (!before) return;
    // If either number is missing or 0, both are given anew: with 41 and 17 as the highest in the
    // table, the attempt gets 42 and 18.
    if (!numberOf(before.cmiID) || !numberOf(before.communicationID)) {
      this.tables.change('scormTable', (rows) => numberAttempt(rows, this.isIts));
    }
    // Read again, since `before` still holds the old numbers after a change.
    const row = this.row() ?? before;
    this.tables.tell('CommunicationId', row.communicationID);
    this.timeBefore = row.TotalTime || noTime;
    // The session starts at zero, so the last run's session, which the stored total stands for,
    // isn't counted again. A stored place or stored data makes the entry "resume".
    this.know({
      communicationID: row.communicationID,
      cmiID: row.cmiID,
      lesson_status: row.LessonStatus || 'incomplete',
      lesson_location: row.LessonLocation,
      entry: row.LessonLocation || row.SuspendData ? 'resume' : 'ab-initio',
      session_time: noTime,
      total_time: this.timeBefore,
    });
    // Set apart from the others because `know` puts "cmi.core." before each name.
    this.cmi_data.set('cmi.suspend_data', row.SuspendData ?? '');
    this.LMS_maintainCourseStatusHistory();
  }

  private know(values: Readonly<Record<string, Id | undefined>>): void {
    for (const [name, value = ''] of Object.entries(values)) {
      this.cmi_data.set(`cmi.core.${name}`, String(value));
    }
  }

  private value(element: string): string {
    return this.cmi_data.get(element) ?? '';
  }

  /**
   * Notes the launch: one status row for each course, user and domain, but a new history row for
   * each launch. It needs the status and `timeBefore` that `getRequiredValues` has set just
   * before.
   */
  private LMS_maintainCourseStatusHistory(): void {
    const now = minuteText(new Date());
    const status = this.value('cmi.core.lesson_status');
    const own = { CourseID: this.course, UserID: this.user, DomainID: this.domain };
    const begun = {
      RawScore: '',
      CourseCompletion_Date: now,
      TotalTime: this.timeBefore,
      IsSyn: '0',
    } as const;
    const fresh = {
      ...own,
      Course_Status: status,
      Assessment_Status: status,
      AssessmentAttempts: '',
      ...begun,
      LastAccessed_Date: now,
    };
    this.tables.change('UserCourseStatusDetails', (rows) => {
      const isOwn = (row: UserCourseStatusRow) =>
        this.isRowOf(row) && same(row.DomainID, this.domain);
      // A first launch adds a row. A later one changes the row but keeps its assessment status and
      // attempts, which `begun` doesn't hold.
      if (!rows.some(isOwn)) return [...rows, { ...fresh, LastUpdated_Datetime: now }];
      const dates = { lastAccessedDate: now, LAST_UPDATED_DATETIME: now };
      const changed = { ...begun, ...dates, Course_Status: status, Suspend_Data: '' };
      return rows.map((row) => (isOwn(row) ? { ...row, ...changed } : row));
    });
    this.tables.change('UserCourseStatusDetailsHistory', (rows) => {
      // The 0 covers an empty history, whose first run gets 1. Kept in `run`, so that the end
      // finds this very row.
      this.run = Math.max(0, ...rows.map((row) => numberOf(row.Ref_UserCSDetails_ID))) + 1;
      return [...rows, { Ref_UserCSDetails_ID: this.run, ...fresh, LastUpdatedDatetime: now }];
    });
  }

  /**
   * Writes the run's whole state with each value set, so the tables are up to date even if the
   * package never ends the run. Without a row for the attempt, nothing but "getScore" is touched.
   */
  private setvaluefromScorm(element: string, value: string): void {
    const isScore = element === 'cmi.core.score.raw';
    this.tables.tell('getScore', false);
    if (!this.row()) return;
    if (isScore) this.tables.tell('getScore', true);
    if (element === 'cmi.core.session_time') this.tables.tell('currentSessionTime', value);
    if (element === 'cmi.core.exit') this.exit = value;
    const status = this.value('cmi.core.lesson_status');
    // An empty status or exit adds no field here, so what the row already holds stays.
    this.changeAttempt({
      SuspendData: this.value('cmi.suspend_data'),
      LessonLocation: this.value('cmi.core.lesson_location'),
      SessionTime: this.value('cmi.core.session_time'),
      ...(isScore && { RawScore: value }),
      ...(status && { LessonStatus: status }),
      ...(this.exit && { ExitType: this.exit }),
    });
    this.changeCourse(isScore ? { Score: value } : {});
    if (isScore) this.tables.tell('getScore', false);
  }

  /**
   * `IsSyn` comes last, so that no caller's fields can replace the mark.
   */
  private changeAttempt(fields: Partial<ScormTableRow>): void {
    this.tables.change('scormTable', (rows) =>
      rows.map((row) => (this.isIts(row) ? { ...row, ...fields, IsSyn: '0' } : row)),
    );
  }

  /** Changes the course in the learner's list, and returns how often he has been assessed in it. */
  private changeCourse(fields: object, lesson = ''): Id {
    const shown = dayMinuteText(new Date());
    let attempts: Id | undefined;
    this.tables.change('coursedata', (list) => ({
      ...list,
      courses: list.courses.map((course) => {
        if (!same(course.id, this.course) || !same(course.Ref_UserId, this.user)) return course;
        // Keeps the count of the first course that matches; "" stands for none, and also for no
        // match at all.
        attempts ??= (course as { assessmentAttempts?: Id }).assessmentAttempts ?? '';
        // A course once done stays "Completed", even if this run ends with "failed". Without a
        // `lesson`, as when a value is set, the status isn't touched.
        const hasDone = isDone(course.courseStatus) || isDone(lesson);
        const courseStatus = hasDone ? 'Completed' : 'Inprogress';
        const dates = { LastAccessedOn: shown, lastAccessedDate: shown };
        return { ...course, ...fields, ...dates, ...(lesson && { courseStatus }) };
      }),
    }));
    return attempts ?? '';
  }

  /**
   * Can run more than once for a run: it starts from `timeBefore` and replaces fields in rows that
   * exist, so a repeated end gives the same sum and no second history row.
   */
  private CallLMSFinish(): void {
    const row = this.row();
    if (!row || !this.run) return;
    const now = minuteText(new Date());
    const { RawScore = '', SuspendData = '' } = row;
    // What the package has set goes before the row's status; if both are empty, the course list
    // gets "incomplete", while the other tables keep "".
    const lesson = this.value('cmi.core.lesson_status') || (row.LessonStatus ?? '');
    const time = totalTime(this.timeBefore, this.value('cmi.core.session_time'));
    this.changeAttempt({ TotalTime: time, LastAccessed_Date: now, LessonStatus: lesson });
    const times = { TotalAccessTime: time, Total_AccessTime: time };
    // Has to come before `ended`, which takes over the number of attempts from the course list.
    const AssessmentAttempts = this.changeCourse(times, lesson || 'incomplete');
    const ended = {
      Course_Status: lesson,
      Assessment_Status: lesson,
      TotalTime: time,
      RawScore,
      Suspend_Data: SuspendData,
      CourseCompletion_Date: now,
      LastAccessed_Date: now,
      LastUpdatedDatetime: now,
      AssessmentAttempts,
      IsSyn: '0',
    } as const;
    // Found by the run's number, since the same course may have many rows here.
    this.tables.change('UserCourseStatusDetailsHistory', (rows) =>
      rows.map((one) => (same(one.Ref_UserCSDetails_ID, this.run) ? { ...one, ...ended } : one)),
    );
    this.tables.change('UserCourseStatusDetails', (rows) =>
      rows.map((one) => (this.isRowOf(one) ? { ...one, ...ended } : one)),
    );
    // Last on purpose: a failing table skips it, and the window isn't told to close.
    this.hasEnded = true;
  }
}
