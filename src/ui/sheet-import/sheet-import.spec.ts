/*
 * Drives the import component in a real page, from the choice of a file to the answer of its last
 * step, and reads the result from the page's text, its footer buttons and the warning against
 * loss. One host page reads a workbook in its first step, keeps the users it found, and lets the
 * later steps work on them; the other sends a file unread. The helpers of `openImport` wait after
 * each action until the page has settled, so the tests can run their steps in plain order.
 */
import { Component, signal } from '@angular/core';
import { openPage } from '#core/open-page';
import { codeFaults, type NumberedCode } from '#data/classroom/user-check';
import { workbook } from '#demo-server/workbook';
import { common } from '#protocol/tenant-settings/paths';
import { TestClient } from '#testing/test-client';
import { warnsOfLoss } from '#testing/warns-of-loss';
import { type ImportStep, injectUserCheck, readingStep } from './import-step';
import { SheetImport } from './sheet-import';

@Component({
  template: `
    <app-sheet-import
      template="Download/Users.xls"
      [beside]="mails()"
      [missing]="missing()"
      [page]="page"
      [steps]="steps"
    >
      <label>
        <input #mail type="checkbox" (change)="mails.set(mail.checked)" />
        Send mails
      </label>
    </app-sheet-import>
  `,
  imports: [SheetImport],
})
class Page {
  readonly page = openPage('userimport');
  readonly mails = signal(false);
  readonly missing = signal('');
  readonly sent: string[] = [];
  /**
   * Filled by the reading step and read by the two after it. They reach it through functions, so
   * they see the users of the latest sheet and not the empty list from the start.
   */
  private users: readonly NumberedCode[] = [];
  readonly steps: readonly ImportStep[] = [
    readingStep<NumberedCode>({
      read: ({ rows }) => {
        // A row without this cell has no such key; the default turns it into '', which then counts
        // as a missing code.
        const codes = rows.map(({ User_Code = '' }) => User_Code.trim());
        // Rows count from 1 below the header, so the second code of a sheet is reported as row 2.
        return {
          records: codes.map((code, i) => ({ code, row: i + 1 })),
          faults: codeFaults(codes, (row) => `No code in row ${row}.`),
        };
      },
      keep: (users) => (this.users = users),
    }),
    injectUserCheck({ users: () => this.users, batchIDs: () => '7' }),
    {
      name: 'submitExcel',
      button: 'SAVE',
      staysWhen: 'failed',
      // The codes are noted before the answer is chosen, so the first call finds one entry and
      // fails, and the second finds two and passes. `staysWhen: 'failed'` keeps the button after
      // the first.
      run: () => {
        this.sent.push(this.users.map(({ code }) => code).join());
        if (this.sent.length === 1) return Promise.reject(new Error('No answer'));
        return Promise.resolve({ isPassed: true, lines: [{ text: 'All assigned' }] });
      },
    },
  ];
}

async function openImport() {
  const client = new TestClient({ user: 'admin' });
  const host = await client.show(Page);
  const buttons = () =>
    [...client.element().querySelectorAll('footer button')].map((one) => one.textContent.trim());
  // Acts as the browser does when a file is picked: sets the field's files, then tells the page of
  // the change.
  const choose = async (file: File) => {
    const field = client.element().querySelector('[type=file]') as HTMLInputElement;
    // The `files` of a real input take no plain array, so a property of its own hides them.
    // Without `configurable`, choosing a second file in the same field would throw.
    Object.defineProperty(field, 'files', { value: [file], configurable: true });
    field.dispatchEvent(new Event('change'));
    await expect.poll(() => client.text()).toContain(file.name);
    await client.settle();
  };
  // One row for each code below the header. The 'x' beside it keeps a row with an empty code from
  // being blank, so that it can be reported.
  const chooseSheet = (...codes: string[]) => {
    const rows = [['User_Code', 'Name'], ...codes.map((code) => [code, 'x'])];
    return choose(new File([new Uint8Array(workbook('Users', rows))], 'users.xlsx'));
  };
  // The answer may stand anywhere in the page's text. Settling afterwards lets the next step's
  // button appear.
  const press = async (button: string, answer: string) => {
    await client.click(button);
    await expect.poll(() => client.text()).toContain(answer);
    await client.settle();
  };
  return { client, host, buttons, choose, chooseSheet, press };
}

it('leads from step to step, and lets a failed last one be tried again', async () => {
  const { host, buttons, chooseSheet, press } = await openImport();
  expect(buttons()).toEqual([]);
  await chooseSheet('learner', 'lower');
  expect(buttons()).toEqual(['Check the sheet']);
  await press('Check the sheet', 'The sheet has no mistakes.');
  await press('Check the users', 'The check found no problems with the users.');
  await press('Save', 'Something went wrong');
  // The failed save leaves the step and its file in place, so there is still something to lose.
  expect(warnsOfLoss()).toBe(true);
  await press('Save', 'All assigned');
  // The second try sends the same users without reading the sheet again.
  expect(host.sent).toEqual(['learner,lower', 'learner,lower']);
  expect(warnsOfLoss()).toBe(false);
  // After the last step the place is 3, where no step stands, so no button is offered.
  expect(buttons()).toEqual([]);
});

it('asks nobody who has taken his only tick back, or whose sheet is refused', async () => {
  const { client, chooseSheet, press } = await openImport();
  // The first round sets the tick and the second takes it back; the page then holds what it held
  // at the start.
  for (const isTicked of [true, false]) {
    await client.tick('Send mails');
    expect(warnsOfLoss()).toBe(isTicked);
  }
  await chooseSheet('');
  // A chosen file counts as unsaved even before any step has run. Once the sheet is refused, no
  // step is offered and the file no longer counts.
  expect(warnsOfLoss()).toBe(true);
  await press('Check the sheet', 'No code in row 1.');
  expect(warnsOfLoss()).toBe(false);
});

it('stops at mistakes until another file is chosen', async () => {
  const { client, buttons, chooseSheet, press } = await openImport();
  // Two kinds of mistake in one sheet: the second row has no code, and the fourth repeats the
  // first. Both are shown together.
  await chooseSheet('learner', '', 'lower', 'learner');
  await press('Check the sheet', "User 'learner' is duplicate in sheet.");
  expect(client.text()).toContain('No code in row 2.');
  expect(buttons()).toEqual([]);

  // This sheet passes the reading but not the check of the users, so it stops one step later. The
  // old messages go as soon as it is chosen.
  await chooseSheet('learner', 'nobody', 'manager');
  expect(client.text()).not.toContain('duplicate');
  await press('Check the sheet', 'The sheet has no mistakes.');
  await press('Check the users', "'nobody' is not a valid user code at row no 2.");
  expect(client.text()).toContain("'manager' is a trainer of '7' Training Batch at row no 3.");
  expect(buttons()).toEqual([]);

  // A header with nothing below it.
  await chooseSheet();
  await press('Check the sheet', 'The sheet has no rows');
});

it('says that a sheet has changed since it was chosen', async () => {
  const { buttons, chooseSheet, press } = await openImport();
  // Browsers reject with this error when a chosen file was altered on disk before it is read.
  const gone = () => Promise.reject(new DOMException('It has changed', 'NotReadableError'));
  await chooseSheet('learner');
  // Replaced after the choice, so the file is taken normally and fails when the first step is
  // about to run. The step itself is then not reached.
  const slice = vi
    .spyOn(File.prototype, 'slice')
    .mockReturnValue(Object.assign(new Blob(), { arrayBuffer: gone }));
  await press('Check the sheet', 'This file has changed since you chose it. Choose it again.');
  slice.mockRestore();
  expect(buttons()).toEqual([]);
});

it('takes workbooks only, and none while something else is missing', async () => {
  const { client, host, buttons, choose, chooseSheet } = await openImport();
  await chooseSheet('learner');
  // The refused file displaces the workbook chosen before it: neither that name nor its button
  // remains.
  await choose(new File(['a'], 'users.csv', { type: 'text/csv' }));
  expect(client.text()).toContain('users.csv: Choose an Excel file.');
  expect(client.text()).not.toContain('users.xlsx');
  expect(buttons()).toEqual([]);

  // What is missing removes the file field itself, not just the buttons.
  host.missing.set('Choose a batch first.');
  await client.settle();
  expect(client.text()).toContain('Choose a batch first.');
  expect(client.element().querySelector('[type=file]')).toBeNull();
});

it('takes nothing in while nobody knows the rights, and asks for them again', async () => {
  const client = new TestClient({ user: 'admin' });
  // The failures are used up while the page opens, so the request after 'Try again' gets its
  // answer.
  const lost = { path: common.getUserMenuRoles, times: 3, status: 503, delay: 0 };
  client.world.faults.push(lost);
  await client.openEntry('venueimport');
  const offered = () => client.element().querySelector('[type=file], footer button');
  // Two parts after splitting mean that the message stands there exactly once.
  expect(client.text().split('Your account’s rights could not be loaded')).toHaveLength(2);
  expect(offered()).toBeNull();
  await client.click('Try again');
  expect(client.text()).not.toContain('could not be loaded');
  expect(offered()).not.toBeNull();
});

@Component({
  template: `<app-sheet-import atOnce [page]="page" [rule]="anyFile" [steps]="steps" />`,
  imports: [SheetImport],
})
class UnreadPage {
  readonly page = openPage('historicaldata');
  /**
   * Names neither types nor extensions, so a .csv is taken here, while the default rule refuses
   * one.
   */
  readonly anyFile = { moduleName: '', otherType: '' };
  readonly sent: string[] = [];
  readonly steps: readonly ImportStep[] = [
    {
      name: 'uploadUserCourseHistoricalData',
      button: 'SAVE',
      run: ({ name }) => {
        this.sent.push(name);
        return Promise.resolve({ isPassed: true, lines: [{ text: 'Stored' }] });
      },
    },
  ];
}

it('sends any file unread as soon as it is chosen', async () => {
  const client = new TestClient({ user: 'admin' });
  const { sent } = await client.show(UnreadPage);
  const field = client.element().querySelector('[type=file]') as HTMLInputElement;
  // The second file shows that the place returns to the first step after a finished import.
  // Settling in between matters, for a run is dropped while another is under way.
  for (const name of ['old.csv', 'new.csv']) {
    Object.defineProperty(field, 'files', { value: [new File(['a'], name)], configurable: true });
    field.dispatchEvent(new Event('change'));
    await expect.poll(() => sent.at(-1)).toBe(name);
    await client.settle();
  }
  expect(client.text()).toContain('Stored');
  expect(sent).toEqual(['old.csv', 'new.csv']);
});
