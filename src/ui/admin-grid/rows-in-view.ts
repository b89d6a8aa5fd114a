import {
  computed,
  DestroyRef,
  DOCUMENT,
  type ElementRef,
  inject,
  type Signal,
  signal,
} from '@angular/core';

/** Shorter tables stand in the document as a whole. */
const longest = 100;
const step = 20;
const shown = 4 * step;

interface Section {
  /** The rows from `start` to `end` stand in the document; room is kept for the others. */
  readonly start: number;
  readonly end: number;
  readonly roomAbove: number;
  readonly roomBelow: number;
}

/** The part of a long table that people see. All its rows must have the same height. */
export function rowsInView(
  count: Signal<number>,
  table: Signal<ElementRef<HTMLTableElement> | undefined>,
): Signal<Section> {
  const place = signal({ first: 0, height: 0 });
  const look = () => {
    const body = table()?.nativeElement.tBodies[0];
    const height = body?.querySelector<HTMLElement>('.ant-table-row')?.offsetHeight;
    if (!body || !height || count() <= longest) return;
    const above = Math.max(0, -body.getBoundingClientRect().top / height);
    const first = Math.floor(above / step) * step;
    if (first !== place().first || height !== place().height) place.set({ first, height });
  };
  const document = inject(DOCUMENT);
  const stop = new AbortController();
  const options = { capture: true, passive: true, signal: stop.signal };
  document.addEventListener('scroll', look, options);
  document.defaultView?.addEventListener('resize', look, options);
  inject(DestroyRef).onDestroy(() => stop.abort());

  return computed(() => {
    const rows = count();
    if (rows <= longest) return { start: 0, end: rows, roomAbove: 0, roomBelow: 0 };
    const { first, height } = place();
    const start = Math.max(0, Math.min(first - step, rows - shown));
    const end = start + shown;
    const room = height || 40;
    return { start, end, roomAbove: start * room, roomBelow: (rows - end) * room };
  });
}
