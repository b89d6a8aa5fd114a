import { injectSay } from '#core/say';
import { isOn } from '#protocol/is-on';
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
    text: ({ Is_Active = true }) => say(isOn(Is_Active) ? 'IN_USE' : 'NOT_IN_USE'),
    isSpare: true,
  };
}
