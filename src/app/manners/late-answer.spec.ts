/*
 * Changes and saves the same record in two equal worlds, once staying on the page and once leaving
 * for /404 while the answers take a second. Whoever left must stay away, see no general error and
 * have sent the same changes.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import type { DemoRequest } from '#demo-server/world';
import { AlertService } from '#core/alert.service';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { type Editor, editors, openRecord, sameWorld } from '#testing/editors';

/**
 * Kept before the timers are faked, for pauses in real time.
 */
const { setTimeout: wait } = globalThis;

/** A request as a text, without codes that go on counting in the next world. */
function written({ body, url }: DemoRequest): string {
  // `JSON.stringify` turns a FormData into {}, so its entries are listed instead.
  const sent = JSON.stringify(body instanceof FormData ? [...body] : body);
  return `${new URL(url).pathname} ${sent}`.replace(/WKF\d+/, '');
}

/** Opens a record, always the same one, and changes its first word. */
async function changeRecord(address: string, editor: Editor) {
  const opened = await openRecord(sameWorld(), address, editor);
  const { client } = opened;
  const fields = client.element().querySelectorAll<HTMLInputElement>('main form input');
  const field = [...fields].find(
    (one) => one.matches(':enabled:not([readonly])') && /^[^@{<]*[a-z]{3}[^@{<]*$/i.test(one.value),
  );
  if (field) await client.fill(field, `${field.value}q`);
  // Compared as texts: a request that was already sent in the same words before the save doesn't
  // count as a change.
  const known = new Set(client.requests.map(written));
  return {
    ...opened,
    form: field?.form,
    // Worked out when called, as requests may still follow after the page was left.
    changes: () =>
      client.requests
        .filter(({ method, url }) => method !== 'GET' && !url.endsWith('/Logging'))
        .map(written)
        .filter((one) => !known.has(one)),
  };
}

it.each(editors.map(([address, editor = {}]) => [address, editor] as const))(
  '%s leaves alone whoever has gone before a save was answered, and saves what he has changed',
  async (address, editor) => {
    const stayed = await changeRecord(address, editor);
    await stayed.save(stayed.form);
    TestBed.resetTestingModule();

    const left = await changeRecord(address, editor);
    const { changes, client } = left;
    client.world.faults.push({ path: '', times: 99, status: 200, delay: 1000 });
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    // Not awaited, because the answers come only when the faked time moves on.
    void left.save(left.form);
    await vi.advanceTimersByTimeAsync(50);
    const isAway = () => location.pathname === '/404';
    const { questions } = client.get(ConfirmDialogService);
    void client.get(Router).navigateByUrl('/404');
    // The page may ask before it lets anybody go, so either outcome ends the wait.
    await vi.waitUntil(() => isAway() || questions().length, { timeout: 20_000 });
    for (const question of questions()) question.answer(true);
    await vi.waitUntil(isAway, { timeout: 20_000 });
    // Goes second by second with a real pause between, so that requests that wait for earlier
    // answers get their turn.
    for (let second = 0; second < 12; second++) {
      await vi.advanceTimersByTimeAsync(1000);
      await new Promise((resolve) => wait(resolve));
    }
    expect(isAway()).toBe(true);
    expect(client.get(AlertService).latest()?.text).not.toBe('SOMETHING_WENT_WRONG');
    expect(changes()).toEqual(stayed.changes());
  },
);
