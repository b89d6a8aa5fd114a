import { injectSay } from '#core/say';
import { isOff } from '#protocol/is-on';
import type { GridColumn } from '#ui/admin-grid/grid-rows';

interface UsedRow {
  readonly Is_Active?: boolean;
}

/** The column that says whether an entry is in use. Imports can change that. */
export function injectUseColumn(): GridColumn<UsedRow> {
  const say = injectSay();
  return {
    field: 'Is_Active',
    title: 'STATUS',
    text: ({ Is_Active }) => say(isOff(Is_Active) ? 'NOT_IN_USE' : 'IN_USE'),
    isSpare: true,
  };
}
