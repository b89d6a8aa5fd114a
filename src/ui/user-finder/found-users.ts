/*
 * Describes how found users appear in a grid and announces the size of a result. The fixed columns
 * come first, then one per master in the order given; all of those, like email and joining date,
 * are marked as spare. Words for the user go through the `say` that the caller passes in.
 */
import type { AlertService } from '#core/alert.service';
import type { Say } from '#core/say';
import type { UserRow } from '#data/users/found-rows';
import { yearFirst } from '#protocol/dates';
import { isOn } from '#protocol/is-on';
import type { GridColumn } from '../admin-grid/grid-rows';

/** Users that were found, with a column for each of these masters. */
export function foundColumns(masters: readonly string[], say: Say): GridColumn<UserRow>[] {
  return [
    { field: 'UserName', title: 'NAME', opens: true },
    { field: 'UserCode', title: 'USER_CODE' },
    { field: 'UserType', title: 'USER_TYPE' },
    {
      field: 'Active',
      title: 'STATUS',
      // The cell shows one of two words, whatever `isOn` makes of the flag.
      text: ({ Active }) => say(isOn(Active) ? 'ACTIVE' : 'INACTIVE'),
    },
    { field: 'UserEmail', title: 'EMAIL', isSpare: true },
    {
      field: 'DateOfJoining',
      title: 'JOINED',
      value: ({ DateOfJoining }) => yearFirst(DateOfJoining),
      isSpare: true,
    },
    ...masters.map((name) => ({ field: name as keyof UserRow, name, isSpare: true })),
  ];
}

/** Says how many were found. */
export function tellCount(alerts: AlertService, say: Say, count: number): void {
  // Zero picks the other message, which goes out as an error and without a number.
  const text = say(count ? 'USERSFOUND' : 'USERNOTFOUND');
  if (count) alerts.success(`${count} ${text}`);
  else alerts.error(text);
}
