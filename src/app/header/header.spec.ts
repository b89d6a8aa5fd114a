/*
 * Drives the header through a TestClient against a demo world and checks what the user gets to
 * see: the count at the bell, the list behind it, pictures with and without a network, and the
 * entries of the account menu. The tests open an address, act on elements by selector, then read
 * the page, the recorded requests or the router's events. Faults pushed into the client's world
 * make chosen requests fail or answer late, which sets the order in which answers come. What the
 * tests on news expect follows from how Notifications weighs the last count against the number
 * already seen.
 */
import { TestBed } from '@angular/core/testing';
import { NavigationStart, Router } from '@angular/router';
import { newWorld } from '#demo-server/new-world';
import { notification } from '#protocol/home/paths';
import { TestClient } from '#testing/test-client';
import { TestPhone } from '#testing/test-phone';

/**
 * Looks the element up anew each time, as rows and badges come and go. Null means it isn't there,
 * which several tests take as proof that the list has closed or the badge has gone.
 */
const find = (client: TestClient, selector: string) =>
  client.element().querySelector<HTMLElement>(selector);

/**
 * A scripted click() fires no pointer events, so the pointerdown is sent by hand before it. A
 * missing target is passed over silently, and only the expectation that follows can notice it.
 */
async function press(client: TestClient, selector: string) {
  const target = find(client, selector);
  target?.dispatchEvent(new Event('pointerdown', { bubbles: true, composed: true }));
  target?.click();
  await client.settle();
}

it('shows news until a press beside them, and counts only what nobody has seen', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/elearn');
  expect(find(client, '#dotanimat')?.textContent.trim()).toBe('3');

  await press(client, '#m_topbar_notification_icon');
  expect(find(client, '#hidediv')?.querySelectorAll('li')).toHaveLength(3);
  // Marks where the removal's own requests begin, so that those of the page and of the first list
  // stay out.
  const before = client.requests.length;
  await press(client, '#hidediv li button');
  expect(find(client, '#hidediv')?.querySelectorAll('li')).toHaveLength(2);
  // The lookbehind takes the word after "Notification/". Other addresses give undefined, which the
  // filter drops.
  const asked = client.requests
    .slice(before)
    .map(({ url }) => /(?<=Notification\/)\w+/.exec(url)?.[0]) // the event log may come in between
    .filter(Boolean);
  // The list is asked for again only after the removal has been answered, and it brings the count
  // along, so no third request follows.
  expect(asked).toEqual(['Remove', 'CategoryWise']);
  // The pressed button goes with its row. Without remove() handing the focus to a neighbour, it
  // would be lost.
  expect(document.activeElement?.closest('#hidediv li')).not.toBeNull(); // keyboards go on there

  await press(client, '#content');
  expect(find(client, '#hidediv')).toBeNull();
  await client.open('/b2b/catalogue/elearn');
  // Opening the list stored all its news as seen. With nothing new since then the difference is 0,
  // and 0 shows no badge.
  expect(find(client, '#dotanimat')).toBeNull();
});

it('leads from the administration to the learner’s page that the news are about', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.open('/admin/subpagelist/1');
  await press(client, '#m_topbar_notification_icon');
  await client.click('New for you');
  // The address is built from the tenant's model and the row's path, so it leaves /admin behind.
  expect(location.pathname).toBe('/b2b/elearn');
});

it('takes no older count that arrives after the user has removed something', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/elearn');
  const path = notification.getCatrgiryWiseNotification;
  const rows = () => find(client, '#hidediv')?.querySelectorAll('li').length;
  const before = client.requests.length;
  // Status 200 with a delay means a good answer that comes late. It holds up one request only, so
  // the list can overtake the count, which uses the same path.
  client.world.faults.push({ path, times: 1, status: 200, delay: 2000 });
  const opened = client.open('/b2b/catalogue/elearn');
  const asked = () => client.requests.slice(before).filter(({ url }) => url.includes(path));
  // The count must have used up the fault before the bell is clicked, or the list would be the one
  // held up.
  await vi.waitFor(() => expect(asked()).toHaveLength(1));
  // Plain clicks with waitFor, since press() would settle in between while the old count is still
  // on its way.
  find(client, '#m_topbar_notification_icon')?.click();
  await vi.waitFor(() => expect(rows()).toBe(3));
  find(client, '#hidediv li button')?.click();
  await vi.waitFor(() => expect(rows()).toBe(2));
  await opened;
  await press(client, '#content');
  // The list's count of 2 has replaced the pending one. Had the older 3 been taken over, 3 - 2 = 1
  // would show here.
  expect(find(client, '#dotanimat')).toBeNull();
});

it('keeps counting news that didn’t arrive', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/elearn');
  const path = notification.getCatrgiryWiseNotification;
  client.world.faults.push({ path, times: 9, status: 500, delay: 0 });
  // The click counts all three as seen at once, but stores nothing. When the list fails, the
  // stored number comes back, so 3 - 0 = 3 are still new.
  await press(client, '#m_topbar_notification_icon');
  // Drops the faults that are left over, so that the next page gets its count.
  client.world.faults.length = 0;
  await client.open('/b2b/catalogue/elearn');
  expect(find(client, '#dotanimat')?.textContent.trim()).toBe('3');
});

it('keeps the last news when new ones don’t come, and closes them behind the pointer', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/elearn');
  await press(client, '#m_topbar_notification_icon');
  // Plays the pointer leaving the list for relatedTarget. The own property covers the event's
  // getter, so the handler reads the given movement.
  const leave = async (relatedTarget: Element | null, movementX: number) => {
    const event = new MouseEvent('mouseleave', { relatedTarget });
    find(client, '#hidediv')?.dispatchEvent(
      Object.defineProperty(event, 'movementX', { value: movementX }),
    );
    await client.settle();
  };
  await leave(find(client, '#content'), 0); // a removed row went from under it
  // The header counts as part of the way to the list, so it stays open. The same movement onto the
  // content closes it.
  await leave(find(client, '#HeaderDiv'), 3);
  expect(find(client, '#hidediv')).not.toBeNull();
  await leave(find(client, '#content'), 3);
  expect(find(client, '#hidediv')).toBeNull();

  client.world.faults.push({
    path: notification.getCatrgiryWiseNotification,
    times: 9,
    status: 500,
    delay: 0,
  });
  // The request fails this time, and the three rows come from the first opening.
  await press(client, '#m_topbar_notification_icon');
  expect(find(client, '#hidediv')?.querySelectorAll('li')).toHaveLength(3);

  client.world.faults.push({
    path: notification.botificationRemove,
    times: 1,
    status: 500,
    delay: 0,
  });
  // A failed removal doesn't reload the rows. Its message appears within the list itself.
  await press(client, '#hidediv li .icon-button');
  expect(find(client, '#hidediv')?.textContent).toContain('Something went wrong');
});

it('keeps the user’s photo for times without a network', async () => {
  const phone = new TestPhone();
  // The phone's store is keyed by the encoded address, with %20, while the src attribute keeps the
  // plain space.
  phone.disk.web.set(`${location.origin}/people/ana%20l.png`, 'photo');
  const world = newWorld();
  const person = world.tenants[0]?.accounts[0]?.person;
  // Of the server's file path only the part from "people" on ends up in the address. The phone's
  // copy also loses the space: "ana l.png" becomes "anal.png".
  Object.assign(person ?? {}, { UserPhoto: 'D:\\Photos\\people\\ana l.png' });
  const client = new TestClient({ user: 'learner', device: phone, world });
  await client.open('/b2b/elearn');
  const photo = () => find(client, '.user-photo')?.getAttribute('src');
  expect(photo()).toBe(`${location.origin}/people/ana l.png`);

  phone.isOnline.set(false);
  await client.settle();
  expect(photo()).toBe('/device-files/data/commonImages/anal.png');
});

it('shows the phone’s copy of the tenant’s logo without a network', async () => {
  const phone = new TestPhone();
  const world = newWorld();
  Object.assign(world.tenants[0]?.settings ?? {}, { brProjectLogo: '/files/our new logo.svg?v=2' });
  // Offline before the client starts, so the copy's name must come from the setting alone: folder,
  // spaces and "?v=2" all fall away.
  phone.isOnline.set(false);
  const client = new TestClient({ user: 'learner', device: phone, world });
  await client.open('/b2b/elearn');
  expect(find(client, '.logo_new')?.getAttribute('src')).toBe(
    '/device-files/data/commonImages/ournewlogo.svg',
  );
});

it('sends a picture of the page to the support desk, where the device can take one', async () => {
  const phone = new TestPhone();
  const entries = async () => {
    const client = new TestClient({ user: 'learner', tenant: 'external', device: phone });
    await client.open('/b2b/elearn');
    await press(client, 'app-account-menu button');
    return [...client.element().querySelectorAll<HTMLElement>('.account li > *')];
  };
  const named = (all: HTMLElement[]) => all.find((one) => one.textContent.includes('picture'));
  expect(named(await entries())).toBeUndefined();

  // Ends the first client's services. The phone object is kept and changed, so only its new
  // ability differs in the second round.
  TestBed.resetTestingModule();
  Object.assign(phone, {
    takesScreenshots: true,
    screenshot: () => Promise.resolve('data:image/png;base64,AA'),
  });
  const entry = named(await entries());
  const opened: unknown[] = [];
  // Subscribed before the click, because the start of the navigation is the moment to read the
  // stored picture.
  TestBed.inject(Router).events.subscribe((event) => {
    if (!(event instanceof NavigationStart)) return;
    opened.push([event.url, localStorage.getItem('screen-shot')]); // the page takes it from there
  });
  entry?.click();
  await expect.poll(() => opened).toContainEqual(['/b2b/support', 'data:image/png;base64,AA']);
});

// The profile goes only when flag and setting both say so, in either case of "Yes". The text
// 'False' counts as no, although it is truthy in JavaScript.
it.each([
  [1, 'Yes', false],
  [true, 'yes', false],
  [1, 'No', true],
  [0, 'Yes', true],
  ['False', 'Yes', true],
])(
  'with hideProfile %s and the setting “%s” offers the profile: %s',
  async (flag, setting, has) => {
    const world = newWorld();
    const [tenant] = world.tenants;
    Object.assign(tenant?.accounts[0]?.person ?? {}, { hideProfile: flag });
    Object.assign(tenant?.settings ?? {}, { txtHideProfileForSSO: setting });
    const client = new TestClient({ user: 'learner', world });
    await client.open('/b2b/elearn');
    await press(client, 'app-account-menu button');
    expect(find(client, '.account')?.textContent.includes('My profile')).toBe(has);
  },
);

it('counts the portal’s news once, when its frame opens', async () => {
  const client = new TestClient({ user: 'learner', tenant: 'b2c' });
  await client.open('/b2c/index');
  await client.open('/b2c/elearn');
  // With this edition the loader returns before it reads the page's address, so a second page
  // doesn't make it count again.
  const asked = client.requests.filter(({ url }) => url.includes(notification.getNotificationList));
  expect(asked).toHaveLength(1);
});
