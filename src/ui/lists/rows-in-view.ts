import {
  afterNextRender,
  afterRenderEffect,
  computed,
  DestroyRef,
  DOCUMENT,
  type ElementRef,
  inject,
  Injector,
  type Signal,
  signal,
} from '@angular/core';

/** The height of a row that was never drawn, until one was. */
const usualHeight = 40;

export interface DrawnRow<Row> {
  readonly row: Row;
  /** Its place among all rows, which its element tells as `data-at`. */
  readonly at: number;
  /** The height of the rows before it that aren't drawn. */
  readonly room: number;
}

export interface RowsInView<Row> {
  readonly drawn: Signal<readonly DrawnRow<Row>[]>;
  /** The height of the rows after the last one that is drawn. */
  readonly roomBelow: Signal<number>;
  /** The place of the row that has the focus, or had it last. It is always drawn. */
  readonly current: Signal<number>;
  /** Makes another row the current one; `action` gets its element. */
  readonly goTo: (at: number, action: (row: HTMLElement) => void) => void;
}

function isInView(element: HTMLElement | null): boolean {
  const { top = 0, bottom = 0 } = element?.getBoundingClientRect() ?? {};
  return bottom > 0 && top < document.documentElement.clientHeight;
}

/**
 * Virtual scrolling: the part of a long list that people see. The list is what holds the rows'
 * elements.
 */
export function rowsInView<Row>(
  rows: Signal<readonly Row[]>,
  keyOf: (row: Row) => unknown,
  list: Signal<ElementRef<HTMLElement> | undefined>,
  /**
   * How many rows are drawn or removed at once; fewer where rows are high. A list of up to five times
   * as many is drawn as a whole.
   */
  step = 20,
): RowsInView<Row> {
  const longest = 5 * step;
  const document = inject(DOCUMENT);
  const injector = inject(Injector);
  const chosen = signal<unknown>(undefined);
  const current = computed(() => {
    const key = chosen();
    return Math.max(
      0,
      rows().findIndex((row) => keyOf(row) === key),
    );
  });

  const heights = signal<ReadonlyMap<unknown, number>>(new Map());
  /** Where each row begins, and the last one ends. */
  const tops = computed(() => {
    const known = heights();
    const [usual = usualHeight] = known.values();
    let top = 0;
    return [0, ...rows().map((row) => (top += known.get(keyOf(row)) ?? usual))];
  });
  const seen = signal({ first: 0, last: 3 * step });

  const rowsOf = (element: HTMLElement | undefined) => [
    ...(element?.querySelectorAll<HTMLElement>('[data-at]') ?? []),
  ];
  const look = () => {
    // When the user scrolls while the page opens, no row may be drawn yet.
    const row = list()?.nativeElement.querySelector<HTMLElement>('[data-at]');
    if (!row || rows().length <= longest || !row.offsetHeight) return;
    const start = row.getBoundingClientRect().top - (tops()[Number(row.dataset['at'])] ?? 0);
    const placeOf = (y: number) => {
      const at = tops().findIndex((top) => top > y - start);
      return (at < 0 ? rows().length : at) / step;
    };
    const first = Math.floor(placeOf(0)) * step;
    const last = Math.ceil(placeOf(document.documentElement.clientHeight)) * step;
    if (first === seen().first && last === seen().last) return;
    const focused = document.activeElement as HTMLElement | null;
    const wasReached = isInView(focused) && !list()?.nativeElement.contains(focused);
    const topOf = (element?: Element | null) => element?.getBoundingClientRect().top ?? 0;
    const depth = () => topOf(focused) - topOf(list()?.nativeElement); // dialogs scroll by themselves
    const before = depth();
    seen.set({ first, last });
    const keepFocus = () => {
      // An element that has changed its place among the others has lost it.
      if (document.activeElement === document.body) focused?.focus({ preventScroll: true });
      // Rows that are higher than expected push away what somebody has just reached behind them.
      if (wasReached && depth() !== before && !isInView(focused))
        focused?.scrollIntoView({ block: 'nearest' });
    };
    afterNextRender({ write: keepFocus }, { injector });
  };
  /** Measures each key once: two rows with the same key would change its height for ever. */
  const measure = () => {
    const known = heights();
    const elements = rows().length > longest ? rowsOf(list()?.nativeElement) : [];
    const measured = elements.flatMap((element) => {
      const row = rows()[Number(element.dataset['at'])];
      const { height } = element.getBoundingClientRect();
      return row && height && !known.has(keyOf(row)) ? [[keyOf(row), height] as const] : [];
    });
    if (measured.length) heights.set(new Map([...known, ...measured]));
  };

  const drawn = computed((): readonly DrawnRow<Row>[] => {
    const all = rows();
    if (all.length <= longest) return all.map((row, at) => ({ row, at, room: 0 }));
    const { first, last } = seen();
    const start = Math.max(0, Math.min(first, all.length - step) - step);
    const end = Math.max(last, start + step) + step;
    const places = Array.from({ length: Math.min(end, all.length) - start }, (_, i) => start + i);
    if (current() < start) places.unshift(current());
    if (current() >= end) places.push(current());
    return places.map((at, i) => {
      const next = i ? (places[i - 1] ?? 0) + 1 : 0;
      return { row: all[at] as Row, at, room: (tops()[at] ?? 0) - (tops()[next] ?? 0) };
    });
  });
  const roomBelow = computed(() => {
    const next = (drawn().at(-1)?.at ?? -1) + 1;
    return next < rows().length ? (tops().at(-1) ?? 0) - (tops()[next] ?? 0) : 0;
  });
  /** The rows whose elements are in the document now. */
  let present: readonly DrawnRow<Row>[] = [];
  afterRenderEffect({
    earlyRead: () => {
      present = drawn();
      measure();
      look();
    },
  });

  const follow = ({ target }: Event) => {
    const row = (target as HTMLElement).closest<HTMLElement>('[data-at]');
    if (!row || !list()?.nativeElement.contains(row)) return;
    const at = rows()[Number(row.dataset['at'])];
    if (at) chosen.set(keyOf(at));
  };
  const stop = new AbortController();
  const options = { capture: true, passive: true, signal: stop.signal };
  document.addEventListener('scroll', look, options);
  document.addEventListener('focusin', follow, options);
  document.defaultView?.addEventListener('resize', () => heights.set(new Map()), options);
  inject(DestroyRef).onDestroy(() => stop.abort());

  return {
    drawn,
    roomBelow,
    current,
    goTo(at, action) {
      const row = rows()[at];
      if (!row) return;
      const isPresent = present === drawn() && present.some((one) => one.at === at);
      chosen.set(keyOf(row));
      const act = () =>
        rowsOf(list()?.nativeElement)
          .filter(({ dataset }) => dataset['at'] === String(at))
          .forEach(action);
      // At once, or a quick next key would still reach the row before.
      if (isPresent) act();
      else afterNextRender({ write: act }, { injector });
    },
  };
}
