/*
 * Exchanges SCORM runs with phones that play courses offline. One request lists a row for each
 * assigned package, and the other merges the uploaded rows into the learner's attempts. The upload
 * answers with the same list, built after the merge, so that the phone learns the state that the
 * server has settled on.
 */
import {
  attemptAt,
  attemptsOf,
  isAssigned,
  known,
  move,
  openAttempt,
} from '#demo-server/subjects/courses/courses';
import type { Call, Subject } from '#demo-server/world';
import { totalTime } from '#protocol/course-run/offline-run';
import { isFinal } from '#protocol/course-run/scorm-attempt';
import type { ScormSyncPayload, ScormTableRow } from '#protocol/courses/device-records';
import { SynchronizationModule } from '#protocol/courses/paths';

/**
 * The learner's attempts, as phones need them to run courses: also those that he has never opened.
 */
function attemptsForPhone(call: Call): ScormTableRow[] {
  const packages = known(call).courses.filter(
    (course) => course.courseStartFile && isAssigned(call, course),
  );
  return packages.map(({ id, name }) => {
    // Without an attempt the row still appears, with communication id 0 and empty values. The
    // score is left out unless it is a number, so a score of 0 is sent but a missing one is not.
    const attempt = attemptAt(call, id);
    const { communicationID = 0, score, values = {} } = attempt ?? {};
    return {
      courseID: id,
      userID: call.account?.person.id ?? 0,
      courseName: name,
      scormItemID: id + 4000,
      cmiID: communicationID,
      communicationID,
      LessonStatus: values['cmi.core.lesson_status'] ?? '',
      LessonLocation: values['cmi.core.lesson_location'] ?? '',
      SuspendData: values['cmi.suspend_data'] ?? '',
      TotalTime: values['cmi.core.total_time'] ?? '',
      ...(typeof score === 'number' && { RawScore: String(score) }),
      IsSyn: '1',
    };
  });
}

/**
 * Stores runs from a phone. The same may arrive twice, so each says where the learner stands, not
 * how far he has moved.
 */
function takeRuns(call: Call): ScormTableRow[] {
  const { account, body, tenant } = call;
  for (const row of (body as ScormSyncPayload).Communication) {
    const course = known(call).courses.find(({ id }) => id === Number(row.CourseID));
    // Rows of another user or of an unknown course are passed over, and the rest are still stored.
    if (!account || !course || Number(row.UserID) !== account.person.id) continue;
    const attempt = openAttempt(attemptsOf(tenant), account, course.id);
    const [details] = row.CourseDetails;
    const before = attempt.values['cmi.core.lesson_status'] ?? '';
    // A final status stays, so a row that arrives late with an unfinished one cannot replace it.
    const status = isFinal(before) ? before : (row.LessonStatus ?? '');
    // The values of the row replace the stored ones and are not added to them, so a repeated row
    // changes nothing. Other values of the attempt are kept.
    attempt.values = {
      ...attempt.values,
      'cmi.core.lesson_status': status,
      'cmi.core.lesson_location': row.LessonLocation ?? '',
      'cmi.suspend_data': row.SuspendData ?? '',
      'cmi.core.total_time': totalTime(row.TotalTime, ''),
    };
    // The phone sends its total, so the higher number wins: with 3 stored and 2 sent, it stays 3.
    // Missing details count as 0.
    attempt.attempts = Math.max(attempt.attempts, Number(details?.AssessmentAttempts) || 0);
    const score = parseFloat(String(row.RawScore));
    const best = Number(details?.RawScore) || 0; // the best of all runs
    // With 60 stored, 70 in the row and 80 as the best, the score becomes 80. A row without a
    // readable score leaves it alone, whatever the details say.
    if (!Number.isNaN(score)) attempt.score = Math.max(attempt.score ?? 0, score, best);
    move(attempt, status || 'incomplete');
  }
  return attemptsForPhone(call);
}

export const phoneRuns: Subject = {
  users: {
    [`GET ${SynchronizationModule.getScormData}`]: attemptsForPhone,
    [`POST ${SynchronizationModule.SynchronizationScormData}`]: takeRuns,
  },
};
