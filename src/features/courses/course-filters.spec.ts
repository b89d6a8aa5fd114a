/*
 * Checks the shared list code when it is given the courses' own reader, saved form and topic
 * lookup. Four sample courses run through filtering, saving and reading back, counting and
 * sorting; then a small topic tree is walked up and down with the same courses in it.
 */
import {
  countByStatus,
  dayNumber,
  everything,
  levels,
  type ListFilters,
  narrowRows,
  noFilters,
  readFilters,
  saveFilters,
  sortBy,
  withStatus,
} from '#data/topic-lists/list-filters';
import { TopicTree } from '#data/topic-lists/topic-tree';
import type { CourseRecord, TopicRecord } from '#protocol/courses/paths';
import { courseReader, savedForm, topicOf } from './course-reader';
import { listDifferences } from './courses-edition';

const form = savedForm(listDifferences.business);
const course = (id: number, more: Partial<CourseRecord> = {}): CourseRecord => ({
  id,
  name: `Course ${id}`,
  topicId: 3,
  ...more,
});
/**
 * Courses 3 and 4 have no level, so choosing all three levels drops them, while an empty choice
 * keeps all four. Courses 1 and 4 spell the same status in two ways.
 */
const courses = [
  course(1, { courseLevel: 'Beginner', courseStatus: 'In Progress' }),
  course(2, { courseLevel: 'Advanced', IsCourseExpired: 'YES', courseStatus: 'NotStarted' }),
  course(3, { courseMandatory: 1, courseStatus: 'Equivalent Completed', topicId: 4 }),
  course(4, { courseStatus: 'InProgress', topicId: 4 }),
];

it.each<[Partial<ListFilters>, number[]]>([
  [{}, [1, 2, 3, 4]],
  [{ level: levels, status: ['open', 'begun'] }, [1, 2]],
  [{ level: ['Beginner', 'Intermediate'] }, [1]],
  [{ availability: 'available' }, [1, 3, 4]],
  [{ availability: 'expired' }, [2]],
  [{ duty: 'mandatory' }, [3]],
  [{ duty: 'optional', level: ['Advanced'] }, [2]],
])('%j leaves the courses %s', (filters, ids) => {
  const chosen = { ...everything, ...filters };
  expect(narrowRows(courses, chosen, courseReader).map(({ id }) => id)).toEqual(ids);
  expect(readFilters(saveFilters(chosen, form), form)).toEqual(chosen);
});

// Calculator doesn't count equivalents and so saves one field fewer than business: 15 - 1 = 14.
// B2c also has no duty filter, which takes away two more: 14 - 2 = 12.
it.each([
  ['business', 15],
  ['calculator', 14],
  ['b2c', 12],
] as const)('saves the filters of the %s edition in %i fields', (edition, count) => {
  const saved = saveFilters(noFilters, savedForm(listDifferences[edition]));
  expect(Object.keys(JSON.parse(saved) as object)).toHaveLength(count);
  expect(readFilters(saved, form)).toEqual(noFilters);
});

it('counts every spelling of a status, and equivalents where they count', () => {
  expect(countByStatus(courses, courseReader, true)).toEqual({
    open: 1,
    begun: 2,
    done: 1,
    missed: 0,
  });
  // Course 3 is an equivalent and now falls under no status, so the counts add up to 3 for 4
  // courses.
  expect(countByStatus(courses, courseReader, false)).toEqual({
    open: 1,
    begun: 2,
    done: 0,
    missed: 0,
  });
  expect(withStatus(courses, ['begun'], courseReader, true).map(({ id }) => id)).toEqual([1, 4]);
  expect(withStatus(courses, ['open', 'done'], courseReader, true).map(({ id }) => id)).toEqual([
    2, 3,
  ]);
});

// The text "null" parses as JSON but ends like text that doesn't parse; an object without a known
// field gives everything instead.
it.each([
  ['', noFilters],
  ['no JSON', noFilters],
  ['null', noFilters],
  ['{"isUnknown":1}', everything],
])('reads "%s" without fail', (text, filters) => {
  expect(readFilters(text, form)).toEqual(filters);
});

it('puts the newest first, by date and not by text', () => {
  // Sorted downwards as text, '10/01/2019' would come before '02/03/2020'. The row without a date
  // goes last.
  const days = ['02/03/2020', '10/01/2019', '2020-12-01', null];
  const sorted = sortBy(days, 'LATESTADDEDCOURSE', String, dayNumber);
  expect(sorted).toEqual(['2020-12-01', '02/03/2020', '10/01/2019', null]);
  expect(sortBy(['beta', 'Alpha', 'alpha 10', 'alpha 9'], 'ALHABETIC', String, () => 0)).toEqual([
    'Alpha',
    'alpha 9',
    'alpha 10',
    'beta',
  ]);
});

describe('topics', () => {
  const topic = (Topic_ID: number, ParentID: number | string, isLeaf = false): TopicRecord => ({
    Topic_ID,
    Topic_Name: `Topic ${Topic_ID}`,
    ParentID,
    IsParent: isLeaf ? 0 : 1,
    IsContentAvailable: isLeaf ? 1 : 0,
  });
  // Topic 1 holds 2, 4 and 5, and topic 2 holds 3. Courses 1 and 2 lie in topic 3, courses 3 and 4
  // in topic 4. Topic 5 has none, so it gets no tile, while topic 2 gets one for the courses below
  // it.
  const tree = new TopicTree(
    [topic(1, '0'), topic(2, 1), topic(3, '2', true), topic(4, 1, true), topic(5, 1, true)],
    topicOf,
  );
  const names = (topics: readonly TopicRecord[]) => topics.map(({ Topic_ID }) => Topic_ID);

  it('show while courses remain', () => {
    expect(names(tree.tiles('0', courses))).toEqual([1]);
    expect(names(tree.tiles('1', courses))).toEqual([2, 4]);
    expect(tree.tiles('0', [])).toEqual([]);
    const both = { ...topic(6, 0), IsContentAvailable: 1 };
    const below = new TopicTree([both, topic(3, 6, true)], topicOf);
    expect(names(below.tiles('0', courses))).toEqual([6]);
  });

  it('know their parents and all below them, also in a circle', () => {
    expect(names(tree.parents('3'))).toEqual([1, 2]);
    expect([...tree.ids('1')]).toEqual(['1', '2', '4', '5', '3']);
    expect([...tree.ids('1', 1)]).toEqual(['1', '2', '4', '5']);
    expect(tree.leaves('1')).toBe(3);
    const parentsOwn = course(5, { topicId: 2 });
    const counted = (id: string, depth: number) =>
      tree.counted(id, [...courses, parentsOwn], depth).map((one) => one.id);
    expect(counted('0', Infinity)).toEqual([1, 2, 3, 4, 5]);
    expect(counted('1', Infinity)).toEqual([1, 2, 3, 4]);
    // Depth 1 reaches topics 2, 4 and 5 but not 3, so courses 1 and 2 drop out.
    expect(counted('1', 1)).toEqual([3, 4, 5]);
    // Each topic is the other's parent; a walk that didn't stop at topics already met would never
    // end.
    const circle = new TopicTree([topic(1, 2), topic(2, 1)], topicOf);
    expect(names(circle.parents('1'))).toHaveLength(2);
    expect(circle.ids('1').size).toBe(2);
  });
});
