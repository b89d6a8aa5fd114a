/*
 * Runs the category page against the demo server and checks both the texts and the bodies of the
 * requests. The cases follow what the page must forget between two steps: the place of a refused
 * category, and a tick when the way of ticking changes.
 */
import type { AssessmentCategoryRecord } from '#protocol/assessments/categories';
import { AdminAssessment } from '#protocol/assessments/paths';
import { TestClient } from '#testing/test-client';

/**
 * Opens the page and returns helpers that read the requests at the time of the call, so they can
 * be used again after each step.
 */
async function openCategories() {
  const client = new TestClient({ user: 'admin' });
  await client.open('/admin/subpagelist/1/assessment/categories');
  const sent = (path: string) =>
    client.requests.filter(({ url }) => url.includes(path)).map(({ body }) => body);
  // The list is asked for at the same path, but without a name. Skipping those records leaves the
  // last one that was meant to save.
  const lastSaved = () =>
    (sent(AdminAssessment.Category) as AssessmentCategoryRecord[]).findLast(({ name }) => name);
  return { client, lastSaved, sent };
}

it('forgets the place of a refused category when the next one is to stand at the top', async () => {
  const { client, lastSaved } = await openCategories();
  // The ticked category becomes the parent of the new one, hence parent_ID 1 in the record.
  await client.tick('Safety');
  await client.click('New category');
  await client.type('Name', 'LOADS');
  await client.click('Save');
  expect(client.text()).toContain('already exists');
  expect(lastSaved()).toEqual({ domainID: 20184, name: 'LOADS', description: '', parent_ID: 1 });

  // Cancel asks before it drops what was typed, so a second click has to confirm it.
  await client.click('Cancel');
  await client.click('Leave');
  await client.click('New category');
  await client.type('Name', 'Loads');
  await client.click('Save');

  expect(client.text()).toContain('Category added successfully');
  // No parent_ID may be left over from the refused try, or the category would land below Safety
  // again.
  expect(lastSaved()).toEqual({ domainID: 20184, name: 'Loads', description: '' });
});

it('names what it deletes, and says as an error why the server refuses', async () => {
  const { client, sent } = await openCategories();
  await client.tick('Safety');
  await client.click('Delete');
  // The click only opens the question. Nothing may be sent before it is confirmed.
  expect(sent(AdminAssessment.ManageCategory)).toEqual([]);
  expect(client.text()).toContain('Delete “Safety”?');
  document
    .querySelector<HTMLElement>('dialog .ant-btn-dangerous, dialog .ant-btn-primary')
    ?.click();
  // The native click above isn't awaited by the client, so the page needs time to settle before
  // the request is read.
  await client.settle();

  const ids = { domainID: 20184, Action: 'DELETE', categoryIDs: '1' };
  expect(sent(AdminAssessment.ManageCategory)).toEqual([ids]);
  expect(document.querySelector('.ant-alert-error')?.textContent).toContain('is linked with');
});

it('activates several at once, and takes no tick from one way to the other', async () => {
  const { client, sent } = await openCategories();
  await client.tick('Safety');
  // With a single tick this action isn't offered; the page lists it among those for several.
  expect(client.text()).not.toContain('Deactivate');
  await client.tick('Tick several');
  // Changing the way of ticking drops the tick on Safety, which is why it is ticked anew below.
  expect(client.element().querySelectorAll('[aria-checked=true]')).toHaveLength(0);
  await client.tick('Safety');
  await client.tick('Office');
  await client.click('Deactivate');
  // The word for the server is 'DEACTIVE', which differs from the flag 'deactivate', and the ids
  // follow as one text.
  const ids = { domainID: 20184, Action: 'DEACTIVE', categoryIDs: '1,7' };
  expect(sent(AdminAssessment.ManageCategory)).toEqual([ids]);
});
