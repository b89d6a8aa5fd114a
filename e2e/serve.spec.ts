/*
 * Checks the demo server from outside, by plain requests and through its page at /demo. Where a
 * test needs a certain state, it puts it straight into the world that the server works with, or
 * stores it with the server's own function.
 */
import { expect } from '@playwright/test';
import { storeCourseFile } from '#demo-server/subjects/course-admin/packages';
import type { Call } from '#demo-server/world';
import { test } from './test';

test('answers pages with the client, and never a missing file', async ({ request }) => {
  const kinds: Record<string, string> = {};
  for (const path of [
    '/login',
    '/partner.example',
    '/assets/20184/icon.svg',
    '/assets/none.svg',
    '/Download/none.xlsx',
    '/sdks/none.js',
    '/chunk-GONE1234.js',
    '/none.aspx',
    '/api/v1/none',
  ]) {
    const reply = await request.get(path);
    // Keeps the type without its parameters, so "text/html; charset=utf-8" counts as "text/html".
    kinds[path] = `${reply.status()} ${reply.headers()['content-type']?.split(';', 1)[0]}`;
  }
  expect(kinds).toEqual({
    '/login': '200 text/html',
    '/partner.example': '200 text/html',
    '/assets/20184/icon.svg': '200 image/svg+xml',
    '/assets/none.svg': '404 text/plain',
    '/Download/none.xlsx': '404 text/plain',
    '/sdks/none.js': '404 text/plain',
    '/chunk-GONE1234.js': '404 text/plain',
    '/none.aspx': '404 text/plain',
    '/api/v1/none': '404 application/json',
  });
});

test('sends the asked part of a film, also of an uploaded one', async ({ request, world }) => {
  // Twelve bytes, with "ftyp" at 4 to 7. Both ends of a range count, so bytes=4-7 asks for just
  // these four.
  const bytes = Buffer.from('....ftyp....');
  const file = { name: 'film.mp4', type: 'video/mp4', bytes };
  const query = new URLSearchParams('CourseType=Video');
  // The cast lets a call through that has no more than a file, a query and the world. The Value
  // that comes back serves as the path of the stored film.
  const { Value } = storeCourseFile({ file, query, world } as unknown as Call);
  for (const path of ['media/extinguishers.mp4', Value]) {
    const reply = await request.get(`/${path}`, { headers: { range: 'bytes=4-7' } });
    expect([reply.status(), await reply.text()]).toEqual([206, 'ftyp']);
  }
  // A range without an end runs to the last byte, here 11 of 12.
  const rest = await request.get(`/${Value}`, { headers: { range: 'bytes=8-' } });
  expect([rest.headers()['content-range'], await rest.text()]).toEqual(['bytes 8-11/12', '....']);
});

test('shows on its own page what clients asked, and lets requests fail', async ({
  page,
  request,
}) => {
  await page.goto('/demo');
  await page.getByLabel('Path').fill('v1/none');
  await page.getByLabel('Status').fill('503');
  await page.getByRole('button', { name: 'Add' }).click();
  await expect(page.getByText('v1/none: 503, 1 times')).toBeVisible();

  // The two requests go one after the other: the first uses up the single failure, the second gets
  // the usual 404.
  const statuses = [await request.get('/api/v1/none'), await request.get('/api/v1/none')];
  expect(statuses.map((reply) => reply.status())).toEqual([503, 404]);

  await page.getByRole('button', { name: 'Refresh' }).click();
  await expect(page.getByText('None is waiting.')).toBeVisible();
  await expect(page.getByText('503 GET v1/none')).toBeVisible();
});

test('opens the links of its mails in a window of their own', async ({ page, world }) => {
  const body = '<a href="/login">Sign in</a>';
  world.outbox.push({ kind: 'mail', to: 'ana@mail.example', subject: 'Welcome', body });
  await page.goto('/demo');
  await page.getByText('ana@mail.example: Welcome').click();
  // Waiting begins before the click, or a window that opens quickly could be missed.
  const opened = page.waitForEvent('popup');
  await page.frameLocator('iframe').getByRole('link').click();
  await expect((await opened).getByLabel('Username / Email ID')).toBeVisible();
});
