/*
 * Runs the venue list and the editor as a user would, against a demo server in its own world for
 * each test. The tests click and type by the visible texts, then look at the page, at the last
 * request sent, or at the rooms that the server holds. openVenue prepares the world, signs in and
 * hands back what a test needs to go on.
 */
import { newWorld } from '#demo-server/new-world';
import { roomsOf } from '#demo-server/subjects/classroom/venues';
import { classroomTrainingModuleKeys as paths } from '#protocol/classroom/paths';
import { encryptText } from '#protocol/signing/encryption';
import { tenantOf } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';

/**
 * The map setting has to be changed before the client is made and opens a page, since the form
 * reads it from the session. An empty `id` stands for a new venue.
 */
async function openVenue(id: string, mapped = 'Yes') {
  const world = newWorld();
  tenantOf(world, 'b2b').settings['rbtMapEnable'] = mapped;
  const client = new TestClient({ user: 'admin', world });
  await client.openEntry('venuelist');
  // The list is opened first because its address shows the path before the page name, which the
  // address of the editor needs too.
  const entry = location.pathname.replace(/venuelist$/, '');
  // Without an ID the address ends in “addvenue”, with no slash after it.
  const open = () => client.open(`${entry}addvenue${id && `/${id}`}`);
  // The body of the last save, or undefined if none was sent. Tests rely on that to show that a
  // save was held back.
  const sent = () =>
    client.requests
      .filter(({ method, url }) => method === 'POST' && url.endsWith(paths.venueListDetails))
      .map(({ body }) => body)
      .at(-1);
  return { client, open, sent };
}

/**
 * Room 2 as links address it. A plain 2 would not be the form in which the list writes IDs.
 */
const room = encryptText('2');

it('lists the rooms of venues that are looked for, and keeps those that trainings need', async () => {
  const { client } = await openVenue('');
  await client.type('Venue', 'gate');
  await client.click('Search');
  expect(client.text()).toContain('room 3');
  expect(client.text()).not.toContain('berth 4');

  // Room 2 is used by trainings, so the server refuses. The row stays ticked, which the way to the
  // editor and back has to preserve along with the search.
  await client.tick('room 2');
  await client.click('Deactivate');
  expect(client.text()).toContain('Venue is linked with trainings');
  client.element().querySelector<HTMLElement>('tbody a')?.click();
  await client.settle();
  expect(location.pathname).toContain('addvenue');
  await client.click('Cancel');
  expect(client.text()).toContain('1 ticked');
  expect(client.text()).not.toContain('berth 4');

  // Room 2 is still ticked from before, so this removes its tick. Only room 3 is then sent, and
  // the request succeeds.
  await client.tick('room 2');
  await client.tick('room 3');
  await client.click('Deactivate');
  expect(client.text()).toContain('Venue deactivated successfully');
  // The rooms are counted from 0, so index 2 is room 3.
  expect(roomsOf(client.tenant)[2]?.isActive).toBe(false);

  client.element().querySelector<HTMLElement>('[aria-label="Gatehouse, room 3"]')?.click();
  await client.settle();
  await client.click('Delete');
  expect(client.text()).toContain('Delete “Gatehouse, room 3”?');
});

it('begins a new venue at the tenant’s own address', async () => {
  const { client, open, sent } = await openVenue('');
  await open();
  // Saving the untouched form must show what is missing and send nothing.
  await client.click('Save');
  expect(client.text()).toContain('Say how many people it holds.');
  expect(sent()).toBeUndefined();

  await client.type('Venue', 'Old Mill');
  await client.type('Room or area', 'attic');
  await client.type('Seats', '14');
  await client.click('Save');
  expect(client.text()).toContain('Venue added successfully!!');
  const save = client.element().querySelector<HTMLButtonElement>('form .defalut_btn');
  expect(save?.disabled).toBe(true); // a second click would add another venue
  // Comparing the entries as a list also checks the order of the fields and their types: seats are
  // sent as the text '14', but meters as the number 50.
  expect(Object.entries(sent() as object)).toEqual([
    ['venueID', 0],
    ['venueDetailID', '0'],
    ['domainID', 20184],
    ['name', 'Old Mill'],
    ['detailName', 'attic'],
    ['capacity', '14'],
    ['detailType', ''],
    ['contactPerson', ''],
    ['company', ''],
    ['email', ''],
    ['phone', ''],
    ['address', ''],
    ['googleaddress', 'Quay 7, 2511 The Hague'],
    ['description', ''],
    ['meters', 50],
    ['latitude', '52.0705'],
    ['longitude', '4.3007'],
    ['venueType', 'Internal'],
    ['trainingLinked', ''],
    ['activeFlag', true],
    ['response', ''],
  ]);
});

it('leaves out the place of a venue outside that nobody has set', async () => {
  const { client, open, sent } = await openVenue('');
  await open();
  expect(client.text()).toContain('Attendance by code counts only near this place.');
  // The new venue began with the tenant's place. Changing the type takes that place away, so none
  // of its three values may reach the server.
  await client.click('External');
  expect(client.text()).not.toContain('Attendance by code counts only near this place.');
  await client.type('Venue', 'Hotel Elbe');
  await client.type('Room or area', 'attic');
  await client.type('Seats', '14');
  await client.click('Save');
  expect(sent()).toMatchObject({ googleaddress: '', latitude: '', longitude: '' });
});

it('says at the address that codes count at the tenant’s place, until another one is chosen', async () => {
  const { client, open } = await openVenue('');
  await open();
  // This is the postal address, which doesn't move the place on the map. The hint therefore has to
  // name the tenant's address, where codes still count.
  await client.fill('#venue-address', 'Scheldelaan 120, Antwerp');
  const below = () =>
    client.element().querySelector('#venue-address')?.parentElement?.textContent ?? '';
  expect(below()).toContain('only near Quay 7, 2511 The Hague');
  expect(client.text()).not.toContain('only near this place');
  // Once a place has been looked up, the hint at the address goes and the one for the chosen place
  // appears.
  await client.fill('#venue-place', 'lighthouse lane');
  await client.click('Show');
  expect(below()).not.toContain('only near');
  expect(client.text()).toContain('only near this place');
});

it('keeps the address of a venue outside that was typed first, without the tenant’s place', async () => {
  const { client, open, sent } = await openVenue('');
  await open();
  // The address is typed but not looked up, so the position is still the tenant's when the type
  // changes. The position must go, and the typed address must stay.
  await client.fill('#venue-place', 'Harbour 3, Hamburg');
  // Going back and forth makes sure that a later change of type doesn't remove the address either.
  for (const type of ['External', 'Internal', 'External']) await client.click(type);
  await client.type('Venue', 'Hotel Elbe');
  await client.type('Room or area', 'attic');
  await client.type('Seats', '14');
  await client.click('Save');
  const place = { googleaddress: 'Harbour 3, Hamburg', latitude: '', longitude: '' };
  expect(sent()).toMatchObject(place);
});

it.each(['Yes', 'No'])('changes a room and keeps its position, with a map: %s', async (mapped) => {
  const { client, open, sent } = await openVenue(room, mapped);
  const before = roomsOf(client.tenant)[1];
  // The room is made inactive so that the test would notice if saving switched it on again. It is
  // replaced by a copy, which leaves `before` as it was for the comparison below.
  if (before) roomsOf(client.tenant)[1] = { ...before, isActive: false };
  await open();
  // Without a map the user can't see the position, yet it has to be sent back unchanged in both
  // cases.
  expect(Boolean(client.element().querySelector('app-place-map'))).toBe(mapped === 'Yes');
  await client.type('Seats', '30');
  await client.click('Save');
  expect(client.text()).toContain('Venue Detail Modified Successfully');
  expect(sent()).toMatchObject({ venueDetailID: 2, latitude: '52.0705', longitude: '4.3007' });
  // Everything but the seats must be as it was stored, including fields that the form doesn't
  // show.
  expect(roomsOf(client.tenant)[1]?.record).toMatchObject({
    ...before?.record,
    ...{ venueDetailID: 2, domainID: 20184, venueID: 1, capacity: '30', activeFlag: false },
  });
});

it('saves no room before the map has found the address that is to be shown', async () => {
  const { client, open, sent } = await openVenue(room);
  await open();
  await client.fill('#venue-place', 'lighthouse lane');
  // Both clicks happen while the search for the address is under way. Saving then would send the
  // old position with the new address.
  await Promise.all([client.click('Show'), client.click('Save')]);
  expect(sent()).toBeUndefined();
  expect(client.text()).not.toContain('The map is still looking');
  // The search is over by now, so the same click sends the position that was found.
  await client.click('Save');
  expect(sent()).toMatchObject({ latitude: '51.9201', longitude: '4.4812' });
});

it('shows no form before the stored venue is there', async () => {
  const { client, open } = await openVenue(room);
  // The fault applies to one request only, so the first load fails and “Try again” succeeds.
  client.world.faults.push({ path: paths.getModifyVenueList, times: 1, status: 500, delay: 0 });
  await open();
  expect(client.text()).toContain('This could not be loaded');
  expect(client.text()).not.toContain('Save');
  await client.click('Try again');
  expect(client.element().querySelector<HTMLInputElement>('#venue-room')?.value).toBe('room 2');
});

it('shows no form for an address that no link has made', async () => {
  // An ID that can't be decrypted must not be taken for 0, or a broken link would open the form
  // for a new venue.
  const { client, open } = await openVenue('nonsense');
  await open();
  expect(client.text()).toContain('This can’t be found');
  expect(client.text()).not.toContain('Save');
});
