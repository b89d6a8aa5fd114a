/*
 * Tells the shared code for lists how to read an assessment, which texts to show and which
 * statuses to offer, so that this code needs no knowledge of assessments.
 */
import type { RowReader, SavedForm } from '#data/topic-lists/list-filters';
import type { AssessmentRecord } from '#protocol/assessments/assessments';
import { isOn } from '#protocol/is-on';
import type { ListWords } from '#ui/learner-list/filtered-list';
import type { AssessmentsEdition } from './assessments-edition';

export const assessmentReader: RowReader<AssessmentRecord> = {
  statusOf: ({ status }) => status,
  isExpired: ({ availability }) => availability === 'Expired',
  isMandatory: ({ isMandatory }) => isOn(isMandatory),
};

export const topicOf = ({ Topic_ID }: AssessmentRecord) => Topic_ID;

export const words: ListWords = {
  all: 'ALL_ASSESSMENTS',
  noneFits: ['NO_ASSESSMENTS_FIT', 'NO_ASSESSMENTS_FIT_TEXT'],
  none: ['NO_ASSESSMENTS_HERE', 'NO_ASSESSMENTS_HERE_TEXT'],
};

/** The statuses in the filters of lists, in their order. */
export const statuses = [
  { of: 'open', text: 'NOT_STARTED' },
  { of: 'missed', text: 'FAILED' },
  { of: 'done', text: 'PASS' },
] as const;

/**
 * Pairs the filters' names for the statuses with the words in the saved form, so the words must
 * match those saved. For example, `business` lists `duty` among its filters and gets `hasDuty:
 * true`, while `b2c` doesn't and gets false.
 */
export function savedForm({ countsEquivalent, filters }: AssessmentsEdition): SavedForm {
  return {
    boxes: [
      ['open', 'Not Started'],
      ['missed', 'Failed'],
      ['done', 'Passed'],
    ],
    hasEquivalent: countsEquivalent,
    hasDuty: filters.includes('duty'),
  };
}
