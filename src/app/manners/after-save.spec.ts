/*
 * Saves a record in each editor while the answers are slow, and goes on entering things meanwhile.
 * Each round first checks what the previous one entered, then fills the fields anew and lets a
 * second pass.
 */
import { newWorld } from '#demo-server/new-world';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { editors, openRecord } from '#testing/editors';
import { fieldsIn } from '#testing/leaving';

/**
 * Kept from before the timers are faked, to wait for real tasks later.
 */
const { setTimeout: wait } = globalThis;

/** Text fields and boxes: what somebody fills in at once. */
const quick = 'textarea, input:not([type=radio], [type=color], [type=range], [type=date])';

it.each(editors.map(([address, editor = {}]) => [address, editor] as const))(
  '%s loses nothing that is entered while a save is answered, and after it',
  async (address, editor) => {
    const { button, client } = await openRecord(newWorld(), address, editor);
    // Answers succeed two seconds late, so entries fall before, during and after them.
    client.world.faults.push({ path: '', times: 99, status: 200, delay: 2000 });
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    button()?.click();
    await vi.advanceTimersByTimeAsync(50); // nobody types faster
    const { questions } = client.get(ConfirmDialogService);
    const lost = new Set<string>();
    let entered: (() => string | false)[] = [];
    for (let second = 0; second < 14; second++) {
      for (const isLost of entered) {
        const name = isLost();
        if (name) lost.add(name);
      }
      const fields = fieldsIn(client).filter((one) => one.matches(quick)) as HTMLInputElement[];
      entered = fields.map((field) => {
        const name = `${field.labels?.[0]?.textContent.trim() ?? field.id} after ${second} s`;
        field.dispatchEvent(new Event('pointerdown', { bubbles: true }));
        if (field.type === 'checkbox') field.click();
        else {
          // The number of the round differs each time, so an older value that returns is noticed.
          // Time fields need a valid time.
          field.value = field.type === 'time' ? '07:07' : String(second);
          for (const event of ['input', 'change']) field.dispatchEvent(new Event(event));
        }
        // Read after the events, so a field may tidy its entry. Lost means changed later or gone
        // from the page.
        const { checked, value } = field;
        return () =>
          !(field.isConnected && field.checked === checked && field.value === value) && name;
      });
      await vi.advanceTimersByTimeAsync(1000);
      // Lets work finish that doesn't hang on the faked timers.
      await new Promise((resolve) => wait(resolve));
      // Questions are accepted in the first round and declined in later ones.
      for (const question of questions()) question.answer(second === 0);
    }
    expect([...lost]).toEqual([]);
    // The last entries are still unsaved, so the button must be usable again.
    if (entered.length) expect(button()?.disabled ?? false).toBe(false);
  },
);
