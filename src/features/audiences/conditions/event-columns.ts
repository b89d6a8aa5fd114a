/*
 * Describes how a grid shows condition events, turning their fields into readable text without
 * changing the rows. Wording comes from `say` and the day order from the caller, so nothing here
 * depends on a component.
 */
import type { Say } from '#core/say';
import type { ConditionEvent } from '#protocol/audiences/conditions';
import { readableDay } from '#protocol/dates';
import type { GridColumn } from '#ui/admin-grid/grid-rows';

/**
 * "50" and "80" give "50 – 80", "50" alone gives "50 – ", and two empty ends give an empty cell.
 */
const range = (from: string, to: string) => (from || to ? `${from} – ${to}` : '');

/** The columns for a condition's events. `order` says how the user writes days. */
export function eventColumns(order: string, say: Say): readonly GridColumn<ConditionEvent>[] {
  return [
    {
      field: 'objectNames',
      title: 'PICK_OBJECTS',
      // The names "A,B" become "A, B". Without any names the module's name stands in, so the cell
      // isn't blank.
      text: ({ isAll, moduleName: name, objectNames }) =>
        isAll ? say('WHOLE_MODULE', { name }) : objectNames.replace(/,\s*/g, ', ') || name,
    },
    { field: 'moduleName', title: 'PICK_MODULE' },
    { field: 'eventName', title: 'PICK_EVENT' },
    { field: 'count', title: 'EVENT_COUNT_SHORT' },
    { field: 'daysAfterLogin', title: 'EVENT_DAYS_SHORT', isSpare: true },
    {
      field: 'criterion',
      title: 'EVENT_CRITERION_SHORT',
      isSpare: true,
      text: ({ criterion }) => range(criterion.from, criterion.to),
    },
    {
      field: 'login',
      title: 'EVENT_LOGIN_SHORT',
      isSpare: true,
      text: ({ login }) => range(readableDay(login.from, order), readableDay(login.to, order)),
    },
  ];
}
