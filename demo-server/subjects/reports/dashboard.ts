/*
 * Works out the figures of the dashboard for the caller's tenant, for some kinds also across all
 * tenants, and a report with one row for each course. Both requests first pass a check that throws
 * for callers who may not see them. The course figures rest on a map from course id to the
 * standings of its learners, from which totals and counts by status are taken. The chosen days
 * travel along as a pair of texts, in which an empty one leaves that side open.
 */
import { slashDay } from '#demo-server/days';
import { attemptsAt } from '#demo-server/subjects/assessments/attempts';
import { publishedAssessments } from '#demo-server/subjects/assessments/published';
import { batchesOf } from '#demo-server/subjects/classroom/batches';
import { allAttemptsOf } from '#demo-server/subjects/courses/all-attempts';
import type { Attempt } from '#demo-server/subjects/courses/courses';
import { publishedOf } from '#demo-server/subjects/courses/published';
import { ratingRows, starsOf } from '#demo-server/subjects/courses/ratings';
import { reportedCoursesOf } from '#demo-server/subjects/reports/filter-lists';
import { courseRecords } from '#demo-server/subjects/reports/learner-records';
import { type Call, Refusal, type Subject, type Tenant } from '#demo-server/world';
import type { CourseOrgRow, OrganisationStatistics } from '#protocol/reports/dashboard';
import { Dashboard } from '#protocol/reports/paths';

type Days = readonly [from: string, to: string];

const sum = (numbers: readonly number[]) => numbers.reduce((one, other) => one + other, 0);

/** Whether "09/03/2026" lies between two days such as 2026-03-09. An empty one limits nothing. */
function isWithin(day: string | null, [from, to]: Days): boolean {
  // With the year first and parts of fixed width, the order of the texts is the order of the days.
  const own = (day ?? '').split('/').reverse().join('-');
  // A missing day is "", which sorts before any date: it fails a set start by itself but would
  // pass a set end, hence the extra test. With both sides open it passes, so learners who never
  // came are counted.
  return (!from || own >= from) && (!to || (own !== '' && own <= to));
}

type Standing = Pick<Attempt, 'lastAccessed' | 'status'>;

/** For each course, the results of all who have it. */
function learnersByCourse(tenant: Tenant, days: Days = ['', '']): Map<number, Standing[]> {
  const byCourse = new Map<number, Standing[]>();
  const count = (courseID: number, standing: Standing) => {
    // Standings outside the days are dropped here, so a course may have no entry in the map, and
    // readers must fall back to an empty list.
    if (!isWithin(standing.lastAccessed, days)) return;
    const known = byCourse.get(courseID) ?? [];
    known.push(standing);
    byCourse.set(courseID, known);
  };
  const attempts = allAttemptsOf(tenant);
  // The key holds the user's id and the course's id with a space between, so "7 12" goes to course
  // 12.
  for (const [key, attempt] of attempts) count(Number(key.split(' ')[1]), attempt);
  for (const account of tenant.accounts) {
    for (const { id } of courseRecords({ account, tenant })) {
      // Courses that were given but never opened have no attempt and are added here. Without this
      // test, people with an attempt would be counted a second time.
      const hasAttempt = attempts.has(`${account.person.id} ${id}`);
      if (!hasAttempt) count(id, { lastAccessed: null, status: 'NotStarted' });
    }
  }
  return byCourse;
}

const countOf = (learners: readonly Standing[], status: Attempt['status']) =>
  learners.filter((one) => one.status === status).length;

function ratingOf(tenant: Tenant, courseID: number): number {
  // Stars are kept under keys such as "ELEARN 12". A course without any passes an empty list on,
  // and if no row comes back its rating is 0.
  const own = [...(starsOf(tenant).get(`ELEARN ${courseID}`)?.values() ?? [])];
  return Number(ratingRows(own)[0]?.AVGRating ?? 0);
}

const topicName = (tenant: Tenant, topicID: number) =>
  publishedOf(tenant).topics.find(({ id }) => id === topicID)?.name ?? '';

/** The numbers of the dashboard: of all courses, and by topic. */
function courseFigures(tenants: readonly Tenant[], days: Days) {
  // One entry for each pair of tenant and course, so a course that two tenants have appears twice,
  // each time with that tenant's learners and rating.
  const all = tenants.flatMap((tenant) => {
    const learners = learnersByCourse(tenant, days);
    return reportedCoursesOf(tenant).map(({ id, topicID }) => ({
      id,
      topic: topicName(tenant, topicID),
      learners: learners.get(id) ?? [],
      rating: ratingOf(tenant, id),
    }));
  });
  const figures = (courses: typeof all) => {
    const learners = courses.flatMap((course) => course.learners);
    // Unrated courses count as 0 in the average: ratings of 4, 5 and 0 give "3.0". The 1 stands in
    // for a length of 0, which would otherwise give NaN.
    const rating = sum(courses.map((course) => course.rating)) / (courses.length || 1);
    // Course ids are counted once even if several tenants share them, while learners are added up
    // over all tenants.
    return {
      Courses: new Set(courses.map(({ id }) => id)).size,
      AssignedCourses: learners.length,
      CompletedCourses: countOf(learners, 'Completed'),
      CourseRating: rating.toFixed(1),
    };
  };
  // Grouped by name and not by id, so topics of the same name in different tenants become one.
  // Topics whose courses have no learners within the days are left out below.
  const topics = Map.groupBy(all, ({ topic }) => topic);
  const Topics = [...topics].flatMap(([TopicName, courses]) =>
    courses.some(({ learners }) => learners.length) ? { TopicName, ...figures(courses) } : [],
  );
  return { ...figures(all), Topics };
}

function assessmentFigures(tenants: readonly Tenant[], days: Days) {
  // One entry for each pair of account and assessment that was begun, however many tries it took.
  // An attempt without a day becomes "" and passes only while both days are open.
  const taken = tenants.flatMap((tenant) =>
    tenant.accounts.flatMap((account) =>
      publishedAssessments(tenant)
        .all.map((one) => attemptsAt({ account, tenant }, one))
        .filter(({ day = '', started }) => started && isWithin(day, days)),
    ),
  );
  // Somebody who began an assessment three times adds 1 to BegunAssessments and 3 to Attempts.
  return {
    BegunAssessments: taken.length,
    PassedAssessments: taken.filter(({ hasPassed }) => hasPassed).length,
    Attempts: sum(taken.map(({ started }) => started)),
  };
}

function trainingFigures(tenants: readonly Tenant[], days: Days) {
  // With no day set, batches without sessions count too. Otherwise a single session within the
  // days brings in the whole batch.
  const batches = tenants
    .flatMap((tenant) => [...batchesOf(tenant).values()])
    .filter(
      ({ sessions }) =>
        !days.some(Boolean) || sessions.some(({ start }) => isWithin(slashDay(start), days)),
    );
  // People are counted per batch, so somebody in two batches counts twice. One session marked
  // Present is enough to have come.
  const people = batches.flatMap(({ participants }) => [...participants.values()]);
  const hasCome = people.filter(({ attendance }) => [...attendance.values()].includes('Present'));
  return { Trainings: batches.length, Participants: people.length, Present: hasCome.length };
}

function usability({ accounts, staff }: Tenant) {
  // People without a language are counted under "en".
  const people = Map.groupBy([...accounts, ...staff], ({ language = 'en' }) => language);
  const names = new Intl.DisplayNames('en', { type: 'language' });
  return [...people].map(([language, { length: Users }]) => ({
    Language: names.of(language) ?? language,
    Users,
  }));
}

/** Refuses callers who neither lead a team nor are administrators. */
function leader(call: Call): Call {
  const { isManager, UserType = '' } = call.account?.person ?? {};
  // Finds "admin" anywhere in the user type, in capitals or small letters. A call without an
  // account has neither mark and is refused.
  if (!isManager && !/admin/i.test(UserType)) throw new Refusal();
  return call;
}

function statistics(call: Call): OrganisationStatistics {
  const { query, tenant, world } = leader(call);
  // The order of the names matters, as the pair is read as from and to. The cast is needed because
  // map gives an array whose length the type doesn't know.
  const days = ['FromDate', 'ToDate'].map((name) => query.get(name) ?? '') as unknown as Days;
  switch (query.get('StatisticsType')) {
    case 'OVERALL': {
      // The topics are taken out, since this answer carries only the totals.
      const { Topics: _, ...courses } = courseFigures([tenant], days);
      const people = [...tenant.accounts, ...tenant.staff];
      const ActiveUsers = people.filter(({ state }) => state === 'active').length;
      return { Overall: courses, overallUser: [{ Users: people.length, ActiveUsers }] };
    }
    case 'ELEARN':
      return {
        Elearn: courseFigures([tenant], days),
        GlobalElearn: courseFigures(world.tenants, days),
      };
    case 'ASSESS':
      return {
        Assess: assessmentFigures([tenant], days),
        GlobalAssessment: assessmentFigures(world.tenants, days),
      };
    case 'ClassRoomTraining':
      return {
        ClassroomTraining: trainingFigures([tenant], days),
        GlobalTraining: trainingFigures(world.tenants, days),
      };
    default:
      // Also the answer when the type is missing or unknown.
      return { Usability: usability(tenant) };
  }
}

function courseReport(call: Call): CourseOrgRow[] {
  const { tenant } = leader(call);
  const learners = learnersByCourse(tenant);
  return reportedCoursesOf(tenant).map((course): CourseOrgRow => {
    const own = learners.get(course.id) ?? [];
    // Man days are the minutes divided by 480 and rounded to two places, so 100 minutes give 0.21.
    return {
      courseName: course.name,
      courseTopic: topicName(tenant, course.topicID),
      courseCategory: `Category ${course.categoryID}`,
      courseType: course.type,
      courseLevel: course.level,
      courseRating: ratingOf(tenant, course.id),
      manDays: Math.round((course.minutes / 480) * 100) / 100,
      domainName: tenant.name,
      domainAbbr: tenant.name.slice(0, 3).toUpperCase(),
      userCount: own.length,
      courseCompletedCount: countOf(own, 'Completed'),
      courseInCompletedCount: countOf(own, 'In Progress'),
      courseNotAttemptedCount: countOf(own, 'NotStarted'),
    };
  });
}

/**
 * Listed for users and not for administrators, so that people who lead a team can ask as well. A
 * handler added here has to call leader itself if it needs the same limit.
 */
export const dashboard: Subject = {
  users: {
    [`GET ${Dashboard.dashboardStatistics}`]: statistics,
    [`GET ${Dashboard.dashboardCourseOrgReport}`]: courseReport,
  },
};
