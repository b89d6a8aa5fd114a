/*
 * Turns one learner's waiting rows into the nested payload for the server: an attempt holds its
 * status rows, and a status holds its history. Rows are matched by course and user, first in
 * `sentWith`, which drops what has no attempt to travel with, then again in `scormPayload`, which
 * nests them. On the way, gaps that phones have stored as text become empty strings. The rows
 * themselves stay as they are.
 */
import type {
  ScormSyncPayload,
  ScormTableRow,
  UserCourseStatusHistoryRow,
  UserCourseStatusRow,
} from '#protocol/courses/device-records';
import { statusOver } from './caught-up';
import { same } from './download-kinds';

type Value = string | number | null | undefined;

/** What phones have written where they couldn't count. */
const noTime = 'NaN:NaN:NaN';

/**
 * The word "null" counts as missing, like null itself. A zero survives, since `??` doesn't replace
 * it: 0 stays 0, 'null' becomes ''.
 */
function text<Stored extends Value>(value: Stored): NonNullable<Stored> | '' {
  return value === 'null' ? '' : (value ?? '');
}

function time(value: string | undefined): string {
  return value === noTime ? '' : (value ?? '');
}

/**
 * Shared by current and history rows, so both go out with the same fields. A missing score becomes
 * '0', not ''.
 */
function status(row: UserCourseStatusHistoryRow | UserCourseStatusRow) {
  return {
    CourseID: Number(row.CourseID),
    DomainID: Number(row.DomainID),
    UserID: Number(row.UserID),
    Course_Status: text(row.Course_Status),
    Assessment_Status: text(row.Assessment_Status),
    AssessmentAttempts: text(row.AssessmentAttempts),
    RawScore: row.RawScore === 'null' ? '0' : (row.RawScore ?? '0'),
    TotalTime: time(row.TotalTime),
    Suspend_Data: text(row.Suspend_Data),
    CourseCompletion_Date: row.CourseCompletion_Date,
    LastAccessed_Date: row.LastAccessed_Date,
  };
}

/** Rows of one learner that the server doesn't have yet. */
export interface WaitingRuns {
  readonly attempts: readonly ScormTableRow[];
  readonly statuses: readonly UserCourseStatusRow[];
  readonly history: readonly UserCourseStatusHistoryRow[];
}

/** Those of the rows that go out with their attempts. */
export function sentWith({ attempts, history, statuses }: WaitingRuns): WaitingRuns {
  // An attempt without a status row adds nothing here, but is still sent, with empty
  // `CourseDetails`.
  const own = attempts.flatMap(({ courseID, userID }) => {
    const row = statuses.find((one) => same(one.CourseID, courseID) && same(one.UserID, userID));
    return row ? [row] : [];
  });
  // Matches against the chosen status rows, not the attempts: history without a status row would
  // have nothing to nest in.
  const isOwn = (run: UserCourseStatusHistoryRow) =>
    own.some((row) => same(row.CourseID, run.CourseID) && same(row.UserID, run.UserID));
  return { attempts, statuses: own, history: history.filter(isOwn) };
}

export function scormPayload(
  { attempts, history, statuses }: WaitingRuns,
  domainID: number,
): ScormSyncPayload {
  return {
    Communication: attempts.map((row) => ({
      CourseID: row.courseID,
      ScormItemID: row.scormItemID,
      DomainID: domainID,
      UserID: row.userID,
      LessonStatus: text(row.LessonStatus),
      CourseName: row.courseName,
      Entry: text(row.Entry),
      TotalTime: row.TotalTime === noTime ? '' : row.TotalTime,
      SessionTime: time(text(row.SessionTime)),
      ExitType: text(row.ExitType),
      SuspendData: text(row.SuspendData),
      LessonLocation: text(row.LessonLocation),
      MinScore: text(row.MinScore),
      MaxScore: text(row.MaxScore),
      RawScore: text(row.RawScore),
      LessonMode: text(row.LessonMode),
      LastAccessed_Date: text(row.LastAccessed_Date),
      CourseDetails: statuses
        .filter((one) => same(one.CourseID, row.courseID) && same(one.UserID, row.userID))
        .map((one) => ({
          ...status(statusOver(one, row)),
          CourseHistory: history
            .filter((run) => same(run.CourseID, one.CourseID) && same(run.UserID, one.UserID))
            .map(status),
        })),
    })),
  };
}
