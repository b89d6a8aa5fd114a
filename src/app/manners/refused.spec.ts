import { ModalService } from '#core/modal.service';
import { pageAddresses } from '#testing/page-addresses';
import { TestClient } from '#testing/test-client';

/** Each kind of page once; an editor's address for a new entry stands for that of a stored one. */
const pages = new Map(
  pageAddresses
    .filter(({ user }) => user === 'admin')
    .map((page) => [page.kind.replace(/(\/:\w+)+$/, ''), page] as const)
    .reverse(),
);

/** What has a fault beside it. */
const faulty = '.ant-form-item-has-error, :has(> .ant-form-item-explain-error:not(:empty))';

it.each([...pages.values()])(
  '$path leads whoever saves an empty form to what is missing',
  async ({ address, tenant, user }) => {
    const client = new TestClient({ tenant, user, rough: false });
    await client.open(address);
    const buttons = (place: string) => [
      ...client.element().querySelectorAll<HTMLButtonElement>(`${place} button:enabled`),
    ];
    const add = buttons('main .page-head').find((one) =>
      /^(New|Add)\b/.test(one.textContent.trim()),
    );
    add?.click();
    await client.settle();
    const place = client.element().querySelector('dialog[open]') ? 'dialog[open]' : 'main';
    const save = buttons(`${place} form`).findLast(({ type }) => type === 'submit');
    save?.focus();
    save?.click();
    await client.settle();
    const isRefused = client.element().querySelector(`.ant-alert-error, ${faulty}`) !== null;
    client.get(ModalService).close(); // a message over the page keeps the focus until then
    await client.settle();
    const leads = Boolean(document.activeElement?.closest(faulty));
    expect({ isRefused, leads }).toEqual({ isRefused, leads: isRefused });
  },
);
