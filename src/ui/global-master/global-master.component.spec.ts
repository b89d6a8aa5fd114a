/*
 * Renders the widget in a small host form against the demo server, clicks labels as a user would,
 * and compares the joined ids that the form is told. `openForm` puts masters and failures in place
 * before it opens the page, because the widget loads its masters once it is created. Ids are
 * compared as text, so their order counts too.
 */
import { eventsOf } from '#demo-server/subjects/tenant-settings/event-log';
import { mastersOf } from '#demo-server/subjects/users/masters';
import { Component } from '@angular/core';
import { Router } from '@angular/router';
import { demoMasters } from '#demo-server/subjects/users/demo-masters';
import { AlertService } from '#core/alert.service';
import { reportTeamPerformance } from '#protocol/reports/paths';
import { TestClient } from '#testing/test-client';
import { GlobalMasterComponent } from './global-master.component';

const idOf = (name: string) =>
  demoMasters()
    .flatMap(({ FilterCol }) => FilterCol)
    .find(({ MasterDataName }) => MasterDataName === name)?.MasterDataID;
/**
 * An unknown name gives undefined, which `join` turns into an empty piece such as "1,,2", so a
 * misspelt name shows as a mismatch and not as an error.
 */
const idsOf = (...names: string[]) => names.map(idOf).join();

/** The widget in a form whose user starts with these values, and what it tells the form. */
async function openForm(
  names: string[],
  { failures = 0, masters = demoMasters(), inputKeys = idsOf(...names) } = {},
) {
  const told: string[] = [];
  @Component({
    template: '<app-global-master [inputKeys]="inputKeys" (checkedKeys)="told.push($event)" />',
    imports: [GlobalMasterComponent],
  })
  class Form {
    protected readonly inputKeys = inputKeys;
    protected readonly told = told;
  }
  const client = new TestClient({ user: 'admin' });
  // Works on the tenant's array in place, and takes out only as many entries as it puts in.
  mastersOf(client.tenant).splice(0, masters.length, ...masters);
  const path = reportTeamPerformance.getMaster;
  client.world.faults.push({ path, times: failures, status: 500, delay: 0 });
  client.get(Router).resetConfig([{ path: '**', component: Form }]);
  await client.open('/admin/form');
  const click = async (label: string) => {
    // Looked up anew for each click, since ticks change what is listed. An absent label is passed
    // over silently, so the next expectation has to catch it.
    const labels = [...client.element().querySelectorAll('label')];
    labels.find((one) => one.textContent.trim() === label)?.click();
    await client.settle();
  };
  return { client, told, click };
}

it('opens the masters with ticks, and tells every change', async () => {
  const { client, told, click } = await openForm(['North', 'Groningen']);
  expect(client.text()).toContain('Utrecht');
  expect(client.text()).not.toContain('Rotterdam');
  expect(client.text()).not.toContain('Crane operator');
  expect(told).toEqual([]);

  await click('Utrecht');
  // The regions come before the cities, so this tick drops Groningen and Utrecht.
  await click('South');

  // A tick takes those of the masters after its own.
  expect(told).toEqual([idsOf('North', 'Groningen', 'Utrecht'), idsOf('North', 'South')]);
  expect(client.text()).toContain('Rotterdam');

  await click('South');
  expect(told.at(-1)).toBe(idsOf('North', 'Groningen', 'Utrecht')); // a slip costs nothing
  // Ticking "South" again drops both cities, and the click on Groningen then brings back that one
  // alone.
  await click('South');
  await click('Groningen');
  expect(told.at(-1)).toBe(idsOf('North', 'South', 'Groningen'));
});

it('names the values that a tick takes from later masters, until it is taken back', async () => {
  const { client, click } = await openForm(['North', 'Day', 'First aid']);
  const told = () => client.get(AlertService).latest()?.text;
  await click('South');
  expect(told()).toBe('This has also unticked “Day”, “First aid”.');
  await click('South');
  expect(told()).toBeUndefined();
  // "First aid" can be taken a second time only because unticking "South" gave it back.
  await click('Late');
  expect(told()).toBe('This has also unticked “First aid”.');
});

it('tells once more when narrowing has taken a tick', async () => {
  const { told, click } = await openForm(['Rotterdam', 'North', 'South'], {
    masters: demoMasters().reverse(),
  });
  // Reversed, the cities come before the regions. Unticking "South" first tells Rotterdam and
  // North; then Rotterdam no longer fits the regions left, and a second message tells North alone.
  await click('South');
  expect(told).toEqual([idsOf('Rotterdam', 'North'), idsOf('North')]);
});

it('leaves later masters alone when all that a search shows is ticked', async () => {
  const { client, told, click } = await openForm(['Groningen', 'Hull care']);
  const [search] = client
    .element()
    .querySelectorAll<HTMLInputElement>('[type="search"][aria-label*="City"]');
  await client.fill(search, 'utr');
  // Ticks just Utrecht, the match for "utr"; Groningen, which the search hides, stays ticked as
  // well.
  await click('Select all');
  expect(told.at(-1)).toBe(idsOf('Groningen', 'Utrecht', 'Hull care'));
});

it('tells a value that is no longer offered until somebody takes it', async () => {
  const gone = '305';
  const { told, click } = await openForm([], { inputKeys: `${idsOf('North')},${gone}` });
  // The id that no master offers is kept through other ticks and goes last, until its own entry is
  // clicked.
  await click('South');
  await click('305 (no longer offered)');
  expect(told).toEqual([`${idsOf('North', 'South')},${gone}`, idsOf('North', 'South')]);
});

// With two retries there are three attempts: after two failures the third succeeds, while three
// failures use them up.
it.each([
  [2, 'Region'],
  [3, 'This could not be loaded'],
])('logs %i failures in a row, and then shows: %s', async (failures, shown) => {
  const { client } = await openForm([], { failures });
  expect(client.text()).toContain(shown);
  // Splitting at a word gives one piece more than the word occurs.
  const logged = () => JSON.stringify(eventsOf(client.tenant)).split('bindMasterData').length - 1;
  await expect.poll(logged).toBe(failures);
});
