import { injectSay } from '#core/say';
import { isOff } from '#protocol/is-on';
import type { GridColumn } from '#ui/admin-grid/grid-rows';

interface UsedRow {
  readonly Is_Active?: boolean;
}

/** Tells which entries are in use; sheets can take them out of it. */
export function injectUseColumn(): GridColumn<UsedRow> {
  const say = injectSay();
  return {
    field: 'Is_Active',
    title: 'STATUS',
    text: ({ Is_Active }) => say(isOff(Is_Active) ? 'NOT_IN_USE' : 'IN_USE'),
    isSpare: true,
  };
}
