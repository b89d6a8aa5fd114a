/*
 * Tests the place field through a host component, together with positionOf, which reads its
 * coordinates. The tests type into the rendered inputs or set the host's signals, let the client
 * settle, and then compare the bound place and the visible text.
 */
import { Component, signal } from '@angular/core';
import { TestClient } from '#testing/test-client';
import { PlaceMap } from './place-map';
import { noPlace, type Place, positionOf } from './places';

@Component({
  template: `
    <app-place-map id="spot" locates [start]="start()" [meters]="meters()" [(value)]="place" />
  `,
  imports: [PlaceMap],
})
class SpotComponent {
  readonly start = signal('');
  readonly meters = signal(50);
  readonly place = signal<Place>(noPlace);
}

async function openSpot() {
  const client = new TestClient({ user: 'admin' });
  const host = await client.show(SpotComponent);
  // Setting value from code fires no event, so input is dispatched by hand, followed by the extra
  // events. An unknown id is skipped silently and shows only in later expectations.
  const fill = (id: string, text: string, ...events: string[]) => {
    const field = client.element().querySelector<HTMLInputElement>(`#${id}`);
    if (field) field.value = text;
    for (const name of ['input', ...events]) field?.dispatchEvent(new Event(name));
  };
  return { client, host, fill };
}

// Zero is a real coordinate and must not count as missing, whereas an empty text must not become
// 0. The last two rows lie just beyond the limits of 90 and 180 degrees.
it.each([
  ['52.1', '4.3', [52.1, 4.3]],
  ['0', '0', [0, 0]],
  ['', '4.3', undefined],
  ['north', '4.3', undefined],
  ['91', '4.3', undefined],
  ['52', '181', undefined],
])('reads "%s" and "%s" as a position: %j', (latitude, longitude, position) => {
  expect(positionOf({ address: '', latitude, longitude })).toEqual(position);
});

it('finds an address, and shows it with its circle', async () => {
  const { client, host, fill } = await openSpot();
  fill('spot', 'lighthouse lane');
  await client.click('Show');
  expect(host.place()).toEqual({
    address: 'Lighthouse Lane 9, 3011 Rotterdam',
    latitude: '51.9201',
    longitude: '4.4812',
  });
  expect(client.element().querySelector('.place-pin')).toBeTruthy();

  // The pin already has a position, so typing another address only brings up the notice. Show then
  // clears it, and the failed search leaves the earlier latitude in place.
  fill('spot', 'Atlantis');
  await client.settle();
  expect(client.text()).toContain('The pin stays where it is');
  await client.click('Show');
  expect(client.text()).not.toContain('The pin stays');
  expect(client.text()).toContain('doesn’t know this address');
  expect(host.place().latitude).toBe('51.9201');
});

it('names a position that is typed, also when nobody answers', async () => {
  const { client, host, fill } = await openSpot();
  fill('spot-latitude', '52.08');
  // Only the second field gets a change event, because an address can be looked up only once both
  // coordinates are there.
  fill('spot-longitude', '4.325', 'change');
  await client.settle();
  expect(host.place().address).toBe('Station Square 1, 2515 The Hague');

  client.online = false;
  // Typing replaces one coordinate, so the longitude 4.325 from before must survive the failed
  // request.
  fill('spot-latitude', '52.07', 'change');
  await client.settle();
  expect(client.text()).toContain('You can type in the latitude and longitude');
  expect(host.place()).toMatchObject({ latitude: '52.07', longitude: '4.325' });
});

it('drops an answer that comes after another place is there', async () => {
  const { client, host } = await openSpot();
  host.start.set('Quay 7');
  const stored = { address: 'Pier', latitude: '10', longitude: '20' };
  await Promise.resolve();
  host.place.set(stored);
  await client.settle();
  expect(host.place()).toEqual(stored);
});
