/*
 * Holds video and audio calls between Chromium pages that have simulated cameras and microphones,
 * and checks who sees whom. A `video` element whose clock has moved past zero counts as one
 * person, oneself included, so the counts go from 1 to 2 as the second person joins. Whether a
 * camera is on is read from the stream behind one's own picture, and that stream is taken hold of
 * before the step whose effect is tested.
 */
import { expect, type Page } from '@playwright/test';
import { findChromium } from '#tools/find-chromium';
import { test } from './test';

test.use({
  launchOptions: {
    executablePath: findChromium(),
    args: [
      '--use-fake-device-for-media-stream',
      '--use-fake-ui-for-media-stream',
      '--allow-loopback-in-peer-connection',
    ],
  },
});

/** One's own camera. */
const cameraOf = (page: Page) =>
  page
    .locator('app-publisher video')
    .evaluateHandle((one: HTMLVideoElement) => one.srcObject as MediaStream);

/** How many people one sees or hears, oneself included. */
const playing = (page: Page) =>
  page
    .locator('video')
    .evaluateAll(
      (all) => all.filter((one) => one instanceof HTMLVideoElement && one.currentTime > 0).length,
    );

test('two people see and hear each other until one leaves', async ({ signedInAs }) => {
  const client = await signedInAs('learner', 'coaching');
  const coach = await signedInAs('coach', 'coaching');
  await client.goto('/quenby/videostream');
  await expect.poll(() => playing(client)).toBe(1);
  await coach.goto('/quenby/videostream');
  await expect.poll(() => playing(coach)).toBe(2);
  await expect.poll(() => playing(client)).toBe(2);
  // A clock can also advance on sound alone. The width stays 0 until a picture's size is known, so
  // this tells that images arrive too.
  const width = (page: Page) =>
    page.locator('app-subscriber video').evaluate((one: HTMLVideoElement) => one.videoWidth);
  await expect.poll(() => width(client)).toBeGreaterThan(0);

  // Taken before the coach leaves, because the element that leads to the stream may go with the
  // page. A stream is inactive once its tracks have ended.
  const camera = await cameraOf(coach);
  await coach.getByRole('link', { name: 'To the chats' }).click();
  await expect.poll(() => camera.evaluate((media) => media.active)).toBe(false);
  await expect(client.locator('app-subscriber')).toHaveCount(0);
  await expect(client.getByText('Nobody else is here yet')).toBeVisible();

  // A call without pictures is another session, so the other person isn't there.
  await coach.goto('/quenby/audiostream');
  await expect.poll(() => playing(coach)).toBe(1);
  await expect(coach.locator('app-subscriber')).toHaveCount(0);
  await client.goto('/quenby/audiostream');
  await expect.poll(() => playing(client)).toBe(2);
});

test('a sign-in in another tab neither cuts a call nor switches on a camera', async ({
  signedInAs,
}) => {
  const client = await signedInAs('learner', 'coaching');
  const tab = await client.context().newPage();
  await client.goto('/quenby/videostream');
  await expect.poll(() => playing(client)).toBe(1);
  const camera = await cameraOf(client);
  await tab.goto('/logout');
  await expect(tab).toHaveURL(/splash/);
  await tab.goto('/quenby/login');
  await tab.getByLabel('PIN').fill('4002');
  await tab.getByRole('button', { name: 'Sign in', exact: true }).click();
  await expect(tab.getByText('Which coach suits you?')).toBeVisible();
  // Asked once, without polling: a reload would have destroyed the handle, and this call would
  // then fail instead of answering.
  expect(await camera.evaluate((media) => media.active)).toBe(true); // the page is still the same
});
