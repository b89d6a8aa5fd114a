/*
 * Fills in a filter, searches, sorts, opens the first name found and cancels; then the page has to
 * show the same filters and the same names in the same order. Both are read from the rendered page
 * before and after, so the test doesn't depend on where they are kept in between.
 */
import { TestClient } from '#testing/test-client';

/** Pages that search by the filters of a report, with the way to these and a filter. */
it.each([
  ['assessment/list', 'By filters', 'Inactive'],
  ['classroomtraining/addmodifytraining', 'Report filters', 'Sofia'],
  ['masterlearningpath/list', '', 'Inactive'],
  ['searchcourse', '', 'Inactive'],
])('%s is as it was after a look at what it has found', async (address, tab, wanted) => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry(address);
  if (tab) await client.click(tab);
  const all = <Kind extends HTMLElement>(selector: string) => [
    ...client.element().querySelectorAll<Kind>(`main ${selector}`),
  ];
  const filters = () => all<HTMLInputElement>('app-formbuilder .ant-input').map((one) => one.value);
  const names = () => all('tbody td.name').map(({ textContent }) => textContent);
  const search = async () => {
    const isSearch = /^(Search|View Report)$/;
    all('button')
      .findLast(({ textContent }) => isSearch.test(textContent.trim()))
      ?.click();
    await client.settle();
  };
  const select = all('app-formbuilder select').find((one) => one.textContent.includes(wanted));
  if (select) await client.choose(select.id, wanted);
  else await client.type('Trainer', wanted);
  const chosen = filters();
  await search();
  // For searchcourse the test doesn't sort, and after the return it searches again before it
  // compares names.
  const isListHere = address !== 'searchcourse';
  const sort = () => isListHere && all('thead th button')[0]?.click();
  sort();
  sort(); // downwards
  await client.settle();
  const found = names();
  // Two empty lists would be equal, so without this a search that finds nothing would pass.
  expect(found.length).toBeGreaterThan(0);

  all('tbody td.name a')[0]?.click();
  await client.settle();
  await client.click('Cancel');
  expect(filters()).toEqual(chosen);
  if (!isListHere) await search();
  expect(names()).toEqual(found);
});
