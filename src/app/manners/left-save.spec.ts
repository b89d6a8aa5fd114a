/*
 * Saves a changed record in two new worlds, once staying and once leaving for /404 after 50 ms,
 * while answers take a second. What was sent after leaving must also be found among what was sent
 * by staying.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { newWorld } from '#demo-server/new-world';
import { type Editor, editors, openRecord } from '#testing/editors';

const { setTimeout: wait } = globalThis;

const written = (body: unknown) =>
  JSON.stringify(body instanceof FormData ? [...body.entries()] : body);

/** What a save sends of a changed record, whether its page stays or is left at once. */
async function sentBy(address: string, editor: Editor, isLeft: boolean) {
  // Called twice in one test, so the former call's module has to go first.
  TestBed.resetTestingModule();
  let count = 0;
  // Counts from 0 in each run (0-0-0-0-0, 0-0-0-0-1), so that bodies with such ids can be equal in
  // both.
  vi.spyOn(crypto, 'randomUUID').mockImplementation(() => `0-0-0-0-${count++}`);
  const { button, client } = await openRecord(newWorld(), address, editor);
  const texts = 'main form :is(input:not([type]), [type=text], textarea):enabled:not([readonly])';
  const field = [...client.element().querySelectorAll<HTMLInputElement>(texts)].find(
    (one) => /^[^@{<]*[a-z]{3}[^@{<]*$/i.test(one.value) && !one.closest('[hidden]'),
  );
  if (field) await client.fill(field, `${field.value}q`);
  // Marks where the save begins, leaving out what opening the record has sent.
  const before = client.requests.length;
  client.world.faults.push({ path: '', times: 99, status: 200, delay: 1000 });
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  button()?.click();
  await vi.advanceTimersByTimeAsync(50);
  const { questions } = client.get(ConfirmDialogService);
  if (isLeft) {
    const isAway = () => location.pathname === '/404';
    void client.get(Router).navigateByUrl('/404');
    await vi.waitUntil(() => isAway() || questions().length, { timeout: 20_000 });
    for (const question of questions()) question.answer(true);
    await vi.waitUntil(isAway, { timeout: 20_000 });
  }
  // Questions are answered in each round, since a save may ask only after an earlier answer has
  // come.
  for (let second = 0; second < 8; second++) {
    for (const question of questions()) question.answer(true);
    await vi.advanceTimersByTimeAsync(1000);
    await new Promise((resolve) => wait(resolve));
  }
  // The second call opens its record in real time again.
  vi.useRealTimers();
  return client.requests
    .slice(before)
    .filter(({ method, url }) => method !== 'GET' && !url.endsWith('/Logging'))
    .map(({ body, url }) => [new URL(url).pathname, written(body)]);
}

// The codes of the workflow's stages go on counting in the next world.
const lists = editors.filter(([address]) => address !== 'requests/workflow');

it.each(lists.map(([address, editor = {}]) => [address, editor] as const))(
  '%s saves the same when its page is left before the answer',
  async (address, editor) => {
    const stayed = await sentBy(address, editor, false);
    const left = await sentBy(address, editor, true);
    // An empty list is contained in any other, so the check below would pass without a single
    // request.
    expect(left.length).toBeGreaterThan(0);
    // Goes one way and ignores the order: whoever stays may send more, but nothing sent after
    // leaving may be missing there.
    expect(stayed).toEqual(expect.arrayContaining(left));
  },
);
