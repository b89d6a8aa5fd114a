/*
 * Tests the tree through a small host component, by what the page shows: the ids of the rows, the
 * focused element and the tab stops. `open` builds the page and returns helpers that act like a
 * user and wait until the fixture is stable. They query the rows at each call, since closing and
 * searching change which ones exist.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { Tree } from './tree';
import { treeOf } from './tree-rows';

interface Topic {
  readonly name: string;
  readonly below?: readonly Topic[];
}

/**
 * Two levels below Safety, so that closing Cranes hides one row and closing Safety hides three of
 * the five.
 */
const topics: Topic[] = [
  { name: 'Safety', below: [{ name: 'Cranes', below: [{ name: 'Signals' }] }, { name: 'Fire' }] },
  { name: 'Office' },
];

@Component({
  template: `
    <app-tree label="Topics" [nodes]="nodes">
      <ng-template #cells let-node let-tab="tab">
        <button type="button" [tabindex]="tab">Open {{ node.text }}</button>
      </ng-template>
    </app-tree>
  `,
  imports: [Tree],
})
class Topics {
  protected readonly nodes = treeOf(topics, ({ name, below = [] }) => ({
    id: name,
    text: name,
    children: below,
  }));
}

async function open() {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const fixture = TestBed.createComponent(Topics);
  await fixture.whenStable();
  const element = fixture.nativeElement as HTMLElement;
  // Only elements within the document can take the focus, which the key tests depend on.
  document.body.append(element);
  const rows = () => [...element.querySelectorAll<HTMLElement>('[data-id]')];
  return {
    names: () => rows().map((row) => row.dataset['id']),
    stops: () => element.querySelectorAll('.tree [tabindex="0"]').length,
    row: (name: string) => rows().find((row) => row.dataset['id'] === name),
    search: async (text: string) => {
      const field = element.querySelector('input') as HTMLInputElement;
      field.value = text;
      // Setting a value by script fires no event, so the field has to be told.
      field.dispatchEvent(new Event('input'));
      await fixture.whenStable();
    },
    /** Presses keys one after the other, and tells where the focus is then. */
    press: async (...keys: string[]) => {
      for (const key of keys) {
        // Keys go to whatever has the focus at that moment, and must bubble to reach the listener
        // on the tree's host.
        document.activeElement?.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));
        await fixture.whenStable();
      }
      return document.activeElement?.textContent.trim();
    },
  };
}

it('can be walked by the keyboard, as one stop of the page', async () => {
  const { names, press, row, stops } = await open();
  row('Safety')?.focus();
  expect(await press('ArrowDown', 'ArrowDown')).toContain('Signals');
  // Signals has nothing to close, so left leads to its parent; the next left closes Cranes itself.
  expect(await press('ArrowLeft')).toContain('Cranes');
  await press('ArrowLeft');
  expect(names()).toEqual(['Safety', 'Cranes', 'Fire', 'Office']);
  expect(row('Cranes')?.ariaExpanded).toBe('false');
  // The first press opens Cranes again, the second steps to its first child.
  expect(await press('ArrowRight', 'ArrowRight')).toContain('Signals');
  expect(await press('End')).toContain('Office');
  expect(await press('ArrowDown', 'Home')).toContain('Safety');
  expect(stops()).toBe(2); // the row, and the button in it

  row('Safety')?.querySelector<HTMLElement>('button:not(.toggle)')?.focus();
  // From a button the arrow leads to the same button one row down: the exact text tells it from
  // the whole row.
  expect(await press('ArrowDown')).toBe('Open Cranes');
});

it('finds names with the way to them and all below, also below closed ones', async () => {
  const { names, press, row, search } = await open();
  row('Safety')?.focus();
  await press('ArrowLeft');
  expect(names()).toEqual(['Safety', 'Office']);

  await search(' CRANE ');
  // Cranes matches despite case and spaces, Safety is the way to it, Signals lies below, and Fire
  // drops out. Safety was closed, but a new search text empties the closed set.
  expect(names()).toEqual(['Safety', 'Cranes', 'Signals']);
  await search('');
  // Clearing the text changes it once more, so Safety stays open and all five rows show.
  expect(names()).toHaveLength(5);
});
