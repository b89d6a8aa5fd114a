import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { Entered } from '#core/leaving';
import { type PageAddress, pageAddresses } from './page-addresses';
import { TestClient } from './test-client';
import { warnsOfLoss } from './warns-of-loss';

/** Texts of main buttons that save nothing: they search, ask for a code, or only check. */
const searches =
  /^$|Search|Find|Report|Preview|Show the (assignments|records)|Export|code$|Check my details|together$|agree$/i;
/** Fields that are left out: reasons in questions before a loss, and parts of controls. */
const spared = 'app-question *, app-rich-text *, [popover] *, .cdk-overlay-container *';
/** Fields that only find or show something. Lists keep their ticks themselves. */
const finders =
  '[role=search] *, .search-fields *, .filters *, app-filtered-list *, app-formbuilder *, .choices *, ' +
  'app-list-page app-admin-grid *, app-admin-grid :is(select, app-tick-list *)';
/** Texts of buttons that leave the page or act on its rows, and so open no form. */
const others = /^(Back|Cancel|Close|Export|Delete|Activate|Deactivate)\b|^\W*\d/;
/** The second row of a list and those below: the first stands for all. */
const laterRows = 'tr ~ tr *, li ~ li *, [role=row] ~ [role=row] ~ [role=row] *';

/** Controls that can be chosen, but not emptied again. */
const final = 'button, select, [type=radio], [type=color], [type=range]';

type Field = HTMLButtonElement | HTMLInputElement | HTMLSelectElement | HTMLTextAreaElement;

const isChoice = (field: Field) => field.matches('button, select');

/** The fields of the page that can be filled in, except those that only search. */
export function fieldsIn(client: TestClient): Field[] {
  const kinds = 'textarea, select, input:not([type=search], [type=file]), [aria-haspopup=dialog]';
  const all = client.element().querySelectorAll<Field>(`:is(main, dialog) :is(${kinds})`);
  const closed = `[readonly], :disabled, :is([hidden], [inert]) *, ${spared}, ${finders}, ${laterRows}`;
  return [...all].filter((field) => !field.matches(closed));
}

/** Whether a button saves or sends this field: that of its form, or else of its page. */
function isKept(field: Field): boolean {
  const own = field.closest('form')?.querySelector('button:not([type=button], [type=reset])');
  const page = field
    .closest('dialog, main')
    ?.querySelectorAll('.ant-btn-primary, .action-bar button');
  const free = [...(page ?? [])].filter(
    (one) => !one.closest('form, .page-head, [popover], nz-pagination'),
  );
  return (own ? [own] : free).some(({ textContent }) => !searches.test(textContent.trim()));
}

/** All texts and values on the page, to compare them. */
function looks(client: TestClient): string {
  const fields = client.element().querySelectorAll<HTMLInputElement>('input, select, textarea');
  return JSON.stringify([
    client.element().textContent,
    ...[...fields].map(({ checked, value }) => [checked, value]),
  ]);
}

/** The number of errors that show. A field whose input is refused at once isn't lost. */
const refusalsIn = (client: TestClient) =>
  client.element().querySelectorAll('.ant-alert-error').length;

const shownIn = (field: Field) =>
  JSON.stringify([field.textContent, field.value, 'checked' in field && field.checked]);

/** Gives a field its former value again. */
async function takeBack(client: TestClient, field: Field, value: string): Promise<void> {
  if (field instanceof HTMLInputElement && field.type === 'checkbox') field.click();
  else {
    field.value = value;
    for (const event of ['input', 'change', 'blur']) field.dispatchEvent(new Event(event));
  }
  await client.settle();
}

async function change(client: TestClient, field: Field): Promise<void> {
  field.dispatchEvent(new Event('pointerdown'));
  if (field instanceof HTMLButtonElement) {
    field.click();
    await client.settle();
    const choices = document.getElementById(field.getAttribute('popovertarget') ?? '');
    const open = choices?.querySelectorAll<HTMLElement>('li input:not(:checked)') ?? [];
    [...open].at(-1)?.click();
  } else if (field instanceof HTMLInputElement && ['checkbox', 'radio'].includes(field.type)) {
    field.click();
  } else {
    const values: Readonly<Record<string, string>> = { date: '2027-01-02', time: '07:07' };
    if (field instanceof HTMLSelectElement) field.selectedIndex = field.selectedIndex ? 0 : 1;
    else if (field.type === 'range') field.value = field.value === '1' ? '2' : '1';
    else field.value = values[field.type] ?? `${field.value}7`;
    for (const event of ['input', 'change', 'blur']) field.dispatchEvent(new Event(event));
  }
  await client.settle();
  for (const question of client.get(ConfirmDialogService).questions()) question.answer(true);
  await client.settle();
}

/**
 * What a control is called, without the name of what it acts on, so that one of many equal buttons
 * stands for all.
 */
const nameOf = (control: Element, text = control.textContent) =>
  (control.ariaLabel ?? text)
    .replace(/[:“].*/s, '')
    .replace(/\s+/g, ' ')
    .trim();

/**
 * Changes each field alone, and takes that back before the next. Returns the fields whose input
 * would be lost without a question. Choices may only show other fields, so of those in a form one
 * has to count.
 */
async function lostAlone(client: TestClient, fields: readonly Field[]): Promise<string[]> {
  const forms = vi.spyOn(Entered.prototype, 'isUnsaved');
  const lost: Field[] = [];
  const asking: Field[] = [];
  const forgiving = new Set<Element | null>();
  for (const field of fields) {
    if (!field.isConnected || field.matches('[type=radio]:checked') || warnsOfLoss()) continue;
    const form = field.closest('form');
    const count = fieldsIn(client).length;
    const sent = client.requests.length;
    const { value } = field;
    const shown = shownIn(field);
    const refusals = refusalsIn(client);
    const before = looks(client);
    await change(client, field);
    const isSent = client.requests
      .slice(sent)
      .some(({ method, url }) => method !== 'GET' || url.includes('/Update'));
    const leadsOn = fieldsIn(client).length !== count;
    if (warnsOfLoss() || isSent || (isChoice(field) && leadsOn)) {
      if (isChoice(field)) forgiving.add(form);
    } else if (isKept(field) && shownIn(field) !== shown && refusalsIn(client) === refusals) {
      lost.push(field);
    }
    if (warnsOfLoss() && client.element().contains(field) && !field.matches(final)) {
      await takeBack(client, field, value);
      if (warnsOfLoss() && looks(client) === before) asking.push(field);
    }
    for (const one of forms.mock.contexts as Entered[]) one.forget();
  }
  forms.mockRestore();
  const titleOf = (field: Field) => nameOf(field, field.labels?.[0]?.textContent ?? field.id);
  const isLost = (field: Field) => !isChoice(field) || !forgiving.has(field.closest('form'));
  return [
    ...lost.filter(isLost).map((field) => `${titleOf(field)} alone is lost`),
    ...asking.map((field) => `asks though ${titleOf(field)} was taken back`),
  ];
}

/** Fields that are refused when empty though their labels don't say that they are needed. */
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

/** Leaves for another page, as the menu does. Resolves with whether a question came first. */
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

/** The next button that may open a form; of lists, only those in the first row. */
function nextButton(client: TestClient, pressed: ReadonlySet<string>) {
  const all = client.element().querySelectorAll<HTMLButtonElement>('main button:enabled');
  return [...all].find((button) => {
    const name = nameOf(button);
    const isFirst = !button.matches(`[aria-haspopup], [hidden] *, ${spared}, ${laterRows}`);
    return isFirst && button.type !== 'submit' && !others.test(name) && !pressed.has(name);
  });
}

/**
 * Fills in every form that a page shows or opens, then leaves. Returns the forms that are lost
 * without a question, and those that ask though nothing was entered.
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
      const lost = await lostAlone(client, fields);
      faults.push(...lost.map((fault) => `${name}: ${fault}`));
      const isSaved = isKept(first) && first.isConnected;
      if (isSaved) await change(client, first);
      if (isSaved && warnsOfLoss() && !(await isHeld(client))) {
        faults.push(`${name}: lets go what was entered`);
      }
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

/** Each kind of page once. The address for a new entry stands for those of stored ones. */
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
