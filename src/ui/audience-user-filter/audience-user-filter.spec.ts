/*
 * Runs the filter, the search page around it and the list of people found, each inside a small
 * host component and against the demo server. The hosts collect what is emitted, so the tests can
 * tell silence from a repeated or wrong search.
 */
import { Component, inject, signal, viewChild } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { AlertService } from '#core/alert.service';
import { EncryptedStorage } from '#core/encrypted-storage';
import { load } from '#core/load';
import { NavigationService } from '#core/navigation.service';
import { AudienceUserFilterService } from '#data/audiences/audience-user-filter.service';
import {
  everybody,
  type PersonFound,
  type UserSearchParams,
} from '#protocol/audiences/user-search';
import { TestClient } from '#testing/test-client';
import { AudienceUserFilterComponent } from './audience-user-filter.component';
import { PeopleFound } from './people-found';
import { UserSearchPage } from './user-search-page';

@Component({
  template: `<app-globalfilter
    isMasterVisible
    isDOJVisible
    isUserCrVisible
    (selectSearchParams)="told.push($event)"
  />`,
  imports: [AudienceUserFilterComponent],
})
class FilterHost {
  /**
   * Keeps each emission in order: an empty list proves silence, and `at(-1)` is the latest search.
   */
  readonly told: UserSearchParams[] = [];
}

const narrowed = { ...everybody, SearchBy: 'UserName' };

it('tells what shows ticked, without the masters', async () => {
  const client = new TestClient({ user: 'admin' });
  const { told } = await client.show(FilterHost);
  expect(told).toEqual([]);
  await client.tick('Region');
  await client.tick('South');
  await client.tick('North');
  await client.tick('Workplace');
  await client.tick('North terminal');
  await client.tick('South terminal');
  // Six ticks give four ids, as Region and Workplace only open their groups and add none of their
  // own.
  expect(told.at(-1)).toEqual({ ...narrowed, MasterData: '101,102,701,702' });
  await client.tick('South terminal');
  expect(told.at(-1)?.MasterData).toBe('101,102,701');
  // Unticking the group takes 101 and 102 out of the search, though North and South were not
  // unticked themselves.
  await client.tick('Region');
  expect(told.at(-1)?.MasterData).toBe('701');
});

it('tells nothing while its days make no sense', async () => {
  const client = new TestClient({ user: 'admin' });
  const { told } = await client.show(FilterHost);
  await client.type('Joined from', '2021-03-10');
  // One day alone is no range, so nothing is told yet.
  expect(told).toEqual([]);
  expect(client.text()).toContain('Give the last joining date too.');
  await client.type('Joined until', '2021-03-01');
  expect(told).toEqual([]);
  expect(client.get(AlertService).latest()?.text).toBe('DOJFRMCANTGREATTO');
  // After this line both days are 1 March, which is already a valid range. The check therefore
  // looks at the last emission, where the days are also written with slashes.
  await client.type('Joined from', '2021-03-01');
  await client.type('Joined until', '2021-03-10');
  expect(told.at(-1)).toEqual({ ...narrowed, FromDate: '2021/03/01', ToDate: '2021/03/10' });
  // Runs the range backwards and then returns to criteria that were told before. Nothing new is
  // emitted, yet the alert has to go.
  await client.type('Joined until', '2021-02-10');
  await client.type('Joined until', '2021-03-10');
  expect(client.get(AlertService).latest()).toBeNull();
});

it('hands the search on to the page that the route names', async () => {
  // Providing the route on the host lets the page inside find its `next` words without a real
  // navigation.
  @Component({
    template: `<app-user-search-page [moreMasterData]="['7']" />`,
    imports: [UserSearchPage],
    providers: [
      {
        provide: ActivatedRoute,
        useValue: {
          snapshot: { data: { next: ['assess', 'assign'] }, params: {}, pathFromRoot: [] },
        },
      },
    ],
  })
  class Host {}
  const client = new TestClient({ user: 'admin' });
  await client.show(Host);
  // Replaced before anything is typed, so that the test stays where it is and can read the words
  // that would have been navigated to.
  const navigate = vi.spyOn(client.get(NavigationService), 'navigate').mockResolvedValue(true);
  // Enter follows at once, before the page has drawn the last key.
  await Promise.all([client.type('Search text', 'ann'), client.enter('#search-param')]);
  // Falls back to an empty list, so a missing call fails at the comparison below rather than here.
  const [words = []] = navigate.mock.calls[0] ?? [];
  expect(words.slice(0, 2)).toEqual(['assess', 'assign']);
  // The third word carries the criteria as encrypted JSON. Its MasterData "7" comes from
  // `moreMasterData` alone, as no master is ticked.
  const text = client.get(EncryptedStorage).decrypt(words[2] as string);
  expect(JSON.parse(text)).toEqual({ ...narrowed, SearchParam: 'ann', MasterData: '7' });
});

it('shows whom the search has found, and tells who is ticked on any page', async () => {
  @Component({
    template: '<app-people-found [rows]="rows" (chosen)="chosen.set($event)" />',
    imports: [PeopleFound],
  })
  class Host {
    readonly grid = viewChild.required(PeopleFound);
    private readonly service = inject(AudienceUserFilterService);
    readonly chosen = signal<readonly PersonFound[]>([]);
    protected readonly rows = load(
      'unlogged',
      () => this.service.getuserList(20184, 'UserName', '', '101', '', '', 'Active'),
      [],
    );
  }
  const client = new TestClient({ user: 'admin' });
  const { chosen } = await client.show(Host);
  // Only one page of ten rows is drawn, which the last check relies on.
  expect(client.element().querySelectorAll('tbody tr')).toHaveLength(10);
  expect(client.text()).toContain('Designation');
  // The box in the heading ticks the rows of the other pages too, so more people are chosen than
  // are drawn.
  client.element().querySelector<HTMLElement>('thead input')?.click();
  await client.settle();
  expect(chosen().length).toBeGreaterThan(10);
});
