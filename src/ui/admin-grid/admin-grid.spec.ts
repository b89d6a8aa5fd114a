import { Component } from '@angular/core';
import { of } from 'rxjs';
import { openPage } from '#core/open-page';
import { openSample } from '#testing/open-sample';
import { TestClient } from '#testing/test-client';
import { AdminGrid } from './admin-grid';
import type { GridColumn } from './grid-rows';

const parcels = [
  { ID: 1, Name: 'Anchors', Days: '3', isMailed: false },
  { ID: 2, Name: 'Buoys', Days: '', isMailed: true },
];
type Parcel = (typeof parcels)[number];

@Component({
  template: `
    <app-admin-grid rowKey="ID" [page]="page" [rows]="parcels" [columns]="columns" />
    <app-admin-grid id="plain" [hasFilters]="false" [rows]="parcels" [columns]="[columns[0]!]" />
  `,
  imports: [AdminGrid],
})
class Parcels {
  protected readonly page = openPage('parcels');
  protected readonly parcels = this.page.load('getParcels', () => of(parcels), []);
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

  private put(changed: Parcel): void {
    this.parcels.set(this.parcels.value().map((one) => (one.ID === changed.ID ? changed : one)));
  }
}

async function openParcels(user: string) {
  const client = new TestClient({ user });
  await openSample(client, Parcels);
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
  days.value = '3x';
  days.dispatchEvent(new Event('input'));
  cell('Mail: Buoys').click();
  await client.settle();

  expect(cell('Days: Anchors')).toBe(days); // it still has the focus
  expect(days.closest('td')?.textContent).toContain('Only digits');
  expect(days.getAttribute('aria-invalid')).toBe('true');
  expect(cell('Mail: Buoys').checked).toBe(false);

  days.value = '4';
  days.dispatchEvent(new Event('input'));
  await client.settle();
  expect(client.text()).not.toContain('Only digits');
});

it('locks its cells for those who may only view, and does without ticks and filters', async () => {
  const { client, cell } = await openParcels('viewer');
  expect(cell('Days: Anchors').disabled).toBe(true);
  expect(client.element().querySelectorAll('#plain input')).toHaveLength(0);
  expect(client.element().querySelectorAll('#plain tbody tr')).toHaveLength(2);
});
