import type { StagedConditionRow } from '#protocol/community/badge-rules';
import type { GridColumn } from '#ui/admin-grid/grid-rows';

/** The columns of a condition in lists. */
export const conditionColumns: readonly GridColumn<StagedConditionRow>[] = [
  { field: 'Module_Name', title: 'PICK_MODULE' },
  { field: 'Activity_Names', title: 'PICK_EVENT' },
  { field: 'NumberofActivities', title: 'BADGE_COUNT' },
  { field: 'MinimumCriteria', title: 'BADGE_CRITERION', isSpare: true },
];

/** What questions call a condition. */
export const conditionName = (row: StagedConditionRow) =>
  `“${[row.Module_Name, row.Activity_Names, row.NumberofActivities].filter(Boolean).join(', ')}”`;
