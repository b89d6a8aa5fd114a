/*
 * Runs the grid inside small host components and checks what a user sees or a screen reader hears.
 * `Parcels` covers editing and rights, `Berths` covers paging, sorting and announcements, and
 * `Ships` covers the labels for phones. The hosts keep their rows in signals, so an edit or a new
 * list travels back into the grid through its `rows` input. Tests have to settle the client after
 * a change before they read the page.
 */
import { Component, signal } from '@angular/core';
import { delay, of } from 'rxjs';
import { openPage } from '#core/open-page';
import { openSample } from '#testing/open-sample';
import { TestClient } from '#testing/test-client';
import { AdminGrid } from './admin-grid';
import { type GridColumn, rowsAtHand, isBare } from './grid-rows';

const parcels = [
  { ID: 1, Name: 'Anchors', Days: '3', isMailed: false },
  { ID: 2, Name: 'Buoys', Days: '', isMailed: true },
];
type Parcel = (typeof parcels)[number];

/**
 * The second grid gets neither a key nor a page, so it has nothing to tick and no rights that
 * could lock it. Its only column can't be edited.
 */
@Component({
  template: `
    <app-admin-grid rowKey="ID" [page]="page" [rows]="parcels" [columns]="columns" />
    <app-admin-grid id="plain" [hasFilters]="false" [rows]="parcels" [columns]="[columns[0]!]" />
  `,
  imports: [AdminGrid],
})
class Parcels {
  protected readonly page = openPage('parcels');
  protected readonly parcels = this.page.load('getParcels', () => of(parcels).pipe(delay(1)), []);
  protected readonly columns: readonly GridColumn<Parcel>[] = [
    { field: 'Name', name: 'Parcel' },
    {
      field: 'Days',
      name: 'Days',
      change: (parcel, entered) => this.put({ ...parcel, Days: String(entered) }),
      fault: ({ Days }) => (/^\d*$/.test(Days) ? '' : 'Only digits'),
    },
    {
      field: 'isMailed',
      name: 'Mail',
      change: (parcel, entered) => this.put({ ...parcel, isMailed: entered === true }),
    },
  ];

  /**
   * Replaces the row by a new object with the same `ID`. The grid finds it again by `rowKey`,
   * which lets the edited cell survive the change.
   */
  private put(changed: Parcel): void {
    this.parcels.set(this.parcels.value().map((one) => (one.ID === changed.ID ? changed : one)));
  }
}

async function openParcels(user: string) {
  const client = new TestClient({ user });
  await openSample(client, Parcels);
  // Labels join the column's name and the row's, as in "Days: Anchors". A missing cell throws
  // here, with its label, instead of failing later on null.
  const cell = (label: string) => {
    const found = client.element().querySelector<HTMLInputElement>(`[aria-label="${label}"]`);
    if (!found) throw new Error(`No cell "${label}"`);
    return found;
  };
  return { client, cell };
}

it('takes texts and ticks in its cells, and says there what is wrong', async () => {
  const { client, cell } = await openParcels('admin');
  const days = cell('Days: Anchors');
  // A fault doesn't hold the text back: "3x" is stored in the row, and `fault` then judges the
  // stored value.
  await client.fill(days, '3x');
  cell('Mail: Buoys').click();
  await client.settle();

  expect(cell('Days: Anchors')).toBe(days); // it still has the focus
  expect(days.closest('td')?.textContent).toContain('Only digits');
  expect(days.getAttribute('aria-invalid')).toBe('true');
  // Buoys began as mailed, so one click has to clear the tick.
  expect(cell('Mail: Buoys').checked).toBe(false);

  await client.fill(days, '4');
  expect(client.text()).not.toContain('Only digits');
});

it('locks its cells for those who may only view, and does without ticks and filters', async () => {
  const { client, cell } = await openParcels('viewer');
  expect(cell('Days: Anchors').disabled).toBe(true);
  expect(client.element().querySelectorAll('#plain input')).toHaveLength(0);
  expect(client.element().querySelectorAll('#plain tbody tr')).toHaveLength(2);
});

@Component({
  template: `
    <app-admin-grid sortsPage [rows]="rows" [columns]="[{ field: 'Berth', name: 'Berth' }]" />
  `,
  imports: [AdminGrid],
})
class Berths {
  /**
   * Public, so that a test can replace the list while the grid is on view.
   */
  readonly berths = signal(berthsTo(12));
  protected readonly rows = rowsAtHand(this.berths);
}

function berthsTo(count: number) {
  return Array.from({ length: count }, (_, i) => ({ Berth: `B${i + 1}` }));
}

it('sorts the rows on view alone', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.show(Berths);
  const seen = () =>
    [...client.element().querySelectorAll('td')].map(({ textContent }) => textContent.trim());
  await client.click('Berth');
  await client.click('Berth');
  // Twelve berths make a first page of ten. Sorting the whole list would put B12 on top, but here
  // B11 and B12 stay on the second page. B10 comes before B9, so digits are compared as numbers.
  expect(seen()).toEqual(['B10', 'B9', 'B8', 'B7', 'B6', 'B5', 'B4', 'B3', 'B2', 'B1']);
  // The third click clears the sort field, which ends the sorting.
  await client.click('Berth');
  expect(seen().slice(0, 2)).toEqual(['B1', 'B2']); // as they came
});

it('tells those who hear it what another page holds, and where the pages end', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.show(Berths);
  // Gives the announcement first, then the names of the arrows that are locked.
  const said = () => {
    const ends = [...client.element().querySelectorAll('[aria-disabled=true]')];
    const [news] = client.element().querySelectorAll('[role=status]');
    return [news?.textContent, ...ends.map(({ ariaLabel }) => ariaLabel)];
  };
  expect(said()).toEqual(['', 'Previous']);
  client.element().querySelector<HTMLElement>('[aria-label=Next]')?.click();
  await client.settle();
  // Page 2 begins at (2 - 1) * 10 + 1 = 11, and its end is cut from 20 to the 12 rows found.
  expect(said()).toEqual(['12 found: 11 – 12', 'Next']);
});

it('says nothing of a list that has only arrived', async () => {
  const { client } = await openParcels('admin');
  // The first load isn't an answer to anything the user did, so the status element is there but
  // empty.
  expect(client.element().querySelector('app-admin-grid [role=status]')?.textContent).toBe('');
});

it('tells how many there are once a row has come', async () => {
  const client = new TestClient({ user: 'admin' });
  const { berths } = await client.show(Berths);
  // Any change of length counts as news, also from 12 down to 3. Three rows fit on one page, so no
  // range follows the count.
  berths.set(berthsTo(3));
  await client.settle();
  expect(client.element().querySelector('[role=status]')?.textContent).toBe('3 found');
});

@Component({
  template: `
    <app-admin-grid [rows]="rows" [columns]="all.slice(0, 3)" />
    <app-admin-grid [rows]="rows" [columns]="all" />
  `,
  imports: [AdminGrid],
})
class Ships {
  protected readonly rows = rowsAtHand(
    signal([
      { Name: '7', Port: 'Kiel', Crew: null, Left: '' },
      { Name: '8', Port: '4', Crew: 12, Left: '03/04/2026' },
    ]),
  );
  /**
   * `Name` holds digits but is never labelled, being the naming column. `Port` mixes "Kiel" with
   * "4" and so isn't bare, while the empty cells in `Crew` and `Left` don't count against them.
   */
  protected readonly all = (['Name', 'Port', 'Crew', 'Left'] as const).map((field) => ({
    field,
    name: field,
  }));
}

it('names the columns of numbers and days in each row, for phones', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.show(Ships);
  const grids = [...client.element().querySelectorAll('.grid')];
  const bare = grids.map((grid) =>
    [...grid.querySelectorAll('tr:last-child td.bare')].map((cell) =>
      cell.getAttribute('data-title'),
    ),
  );
  expect(bare).toEqual([['Crew'], ['Crew', 'Left']]);
  // With four columns or fewer, one bare column still fits the short layout; the second, `Left`,
  // gives each cell its own line.
  expect(grids.map((grid) => grid.classList.contains('labelled'))).toEqual([false, true]);
});

// "Norway" begins like "No" and must still count as ordinary text.
it.each([
  ['Yes', true],
  ['false', true],
  ['09/03/2026', true],
  ['Norway', false],
])('names a column of cells like %s on phones: %s', (cell, isNamed) => {
  expect(isBare([{ cell }], { field: 'cell', name: 'Cell' }, '')).toBe(isNamed);
});
