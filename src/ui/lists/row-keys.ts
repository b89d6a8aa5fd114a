import type { RowsInView } from './rows-in-view';

/** What a row offers to the keyboard: itself if it takes the focus, then its controls. */
function stopsIn(row: HTMLElement): HTMLElement[] {
  const controls = row.querySelectorAll<HTMLElement>(
    'input, textarea, select, a, button:not(.toggle)',
  );
  return row.tabIndex < 0 && !row.hasAttribute('tabindex') ? [...controls] : [row, ...controls];
}

/**
 * Leads from row to row: up and down, to the first and the last one, always within the same column.
 * From the search field, down leads in. `more` adds keys, with the place that each leads to, if any. Fields keep the keys that they need.
 */
export function walkRows(
  event: KeyboardEvent,
  { current, goTo }: RowsInView<unknown>,
  count: number,
  more: Readonly<Record<string, () => number | undefined>> = {},
): void {
  const target = event.target as HTMLElement;
  const row = target.closest<HTMLElement>('[data-at]');
  if (!row && event.key === 'ArrowDown' && target.matches('[type="search"]')) {
    event.preventDefault();
    goTo(current(), (first) => stopsIn(first)[0]?.focus());
  }
  if (!row || target.matches('select, textarea')) return;
  const isText = target.matches('input:not([type="checkbox"], [type="radio"])');
  const steps: Readonly<Record<string, () => number | undefined>> = {
    ArrowDown: () => current() + 1,
    ArrowUp: () => current() - 1,
    ...(isText ? {} : { Home: () => 0, End: () => count - 1, ...more }),
  };
  const step = steps[event.key];
  if (!step) return;
  event.preventDefault();
  const next = step();
  if (next === undefined) return;
  const column = stopsIn(row).indexOf(target);
  goTo(next, (other) => {
    const stops = stopsIn(other);
    (stops[column] ?? stops[0])?.focus();
  });
}
