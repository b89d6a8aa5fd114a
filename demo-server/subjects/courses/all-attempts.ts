/*
 * Adds invented attempts of the staff to the map that attemptsOf gives, and returns that same map.
 * A staff member's place i in the list decides his courses, statuses, days and scores, so nothing
 * here is random. The courses are the demo courses followed by the past ones, picked round in a
 * circle.
 */
import { perTenant } from '#demo-server/memory';
import { type Attempt, attemptsOf } from '#demo-server/subjects/courses/courses';
import { coursesOf } from '#demo-server/subjects/courses/demo-courses';
import { pastCourses } from '#demo-server/subjects/courses/demo-records';

const courses = [...coursesOf().courses, ...pastCourses];
const statuses = ['NotStarted', 'In Progress', 'Completed'] as const;

/** Attempts of a member of the staff. Every ninth has records that can't be right. */
function pastAttempts(i: number): [courseID: number, attempt: Partial<Attempt>][] {
  const courseAt = (place: number) => courses[place % courses.length]?.id ?? 0;
  if (i % 9 === 8) {
    return [
      [courseAt(i), { status: 'Completed', score: 70, lastAccessed: '11/02/2026' }],
      [courseAt(i + 3), { status: 'NotStarted', score: 40 }],
    ];
  }
  // The statuses take turns, so one of the three steps is Completed. For i = 1 they are In
  // Progress, Completed and NotStarted, and the completed one gets the day 11/02/2026 and the
  // score 7.
  return [i, i + 3, i + 7].map((place, step) => {
    const status = statuses[(i + step) % 3] ?? 'NotStarted';
    const day = `1${step}/0${1 + (i % 8)}/2026`;
    const score = status === 'Completed' ? (i * 7) % 101 : null;
    return [
      courseAt(place),
      {
        status,
        score,
        lastAccessed: status === 'NotStarted' ? null : day,
        completed: status === 'Completed' ? day : null,
      },
    ];
  });
}

/** The attempts of all users, also of the staff, whom only administrators see. */
export const allAttemptsOf = perTenant((tenant) => {
  const attempts = attemptsOf(tenant);
  for (const [i, { person }] of tenant.staff.entries()) {
    for (const [courseID, attempt] of pastAttempts(i)) {
      // The size before the new entry goes in continues openAttempt's numbers, which begin at
      // 7000: after five attempts comes 7005.
      const communicationID = 7000 + attempts.size;
      const nothing = { status: 'NotStarted', score: null, attempts: 0, values: {} } as const;
      const begun = { ...nothing, lastAccessed: null, completed: null, ...attempt };
      attempts.set(`${person.id} ${courseID}`, { ...begun, communicationID, values: {} });
    }
  }
  return attempts;
});
