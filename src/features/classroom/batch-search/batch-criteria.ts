import type { ChoiceID } from '#ui/choice-field/choice-field';
import type { Ends } from '#ui/day-field/range-field';
import type { TrainingBatchSearchService } from '../training-batch-search.service';

const none: readonly ChoiceID[] = [];

/** What batches are looked for by; at first nothing narrows the search. */
export const everyBatch = {
  batchID: '',
  searchBy: 'USERCODE',
  trainer: '',
  period: { from: '', to: '' } as Ends,
  categories: none,
  trainings: none,
  venues: none,
  statuses: none,
  trainingType: '',
  isMandatory: 'ALL',
  batchType: 'ALL',
};

export type BatchCriteria = typeof everyBatch & {
  /** Ids of the ticked values of the user masters. */
  readonly masters: readonly string[];
};

export const batchStatuses = [
  'Available',
  'Completed',
  'Cancelled',
  'Configure',
  'Expired',
] as const;

/** As the service takes them. */
export function searchArguments(
  domainID: number,
  { period, ...criteria }: BatchCriteria,
): Parameters<TrainingBatchSearchService['getBatchList']> {
  return [
    domainID,
    criteria.masters.join(),
    criteria.categories.join(),
    criteria.trainings.join(),
    criteria.venues.join(),
    criteria.searchBy,
    criteria.trainer.trim(),
    criteria.trainingType,
    '', // nobody can choose assessments
    '',
    criteria.batchID.trim(),
    criteria.statuses.join(),
    period.from.replaceAll('-', '/'),
    period.to.replaceAll('-', '/'),
    criteria.isMandatory,
    criteria.batchType,
  ];
}
