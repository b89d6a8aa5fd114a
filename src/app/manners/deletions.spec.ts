/*
 * Opens admin pages, ticks up to two rows and presses each kind of Delete or Remove button once,
 * answering its question with no. Buttons that send something unasked, leave ticked rows unnamed
 * or belong to a page that doesn't load again on coming back are gathered as faults, so that one
 * run shows them all.
 */
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { pageAddresses } from '#testing/page-addresses';
import { TestClient } from '#testing/test-client';

/** Each kind of page once. */
const pages = new Map(
  pageAddresses.filter(({ user }) => user === 'admin').map((page) => [page.kind, page] as const),
);

// A later page replaces an earlier one of its kind in the map, so the last is opened.
it.each([...pages.values()])(
  '$path deletes nothing before somebody has answered a question that names it as it is now',
  async ({ address, tenant, user }) => {
    const client = new TestClient({ tenant, user, rough: false });
    await client.open(address);
    const all = <Found extends HTMLElement>(selector: string) => [
      ...client.element().querySelectorAll<Found>(`main ${selector}`),
    ];
    const wordsOf = (button: HTMLElement) => (button.ariaLabel ?? button.textContent).trim();
    const press = async (button?: HTMLElement) => {
      button?.click();
      await client.settle();
    };
    await press(all('button:enabled').find((one) => /^(Search|View Report)$/.test(wordsOf(one))));
    const ticks = all('tbody .ant-table-selection-column input').slice(0, 2);
    for (const tick of ticks) await press(tick);

    const { length: before } = client.requests;
    await client.comeBack();
    const isAskedAnew = client.requests.length > before;

    const { questions } = client.get(ConfirmDialogService);
    const pressed = new Set<string>();
    const faults: string[] = [];
    for (;;) {
      // Cuts the name at a colon or an opening quote: 'Delete “Office”' and 'Delete “Loads”' are
      // one kind, pressed once. This also ends the loop, as each round uses up a kind.
      const kindOf = (button: HTMLElement) => wordsOf(button).replace(/[:“].*/s, '');
      const next = all('button:enabled').find(
        (one) => /^(Delete|Remove)\b/.test(wordsOf(one)) && !pressed.has(kindOf(one)),
      );
      if (!next) break;
      pressed.add(kindOf(next));
      const { length } = client.requests;
      // Asked before the press, which may change the page.
      const isOfTicks = next.matches('.action-bar button');
      await press(next);
      const sent = client.requests.slice(length).filter(({ url }) => !url.endsWith('/Logging'));
      const [question] = questions();
      if (!question && sent.length) faults.push(`${wordsOf(next)} asks nothing`);
      if (isOfTicks && !isAskedAnew) faults.push(`${wordsOf(next)} knows no change since`);
      const asked = client.element().querySelector('dialog[open]')?.textContent ?? '';
      // A tick without a label passes as named, since every text includes the empty one.
      const unnamed = ticks.filter((tick) => !asked.includes(tick.ariaLabel ?? ''));
      if (question && isOfTicks && unnamed.length) faults.push(`${wordsOf(next)} names nothing`);
      question?.answer(false);
      await client.settle();
    }
    expect(faults).toEqual([]);
  },
);
