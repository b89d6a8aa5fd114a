/** Trainings as learners, managers and trainers see them: records. */

type Id = number | string;

/** In which part somebody looks at trainings. */
export type TrainingRole = 'MANAGER' | 'TRAINER' | 'USER';

/** What calendars show. */
export type AgendaType = 'ALL' | 'CLASSTRAINING' | 'ELEARN';

/** The user's parts, as the session keeps them: "-" for one that he doesn't have. */
export type TrainingRoles = Readonly<Record<TrainingRole, string>>;

/** A session of a batch, as calendars and lists tell it. */
export interface TrainingEventRow {
  readonly BatchID?: Id;
  readonly TimingID?: Id;
  readonly TrainingName?: string;
  readonly SessionName?: string;
  /** "09:00 – 16:00" */
  readonly SessionTime?: string;
  readonly Venue?: string;
  /** The answer of whoever looks; a manager sees no one's. */
  readonly UserStatus?: string;
  readonly ManagerStatus?: string;
  /** Managers only: how many of his staff wait for his answer. */
  readonly Requests?: Id;
  readonly title?: string;
  readonly description?: string;
  /** "2026-03-09T14:05:00", in the tenant's time. */
  readonly start: string;
  readonly end?: string;
}

/** A course in the calendar, on the day it was assigned or ends. */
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

/** A page of the list; what doesn't belong to the role is missing. */
export interface TrainingListViewReply {
  readonly UserTraining?: readonly TrainingEventRow[] | null;
  readonly ManagerTraining?: readonly TrainingEventRow[] | null;
  readonly TrainerTraining?: readonly TrainingEventRow[] | null;
  readonly UserElearn?: readonly CourseEventRow[] | null;
}

/** The body of answers and of attendance. A page fills what its action needs. */
export interface TrainingActionRecord {
  trainingBatch_ID: Id | null;
  domainID: Id | null;
  actionBy: string | null;
  action: string | null;
  nominationType: string | null;
  /** "id|choice,id|choice," */
  nominatedUsers_ID: string | null;
  /** The code that a learner has scanned. */
  reservation: Id | null;
  reason: string | null;
  timing_ID: Id | null;
  /** "id|1,id|0,"; the user code stands for the id of somebody added by it. */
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

/** Who does what, in the words of `nominationType` and `action`. */
export const nominationTypes = {
  userAnswers: 'ACCEPTREJECTBYUSER',
  trainerAnswers: 'ACCEPTREJECTBYTRAINER',
  managerAnswers: 'ACCEPTREJECTBYMANAGER',
  managerNominates: 'NOMINATEBYMANAGER',
} as const;

export const managerActions = { answer: 'ACCEPTREJECT', nominate: 'NOMINATE' } as const;

export type OwnAnswer = 'ACCEPT' | 'CANCEL' | 'REJECT';

export type ListedUsers = 'USERNOMINATION' | 'USERREQUESTS';

/** What the server answers to posts, in a list of one. */
export interface TrainingActionReply {
  readonly message?: string | null;
  /** A user code that nobody has. */
  readonly Operation?: string | null;
}

/** What becomes of a scanned code. */
export const scanReplies = {
  stored: 'ATTENDANCE STORED',
  wrongCode: 'INVALID CODE',
  notInvited: 'NOT A PARTICIPANT',
  tooEarly: 'TOO EARLY',
  tooLate: 'SESSION OVER',
} as const;

/** A team member or participant. */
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
  /** Learners may not be told: they read it from the code on the wall. */
  readonly Unique_ID?: Id;
  readonly batchID: Id;
  readonly timingID: Id;
  /** Where the session takes place; online sessions have no place. */
  readonly latitude?: Id | null;
  readonly longitude?: Id | null;
}

/** What a session's code holds, in this order. */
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
