/*
 * Lets a client and a coach write to each other from two signed-in pages, and reads the
 * conversation from the children of `#history`, oldest first. Texts are checked together with the
 * scroll position, since a new message helps nobody if it arrives out of view. The second test
 * changes who is signed in from another tab and watches the chat that was left open.
 */
import { expect } from '@playwright/test';
import { test } from './test';

test('a client and his coach write with each other', async ({ signedInAs, server }) => {
  const client = await signedInAs('learner', 'coaching');
  const coach = await signedInAs('coach', 'coaching');
  await client.goto('/quenby/chat');
  await coach.goto('/quenby/chat');
  await coach.getByText('Ana Lindqvist').click();
  const last = (page: typeof client) => page.locator('#history > div').last();
  // Waits for the stored messages before anything is sent, so that later checks of the last
  // message can't meet a list that is still loading.
  await expect(last(coach)).toContainText('(250)');
  await expect(last(coach)).toBeInViewport();

  await client.getByLabel('Message').fill('Are you there?');
  await client.getByLabel('Message').press('Enter');
  await expect(last(coach)).toContainText('Are you there?');
  await coach.getByLabel('Message').fill('نعم، أنا هنا');
  await coach.getByRole('button', { name: 'Send' }).click();
  await expect(last(client)).toContainText('نعم، أنا هنا');
  await expect(last(client)).toHaveClass('theirs');
  await client.setViewportSize({ width: 390, height: 500 }); // room as a phone's keyboard leaves it
  await expect(last(client)).toBeInViewport();
  await coach.getByLabel('Message').fill('Please bring your notes. '.repeat(20));
  await coach.getByRole('button', { name: 'Send' }).click();
  await expect(last(client)).toContainText('notes');
  // The text has 25 × 20 = 500 characters, so its beginning could be in view while its end isn't.
  await expect(last(client).locator('time')).toBeInViewport(); // it stands at the end

  // The messages that one reads stay in their place while older ones load above them.
  const first = client.locator('#history > div').first();
  // `first` is looked up anew at each use. Once older messages are loaded it means another
  // element, so the text has to be kept to find the old one again.
  const seen = await first.innerText();
  await client.locator('#history').evaluate((list) => (list.scrollTop = 0));
  await expect(first).not.toHaveText(seen);
  await expect(
    client.getByText(seen.split('\n')[0] ?? '', { exact: true }).first(),
  ).toBeInViewport();

  // Comes last, since nothing more can be sent or loaded afterwards.
  server.close();
  await expect(client.getByText('The connection is lost')).toBeVisible();
});

test('nobody reads on, or writes, in the chat of a client who has signed out in another tab', async ({
  signedInAs,
}) => {
  const client = await signedInAs('learner', 'coaching');
  const tab = await client.context().newPage();
  await client.goto('/quenby/chat');
  const field = client.getByLabel('Message');
  const last = client.locator('#history > div').last();
  await expect(last).toContainText('(250)');
  await tab.goto('/logout');
  await expect(tab).toHaveURL(/splash/);
  await expect(client.getByText('no longer signed in')).toBeVisible();
  await expect(last).toBeHidden();
  await expect(field).toBeHidden();

  await tab.goto('/quenby/login');
  await tab.getByLabel('PIN').fill('4002');
  await tab.getByRole('button', { name: 'Sign in', exact: true }).click();
  // The client's own page wasn't reloaded: the locator that ended in (250) must now find another
  // conversation.
  await expect(last).toContainText('(200)'); // the conversation of whoever has signed in
});
