/*
 * Tests how flat rows become a tree, and how PickTree opens, ticks and searches it. The first
 * tests compare linkRows with a short outline. The others mount the component through openTree and
 * act on it by clicks, keys and typed text, then compare the rows on view and the ticks. The value
 * signal is bound both ways, so a test can also change ticks from outside.
 */
import { inputBinding, outputBinding, signal, twoWayBinding } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import type { TreeNode } from '../tree/tree-rows';
import { linkRows, type PickRow } from './pick-rows';
import { PickTree } from './pick-tree';

/**
 * Signals has two parents and so shows twice, while the 0 above Safety is no row here, which puts
 * Safety at the top.
 */
const topics: PickRow[] = [
  { id: 1, text: 'Safety', parent: '0' },
  { id: 11, text: 'Cranes', parent: 1 },
  { id: 111, text: 'Signals', parent: '11, 2' },
  { id: 12, text: 'Fire', parent: '1' },
  { id: 2, text: 'Office', parent: null },
];

/**
 * Puts the ids of children in brackets after their parent: 2(111) means that 111 lies below 2.
 */
const outline = (nodes: readonly TreeNode<string>[]): string =>
  nodes
    .map(({ value, children }) => value + (children.length ? `(${outline(children)})` : ''))
    .join(' ');

// In the second case 4 and 5 are above each other, so both stand at the top. 6 is only below that
// loop, not part of it, and stays under 4.
it.each<[string, string, PickRow[]]>([
  ['a row below each of its parents', '1(11(111) 12) 2(111)', topics],
  [
    'at the top whose parent is gone, or who is above itself',
    '3 4(6) 5 7',
    [
      { id: 3, text: '', parent: 99 },
      { id: 4, text: '', parent: 5 },
      { id: 5, text: '', parent: 4 },
      { id: 6, text: '', parent: 4 },
      { id: 7, text: '', parent: 7 },
    ],
  ],
])('shows %s', (_, expected, rows) => {
  expect(outline(linkRows(rows))).toBe(expected);
});

async function openTree(ticked: readonly string[] = [], single = false, whole = false) {
  const ends: string[] = [];
  const value = signal<ReadonlySet<string>>(new Set(ticked));
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const fixture = TestBed.createComponent(PickTree, {
    bindings: [
      inputBinding('label', () => 'Topics'),
      inputBinding('rows', () => topics),
      inputBinding('single', () => single),
      inputBinding('whole', () => whole),
      outputBinding('searchEnded', () => ends.push([...value()].join())),
      twoWayBinding('value', value),
    ],
  });
  const element = fixture.nativeElement as HTMLElement;
  // Only an element within the document can take the focus, which the keyboard test needs.
  document.body.append(element);
  await fixture.whenStable();
  // Looks the rows up anew at each call, since opening, closing and searching change which ones
  // are there.
  const rows = () => [...element.querySelectorAll<HTMLElement>('[data-id]')];
  return {
    /** What shows, ticked rows with a star. */
    names: () =>
      rows().map((row) => row.textContent.trim() + (row.ariaSelected === 'true' ? '*' : '')),
    ticks: () => [...value()],
    /** What was ticked whenever a search ended. */
    ends,
    give: async (...ids: string[]) => {
      value.set(new Set(ids));
      await fixture.whenStable();
    },
    click: async (name: string) => {
      rows()
        .find((row) => row.textContent.trim() === name)
        ?.querySelector('input')
        ?.click();
      await fixture.whenStable();
    },
    search: async (text: string) => {
      // The search field is the first input in the element; the boxes of the rows come after it.
      const field = element.querySelector('input') as HTMLInputElement;
      field.value = text;
      field.dispatchEvent(new Event('input'));
      await fixture.whenStable();
    },
    press: async (...keys: string[]) => {
      // Takes the first row only if the focus is elsewhere, so a second call goes on from the row
      // where the last one ended.
      if (!element.contains(document.activeElement)) rows()[0]?.focus();
      for (const key of keys) {
        document.activeElement?.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));
        await fixture.whenStable();
      }
    },
  };
}

it('is open where the ticks are: at first, after a search, and when others tick', async () => {
  const { names, click, search, give } = await openTree(['12']);
  // Safety is open because Fire below it is ticked. Cranes and Office hold no tick, so Signals
  // stays out of sight.
  expect(names()).toEqual(['Safety', 'Cranes', 'Fire*', 'Office']);
  await search('sig');
  expect(names()).toEqual(['Safety', 'Cranes', 'Signals', 'Office', 'Signals']);
  await click('Signals');
  expect(names().filter((name) => name.endsWith('*'))).toEqual(['Signals*', 'Signals*']);
  await search('');
  expect(names()).toEqual(['Safety', 'Cranes', 'Signals*', 'Fire*', 'Office', 'Signals*']);
  await give('2');
  // A ticked branch counts as holding a tick, so Office opens and shows Signals, while Safety
  // closes.
  expect(names()).toEqual(['Safety', 'Office*', 'Signals']);
});

it('ticks by keyboard just the row that has the focus', async () => {
  const { names, press, ticks } = await openTree();
  await press('ArrowRight', ' ', 'ArrowDown', ' ');
  expect(ticks()).toEqual(['1', '11']);
  await press('ArrowUp', ' ');
  expect(ticks()).toEqual(['11']);
  // Signals is missing although Cranes is ticked: a tick made in the tree itself leaves the
  // branches as they were.
  expect(names()).toEqual(['Safety', 'Cranes*', 'Fire', 'Office']);
});

it('keeps one tick where only one is wanted, and stored ones until then', async () => {
  const { click, names, ticks } = await openTree(['99'], true);
  // No topic has the id 99, so an entry for it stands above the others until the next tick
  // replaces it.
  expect(names()).toEqual(['NO_LONGER_OFFERED*', 'Safety', 'Office']);
  await click('Office');
  expect(ticks()).toEqual(['2']);
  await click('Office');
  expect(ticks()).toEqual([]);
});

it('opens whole, and tells when a search ends', async () => {
  const { names, search, click, ends } = await openTree([], false, true);
  const all = ['Safety', 'Cranes', 'Signals', 'Fire', 'Office', 'Signals'];
  expect(names()).toEqual(all);
  await search('fire');
  await click('Fire');
  expect(ends).toEqual([]);
  await search('');
  // The tick is already in the value when the event fires, so the listener reads 12 and not an
  // empty set.
  expect(ends).toEqual(['12']);
  expect(names().map((name) => name.replace('*', ''))).toEqual(all);
});
