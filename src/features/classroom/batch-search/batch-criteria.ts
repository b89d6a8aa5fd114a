import type { ChoiceID } from '#ui/choice-field/choice-field';
import type { Ends } from '#ui/day-field/range-field';
import type { TrainingBatchSearchService } from '../training-batch-search.service';

const none: readonly ChoiceID[] = [];

/** The filters for batches. These find all. */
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
  /** Ids of the chosen values in user masters. */
  readonly masters: readonly string[];
};

export const batchStatuses = [
  'Available',
  'Completed',
  'Cancelled',
  'Configure',
  'Expired',
] as const;

/** The filters in the order in which the request takes them. */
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
    '', // assessments can't be chosen
    '',
    criteria.batchID.trim(),
    criteria.statuses.join(),
    period.from.replaceAll('-', '/'),
    period.to.replaceAll('-', '/'),
    criteria.isMandatory,
    criteria.batchType,
  ];
}
