import type {
  ScormTableRow,
  UserCourseStatusHistoryRow,
  UserCourseStatusRow,
} from '#protocol/courses/device-records';
import { dayMinuteText, minuteText, secondsToHms } from '#protocol/dates';
import { numberOf, scoreOf } from '#protocol/number-of';

/** The words that a phone itself writes for a status, when it runs a downloaded course. */
export interface StatusWords {
  /** A package that begins for the first time. */
  readonly begun: string;
  /** Unfinished or failed. */
  readonly unfinished: string;
  /** A film or file, which is done once it has opened. */
  readonly done: string;
}

export const runWords: StatusWords = {
  begun: 'InProgress',
  unfinished: 'InProgress',
  done: 'Completed',
};
export const olderRunWords: StatusWords = {
  begun: 'incomplete',
  unfinished: 'Inprogress',
  done: 'COMPLETED',
};

type Text = string | number | null | undefined;

/** How far the learner is with a course, or with a step of a path. */
export interface ItemProgress {
  readonly status?: Text;
  readonly score?: Text;
  readonly attempts?: Text;
  readonly assessmentStatus?: Text;
  readonly completed?: Text;
}

/** A package that runs, or has run, on the phone. */
export interface OfflineRun {
  readonly courseID: string | number;
  readonly userID: string | number;
  readonly domainID: string | number;
  /** Whether it runs as a step of a path, whose completion has no date of its own. */
  readonly isStep: boolean;
  readonly words: StatusWords;
  /** UTC to the minute. */
  readonly startedAt: string;
  /** The learner's attempt as it stood then. */
  readonly row: ScormTableRow;
  /** What the package has set since. */
  readonly set: Readonly<Record<string, string>>;
  /** The best score that the package has set: a second try may end with less. */
  readonly best?: string | number;
}

/** What the phone knows when a run ends. */
export interface Known {
  /** The course or step in the learner's list; undefined when it has gone from there. */
  readonly item?: ItemProgress;
  readonly status?: UserCourseStatusRow;
  /** The highest number in the history. */
  readonly lastNumber: number;
}

/** What a run leaves: fields to change, and the row of its own in the history. */
export interface RunResult {
  readonly row: Partial<ScormTableRow>;
  readonly item: Required<Omit<ItemProgress, 'completed'>> & {
    /** The time of all runs together. */
    readonly time: string;
    readonly lastAccessed: string;
  };
  readonly status: UserCourseStatusRow;
  readonly history: UserCourseStatusHistoryRow;
}

const isPassed = (status: Text) => /^passed$/i.test(String(status));
export const isDone = (status: Text) => /^(completed|passed)$/i.test(String(status));
/** Whether a score is missing, for which servers have several words. */
export const isMissing = (value: Text) => ['', '-', 'null', 'undefined'].includes(String(value));

/** The phone's table of attempts, with new numbers for one that the server doesn't know yet. */
export function numberAttempt(
  rows: readonly ScormTableRow[],
  isIts: (row: ScormTableRow) => boolean,
): readonly ScormTableRow[] {
  const next = (field: 'cmiID' | 'communicationID') =>
    Math.max(0, ...rows.map((one) => numberOf(one[field]))) + 1;
  const own = { cmiID: next('cmiID'), communicationID: next('communicationID') };
  return rows
    .map((one) => (isIts(one) ? { ...one, ...own, ...changed(one, false) } : one))
    .sort((a, b) => numberOf(a.communicationID) - numberOf(b.communicationID));
}

/**
 * The fields that mark an attempt as not sent yet. `isIdle` says that the learner has only opened
 * it, so the server may know a newer place.
 */
export function changed(row: ScormTableRow, hasMoved: boolean) {
  const waits = row.IsSyn === '0' && !row.isIdle;
  return { IsSyn: '0', isIdle: !hasMoved && !waits } as const;
}

/** Whether the run has brought the learner to another place in the course. */
export function hasMoved({ row, set }: Pick<OfflineRun, 'row' | 'set'>): boolean {
  const { 'cmi.core.lesson_location': place, 'cmi.suspend_data': data } = set;
  return [
    [place, row.LessonLocation],
    [data, row.SuspendData],
  ].some(([now, before]) => now !== undefined && now !== (before ?? ''));
}

/** The status of a run that sets none. */
function firstStatus({ row, words }: Pick<OfflineRun, 'row' | 'words'>): string {
  return row.LessonStatus || words.begun; // "" is none
}

/** What the phone's tables hold after a run; the same each time it is asked for that run. */
export function finishAttempt(run: OfflineRun, known: Known, end: Date): RunResult {
  const { courseID, domainID, row, set, startedAt, userID, words } = run;
  const now = minuteText(end);
  const lesson = set['cmi.core.lesson_status'] || firstStatus(run); // "" changes nothing
  const time = totalTime(row.TotalTime, set['cmi.core.session_time']);
  const suspendData = set['cmi.suspend_data'] ?? row.SuspendData ?? '';
  const raw = run.best ?? set['cmi.core.score.raw'];
  const scored = isMissing(raw) ? undefined : String(raw);
  const rawScore = scored ?? row.RawScore;

  const { item = {}, status: before } = known;
  const wasDone = isDone(item.status);
  const word = courseWord(wasDone, lesson, words);
  const score = bestScore(item.score, scored);
  const attempts =
    scored === undefined ? (item.attempts ?? '') : numberOf(Number(item.attempts) || 0) + 1;
  const assessment = scored === undefined ? '-' : isPassed(lesson) ? 'Passed' : 'Failed';
  const dated = before?.CourseCompletion_Date ?? '';
  const completed = wasDone ? String(item.completed || dated) : isDone(lesson) ? now : '';

  const common = {
    CourseID: courseID,
    DomainID: domainID,
    UserID: userID,
    Course_Status: word,
    Assessment_Status: assessment,
    AssessmentAttempts: attempts,
    RawScore: score,
    Suspend_Data: suspendData,
    LastAccessed_Date: now,
    CourseCompletion_Date: run.isStep ? '' : completed,
    LastUpdatedDatetime: now,
    TotalTime: time,
    IsSyn: '0',
  } as const;
  return {
    row: {
      ...(rawScore !== undefined && { RawScore: rawScore }),
      LessonStatus: lesson,
      LessonLocation: set['cmi.core.lesson_location'] ?? row.LessonLocation ?? '',
      SuspendData: suspendData,
      SessionTime: set['cmi.core.session_time'] ?? noTime,
      TotalTime: time,
      ExitType: set['cmi.core.exit'] || (row.ExitType ?? ''),
      LastAccessed_Date: now,
      IsSyn: '0',
    },
    item: {
      status: wasDone || isDone(lesson) ? 'Completed' : words.unfinished,
      score,
      attempts,
      assessmentStatus: assessment,
      time,
      lastAccessed: dayMinuteText(end),
    },
    status: {
      ...(before
        ? { ...before, lastAccessedDate: startedAt, LAST_UPDATED_DATETIME: startedAt }
        : { LastUpdated_Datetime: startedAt }),
      ...common,
      CourseCompletion_Date: run.isStep ? dated : completed,
    },
    history: {
      Ref_UserCSDetails_ID: known.lastNumber + 1,
      ...common,
      Course_Status: lesson,
      RawScore: scored ?? '-',
    },
  };
}

/** The course's status after a run. Who fails after he has completed it gets "Passed". */
function courseWord(wasDone: boolean, lesson: string, words: StatusWords): string {
  const hasFailed = /^failed$/i.test(lesson);
  if (isPassed(lesson) || (wasDone && hasFailed)) return 'Passed';
  if (wasDone || isDone(lesson)) return 'Completed';
  return hasFailed ? 'Failed' : words.unfinished;
}

export function bestScore(before: Text, scored: string | undefined): string | number {
  const isBetter = isMissing(before) || scoreOf(before) < scoreOf(scored);
  return scored !== undefined && isBetter ? scored : (before ?? '');
}

export const noTime = '00:00:00.00';

/** Both times together, in whole seconds: 01:00:05. A number alone means hours. */
export function totalTime(total: Text, session: Text): string {
  return secondsToHms(Math.round((secondsOf(total) + secondsOf(session)) * 1000) / 1000);
}

function secondsOf(time: Text): number {
  const [hours = 0, minutes = 0, seconds = 0] = String(time ?? '')
    .split(':')
    .map((part) => Number(part) || 0);
  return hours * 3600 + minutes * 60 + seconds;
}
