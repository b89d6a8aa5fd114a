import type { ConditionEvent } from '#protocol/audiences/conditions';
import { readableDay } from '#protocol/dates';
import type { GridColumn } from '#ui/admin-grid/grid-rows';

const range = (from: string, to: string) => (from || to ? `${from} – ${to}` : '');

/** What one sees of a condition's events; `order` is that of the user's days. */
export function eventColumns(
  order: string,
  allText: string,
): readonly GridColumn<ConditionEvent>[] {
  return [
    { field: 'moduleName', title: 'PICK_MODULE' },
    { field: 'eventName', title: 'PICK_EVENT' },
    {
      field: 'objectNames',
      title: 'PICK_OBJECTS',
      text: ({ isAll, objectNames }) => (isAll ? allText : objectNames),
    },
    { field: 'count', title: 'EVENT_COUNT' },
    { field: 'daysAfterLogin', title: 'EVENT_DAYS', isSpare: true },
    {
      field: 'criterion',
      title: 'EVENT_CRITERION',
      isSpare: true,
      text: ({ criterion }) => range(criterion.from, criterion.to),
    },
    {
      field: 'login',
      title: 'EVENT_LOGIN',
      isSpare: true,
      text: ({ login }) => range(readableDay(login.from, order), readableDay(login.to, order)),
    },
  ];
}
