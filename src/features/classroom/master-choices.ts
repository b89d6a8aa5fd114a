import type { CategoryRow } from '#protocol/classroom/masters';
import { numberOf } from '#protocol/number-of';
import type { TopicEntry } from '#protocol/reports/filter-lists';
import type { Choice } from '#ui/choice-field/choice-field';
import type { PickRow } from '#ui/pick-tree/pick-rows';

export const categoryChoices = (rows: readonly CategoryRow[] | null): Choice[] =>
  (rows ?? []).map(({ categoryID, name }) => ({ id: numberOf(categoryID), text: name }));

export const topicRows = (rows: readonly TopicEntry[] | null): PickRow[] =>
  (rows ?? []).map(({ name, parentID, topicID }) => ({
    id: String(topicID),
    text: name,
    ...(numberOf(parentID) && { parent: String(parentID) }),
  }));
