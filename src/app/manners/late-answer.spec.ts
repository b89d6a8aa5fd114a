import { Router } from '@angular/router';
import { newWorld } from '#demo-server/new-world';
import { AlertService } from '#core/alert.service';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { editors, openRecord } from '#testing/editors';

const { setTimeout: wait } = globalThis;

it.each(editors.map(([address, editor = {}]) => [address, editor] as const))(
  '%s leaves alone whoever has gone before a save was answered',
  async (address, editor) => {
    const { button, client } = await openRecord(newWorld(), address, editor);
    client.world.faults.push({ path: '', times: 99, status: 200, delay: 1000 });
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    button()?.click();
    await vi.advanceTimersByTimeAsync(50);
    const isAway = () => location.pathname === '/404';
    const { questions } = client.get(ConfirmDialogService);
    void client.get(Router).navigateByUrl('/404');
    await vi.waitUntil(() => isAway() || questions().length, { timeout: 20_000 });
    for (const question of questions()) question.answer(true);
    await vi.waitUntil(isAway, { timeout: 20_000 });
    for (let second = 0; second < 12; second++) {
      await vi.advanceTimersByTimeAsync(1000);
      await new Promise((resolve) => wait(resolve));
    }
    expect(isAway()).toBe(true);
    expect(client.get(AlertService).latest()?.text).not.toBe('SOMETHING_WENT_WRONG');
  },
);
