/*
 * Drives `ListPage` from the outside, by clicking and typing in a small page of berths whose
 * server is a handful of module variables. A save goes from the form through `FormHost` to the
 * list page, which subscribes to what `keep` returns and reloads the rows from `berths`. Deleting
 * takes the other path, through `send` in the page's actions. The tests steer failures and delays
 * by setting `broken`, `isListLost` and `later` between clicks. `openBerths` puts these back, so a
 * test on berths must call it before it sets them.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { Component, inject, input, linkedSignal } from '@angular/core';
import { form, FormField, required } from '@angular/forms/signals';
import { defer, from, type Observable, of, switchMap, throwError } from 'rxjs';
import { common } from '#protocol/tenant-settings/paths';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { BrowserDevice } from '#core/device/browser-device';
import { openPage } from '#core/open-page';
import { openSample } from '#testing/open-sample';
import { TestClient } from '#testing/test-client';
import type { GridColumn } from '../admin-grid/grid-rows';
import { EditForm } from '../edit-form/edit-form';
import { FormHost } from '../edit-form/form-host';
import { FormRow } from '../form-row/form-row';
import { readSheets } from '../sheets/read-sheets';
import type { ListActions } from './list-actions';
import { ListPage } from './list-page';

/**
 * An `ID` of 0 marks a berth that the server has not numbered yet.
 */
interface Berth {
  readonly ID: number;
  readonly Name: string;
}

/** What a server would keep. */
let berths: readonly Berth[] = [];
/** The status of its answers when they are failures. */
let broken: number | undefined;
/**
 * Makes loading the list fail, with the status in `broken`. If that is undefined,
 * `HttpErrorResponse` falls back to status 0.
 */
let isListLost = false;
/** Until when the server keeps its answers to itself. */
let later: Promise<unknown> | undefined;

/**
 * The error is built on subscription, so it carries the value that `broken` has then.
 */
const failure = () => throwError(() => new HttpErrorResponse({ status: broken }));

/**
 * With `later` set, nothing is stored until that promise resolves, and `broken` is read only then.
 * Without it, `store` runs during this call, before there is a subscriber.
 */
function keep(berth: Berth): Observable<{ response: string }[]> {
  return later ? from(later).pipe(switchMap(() => store(berth))) : store(berth);
}

/**
 * Writes first and fails afterwards, so an error status doesn't mean that nothing was kept. A
 * taken name leaves `berths` as the same array, while a write replaces it and puts the berth last.
 */
function store({ ID, Name }: Berth) {
  // The berth's own row is left out of the comparison, so saving it under an unchanged name is no
  // duplicate.
  const others = berths.filter((berth) => berth.ID !== ID);
  const isTaken = others.some((berth) => berth.Name === Name);
  // A new berth has ID 0 and gets the next number: with three berths kept, it becomes 4. A changed
  // one keeps its ID.
  if (!isTaken) berths = [...others, { ID: ID || berths.length + 1, Name }];
  if (broken !== undefined) return failure();
  return of([{ response: isTaken ? 'Name exists' : 'Berth saved' }]);
}

@Component({
  selector: 'app-berth-form',
  template: `
    <app-edit-form [title]="berth() ? 'Change the berth' : 'New berth'" [form]="form">
      <app-form-row label="Name" for="name" [field]="form.Name">
        <input id="name" [formField]="form.Name" />
      </app-form-row>
    </app-edit-form>
  `,
  imports: [EditForm, FormField, FormRow],
})
class BerthForm {
  /**
   * Resolves to the surrounding `ListPage`, which provides itself as `FormHost`.
   */
  private readonly list = inject(FormHost);

  readonly berth = input<Berth>();
  /**
   * Spreading an undefined berth adds nothing, so a new one starts as ID 0 with an empty name. The
   * linked signal can be typed into, yet starts over when the input changes.
   */
  protected readonly form = form(
    linkedSignal(() => ({ ID: 0, Name: '', ...this.berth() })),
    (field) => required(field.Name, { message: 'Give the berth a name' }),
    { submission: { action: () => this.save() } },
  );

  /**
   * A reply that counts as an error leaves the form open, because `ListPage.save` closes it and
   * reloads only after `tell` has accepted the reply.
   */
  private save(): Promise<void> {
    return this.list.save('saveBerth', keep(this.form().value()), {
      '*exists*': { type: 'error' },
      '*': { type: 'success' },
    });
  }
}

@Component({
  template: `
    <app-list-page
      title="Berths"
      add="Add a berth"
      rowKey="ID"
      [page]="page"
      [rows]="berths"
      [columns]="columns"
      [actions]="actions"
    >
      <ng-template #form let-berth><app-berth-form [berth]="berth" /></ng-template>
    </app-list-page>
  `,
  imports: [BerthForm, ListPage],
})
class BerthsComponent {
  protected readonly page = openPage('berths');
  /**
   * `defer` looks at `isListLost` and `berths` on each subscription, so a reload sees what a test
   * has changed since the last one.
   */
  protected readonly berths = this.page.load(
    'getBerths',
    () => defer(() => (isListLost ? failure() : of(berths))),
    [],
  );
  protected readonly columns: readonly GridColumn<Berth>[] = [
    { field: 'Name', name: 'Berth', opens: true },
  ];
  /**
   * Both entries share a flag and reach the same `send`. The one without an icon acts on the
   * ticked rows, while the one with an icon becomes a button on each row. That one has no question
   * of its own and gets `DELETE_ROWS`, as its right is `delete`. Without `replies`, an answer that
   * arrives counts as accepted, and `lines` says what became of each row.
   */
  protected readonly actions: ListActions<Berth> = {
    name: 'deleteBerths',
    offered: [
      { flag: 'DEL', text: 'Close down', right: 'delete', question: 'DELETE_BANNERS' },
      { flag: 'DEL', text: 'Close this one', icon: 'delete', right: 'delete' },
    ],
    // Rows are matched by identity, so they must be the very objects in `berths`. North always
    // stays, which gives the tests a refusal. The others are removed before `broken` is looked at,
    // so a failed delete may still have worked.
    send: (rows) => {
      const isUsed = ({ Name }: Berth) => Name === 'North';
      berths = berths.filter((berth) => !rows.includes(berth) || isUsed(berth));
      if (broken !== undefined) return failure();
      return of(rows.map((row) => (isUsed(row) ? `${row.Name} is in use` : `${row.Name} closed`)));
    },
    lines: (reply) =>
      (reply as string[]).map((text) => ({ text, isRefusal: text.endsWith('in use') })),
  };
}

/**
 * The variables are reset before the page opens, since its first load already reads them. The IDs
 * follow the order: North is 1, South 2 and West 3.
 */
async function openBerths(user = 'admin') {
  berths = ['North', 'South', 'West'].map((Name, i) => ({ ID: i + 1, Name }));
  broken = undefined;
  isListLost = false;
  later = undefined;
  const client = new TestClient({ user, device: new BrowserDevice('android') });
  await openSample(client, BerthsComponent);
  client.element().querySelector('dialog')?.close(); // what the app may do on a phone
  // Titles inside a hidden element don't count. Two visible ones would run together and match no
  // expected title, so comparing with one title also shows that the other is out of sight.
  const shown = () =>
    [...client.element().querySelectorAll('h1')]
      .filter((title) => !title.closest('[hidden]'))
      .map(({ textContent }) => textContent.trim())
      .join();
  return { client, shown };
}

it('edits rows in the list’s place, and returns when they are saved', async () => {
  const { client, shown } = await openBerths();
  await client.click('South');
  expect(shown()).toBe('Change the berth');

  await client.type('Name', '');
  await client.click('Save');
  expect(client.text()).toContain('Give the berth a name');

  // West belongs to berth 3, so `store` refuses it for South. The failing saves below send the
  // same name and therefore change nothing either.
  await client.type('Name', 'West');
  await client.click('Save');
  expect(client.text()).toContain('Name exists');
  broken = 500;
  await client.click('Save');
  expect(client.text()).toContain('Something went wrong');
  broken = 504;
  await client.click('Save');
  expect(client.text()).toContain('No answer came. Please try again.');
  // `broken` is still 504 here, so only the browser's being offline can account for the different
  // message.
  const network = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  await client.click('Save');
  network.mockRestore();
  expect(client.text()).toContain('Check your connection');
  expect(shown()).toBe('Change the berth');

  broken = undefined;
  await client.type('Name', 'Upper south');
  // Copied before clearing, so that the same session can be put back and the second save goes
  // through.
  const session = Object.entries<string>(localStorage);
  localStorage.clear(); // as another tab does that signs out
  await client.click('Save');
  expect(client.text()).toContain('Sign in again to go on');
  for (const [key, value] of session) localStorage.setItem(key, value);
  await client.click('Save');
  expect(client.text()).not.toContain('Sign in again to go on');
  expect(client.text()).toContain('Berth saved');
  expect(shown()).toBe('Berths');
  expect(client.text()).toContain('Upper south');

  await client.click('Add a berth');
  expect(client.element().querySelector<HTMLInputElement>('#name')?.value).toBe('');
  document.dispatchEvent(new Event('backbutton'));
  await client.settle();
  expect(shown()).toBe('Berths');

  await client.click('Add a berth');
  await client.type('Name', 'East');
  // Status 0 means that no answer came, but `store` has already kept East as number 4. Hence the
  // wording that it may have worked, and the question before the same entry is sent again.
  broken = 0;
  await client.click('Save');
  expect(client.text()).toContain('it may still have worked');
  // A write would replace the array, so comparing by identity shows that none took place after
  // this.
  const kept = berths;
  await client.click('Save');
  expect(client.text()).toContain('Do it again?');
  client.element().querySelector<HTMLElement>('dialog [type=button]')?.click();
  await client.settle();
  expect(berths).toBe(kept);
  broken = undefined;
  await client.type('Name', 'West'); // another one, which the server refuses
  await client.click('Save');
  expect(client.text()).toContain('Name exists');
  // The refusal of West in between must not make the page forget that East may have been saved
  // already.
  await client.type('Name', 'East');
  await client.click('Save');
  expect(client.text()).toContain('Do it again?');
  client.element().querySelector<HTMLElement>('dialog [type=button]')?.click();
  await client.settle();
  // East shows in the list afterwards because the failed save set `isUnsure`, which makes `close`
  // reload the rows.
  client.element().querySelector<HTMLElement>('[aria-label="Back"]')?.click();
  await client.settle();
  await client.click('Leave');
  expect(shown()).toBe('Berths');
  expect(client.text()).toContain('East');

  await client.click('Add a berth');
  await client.type('Name', 'Pier');
  await client.click('Save');
  expect(client.text()).toContain('Pier');
});

it('saves nothing for somebody who may only look, though he presses the enter key', async () => {
  const { client } = await openBerths('viewer');
  await client.click('South');
  await client.type('Name', 'Quay');
  // The event is sent straight to the form, as the enter key would do without a button. Running
  // the form's `save` would put Quay into `berths` at once, so unchanged names show that it didn't
  // run.
  client.element().querySelector('app-berth-form form')?.dispatchEvent(new Event('submit'));
  await client.settle();
  expect(berths.map(({ Name }) => Name)).toEqual(['North', 'South', 'West']);
});

it('keeps what somebody has typed until he says that it may go', async () => {
  const { client, shown } = await openBerths();
  // `dispatchEvent` returns false once a listener has called `preventDefault`, which is how a page
  // asks the browser to warn. That has no effect on an event that isn't cancelable, so the option
  // is needed.
  const warns = () => !dispatchEvent(new Event('beforeunload', { cancelable: true }));
  const press = async (selector: string) => {
    client.element().querySelector<HTMLElement>(selector)?.click();
    await client.settle();
  };
  const waysOut = [
    () => press('app-berth-form [type=button]'),
    () => press('[aria-label="Back"]'),
    async () => {
      document.dispatchEvent(new Event('backbutton'));
      await client.settle();
    },
  ];
  // Each way out is tried twice: after merely clicking into the field, which must not lead to a
  // question, and after typing, where staying keeps the text and only "Leave" drops it.
  for (const leave of waysOut) {
    await client.click('South');
    await press('#name');
    expect(warns()).toBe(false);
    await leave();
    expect(shown()).toBe('Berths');

    await client.click('South');
    await client.type('Name', 'Quay');
    expect(warns()).toBe(true);
    await leave();
    await press('dialog [type=button]');
    expect(client.element().querySelector<HTMLInputElement>('#name')?.value).toBe('Quay');
    await leave();
    await client.click('Leave');
    expect(shown()).toBe('Berths');
    expect(warns()).toBe(false);
  }
});

// Both outcomes end with the new name, since `store` keeps it even when it then answers 500.
// `ListPage.save` reloads the rows after a failure too, at once if the form has been closed.
it.each([undefined, 500])(
  'keeps what is typed after a form was left whose save ends with %s',
  async (status) => {
    const { client, shown } = await openBerths();
    const name = () => client.element().querySelector<HTMLInputElement>('#name')?.value;
    const { promise, resolve } = Promise.withResolvers<unknown>();
    later = promise;
    broken = status;
    await client.click('South');
    await client.type('Name', 'Upper south');
    await client.click('Save');
    await client.click('Cancel');
    await client.click('Leave');
    // While the save is under way, `open` makes both presses wait. The later one replaces
    // `lastPress`, so West opens nothing when the wait ends.
    await client.click('West');
    await client.click('South');
    // A form that had opened too early would now hold Quay, and the last expectation would fail.
    if (name() !== undefined) await client.type('Name', 'Quay');
    resolve(true);
    await client.settle();
    expect(shown()).toBe('Change the berth');
    expect(name()).toBe('Upper south');
  },
);

it('takes its question back once the save that it warned of has come through', async () => {
  const { client, shown } = await openBerths();
  const { promise, resolve } = Promise.withResolvers<unknown>();
  later = promise;
  await client.click('South');
  await client.type('Name', 'Upper south');
  await client.click('Save');
  await client.click('Cancel');
  expect(client.text()).toContain('isn’t saved. Leave anyway?');
  // The save closes the form by itself. `giveUp` then goes no further, so it doesn't clear the
  // message "Berth saved".
  resolve(true);
  await client.settle();
  expect(client.get(ConfirmDialogService).questions()).toEqual([]);
  expect(shown()).toBe('Berths');
  expect(client.text()).toContain('Berth saved');
});

it('offers another try when the rights didn’t arrive', async () => {
  const client = new TestClient({ user: 'admin' });
  const path = common.getUserMenuRoles;
  // Has to be in place before the page opens, since the rights are asked for on the way in.
  client.world.faults.push({ path, times: 3, status: 503, delay: 0 });
  await client.openEntry('classroomtraining/categories');
  expect(client.text()).not.toContain('New category');
  await client.click('Try again');
  expect(client.text()).toContain('New category');
  expect(client.text()).not.toContain('Try again');
});

/** Presses the bin of a row, and "yes". */
async function closeDown(client: TestClient, name: string): Promise<void> {
  // The second button exists only once the first has brought up the question, hence the wait after
  // each. A button that isn't found is passed over silently, so callers must check the outcome.
  for (const one of [`[aria-label="Close this one: ${name}"]`, 'dialog[open] .ant-btn-primary']) {
    client.element().querySelector<HTMLElement>(one)?.click();
    await client.settle();
  }
}

it('tells what became of each row, refusals first', async () => {
  const { client } = await openBerths();
  // Saving West unchanged puts up a message, which the delete below must clear away.
  await client.click('West');
  await client.click('Save');
  expect(client.text()).toContain('Berth saved');
  // Ticked in reverse on purpose: `chosen` filters the rows in list order, so the question names
  // North first.
  for (const name of ['South', 'North']) await client.tick(name);
  // Not awaited, so that the second press comes before the first has settled.
  void client.click('Close down');
  await client.click('Close down'); // pressed twice
  expect(client.get(ConfirmDialogService).questions()).toHaveLength(1);
  expect(client.text()).toContain('Delete “North”, “South”?');

  client.element().querySelector<HTMLElement>('dialog[open] .ant-btn-primary')?.click();
  await client.settle();

  const lines = [...client.element().querySelectorAll('app-message-lines li')];
  expect(lines.map(({ textContent }) => textContent)).toEqual(['North is in use', 'South closed']);
  expect(client.text()).not.toContain('Berth saved');
  // The lines take the focus, which is why `confirm` sets them only after the dialog has closed.
  expect(document.activeElement?.tagName).toBe('SECTION');
  expect(client.text()).not.toContain('ticked');

  // `send` removes West and then fails. The dialog stays open, so it has to be cancelled, but West
  // leaves the list because `act` reloads the rows after a failure as well.
  broken = 500;
  await closeDown(client, 'West');
  expect(client.text()).toContain('Something went wrong');
  await client.click('Cancel');
  expect(client.text()).not.toContain('West');
  expect(berths.map(({ Name }) => Name)).toEqual(['North']);
});

it('exports all rows when the ticked ones are no longer among them', async () => {
  const { client } = await openBerths();
  await client.tick('South');
  // The tick on South outlives its row, so `chosen` is empty after the reload and `writeRows`
  // falls back to all rows.
  berths = berths.filter(({ Name }) => Name !== 'South');
  await client.comeBack();
  const create = vi.spyOn(URL, 'createObjectURL');
  await client.click('Export');
  // The workbook is written asynchronously, so this is polled until a blob has been handed to
  // `createObjectURL`.
  const written = () => create.mock.calls[0]?.[0] as Blob | undefined;
  const [sheet] = await readSheets(await vi.waitUntil(written, { timeout: 60_000 }));
  create.mockRestore();
  expect(sheet?.rows.map(({ Berth }) => Berth)).toEqual(['North', 'West']);
});

it('keeps the rows in view when they can’t be loaded anew, unless they are his no more', async () => {
  const { client } = await openBerths();
  const rows = () =>
    [...client.element().querySelectorAll('tbody tr')].map(({ textContent }) => textContent.trim());
  // South is deleted although no answer comes, and the reload fails too. The old rows therefore
  // stay in view, South among them, until a load succeeds.
  [broken, isListLost] = [0, true];
  await closeDown(client, 'South');
  expect(rows()).toEqual(['North', 'South', 'West']);
  expect(client.text()).toContain('This could not be loaded');
  await client.click('Try again');
  expect(rows()).toEqual(['North', 'South', 'West']);

  // `broken` may stay 0, as loading looks at it only while the list is lost.
  isListLost = false;
  await client.click('Try again');
  expect(rows()).toEqual(['North', 'West']);
  expect(client.text()).not.toContain('This could not be loaded');

  // With 403 the rows must go instead of staying, as the user may no longer see them.
  [broken, isListLost] = [403, true];
  await closeDown(client, 'West');
  expect(rows()).toEqual([]);
  expect(client.text()).toContain('You have no access to this');
});

it.each([
  ['admin', 'Berths'],
  ['viewer', 'Change the berth'],
])('opens a row that may be out of date only for who can’t save it: %s', async (user, title) => {
  const { client, shown } = await openBerths(user);
  // Renames the berths behind the page's back. As the reload fails, the list goes on showing the
  // old names, and North can still be clicked.
  berths = berths.map((berth) => ({ ...berth, Name: `${berth.Name} pier` }));
  isListLost = true;
  await client.comeBack();
  await client.click('North');
  expect(shown()).toBe(title);
  if (user === 'viewer') return;
  expect(client.text()).toContain('others may have changed it');

  // The row is found again by its ID although its name has changed, so the form opens with the
  // server's "North pier".
  isListLost = false;
  await client.click('North');
  expect(client.element().querySelector<HTMLInputElement>('#name')?.value).toBe('North pier');
  expect(client.text()).not.toContain('others may have changed it');
});
