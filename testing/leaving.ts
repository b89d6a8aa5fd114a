import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { type PageAddress, pageAddresses } from './page-addresses';
import { TestClient } from './test-client';
import { warnsOfLoss } from './warns-of-loss';

/** Main buttons of forms that keep nothing: they search, ask for a code, or only check. */
const searches = /Search|Find|Report|Preview|Show the assignments|code$|Check my details/i;
/** Questions that somebody answers with a reason, and parts of a control. */
const spared = 'app-question *, app-rich-text *, [popover] *, .cdk-overlay-container *';
/** They leave the page, or do something to its rows. */
const others = /^(Back|Cancel|Close|Export|Delete|Activate|Deactivate)\b|^\W*\d/;

type Field = HTMLInputElement | HTMLSelectElement | HTMLTextAreaElement;

const buttonIn = (form: Element | null) =>
  form?.querySelector('button:not([type=button], [type=reset])')?.textContent.trim() ?? '';

/** What can be filled in, in forms that save or send it. */
function fieldsIn(client: TestClient): Field[] {
  const kinds = 'textarea, select, input:not([type=search], [type=file])';
  return [...client.element().querySelectorAll<Field>(`form :is(${kinds})`)].filter((field) => {
    const button = buttonIn(field.closest('form'));
    const isOpen = !field.matches(`[readonly], :disabled, [hidden] *, ${spared}`);
    return isOpen && button && !searches.test(button);
  });
}

function change(field: Field): void {
  if (field instanceof HTMLInputElement && ['checkbox', 'radio'].includes(field.type)) {
    field.click();
    return;
  }
  if (field instanceof HTMLSelectElement) field.selectedIndex = field.options.length - 1;
  else field.value = field.type === 'date' ? '2027-01-02' : `${field.value}7`;
  for (const event of ['input', 'change']) field.dispatchEvent(new Event(event));
}

/** What is wrong with an empty field though its label doesn't say that it is needed. */
async function unmarked(client: TestClient, fields: readonly Field[]): Promise<string[]> {
  const forms = new Set(fields.map(({ form }) => form));
  const rows = [...forms].flatMap((form) => [...(form?.querySelectorAll('app-form-row') ?? [])]);
  for (const row of rows) {
    for (const control of row.querySelectorAll('input, select, textarea, button, [tabindex]')) {
      control.dispatchEvent(new FocusEvent('blur'));
      control.dispatchEvent(new FocusEvent('focusout', { bubbles: true }));
    }
  }
  await client.settle();
  return rows.flatMap((row) => {
    const ownText = (part: string) => row.querySelector(`:scope > ${part}`)?.textContent.trim();
    const label = ownText('.ant-form-item-label > label:not(.ant-form-item-required)');
    const fault = ownText('.ant-form-item-control > .ant-form-item-explain > .validationError');
    return label && fault ? `"${label}" isn’t marked: ${fault}` : [];
  });
}

/** Goes to another page, as the menu does; says whether somebody asked before. */
async function isHeld(client: TestClient): Promise<boolean> {
  const { questions } = client.get(ConfirmDialogService);
  const here = location.href;
  void client.get(Router).navigateByUrl('/404');
  await vi.waitUntil(() => questions().length || location.href !== here, {
    interval: 5,
    timeout: 10_000,
  });
  return questions().length > 0;
}

async function open({ address, tenant, user }: PageAddress): Promise<TestClient> {
  TestBed.resetTestingModule();
  const client = new TestClient({ tenant, user, rough: false });
  await client.open(address);
  return client;
}

/** Without the names of what it acts on, so that one of many equal buttons stands for all. */
const nameOf = (button: Element) =>
  (button.ariaLabel ?? button.textContent)
    .replace(/[:“].*/s, '')
    .replace(/\s+/g, ' ')
    .trim();

/** Buttons that may open a form: those of lists in their first row alone. */
function nextButton(client: TestClient, pressed: ReadonlySet<string>) {
  const all = client.element().querySelectorAll<HTMLButtonElement>('main button:enabled');
  return [...all].find((button) => {
    const name = nameOf(button);
    const isFirst = !button.matches('tr ~ tr *, li ~ li *') && !button.closest('[hidden]');
    return isFirst && button.type !== 'submit' && !others.test(name) && !pressed.has(name);
  });
}

/**
 * Fills in every form that a page shows or opens, then goes elsewhere. What is wrong: forms that let
 * somebody go without a question, and those that ask though nothing was entered.
 */
async function faultsOf(page: PageAddress): Promise<string[]> {
  const faults: string[] = [];
  const pressed = new Set<string>();
  let client = await open(page);
  const here = location.pathname;
  let name = 'the page itself';
  let before: readonly Field[] = [];
  for (;;) {
    const known = new Set(before);
    const fields = fieldsIn(client).filter((field) => !known.has(field));
    const [first] = fields;
    if (first && location.pathname === here) {
      first.dispatchEvent(new Event('pointerdown'));
      if (!before.length && warnsOfLoss()) faults.push(`${name}: asks though nothing was entered`);
      faults.push(...(await unmarked(client, fields)));
      for (const field of fields.slice(0, 9)) if (field.isConnected) change(field);
      await client.settle();
      if (!(await isHeld(client))) faults.push(`${name}: lets go what was entered`);
      client = await open(page);
    } else if (location.pathname !== here || client.element().querySelector('dialog[open]')) {
      client = await open(page);
    }
    before = fieldsIn(client);
    const button = nextButton(client, pressed);
    if (!button) return faults;
    name = nameOf(button);
    pressed.add(name);
    button.click();
    await client.settle();
  }
}

/** Each kind of page once; an editor's address for a new entry stands for that of a stored one. */
const kinds = new Map(
  pageAddresses
    .filter(({ user }) => user !== undefined)
    .map((page) => [page.kind.replace(/(\/:\w+)+$/, ''), page] as const)
    .reverse(),
);

export function testLeaving(isMeant: (page: PageAddress) => boolean): void {
  const pages = [...kinds.values()].reverse().filter(isMeant);
  it.each(pages)('$path lets nothing go that was entered', async (page) => {
    expect(await faultsOf(page)).toEqual([]);
  });
}
