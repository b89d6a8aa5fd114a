/*
 * Lets administrators look up assessments and give them to learners. Both searches filter the
 * tenant's published assessments and turn the matches into rows with the same helper; one takes
 * its filters from the query string, the other from the request body. Assigning works on two
 * per-tenant stores, the assignments and the withdrawals, which share one key format, and answers
 * with one reply for each row it was sent. Only assigning goes through onPages, with the 'edit'
 * right on the pages listed here.
 */
import { assignmentsOf, withdrawnOf } from '#demo-server/subjects/assignment/assignments';
import { assessmentFilter, type Wanted } from '#demo-server/subjects/assessments/assessment-facts';
import type { DemoAssessment } from '#demo-server/subjects/assessments/demo-assessments';
import { recordFor } from '#demo-server/subjects/assessments/editor';
import { publishedAssessments } from '#demo-server/subjects/assessments/published';
import { publishedOf } from '#demo-server/subjects/courses/published';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import { isWithin } from '#demo-server/subjects/users/find-users';
import type { Call, Subject, Tenant } from '#demo-server/world';
import type {
  AssessmentAssignmentReply,
  AssessmentAssignmentRow,
  AssessmentListQuery,
  AssessmentSearchRow,
} from '#protocol/assessments/assignment';
import { AdminAssessment } from '#protocol/assessments/paths';
import { readableDay, yearFirst } from '#protocol/dates';
import { isOn } from '#protocol/is-on';

const pages = [
  page('searchassess', 'Assessments', 'Assign assessments'),
  page('assessment/list', 'Assessments', 'Assessments'),
];

/**
 * Builds the row from the stored record, but takes the id and name from the assessment itself. A
 * start that yearFirst can't read becomes today, and an end that is unreadable or lies in 1900 or
 * earlier becomes 01/01/1900. A topic id without a published topic gives an empty topic name.
 */
function rowOf(tenant: Tenant, one: DemoAssessment): AssessmentSearchRow {
  const { endDateTime = '', startDateTime = '', topicID } = recordFor(tenant, one);
  const { topics } = publishedOf(tenant);
  const last = yearFirst(endDateTime);
  return {
    assessmentID: one.id,
    name: one.name,
    topicName: topics.find(({ id }) => id === topicID)?.name ?? '',
    startDateTime: readableDay(yearFirst(startDateTime) ?? new Date(), 0),
    endDateTime: last && last.getFullYear() > 1900 ? readableDay(last, 0) : '01/01/1900',
  };
}

/**
 * Finds assessments. All of them stand alone, so filters for those before or after courses find
 * none.
 */
function find({ query, tenant }: Call): AssessmentSearchRow[] {
  const asked = (name: string) => query.get(name) ?? '';
  // Splitting an empty string gives one empty entry; filter(Boolean) drops it, so that no ids
  // means no restriction by topic.
  const topicIDs = asked('TopicIDs').split(',').filter(Boolean);
  // Without either date this is just '#', which the filter below takes as no restriction. A single
  // date still leaves a longer string and is tested.
  const days = `${asked('StartDateTime')}#${asked('EndDateTime')}`;
  return publishedAssessments(tenant)
    .all.filter((one) => {
      const { isActive, name = '', startDateTime = '', topicID } = recordFor(tenant, one);
      // Anything but 'All' as the status, even a missing one, keeps only assessments that are
      // active and not expired.
      return (
        (asked('Status') === 'All' || (isOn(isActive) && !one.isExpired)) &&
        asked('Sequence') === 'ALL' &&
        name.toLowerCase().includes(asked('Name').toLowerCase()) &&
        (!topicIDs.length || topicIDs.includes(String(topicID))) &&
        (days === '#' || isWithin(startDateTime, days))
      );
    })
    .map((one) => rowOf(tenant, one));
}

function findByFilters({ body, tenant }: Call): AssessmentSearchRow[] {
  const { attemptsFrom, attemptsTo, ...query } = body as AssessmentListQuery;
  // The filter expects names with a capital first letter, so topicIDs would become TopicIDs. The
  // two attempt limits also get a longer name first: attemptsFrom arrives as NumberofAttemptsFrom.
  const wanted = Object.entries({
    ...query,
    numberofAttemptsFrom: attemptsFrom,
    numberofAttemptsTo: attemptsTo,
  }).map(([name, value]) => [name.charAt(0).toUpperCase() + name.slice(1), value]);
  const fits = assessmentFilter(tenant, Object.fromEntries(wanted) as Wanted);
  return publishedAssessments(tenant)
    .all.filter(fits)
    .map((one) => rowOf(tenant, one));
}

function assign({ body, tenant }: Call): AssessmentAssignmentReply[] {
  // The field name has to match the sent form letter for letter, since the rows are read from
  // nowhere else.
  const sent = (body as FormData).get('TrainingsAndUers') as string;
  const { training } = JSON.parse(sent) as { training: AssessmentAssignmentRow[] };
  const [assignments, withdrawn] = [assignmentsOf(tenant), withdrawnOf(tenant)];
  return training.map(({ ObjectsID: assessmentIds, UserCode }) => {
    // A row can hold several assessments for one user: '61,64' gives two keys that differ only in
    // the id at their end.
    const keys = assessmentIds.split(',').map((id) => `${UserCode} AssessmentIDs ${id}`);
    const isKnown = tenant.accounts.some(({ person }) => person.UserCode === UserCode);
    // Both flags must be read before the loop below changes the stores; afterwards every key would
    // look assigned and none withdrawn. One new id among several is enough to count as new.
    const isNew = keys.some((key) => !assignments.has(key));
    const wasInactive = keys.some((key) => withdrawn.has(key));
    // An unknown user code leaves both stores untouched and is only reported.
    if (isKnown) {
      for (const key of keys) {
        assignments.add(key);
        withdrawn.delete(key);
      }
    }
    const given = isNew ? 'TRAININGASSIGNMENT' : 'ALREADYASSIGN';
    // A lifted withdrawal outranks the other two answers, even if the row also holds new
    // assignments.
    const word = wasInactive ? 'STATUSUPDATED' : given;
    return { Response: isKnown ? word : 'DATAISNOTEXISTS', UserCode, assessmentIds };
  });
}

export const assessmentAssignment: Subject = {
  pages,
  administrators: {
    [`GET ${AdminAssessment.getAssessmentList}`]: find,
    [`POST ${AdminAssessment.getAssessmentsLists}`]: findByFilters,
    [`POST ${AdminAssessment.assignAssessment}`]: onPages('edit', pages, assign),
  },
};
