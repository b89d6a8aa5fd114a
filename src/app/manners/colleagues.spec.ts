import { TestBed } from '@angular/core/testing';
import { answer } from '#demo-server/answer';
import { editors, openRecord, sameWorld } from '#testing/editors';

const others: ReadonlySet<string> = new Set([
  'communication/templatecategories', // what its two choices say is its code in the demo
  'competency/mastermapping', // has one arrangement, and no records
  'requests/workflow', // its codes go on counting in the next world
]);
const lists = editors.filter(([address]) => !others.has(address));

const cases = (['list', 'record'] as const).flatMap((since) =>
  lists.map(([address, editor = {}]) => [address, since, editor] as const),
);

/** What a colleague ticks where a form holds no words. */
const ticks: Readonly<Record<string, string>> = { equivalencelist: 'Omnidirectional' };

type Opened = Awaited<ReturnType<typeof openRecord>>;

/** The fields that hold words: those that the last button saves, or else those of other forms. */
function wordsIn({ button, client }: Opened): HTMLInputElement[] {
  const texts = 'form :is(input:not([type]), [type=text], textarea):enabled:not([readonly])';
  const fields = [...client.element().querySelectorAll<HTMLInputElement>(texts)].filter(
    (one) => !one.closest('[hidden]') && /^[^@{<]*[a-z]{3}[^@{<]*$/i.test(one.value),
  );
  const own = fields.filter((one) => one.form === button()?.form);
  return own.length ? own : fields;
}

function isTicked({ client }: Opened, text: string): boolean {
  const labels = [...client.element().querySelectorAll('label')];
  const box = labels.find(({ textContent }) => textContent.includes(text))?.control;
  return (box as HTMLInputElement | undefined)?.checked === true;
}

it.each(cases)(
  '%s keeps what a colleague has changed since the %s was opened',
  async (address, since, editor) => {
    const theirs = await openRecord(sameWorld(), address, editor);
    const tick = ticks[address];
    const [field] = wordsIn(theirs);
    const before = field?.value;
    const written = field && `${before}q`;
    if (tick) await theirs.client.tick(tick);
    else await theirs.client.fill(field, written ?? '');
    const { isDone, said, sent } = await theirs.save(field?.form);
    expect({ isDone, said }).toMatchObject({ isDone: true });

    TestBed.resetTestingModule();
    const world = sameWorld();
    const change = () => sent.map((request) => answer(world, request));
    const meanwhile = since === 'list' ? change : undefined;
    const opened = await openRecord(world, address, editor, { meanwhile });
    if (since === 'record') change();
    const own = wordsIn(opened).find(({ value }) => value !== written && value !== before);
    const mine = own && `${own.value}z`;
    if (own) await opened.client.fill(own, `${own.value}z`);
    // What is stored now can't be read at first. Some lists try again by themselves.
    if (since === 'record') world.faults.push({ path: '', times: 1, status: 500, delay: 0 });
    const { isDone: isSaved } = await opened.save(own?.form);
    if (since === 'record' && !isSaved) {
      opened.client.element().querySelector<HTMLElement>('#m_modal_message .close')?.click();
      await opened.client.settle();
      expect(await opened.save(own?.form)).toMatchObject({ isDone: true });
    } else expect(isSaved).toBe(true);

    TestBed.resetTestingModule();
    const after = await openRecord(world, address, editor);
    const stored = after.stored.join('\n');
    for (const text of [written, mine]) {
      if (text)
        expect(stored.includes(text.toLowerCase().replaceAll(', ', ',')) || text).toBe(true);
    }
    if (tick) expect(isTicked(after, tick)).toBe(true);
  },
);
