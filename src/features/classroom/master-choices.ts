/*
 * Turns category rows into options for a choice field, with numeric ids; null rows give an empty
 * list.
 */
import type { CategoryRow } from '#protocol/classroom/masters';
import { numberOf } from '#protocol/number-of';
import type { Choice } from '#ui/choice-field/choice-field';

export const categoryChoices = (rows: readonly CategoryRow[] | null): Choice[] =>
  (rows ?? []).map(({ categoryID, name }) => ({ id: numberOf(categoryID), text: name }));
