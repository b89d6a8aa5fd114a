import { TestBed } from '@angular/core/testing';
import { answer } from '#demo-server/answer';
import { newWorld } from '#demo-server/new-world';
import { editors, openRecord } from '#testing/editors';

/** Their forms hold no plain words, or the demo gives what they hold another code in each world. */
const others: ReadonlySet<string> = new Set([
  'audience/conditions',
  'audience/rules',
  'checklistgroups',
  'communication/apidetails',
  'communication/templatecategories',
  'competency/mapping',
  'competency/mastermapping',
  'equivalencelist',
  'requests/workflow',
]);
const lists = editors.filter(([address]) => !others.has(address));

/** The record's fields that hold words. */
function wordsIn({ button }: Awaited<ReturnType<typeof openRecord>>): HTMLInputElement[] {
  const texts = ':is(input:not([type]), [type=text], textarea):enabled:not([readonly])';
  const fields = button()?.closest('form')?.querySelectorAll<HTMLInputElement>(texts) ?? [];
  return [...fields].filter(({ value }) => /^[^@:{<]*[a-z]{3}[^@:{<]*$/i.test(value));
}

/** The same one each time, with the same codes for what it holds. */
function sameWorld() {
  let count = 0;
  vi.spyOn(crypto, 'randomUUID').mockImplementation(
    () => `0-0-0-0-${String(count++).padStart(12, '0')}`,
  );
  return newWorld();
}

it.each(lists.map(([address, editor = {}]) => [address, editor] as const))(
  '%s keeps what a colleague has changed since the list was opened',
  async (address, editor) => {
    const theirs = await openRecord(sameWorld(), address, editor);
    const [field] = wordsIn(theirs);
    const written = `${field?.value}q`;
    await theirs.client.fill(field, written);
    const { isDone, said, sent } = await theirs.save();
    expect({ isDone, said }).toMatchObject({ isDone: true });

    TestBed.resetTestingModule();
    const world = sameWorld();
    const meanwhile = () => sent.map((request) => answer(world, request));
    const opened = await openRecord(world, address, editor, { meanwhile });
    const own = wordsIn(opened).find(({ value }) => value !== written);
    const mine = own && `${own.value}z`;
    if (own) await opened.client.fill(own, `${own.value}z`);
    expect(await opened.save()).toMatchObject({ isDone: true });

    TestBed.resetTestingModule();
    const after = (await openRecord(world, address, editor)).stored.join('\n');
    for (const text of [written, ...(mine ? [mine] : [])]) {
      expect(after.includes(text.toLowerCase().replaceAll(', ', ',')) || text).toBe(true);
    }
  },
);
