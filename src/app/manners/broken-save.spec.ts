/*
 * Changes a text in each editor's record, lets the save fail with status 500 and expects the form
 * to show the same as before. The fault then ends, and a second save of the same form must
 * succeed.
 */
import { ModalService } from '#core/modal.service';
import { newWorld } from '#demo-server/new-world';
import { editors, openRecord } from '#testing/editors';

/** What the form shows: its labels and buttons, the choices of drop-downs, and typed texts. */
function shownIn(page: HTMLElement): readonly string[] {
  const parts = page.querySelectorAll('main form :is(label, button, input, textarea)');
  // A button without a value has an empty one, so `||` passes on to its text, as it does for
  // labels.
  return [...parts].map((one) => ('value' in one && String(one.value)) || one.textContent.trim());
}

it.each(editors.map(([address, editor = {}]) => [address, editor] as const))(
  '%s keeps its form when a save fails, and saves at the next try',
  async (address, editor) => {
    const opened = await openRecord(newWorld(), address, editor);
    const { client } = opened;
    const texts = 'main form :is(input:not([type]), [type=text]):enabled:not([readonly])';
    // Takes a visible field with three letters in a row and no @, { or <: “Office” fits, “12”
    // doesn't.
    const field = [...client.element().querySelectorAll<HTMLInputElement>(texts)].find(
      (one) => /^[^@{<]*[a-z]{3}[^@{<]*$/i.test(one.value) && !one.closest('[hidden]'),
    );
    if (field) await client.fill(field, `${field.value}q`);
    const form = field?.form ?? opened.button()?.form;
    const before = shownIn(client.element());
    // The world holds this same object, so setting `times` to 0 further down ends the fault.
    const fault = { path: '', times: 99, status: 500, delay: 0 };
    client.world.faults.push(fault);
    expect(await opened.save(form)).toMatchObject({ isDone: false });
    client.get(ModalService).close();
    await client.settle();
    expect(shownIn(client.element())).toEqual(before);

    fault.times = 0;
    expect(await opened.save(form)).toMatchObject({ isDone: true });
  },
);
