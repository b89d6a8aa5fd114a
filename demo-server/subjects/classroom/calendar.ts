/*
 * Answers the calendar and the list view from one set of entries. eventsOf gathers the sessions
 * that the caller may see in the requested role, adds a learner's courses and sorts everything by
 * start. inRange then cuts out a span of days, while listPage splits the entries at today and
 * returns one page. Both remove the isCourse mark, which serves only to tell the two kinds apart
 * on the way.
 */
import {
  batchesFor,
  type DemoBatch,
  type DemoSession,
  roleIn,
  staffOf,
} from '#demo-server/subjects/classroom/batches';
import { hoursOf } from '#demo-server/subjects/classroom/trainings';
import { listOf } from '#demo-server/subjects/courses/courses';
import type { Call, Subject } from '#demo-server/world';
import { classroomTrainingModuleKeys as paths } from '#protocol/classroom/paths';
import type {
  CalendarEventRow,
  CourseEventRow,
  TrainingEventRow,
  TrainingListViewReply,
  TrainingRole,
} from '#protocol/classroom/trainings';
import { dayFirst, dayText, yearFirst } from '#protocol/dates';

/**
 * Local time without a zone. Moments are sorted and compared as text, so the day has to stay in
 * front with its ten characters.
 */
function momentText(time: Date): string {
  return `${dayText(time)}T${time.toTimeString().slice(0, 8)}`;
}

function eventOf(call: Call, role: TrainingRole, batch: DemoBatch, session: DemoSession) {
  const id = call.account?.person.id ?? 0;
  const part = role === 'USER' ? batch.participants.get(id) : undefined;
  const staff = staffOf(call.tenant, call.account).map(({ person }) => person.id);
  // Counts the staff who have accepted but wait for their manager. In the demo's batch 9 these are
  // learner, E00001 and E00002, so their manager sees 3 until one of them is answered.
  const requests = staff.filter((one) => {
    const { manager, user } = batch.participants.get(one) ?? {};
    return user === 'Accepted' && manager === 'NoResponse';
  });
  const event: TrainingEventRow = {
    BatchID: batch.id,
    TimingID: session.timingID,
    TrainingName: batch.name,
    SessionName: session.name,
    SessionTime: hoursOf(session),
    Venue: session.venue,
    UserStatus: role === 'TRAINER' ? batch.trainers.get(id) : part?.user,
    ManagerStatus: part?.manager,
    title: batch.name,
    description: batch.description,
    start: momentText(session.start),
    end: momentText(session.end),
    ...(role === 'MANAGER' && { Requests: requests.length }),
  };
  return event;
}

/** The entries of the caller's calendar, the earliest first. */
function eventsOf(call: Call): (CalendarEventRow & { isCourse: boolean })[] {
  const role = roleIn(call.query.get('UserType'));
  const type = call.query.get('AgendaType');
  const id = call.account?.person.id ?? 0;
  // ELEARN leaves out the trainings and CLASSTRAINING the courses; other values leave both in. A
  // batch yields one entry per session, so one without sessions doesn't appear. Trainers see only
  // the sessions they hold, or all if a session names no trainers.
  const trainings =
    type === 'ELEARN'
      ? []
      : batchesFor(call, role).flatMap((batch) =>
          batch.sessions
            .filter(({ trainers }) => role !== 'TRAINER' || (trainers?.includes(id) ?? true))
            .map((session) => eventOf(call, role, batch, session)),
        );
  const courses = type === 'CLASSTRAINING' || role !== 'USER' ? [] : coursesOf(call);
  return [
    ...trainings.map((one) => ({ ...one, isCourse: false })),
    ...courses.map((one) => ({ ...one, isCourse: true })),
  ].toSorted((one, other) => one.start.localeCompare(other.start));
}

/** The caller's courses, each on its last day, or else on the day on which he began it. */
function coursesOf(call: Call): CourseEventRow[] {
  // A course with neither day has no place in a calendar and is dropped.
  return listOf(call, () => true).courses.flatMap((course) => {
    const day = dayFirst(course.CourseExpiredOn) ?? dayFirst(course.courseStartDate);
    if (!day) return [];
    return {
      CourseID: course.id,
      TopicID: course.topicId,
      CourseName: course.name,
      CourseStatus: course.courseStatus,
      title: course.name,
      description: course.description,
      start: momentText(day),
    };
  });
}

/** The entries between two days, which are included. The request has the day before the month. */
function inRange(call: Call): CalendarEventRow[] {
  // Both orders of a date are understood: four leading digits mean that the year comes first. A
  // bound that yields no day leaves its side open.
  const [from, to] = ['FromDate', 'ToDate'].map((name) => {
    const text = call.query.get(name) ?? '';
    const day = /^\d{4}/.test(text) ? yearFirst(text) : dayFirst(text);
    return day && dayText(day);
  });
  return eventsOf(call)
    .filter(({ start }) => {
      // Only the day of the start counts here, whereas listPage goes by the end.
      const day = start.slice(0, 10);
      return (!from || day >= from) && (!to || day <= to);
    })
    .map(({ isCourse: _, ...event }) => event);
}

/** A page of the entries that aren't over before today, or of past ones, the latest first. */
function listPage(call: Call): TrainingListViewReply {
  const { query } = call;
  const role = roleIn(query.get('UserType'));
  const today = dayText(yearFirst(query.get('FromDate')) ?? new Date());
  const isForward = query.get('ForwardBackward') !== '-1';
  // Courses have no end, so their start decides. Whole days are compared, so a session that ended
  // this morning still counts as ahead.
  const isAhead = ({ end, start }: CalendarEventRow) => (end ?? start).slice(0, 10) >= today;
  const events = eventsOf(call).filter((event) => isAhead(event) === isForward);
  const [index, count] = [Number(query.get('StartIndex')), Number(query.get('Count'))];
  // Past entries are turned round before the cut, so that index 0 is the latest one. A missing
  // Count becomes 0 and gives an empty page.
  const page = (isForward ? events : events.toReversed()).slice(index, index + count);
  // The page is cut before the kinds are separated, so trainings and courses share its Count: a
  // page of 10 may hold 7 and 3.
  const rows = (wanted: boolean) =>
    page.filter(({ isCourse }) => isCourse === wanted).map(({ isCourse: _, ...event }) => event);
  const name = { USER: 'UserTraining', MANAGER: 'ManagerTraining', TRAINER: 'TrainerTraining' }[
    role
  ];
  return { [name]: rows(false), ...(role === 'USER' && { UserElearn: rows(true) }) };
}

export const trainingCalendar: Subject = {
  users: {
    [`GET ${paths.calenderData}`]: inRange,
    [`GET ${paths.calenderDataMain}`]: inRange,
    [`GET ${paths.listViewData}`]: listPage,
  },
};
