/*
 * Clicks through a rendered master picker and compares the ids it holds as ticked. One host
 * component offers masters without values and hands these out on request; the other passes them
 * along from the start, so that a region narrows a tree. Ticks build up within a test, so a step
 * relies on those before it.
 */
import { Component, viewChild } from '@angular/core';
import { of } from 'rxjs';
import { demoMasters } from '#demo-server/subjects/users/demo-masters';
import { TestClient } from '#testing/test-client';
import { MasterPicker, type OfferedMaster } from './master-picker';

const masters = demoMasters();
/**
 * Gives the id as a string, as ticks hold it. A name that occurs twice would give both ids with a
 * comma between, which equals no tick, so a name used here has to be unique.
 */
const idOf = (name: string) =>
  masters
    .flatMap(({ FilterCol }) => FilterCol)
    .filter(({ MasterDataName }) => MasterDataName === name)
    .map(({ MasterDataID }) => String(MasterDataID))
    .join();

@Component({
  template: '<app-master-picker clearsBelow [masters]="offered" [load]="load" />',
  imports: [MasterPicker],
})
class Host {
  readonly picker = viewChild.required(MasterPicker);
  readonly asked: string[] = [];
  protected readonly offered = masters.map(({ KeyID, KeyName }) => ({ KeyID, KeyName }));
  /**
   * Notes each request by name, so that a test can tell which masters were asked for, and in what
   * order.
   */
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
  // `Day` has replaced `Late`, as this master takes one value only, and `North` of the other
  // master stays.
  expect(ticks()).toEqual([idOf('North'), idOf('Day')]);
  await client.tick('Day');
  expect(ticks()).toEqual([idOf('North')]);

  await client.tick('Workplace');
  await client.tick('South terminal');
  expect(ticks()).toEqual([idOf('North'), idOf('South terminal')]);

  await client.tick('City');
  await client.tick('Groningen');
  await client.tick('North');
  // Without `North`, `Groningen` has lost its tick too, while `South terminal` doesn't depend on
  // the region.
  expect(ticks()).toEqual([idOf('South terminal')]);

  await client.tick('North'); // taken back, it brings back what hung on it
  expect(ticks()).toEqual([idOf('North'), idOf('South terminal'), idOf('Groningen')]);
  await client.tick('Region'); // closed, it narrows nothing any more
  expect(ticks()).toEqual([idOf('South terminal'), idOf('Groningen')]);
  await client.tick('Region'); // opened again, it begins anew: a long list would hide its old ticks
  expect(ticks()).toEqual([idOf('South terminal'), idOf('Groningen')]);
});

it('finds stored ticks, asking for no more masters than it must', async () => {
  const client = new TestClient({ user: 'admin' });
  const { picker, asked } = await client.show(Host);
  await picker().restore([idOf('Utrecht'), idOf('Quay')]);
  await client.settle();
  // The exact list matters: no other master is asked for, and none twice.
  expect(asked).toEqual(['Region', 'City', 'Department']);
  expect(client.text()).toContain('Utrecht');
  expect(client.text()).not.toContain('Overseas');
  expect(client.element().querySelectorAll('li :checked')).toHaveLength(2);
});

/**
 * With a region, `ParentMasters` is the `KeyID` of Region and `ParentID` the value's id there:
 * `Dock` gets `1` and `11`, so it belongs to `North`. Without one, both are empty.
 */
const value = (MasterDataID: number, MasterDataName: string, region = '') => ({
  MasterDataID,
  MasterDataName,
  ParentMasters: region && '1',
  ParentID: region,
});

@Component({
  template: '<app-master-picker findsHidden [masters]="masters" />',
  imports: [MasterPicker],
})
class TreeHost {
  readonly picker = viewChild.required(MasterPicker);
  protected readonly masters = [
    { KeyID: 1, KeyName: 'Region', FilterCol: [value(11, 'North'), value(12, 'South')] },
    {
      KeyID: 2,
      KeyName: 'Site',
      TypeOfView: 'TreeView' as const,
      FilterCol: [value(21, 'Dock', '11'), value(22, 'Silo', '12'), value(23, 'Silo yard', '12')],
    },
  ];
}

it('finds in trees too what narrowing hides, and keeps a tick on it', async () => {
  const client = new TestClient({ user: 'admin' });
  const { picker } = await client.show(TreeHost);
  for (const name of ['Region', 'North', 'Site']) await client.tick(name);
  const tree = () => client.element().querySelector('app-pick-tree');
  const find = async (words: string) => {
    const field = tree()?.querySelector('[type=search]') as HTMLInputElement;
    // Setting `value` from code fires no event, so the input event is sent by hand.
    Object.assign(field, { value: words }).dispatchEvent(new Event('input'));
    await client.settle();
  };
  expect(tree()?.textContent).not.toContain('Silo');
  await find('silo');
  // `Silo yard` is ticked and taken back, so of the two hits only `Silo` keeps its tick.
  for (const name of ['Silo yard', 'Silo yard', 'Silo']) await client.tick(name);
  await find('');
  // With the search empty, `North` narrows the tree to `Dock` again, yet `Silo` (22) stays on show
  // because it is ticked.
  expect(tree()?.textContent).toMatch(/Dock.*Silo/s);
  expect([...picker().ticked()]).toEqual(['11', '22']);
});
