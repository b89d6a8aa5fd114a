/*
 * Checks how OrderedSaves queues its requests, with replies that the test gives by hand. `watched`
 * records each request at the moment it is sent, together with a Subject as its reply. A test
 * looks at what went out, answers a request by its position in that record, and then sees what the
 * queue does next.
 */
import { Subject } from 'rxjs';
import { OrderedSaves } from './ordered-saves';

/**
 * A timer fires after the pending promise callbacks, so the queue has taken its next step by then.
 */
const turn = () => new Promise((resolve) => setTimeout(resolve));

function watched() {
  const sent: { readonly value: string; readonly reply: Subject<string> }[] = [];
  const saves = new OrderedSaves<string>(() => undefined);
  const save = (key: string, value: string) =>
    saves.save(key, () => {
      const reply = new Subject<string>();
      sent.push({ value, reply });
      return reply;
    });
  const answer = async (at: number, isGood = true) => {
    if (isGood) sent[at]?.reply.next('ok');
    else sent[at]?.reply.error(new Error('No answer'));
    await turn();
  };
  return { saves, save, answer, values: () => sent.map(({ value }) => value) };
}

it('sends one value at a time for a key, and skips those that are outdated', async () => {
  const { saves, save, answer, values } = watched();
  const first = save('name', 'H');
  void save('name', 'Hi');
  void save('name', 'Hinge');
  void save('price', '5');
  expect(values()).toEqual(['H', '5']);

  await answer(0);
  // 'Hinge' replaced 'Hi' while 'H' was under way, so 'Hi' is never sent.
  expect(values()).toEqual(['H', '5', 'Hinge']);
  expect(saves.stateOf('name')).toBe('saving');

  // Position 2 is 'Hinge', since '5' took position 1. Only now does the first promise resolve.
  await answer(2);
  expect(await first).toBe(true);
  expect(saves.unsaved()).toEqual(['price']);
});

it('keeps a failure until another try or a newer value succeeds', async () => {
  const { saves, save, answer, values } = watched();
  const lost = save('name', 'Hinge');
  await answer(0, false);
  expect(await lost).toBe(false);
  expect(await saves.settled()).toBe(false);
  expect(saves.stateOf('name')).toBe('failed');

  const again = saves.retry('name');
  await answer(1);
  expect(await again).toBe(true);
  expect(values()).toEqual(['Hinge', 'Hinge']);
  expect(saves.unsaved()).toEqual([]);
});

it('lets a newer value follow one that has failed', async () => {
  const { saves, save, answer } = watched();
  void save('name', 'Hin');
  void save('name', 'Hinge');
  await answer(0, false);
  await answer(1);
  expect(await saves.settled()).toBe(true);
});
