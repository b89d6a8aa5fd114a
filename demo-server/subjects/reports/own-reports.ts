/*
 * Gives learners the rows of their own reports, the choices for those reports' filters and their
 * progress on learning paths. All rows travel in one flat list, where `TableFlag` separates the
 * tables. The choices are derived from these same rows by the position of their fields, so in
 * `records` the flag, the id and the name must stay the first three keys, in that order.
 */
import { isoDay } from '#demo-server/subjects/reports/course-records';
import { attemptsAt } from '#demo-server/subjects/assessments/attempts';
import { assessmentsFor } from '#demo-server/subjects/assessments/published';
import { ownSessions } from '#demo-server/subjects/classroom/trainings';
import { certificatesOf } from '#demo-server/subjects/home/accomplishments';
import { pathRows } from '#demo-server/subjects/learning-paths/learning-paths';
import { assessmentRecords, courseRecords } from '#demo-server/subjects/reports/learner-records';
import type { Call, Subject } from '#demo-server/world';
import { reportMyPerformance } from '#protocol/reports/paths';

/** The learner's records for all his reports. `TableFlag` says to which one a row belongs. */
function records(call: Call): { readonly TableFlag: number }[] {
  const courses = courseRecords(call);
  const assessments = assessmentRecords(call);
  const { assessments: known } = assessmentsFor(call);
  // A course always gives a row with flag 1, and one with flag 2 only after a try. Flag 3 has a
  // row for each score, flag 4 one for each assessment, and flag 5 only sessions that have ended.
  // A session without an attendance entry counts as "No Response", not as missed.
  return [
    ...courses.map(({ completed, id, name, score, status }) => ({
      TableFlag: 1,
      CourseID: id,
      CourseName: name,
      CourseStatus: status,
      Score: score,
      CourseCompletionDate: isoDay(completed),
    })),
    ...courses
      .filter(({ tries }) => tries > 0)
      .map(({ accessed, id, name, score, tries }) => ({
        TableFlag: 2,
        CourseID: id,
        CourseName: name,
        Attempts: tries,
        Score: score,
        LastAccessedDate: isoDay(accessed),
      })),
    ...known.flatMap((one) =>
      attemptsAt(call, one).scores.map((score) => ({
        TableFlag: 3,
        AssessmentID: one.id,
        AssessmentName: one.name,
        Score: score,
      })),
    ),
    ...assessments.map(({ id, name, score, status }) => ({
      TableFlag: 4,
      AssessmentID: id,
      AssessmentName: name,
      AssessmentStatus: status,
      Score: score,
    })),
    ...ownSessions(call)
      .filter(({ session }) => session.end.getTime() < Date.now())
      .map(({ batch, part, session }) => ({
        TableFlag: 5,
        TrainingBatchID: batch.id,
        TrainingName: batch.name,
        SessionName: session.name,
        AttendanceStatus:
          part.attendance.get(session.timingID) === 'Absent'
            ? 'Not Attended'
            : part.attendance.has(session.timingID)
              ? 'Attended'
              : 'No Response',
      })),
  ];
}

/** The filters' values for each report. */
function items(call: Call): unknown[] {
  // Courses without a try are in flag 1 alone, so leaving that out offers only courses with
  // attempts.
  const all = (records(call) as Readonly<Record<string, number | string>>[])
    .filter(({ TableFlag }) => TableFlag !== 1)
    .map((row) => {
      // Takes the fields by position, as their names differ by table. For flag 5 these are the
      // batch's id and the training's name; the session's name comes fourth and is ignored.
      const [flag, ID = 0, Name = ''] = Object.values(row);
      return { TableFlag: flag ?? 0, ID, Name };
    });
  const certificates = certificatesOf(call).filter(({ moduleType }) => moduleType === 'LP');
  // Two attempts at assessment 7 share the key "3 7" and become one choice, while "4 7" stays
  // separate because the flag is part of the key. Certificates are simply numbered from 1 in their
  // order.
  return [
    ...new Map(all.map((item) => [`${item.TableFlag} ${item.ID}`, item])).values(),
    ...certificates.map(({ ModuleName }, i) => ({ TableFlag: 7, ID: i + 1, Name: ModuleName })),
  ];
}

/**
 * The percentage is converted before each comparison, as it may come as text. Only exactly 100 is
 * "Completed"; 40 is "In Progress".
 */
const paths = (call: Call) =>
  pathRows(call).map(({ LearningPath_Name, percentage, REF_LP_ID }) => ({
    Ref_LP_ID: REF_LP_ID,
    LearningPathName: LearningPath_Name,
    LearningPathStatus:
      Number(percentage) === 100
        ? 'Completed'
        : Number(percentage) > 0
          ? 'In Progress'
          : 'Not Started',
    PercentCompleted: Number(percentage),
  }));

export const ownReports: Subject = {
  users: {
    [`GET ${reportMyPerformance.getPerformanceReport}`]: records,
    [`GET ${reportMyPerformance.getDropdown}`]: items,
    [`GET ${reportMyPerformance.getLPUserData}`]: paths,
    [`GET ${reportMyPerformance.getB2CuserLPData}`]: paths,
  },
};
