/*
 * Tests the way of a user filter from the report form to the server and back into the form. Small
 * host components join the form to the save dialog, or let the form offer saved filters itself,
 * and keep the last submitted request in `chosen`. Most tests compare such a request from before
 * saving with the one after the form has begun again. Failed saves and slow answers come from
 * faults pushed into the test client's world.
 */
import { Component, signal, viewChild } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ReportService } from '#data/reports/report.service';
import { AdminReport, type UserFilter } from '#protocol/reports/paths';
import { TestClient } from '#testing/test-client';
import { UserReportComponent, type UserReportPayload } from '../user-report/user-report.component';
import { SaveFilterComponent } from './save-filter.component';

/**
 * The dialog exists only while `isSaving` is true, so it takes over the request as it stands when
 * Keep is clicked. The spread gives it an empty object if nothing has been submitted yet.
 */
@Component({
  template: `
    <app-user-report
      ModuleCode="ELEARN"
      ReportName="COURSEINDIVIDUALREPORT"
      (onSubmit)="chosen.set($event)"
    />
    <button type="button" (click)="isSaving.set(true)">Keep</button>
    @if (isSaving()) {
      <app-savefilter
        [data]="{ ...chosen()?.UserDeatils }"
        [saveFilterLoad]="true"
        (rtnCloseModal)="isSaving.set(false)"
      />
    }
  `,
  imports: [SaveFilterComponent, UserReportComponent],
})
class Host {
  readonly users = viewChild.required(UserReportComponent);
  readonly chosen = signal<UserReportPayload | undefined>(undefined);
  protected readonly isSaving = signal(false);
}

/**
 * Fills the form with a name pattern, a range of dates and two masters, and returns helpers that
 * work on this one client.
 */
async function chooseUsers() {
  const client = new TestClient({ user: 'admin' });
  const { users, chosen } = await client.show(Host);
  await client.type('Last name', 'li*');
  const joined = client.element().querySelectorAll<HTMLInputElement>('app-range-field .ant-input');
  for (const [i, day] of ['1/1/2010', '31/12/2015'].entries()) {
    const field = joined[i] as HTMLInputElement;
    await client.fill(field, day);
  }
  for (const row of ['City', 'Rotterdam', 'Department', 'Quay']) await client.tick(row);
  // Read at once, because `chosen` gets another payload whenever the form submits again.
  const request = chosen()?.UserDeatils;
  // Takes the first filter that the server has for the domain, so a test has to save one before it
  // calls this.
  const saved = async () => {
    const service = client.get(ReportService);
    const filters = await firstValueFrom(service.getUserFilter(client.tenant.domainID));
    return (filters?.[0] as UserFilter).userFilterFiled;
  };
  // Begins the form again by calling ngOnInit by hand, with saved fields or with none. The request
  // may be read only after settling, when the form has submitted.
  const start = async (...fields: Parameters<UserReportComponent['ngOnInit']>) => {
    users().ngOnInit(...fields);
    await client.settle();
    return chosen()?.UserDeatils;
  };
  return { client, chosen, request, saved, start };
}

it('gives back the users of a saved filter, and none of it to somebody who starts anew', async () => {
  const { client, request, saved, start } = await chooseUsers();
  // The values stand in the order of SearchBy with "~#" between them: "li*" became "li%" for
  // LastName, the two days joined by "#" are DateOfJoining, and "All" belongs to Active.
  expect(request).toMatchObject({
    SearchBy: 'LastName,DateOfJoining,Active',
    SearchValue: 'li%~#2010/01/01#2015/12/31~#All',
  });
  // Four rows were ticked, but only two IDs are sent.
  expect(request?.MasterDataIDs.split(',')).toHaveLength(2);
  await client.click('Keep');
  await client.type('Name', 'Quay');
  await client.click('Save');
  expect(client.text()).toContain('Saved.');
  // The dialog stays open after a save, so a second click sends the same name again and the server
  // turns it down.
  await client.click('Save');
  expect(client.text()).toContain('User Filter Name Already Exists');
  await client.click('Cancel');

  // Emptying the form first proves that the users below come from the saved filter and not from
  // what was left in the fields.
  const empty = await start();
  expect(empty).toMatchObject({ SearchBy: 'Active', SearchValue: 'All', MasterDataIDs: '' });
  expect(client.text()).not.toContain('Rotterdam');
  expect(await start(await saved())).toEqual(request);
  expect(client.text()).toContain('Rotterdam');
  expect(client.text()).not.toContain('Not used as filters');
});

it('gives back what a page has saved entry by entry', async () => {
  const { chosen, request, start } = await chooseUsers();
  // These are the fields as the form itself submits them, while the dialog packs SearchBy and
  // SearchValue into a single entry. ngOnInit has to understand both.
  const fields = chosen()?.FilterData.userFilterFiled ?? [];
  await start();
  expect(await start(fields)).toEqual(request);
});

it('names what a saved filter asks for but the page can’t filter by', async () => {
  const { client, start } = await chooseUsers();
  // Only LastName can be used here: the form has no filter for BatchName, and 99999 is no master
  // on offer. Both are left out of the request and named to the user instead.
  const asked = { BatchName: 'Lashing loads', LastName: 'li%', MasterDataIDs: '99999' };
  const request = await start(
    Object.entries(asked).map(([filedName, filedValue]) => ({
      ...{ filedId: 0, filedFlag: true, isMasterData: true },
      ...{ filedName, filedValue },
    })),
  );
  expect(request).toMatchObject({ SearchBy: 'LastName,Active', MasterDataIDs: '' });
  expect(client.text()).toMatch(/aren’t available here: Batch ?Name, 99999 \(no longer offered\)/i);
});

// A 500 is an answer, so the save has failed; after a 504 nobody knows whether the server has
// stored the filter.
it.each([
  [500, 'Something went wrong'],
  [504, 'it may still have worked'],
])('says what a save means that ends with %s, and stays', async (status, text) => {
  const { client } = await chooseUsers();
  await client.click('Keep');
  const path = AdminReport.postUserFilter;
  // Spoils one request only, the save that follows.
  client.world.faults.push({ path, times: 1, status, delay: 0 });
  await client.click('Save');
  expect(client.text()).toContain(text);
  expect(client.element().querySelector('#filter-name')).not.toBeNull();
});

@Component({
  template: `
    <app-user-report
      ModuleCode="ELEARN"
      ReportName="COURSEINDIVIDUALREPORT"
      [offers]="['choose', 'clear', 'save']"
      (onSubmit)="chosen.set($event)"
    />
  `,
  imports: [UserReportComponent],
})
class Offering {
  readonly users = viewChild.required(UserReportComponent);
  readonly chosen = signal<UserReportPayload | undefined>(undefined);
}

it('offers a filter again that was saved, and is ready when all its masters are there', async () => {
  const client = new TestClient({ user: 'admin' });
  const { chosen, users } = await client.show(Offering);
  for (const row of ['City', 'Rotterdam']) await client.tick(row);
  const ids = chosen()?.UserDeatils.MasterDataIDs;
  await client.click('Save these filters');
  await client.type('Name', 'Harbour');
  client.element().querySelector<HTMLElement>('dialog .ant-btn-primary')?.click();
  await client.settle();
  expect(client.text()).toContain('Saved.');
  await client.click('Cancel');

  await client.click('Clear');
  expect(chosen()?.UserDeatils.MasterDataIDs).toBe('');
  const path = AdminReport.masterManagement;
  // The answer is good but comes late, which leaves time to see the form while its masters are
  // still missing.
  client.world.faults.push({ path, times: 1, status: 200, delay: 200 });
  const asked = client.requests.length;
  // Not awaited yet: the check that the form isn't ready has to run between the request and its
  // answer.
  const choice = client.choose('saved-filter', 'Harbour');
  await vi.waitFor(() => expect(client.requests.length).toBeGreaterThan(asked));
  expect(users().isReady()).toBe(false);
  await choice;
  expect(users().isReady()).toBe(true);
  expect(chosen()?.UserDeatils.MasterDataIDs).toBe(ids);
  expect(client.text()).not.toContain('Save these filters');

  // After Clear the same filter can be chosen a second time, this time without a delay.
  await client.click('Clear');
  expect(client.text()).toContain('Save these filters');
  await client.choose('saved-filter', 'Harbour');
  expect(chosen()?.UserDeatils.MasterDataIDs).toBe(ids);
});
