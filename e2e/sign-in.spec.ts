/*
 * Goes through the ways of signing in: by name, by a link, through a company account, by PIN and
 * with a forgotten password, and through what can go wrong on the way. The tests prepare accounts,
 * links, splashes and faults directly in the world behind the server, then act in the browser as a
 * user would. Service workers are blocked for the file, except in the one group that is about
 * them.
 */
import { expect } from '@playwright/test';
import { demoPassword } from '#demo-server/demo-accounts';
import { outsideOf } from '#demo-server/outside/memory';
import { splashesOf } from '#demo-server/subjects/content/splash';
import { accountOf, tenantOf } from '#testing/signed-calls';
import { test } from './test';

// Requests that a service worker makes pass by page.route, so the first test could not hold its
// request back.
test.use({ serviceWorkers: 'block' });

test('ends an attempt that the server never answers', async ({ page }) => {
  let isAsked = false;
  // Set up once the page is open, it sometimes misses the request.
  await page.route(/\/User\/Signin/, () => (isAsked = true));
  // The clock has to be replaced before the page loads, so that the page's timers run on it.
  await page.clock.install();
  await page.goto('/login');
  await page.getByLabel('Username / Email ID').fill('learner');
  await page.getByLabel('Password', { exact: true }).fill(demoPassword);
  await page.keyboard.press('Enter');
  // Time may jump only once the request is out; earlier, the jump would pass before there was
  // anything to give up.
  await expect.poll(() => isAsked).toBe(true);
  await page.clock.fastForward(60_000);
  await expect(page.getByRole('alert')).toContainText('the learning service cannot be reached');

  // The form is still filled in, so one press is enough now that requests get through.
  await page.unroute(/\/User\/Signin/);
  await page.getByRole('button', { name: 'Sign in', exact: true }).click();
  await expect(page).toHaveURL(/\/b2b\/index/);
});

test('a link from a mail waits for whoever signs in, when somebody else has closed the browser', async ({
  signedInAs,
  world,
}) => {
  // The test holds on to the object it puts into the map, and later sees on it that the link was
  // opened.
  const link = { userID: 0, page: ['learningpath'], signsIn: false, isOpened: false };
  outsideOf(world).deepLinks.set('abc', link);
  const page = await signedInAs('manager');
  // Runs before the page's own scripts at each load, and makes the last closing look an hour old.
  await page.addInitScript(() => {
    localStorage.setItem('closeTime', String(new Date(Date.now() - 3_600_000)));
  });
  await page.goto('/deeplinkurl/abc');
  await expect(page).toHaveURL(/\/login/);
  await page.getByLabel('Username / Email ID').fill('learner');
  await page.getByLabel('Password', { exact: true }).fill(demoPassword);
  await page.keyboard.press('Enter');
  await expect(page).toHaveURL('/b2b/learningpath');
  await expect.poll(() => link.isOpened).toBe(true);
});

test('a double click on a link that signs in opens two tabs, and both come in', async ({
  signedInAs,
  world,
}) => {
  const { id } = accountOf(world, 'b2b', 'learner').person;
  outsideOf(world).signOnIds.set('once', id);
  const page = await signedInAs('manager');
  // Both tabs belong to one context and so share cookies and storage. They open the same link at
  // the same time, as a double click would.
  const tabs = [page, await page.context().newPage()];
  await Promise.all(tabs.map((tab) => tab.goto('/sso/once')));
  for (const tab of tabs) await expect(tab).toHaveURL('/b2b/index');
});

test('whoever goes back from the company’s sign-in can sign in by name', async ({ signedInAs }) => {
  const page = await signedInAs(undefined, 'external');
  await page.goto('/login');
  await page.getByRole('button', { name: 'Company account' }).click();
  // The browser must have left for the other site before going back means anything.
  await page.waitForURL(/authorize/);
  await page.goBack();
  await expect(page.getByLabel('Username / Email ID')).toBeVisible();
});

test('lets somebody with an older Safari in', async ({ page }) => {
  // Older Safari has no URL.parse; it is removed before the client's scripts can run.
  await page.addInitScript(() => Reflect.deleteProperty(URL, 'parse'));
  await page.goto('/login');
  await page.getByLabel('Username / Email ID').fill('learner');
  await page.getByLabel('Password', { exact: true }).fill(demoPassword);
  await page.keyboard.press('Enter');
  await expect(page).toHaveURL(/\/b2b\/index/);
});

test('begins each page before the home page at its title', async ({ page, world }) => {
  const splashes = splashesOf(tenantOf(world, 'b2b'));
  const long = '<p>Please read all of this.</p>'.repeat(60);
  // Changes the world's own list in place: two splashes stay, and both get a text of 60
  // paragraphs, too long to show at once.
  splashes.splice(2);
  for (const [at, one] of splashes.entries()) {
    splashes[at] = { ...one, uploadType: 'Text', splashText: long };
  }
  await page.goto('/login');
  await page.getByLabel('Username / Email ID').fill('manager');
  await page.getByLabel('Password', { exact: true }).fill(demoPassword);
  await page.keyboard.press('Enter');
  const dialog = page.locator('#splash_slider');
  await expect(dialog.getByRole('heading', { name: 'Helmets on the quay' })).toBeInViewport();
  // Leaves the dialog scrolled to its end. If the next page kept that position, its title would be
  // out of view.
  await dialog.getByText('Please read').last().scrollIntoViewIfNeeded();
  await dialog.getByRole('button', { name: 'I agree' }).click();
  await expect(dialog.getByRole('heading', { name: 'New walkways' })).toBeInViewport();
});

test('keeps an administrator of the coaching edition signed in', async ({ page, server }) => {
  const root = server.addressOf('coaching');
  await page.goto(`${root}/quenby/login`);
  await page.getByLabel('PIN').fill('4004');
  await page.getByRole('button', { name: 'Sign in', exact: true }).click();
  await expect(page).toHaveURL(/\/quenby\/chat/);
  // The reload shows that the sign-in outlasts the page, and the visit to /admin that it holds
  // there too.
  await page.reload();
  await expect(page.getByText('You have no conversations yet')).toBeVisible();
  await page.goto(`${root}/admin`);
  await expect(page.getByRole('heading', { name: 'Administration' })).toBeVisible();
});

test('takes a code at once from whoever has asked for it by a double click', async ({ page }) => {
  await page.goto('/login');
  await page.getByRole('button', { name: /Forgot/ }).click();
  await page.getByLabel('Username / Email ID').fill('learner');
  await page.getByRole('button', { name: 'Send me a code' }).click();
  const code = page.getByLabel('Code from the e-mail');
  await expect(code).toBeFocused();
  await page.getByRole('button', { name: 'Check the code' }).hover();
  // A press with a click count of 2 is the second half of a double click, and it lands on the
  // button that has now appeared under the mouse.
  await page.mouse.down({ clickCount: 2 });
  await page.mouse.up({ clickCount: 2 });
  await page.keyboard.type('12');
  await expect(code).toHaveValue('12');
});

test('gives a new password to somebody who only uses the keyboard', async ({ page, world }) => {
  const { keyboard } = page;
  // Never sets the focus itself but expects the form to have moved it there. The text is a
  // function, because the code can be read only after its mail has gone out.
  const enter = async (label: string, text: () => string) => {
    await expect(page.getByLabel(label, { exact: true })).toBeFocused();
    await keyboard.type(text());
  };
  // Takes the first six digits in a row from the latest mail, or an empty text if there is none.
  const code = () => /\d{6}/.exec(world.outbox.at(-1)?.body ?? '')?.[0] ?? '';
  const password = () => 'Lighthouse7';
  await page.goto('/login');
  await page.getByRole('button', { name: 'Forgot password' }).press('Enter');
  await enter('Username / Email ID', () => 'learner');
  await keyboard.press('Enter');
  await enter('Code from the e-mail', code);
  await keyboard.press('Enter');
  await enter('New password', password);
  // One more stop lies between the two password fields, hence two Tabs.
  await keyboard.press('Tab');
  await keyboard.press('Tab');
  await enter('New password again', password);
  await keyboard.press('Enter');
  await expect(page.getByText('The password was changed')).toBeVisible();
});

test('a press counts though an answer moves the button away from the mouse', async ({
  page,
  server,
}) => {
  await page.goto(`${server.addressOf('b2c')}/b2cdistributor/%25/!/x/y`);
  await page.getByLabel('ARN number').fill('999');
  const button = page.getByRole('button', { name: 'Send me a code' });
  const { x = 0, y = 0 } = (await button.boundingBox()) ?? {};
  // Presses just 3 pixels below the upper edge, so that even a small move downwards takes the
  // button away from the mouse.
  await page.mouse.move(x + 20, y + 3);
  await page.mouse.down();
  // The mouse button stays down until the answer has come, so press and release fall on different
  // layouts.
  await expect(page.getByText('There is no account with this number')).toBeVisible();
  await page.mouse.up();
  await expect(page.getByText('M-PIN Required')).toBeVisible();
});

/**
 * These functions are sent to the browser as text, so they can use nothing from around them.
 */
const changes: Readonly<Record<string, (button: HTMLButtonElement) => void>> = {
  'is gone': (button) => (button.style.display = 'none'),
  'can’t be pressed any more': (button) => (button.disabled = true),
  'lies under a dialog': (button) => {
    const dialog = document.createElement('dialog');
    button.ownerDocument.body.append(dialog);
    dialog.showModal();
  },
};
for (const [what, change] of Object.entries(changes)) {
  test(`a press doesn't reach a button that ${what}`, async ({ page }) => {
    await page.goto('/login');
    const button = page.getByRole('button', { name: 'Forgot password' });
    await button.hover();
    // A handle keeps to the element itself; a locator by role would no longer find the button once
    // it is hidden.
    const element = await button.elementHandle();
    await element.evaluate((one) => one.addEventListener('click', () => (one.id = 'clicked')));
    await page.mouse.down();
    // With the button moved 80 pixels away, the browser makes no click on it of its own accord.
    // The id would change only if the page passed the press on.
    await element.evaluate((one) => ((one as HTMLElement).style.translate = '0 80px'));
    await element.evaluate(change as (one: Node) => void);
    await page.mouse.up();
    expect(await element.getAttribute('id')).not.toBe('clicked');
  });
}

test.describe('through the service worker', () => {
  test.use({ serviceWorkers: 'allow' });

  test('somebody with an “ü” in his user code learns', async ({ signedInAs, world }) => {
    Object.assign(accountOf(world, 'b2b', 'learner').person, { UserCode: 'jürgen' });
    const page = await signedInAs('jürgen');
    await page.goto('/b2b/index');
    // The worker may take over only after the first load; the reload then surely goes through it.
    await page.waitForFunction(() => navigator.serviceWorker.controller);
    await page.reload();
    await expect(page.getByText('Recently assigned')).toBeVisible();
    await expect(page.getByText('no longer signed in')).toBeHidden();
  });
});

test('whoever was here before needn’t wait for a slow service to see the sign-in', async ({
  signedInAs,
  world,
}) => {
  const page = await signedInAs();
  await page.goto('/login');
  await expect(page.locator('app-auth form')).toBeVisible();
  // The answer takes 30 seconds and the form is given 15, so it appears in time only if it doesn't
  // wait. The fault is added after the first visit, which has to run at normal speed.
  world.faults.push({ path: 'v1/DomainSettings', times: 99, status: 200, delay: 30_000 });
  await page.reload();
  await expect(page.locator('app-auth form')).toBeVisible({ timeout: 15_000 });
});
