/** The records of trainings for learners, managers and trainers. */

type Id = number | string;

/** The roles in which users see trainings. */
export type TrainingRole = 'MANAGER' | 'TRAINER' | 'USER';

/** What a calendar shows: trainings, courses, or both. */
export type AgendaType = 'ALL' | 'CLASSTRAINING' | 'ELEARN';

/** The roles that the user has. Others hold "-". */
export type TrainingRoles = Readonly<Record<TrainingRole, string>>;

/** A session for calendars and lists. */
export interface TrainingEventRow {
  readonly BatchID?: Id;
  readonly TimingID?: Id;
  readonly TrainingName?: string;
  readonly SessionName?: string;
  /** "09:00 – 16:00" */
  readonly SessionTime?: string;
  readonly Venue?: string;
  /** The answer of the user who asks. Managers get none. */
  readonly UserStatus?: string;
  readonly ManagerStatus?: string;
  /** How many people of the manager's team wait for his approval. */
  readonly Requests?: Id;
  readonly title?: string;
  readonly description?: string;
  /** "2026-03-09T14:05:00", in the tenant's time. */
  readonly start: string;
  readonly end?: string;
}

/** A course in the calendar, on the day when it was assigned or when it ends. */
export interface CourseEventRow {
  readonly CourseID?: Id;
  readonly TopicID?: Id;
  readonly CourseName?: string;
  readonly CourseStatus?: string;
  readonly title?: string;
  readonly description?: string;
  readonly start: string;
  readonly end?: string;
}

export type CalendarEventRow = CourseEventRow & TrainingEventRow;

/** A page of the list. Parts for other roles are missing. */
export interface TrainingListViewReply {
  readonly UserTraining?: readonly TrainingEventRow[] | null;
  readonly ManagerTraining?: readonly TrainingEventRow[] | null;
  readonly TrainerTraining?: readonly TrainingEventRow[] | null;
  readonly UserElearn?: readonly CourseEventRow[] | null;
}

/** The request of answers and attendance. Each action fills in only its own fields. */
export interface TrainingActionRecord {
  trainingBatch_ID: Id | null;
  domainID: Id | null;
  actionBy: string | null;
  action: string | null;
  nominationType: string | null;
  /** The nominated users with the answer for each: "id|choice,id|choice," */
  nominatedUsers_ID: string | null;
  /** The code that a learner has scanned. */
  reservation: Id | null;
  reason: string | null;
  timing_ID: Id | null;
  /**
   * The attendance of each participant: "id|1,id|0,". One who was added by his user code has that
   * as id.
   */
  participants: string | null;
}

export function emptyAction(): TrainingActionRecord {
  return {
    trainingBatch_ID: null,
    domainID: null,
    actionBy: null,
    action: null,
    nominationType: null,
    nominatedUsers_ID: null,
    reservation: null,
    reason: null,
    timing_ID: null,
    participants: null,
  };
}

/** The kinds of answers and attendance, in the words of `nominationType` and `action`. */
export const nominationTypes = {
  userAnswers: 'ACCEPTREJECTBYUSER',
  trainerAnswers: 'ACCEPTREJECTBYTRAINER',
  managerAnswers: 'ACCEPTREJECTBYMANAGER',
  managerNominates: 'NOMINATEBYMANAGER',
} as const;

export const managerActions = { answer: 'ACCEPTREJECT', nominate: 'NOMINATE' } as const;

export type OwnAnswer = 'ACCEPT' | 'CANCEL' | 'REJECT';

export type ListedUsers = 'USERNOMINATION' | 'USERREQUESTS';

/** The reply to answers and attendance, which comes as the only row of a list. */
export interface TrainingActionReply {
  readonly message?: string | null;
  /** The user code that the server doesn't know. */
  readonly Operation?: string | null;
}

/** The replies to a scanned code. */
export const scanReplies = {
  stored: 'ATTENDANCE STORED',
  wrongCode: 'INVALID CODE',
  notInvited: 'NOT A PARTICIPANT',
  tooEarly: 'TOO EARLY',
  tooLate: 'SESSION OVER',
} as const;

/** A member of the manager's team, or a participant. */
export interface TrainingUserRow {
  readonly userID: Id;
  readonly userCode?: string;
  readonly userName?: string;
  readonly userStatus?: string;
  readonly managerStatus?: string;
  readonly reason?: string;
}

export interface TrainingSessionRow {
  readonly trainingName: string;
  readonly sessionName: string;
  readonly startDate?: string;
  readonly startTime?: string;
  readonly endDate?: string;
  readonly endTime?: string;
  /** The session's code. Learners don't get it, since they have to scan it on the spot. */
  readonly Unique_ID?: Id;
  readonly batchID: Id;
  readonly timingID: Id;
  /** Where the session takes place; online sessions have no place. */
  readonly latitude?: Id | null;
  readonly longitude?: Id | null;
}

/** The content of a session's code, in this order. */
export interface SessionCodeData {
  readonly trainingName: string;
  readonly sessionName: string;
  readonly Unique_ID: Id;
  readonly Batch_ID: Id;
}

export function sessionCode(row: TrainingSessionRow): string {
  const { batchID: Batch_ID, sessionName, trainingName, Unique_ID = '' } = row;
  const code: SessionCodeData = { trainingName, sessionName, Unique_ID, Batch_ID };
  return JSON.stringify(code);
}

export interface AttendanceEntry {
  readonly userID: Id;
  readonly timing_ID: Id;
  readonly userName?: string;
  readonly userAttendance?: string;
  readonly trainerFeedback?: string;
  readonly userFeedback?: string;
  readonly userStatus?: string;
  readonly managerStatus?: string;
  readonly userCode?: string;
}

export interface AttendanceSessionRow {
  readonly timing_ID: Id;
  readonly attendances?: readonly AttendanceEntry[] | null;
}
