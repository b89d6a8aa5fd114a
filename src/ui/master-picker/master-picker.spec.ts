import { Component, viewChild } from '@angular/core';
import { of } from 'rxjs';
import { demoMasters } from '#demo-server/subjects/users/demo-masters';
import { TestClient } from '#testing/test-client';
import { MasterPicker, type OfferedMaster } from './master-picker';

const masters = demoMasters();
const idOf = (name: string) =>
  masters
    .flatMap(({ FilterCol }) => FilterCol)
    .filter(({ MasterDataName }) => MasterDataName === name)
    .map(({ MasterDataID }) => String(MasterDataID))
    .join();

@Component({
  template: '<app-master-picker [masters]="offered" [load]="load" />',
  imports: [MasterPicker],
})
class Host {
  readonly picker = viewChild.required(MasterPicker);
  readonly asked: string[] = [];
  protected readonly offered = masters.map(({ KeyID, KeyName }) => ({ KeyID, KeyName }));
  protected readonly load = ({ KeyName }: OfferedMaster) => {
    this.asked.push(KeyName);
    return of(...masters.filter((master) => master.KeyName === KeyName));
  };
}

it('shows a master by its kind: several values, one, or a tree', async () => {
  const client = new TestClient({ user: 'admin' });
  const { picker } = await client.show(Host);
  const ticks = () => [...picker().ticked()];
  await client.tick('Region');
  await client.tick('North');
  await client.tick('Shift');
  await client.tick('Late');
  await client.tick('Day');
  expect(ticks()).toEqual([idOf('North'), idOf('Day')]);
  await client.tick('Day');
  expect(ticks()).toEqual([idOf('North')]);

  await client.tick('Workplace');
  await client.tick('South terminal');
  expect(ticks()).toEqual([idOf('North'), idOf('South terminal')]);
});

it('finds stored ticks, asking for no more masters than it must', async () => {
  const client = new TestClient({ user: 'admin' });
  const { picker, asked } = await client.show(Host);
  await picker().restore([idOf('Utrecht'), idOf('Quay')]);
  await client.settle();
  expect(asked).toEqual(['Region', 'City', 'Department']);
  expect(client.text()).toContain('Utrecht');
  expect(client.text()).not.toContain('Overseas');
  expect(client.element().querySelectorAll('li :checked')).toHaveLength(2);
});
