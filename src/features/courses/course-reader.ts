/*
 * Describes courses to the shared list code: how to read a course's status, level, duty and
 * expiry, which topic it belongs to, which texts the list shows, and how an edition saves its
 * filters.
 */
import type { RowReader, SavedForm } from '#data/topic-lists/list-filters';
import type { CourseRecord } from '#protocol/courses/paths';
import { isOn } from '#protocol/is-on';
import type { ListWords } from '#ui/learner-list/filtered-list';
import type { ListDifferences } from './courses-edition';

export function isExpired({ IsCourseExpired }: CourseRecord): boolean {
  return isOn(IsCourseExpired);
}

export const courseReader: RowReader<CourseRecord> = {
  statusOf: ({ courseStatus }) => courseStatus,
  isExpired,
  isMandatory: ({ courseMandatory }) => isOn(courseMandatory),
  levelOf: ({ courseLevel }) => courseLevel,
};

export const words: ListWords = {
  all: 'ALL_COURSES',
  noneFits: ['NO_COURSES_FIT', 'NO_COURSES_FIT_TEXT'],
  none: ['NO_COURSES_HERE', 'NO_COURSES_HERE_TEXT'],
};

export const topicOf = ({ topicId }: CourseRecord) => topicId;

/**
 * Business alone has equivalents in its form, and b2c alone goes without duty, since its course
 * filters don't name it.
 */
export function savedForm({ countsEquivalent, courseFilters }: ListDifferences): SavedForm {
  return {
    boxes: [
      ['open', 'NotStarted'],
      ['begun', 'In Progress'],
      ['done', 'Completed'],
    ],
    hasEquivalent: countsEquivalent,
    hasDuty: courseFilters.includes('duty'),
  };
}
