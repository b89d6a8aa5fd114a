/*
 * Slows the demo server's answers and checks what pages say and permit in the meantime. The faults
 * pushed here keep status 200 and only add a delay. In the first two tests a MutationObserver
 * records each intermediate state, as the final one alone would hide a wrong message or a value
 * replaced later. The last test ticks a box before a slow answer has come and expects the tick to
 * count as a change.
 */
import { AdminAssessment } from '#protocol/assessments/paths';
import { Communication } from '#protocol/communication/paths';
import { AdminReport } from '#protocol/reports/paths';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { TestClient } from '#testing/test-client';

it.each([
  'coursesearch',
  'searchlibrary',
  'faqadmin/addmodifyquestion',
  'communication/triggeraudience',
  'communication/unsubscription',
])('%s calls no list empty that is still on its way', async (address) => {
  const client = new TestClient({ user: 'admin' });
  // The home page opens before the delay is set, so the start of the application isn't slowed and
  // the watcher sees only the page in question.
  await client.open('/admin/home');
  client.world.faults.push({ path: '', times: 99, status: 200, delay: 50 });
  const said: string[] = [];
  const watcher = new MutationObserver(() => said.push(client.text()));
  watcher.observe(client.element(), { childList: true, subtree: true });
  await client.open(`/admin/subpagelist/1/${address}`);
  watcher.disconnect();
  // With hardly any states recorded, the next check would pass without proving anything.
  expect(said.length).toBeGreaterThan(2);
  expect(said.filter((text) => text.includes('Nothing found'))).toEqual([]);
});

it.each([
  ['authority/list', 'name', 'All rights'],
  ['checklistgroups', 'group-name', 'Enquiry: papers'],
  ['checklistgroups', 'group-place', 'New checklist group'],
  ['communication/templatelayouts', 'layout-name', 'LETTER'],
  ['newsandannouncementlist', 'news-header', 'New cranes'],
  ['supportmanagement', 'department-name', 'Training office'],
])('%s lets nobody write into #%s what a late answer would replace', async (address, id, entry) => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry(address);
  if (address === 'newsandannouncementlist') await client.click('Search');
  client.world.faults.push({ path: '', times: 99, status: 200, delay: 50 });
  // A field inside an inert element doesn't match, so it counts as absent while nobody can write
  // in it.
  const field = () => client.element().querySelector<HTMLInputElement>(`#${id}:not([inert] *)`);
  const seen = new Set<string>();
  // A Set keeps the order of first appearance and drops repeats. Shown empty first and then with
  // LETTER, a field would leave "none", "" and "LETTER", and the comparison below would fail; only
  // "none" followed by the final value passes.
  const watcher = new MutationObserver(() => seen.add(field()?.value ?? 'none'));
  watcher.observe(client.element(), { childList: true, subtree: true });
  await client.click(entry);
  watcher.disconnect();
  expect(field()?.value).toBeTruthy();
  expect([...seen]).toEqual(['none', field()?.value]);
});

it.each([
  ['assess/questionlist', AdminAssessment.Category, '[name=right-answer]:not(:checked)'],
  ['authority/list', AdminReport.ReportFilter, 'app-rights-tree [role=gridcell] input'],
  ['communication/signatures', Communication.GetTemplateKeys, 'app-emptying-box input'],
  ['communication/templatekeys', Communication.GetLanguage, 'app-emptying-box input'],
])('%s asks before a tick gets lost that is older than %s', async (address, path, tick) => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry(address);
  client.world.faults.push({ path, times: 9, status: 200, delay: 200 });
  const page = client.element().querySelector('main');
  // Addresses under communication start a new entry by the button in the page head; the others
  // open the first link or button in the table.
  const isNew = address.startsWith('communication');
  const entry = isNew ? '.page-head button.ant-btn-primary' : 'tbody tr :is(a, button)';
  page?.querySelector<HTMLElement>(entry)?.click();
  const box = await vi.waitUntil(() => page?.querySelector<HTMLInputElement>(`${tick}:enabled`));
  // A click made by script sends no pointer events, so the press that comes before a real one is
  // sent by hand.
  box.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }));
  box.click();
  await client.settle();
  await client.click('Cancel');
  // If the late answer had replaced the tick or passed for the untouched state, Cancel would have
  // nothing to ask.
  expect(client.get(ConfirmDialogService).questions()).toHaveLength(1);
});
