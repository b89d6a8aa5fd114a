/*
 * Types a text and presses the clearing button twice, answering the question with no and then with
 * yes. The text has to stay until the yes.
 */
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { TestClient } from '#testing/test-client';

it.each([
  ['admin', '/admin/subpagelist/1/addmodifybanner', 'Clear the form'],
  ['admin', '/admin/subpagelist/1/addmodifylibrary', 'Clear the form'],
  ['admin', '/admin/subpagelist/1/classroomtraining/admintemplate', 'Start again'],
  ['admin', '/admin/subpagelist/1/interventions/addgroup', 'Clear the form'],
  ['learner', '/b2b/annualcertification', 'Clear'],
])('as %s: %s asks before “%s” clears what was typed', async (user, address, button) => {
  const client = new TestClient({ user });
  await client.open(address);
  // Looked up at each call, since clearing may put another field in its place.
  const field = () =>
    client.element().querySelector<HTMLInputElement>('form :is(input:not([type]), [type=text])');
  await client.fill(field(), 'Half a thought');
  const buttons = [...client.element().querySelectorAll<HTMLElement>('main button')];
  const clearing = buttons.find(({ textContent }) => textContent.trim() === button);
  for (const isSure of [false, true]) {
    clearing?.click();
    await client.settle();
    const [question] = client.get(ConfirmDialogService).questions();
    // In the second round this also proves that the earlier no has cleared nothing.
    expect([question !== undefined, field()?.value]).toEqual([true, 'Half a thought']);
    question?.answer(isSure);
    await client.settle();
  }
  // A form that has gone altogether counts as cleared too.
  expect(field()?.value ?? '').toBe('');
});
