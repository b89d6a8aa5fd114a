/*
 * Drives the workflow page through a test client against the demo server, and compares what the
 * page shows with what the server's store holds. Several tests change that store behind the page's
 * back, to play a colleague, or make one request fail, to see that a half-finished save can be
 * completed. `requestsOf` gives the store of the client's own tenant.
 */
import { requestsOf } from '#demo-server/subjects/product-requests/store';
import { workflow } from '#protocol/product-requests/paths';
import { TestClient } from '#testing/test-client';

const openWorkflows = async () => {
  const client = new TestClient({ user: 'admin', tenant: 'calculator' });
  await client.openEntry('requests/workflow');
  return client;
};
/**
 * New workflows are added at the end of the store, though the page shows them first.
 */
const last = ({ tenant }: TestClient) => requestsOf(tenant).workflows.at(-1);
const rowTexts = (client: TestClient) =>
  [...client.element().querySelectorAll('tbody tr')].map((row) => row.textContent);

it('links a new workflow to its form, if need be with the next try', async () => {
  const client = await openWorkflows();
  await client.click('New workflow');
  await client.type('Name of the workflow', 'new  flow');
  // Only the link to the form fails, and only once: the workflow itself is stored by the first
  // save, and the second can complete it.
  client.world.faults.push({
    path: workflow.SaveWorkflowMapping,
    times: 1,
    status: 500,
    delay: 0,
  });
  await client.click('Save');
  expect(client.text()).toContain('not linked to its form yet');
  await client.click('Save');
  const { mappings, workflows } = requestsOf(client.tenant);
  // Two saves, but one new workflow: the second must change what the first has added.
  expect(workflows).toHaveLength(25);
  // Each space becomes an underscore, so the two spaces in 'new  flow' give two of them.
  expect(last(client)).toMatchObject({ WorkflowIdentifier: 'WKF_NEW__FLOW', IsActive: false });
  expect(mappings.at(-1)?.WorkflowCode).toBe(last(client)?.WorkflowCode);
  // The new one comes first, though the list has several pages.
  expect(rowTexts(client)[0]).toContain('WKF_NEW__FLOW');
});

it('keeps a workflow in sight that has no form, and links it later', async () => {
  const client = await openWorkflows();
  await client.choose('workflow-type', 'Due diligence'); // a type with few workflows
  await client.click('New workflow');
  await client.type('Name of the workflow', 'Orphan');
  client.world.faults.push({
    path: workflow.SaveWorkflowMapping,
    times: 1,
    status: 500,
    delay: 0,
  });
  await client.click('Save');
  await client.click('Cancel');
  await client.click('Leave');
  // A function, so that the rows are read again after each step.
  const orphan = () => rowTexts(client).find((text) => text.includes('Orphan'));
  // Closing the panel has switched the list to all forms, which adds the column with this text.
  expect(orphan()).toContain('Not linked yet');

  await client.click('Orphan');
  const forms = requestsOf(client.tenant).forms;
  // The second form, not the first that the page would choose by itself.
  await client.choose('panel-form', forms[1]?.FormName ?? '');
  await client.click('Save');
  expect(requestsOf(client.tenant).mappings.at(-1)).toMatchObject({
    WorkflowCode: last(client)?.WorkflowCode,
    WorkflowOn: forms[1]?.FormCode,
  });
  expect(orphan()).toContain(forms[1]?.FormName);
});

it('shows a new name at once, and begins anew after that', async () => {
  const client = await openWorkflows();
  await client.click('New product, version 1');
  await client.type('Name of the workflow', 'Doors');
  await client.click('Save');
  expect(rowTexts(client)[0]).toContain('WKF_DOORS');
  await client.click('New workflow');
  await client.type('Name of the workflow', 'Gates');
  await client.click('Save');
  // The second entry must be a workflow of its own: 'Gates' stands at the end, and the first one
  // keeps the name 'Doors'.
  expect(last(client)?.WorkflowName).toBe('Gates');
  expect(requestsOf(client.tenant).workflows[0]?.WorkflowName).toBe('Doors');
});

it('keeps what a colleague has changed while a workflow was open', async () => {
  const client = await openWorkflows();
  const { workflows } = requestsOf(client.tenant);
  await client.click('New product, version 1');
  const theirs = { WorkflowName: 'Gates', IsActive: false };
  // Changes the stored object itself, so the page still shows the old name and state.
  Object.assign(workflows[0] ?? {}, theirs);
  await client.type('Identifier', 'DOORS');
  await client.click('Save');
  // The user typed only an identifier, so the name and the state must be the colleague's.
  expect(workflows[0]).toMatchObject({ ...theirs, WorkflowIdentifier: 'WKF_DOORS' });
  expect(rowTexts(client)[0]).toMatch(/Gates.*WKF_DOORS.*Inactive/);

  await client.click('Gates');
  // Now the colleague deletes the workflow while it is open, so the save has nothing to change and
  // must say so.
  workflows.splice(0, 1);
  await client.type('Name of the workflow', 'Windows');
  await client.click('Save');
  expect(client.element().querySelector('dialog[open]')?.textContent).toContain(
    'This entry is no longer in the list.',
  );
});

it('switches a workflow with the name that a colleague has given it since', async () => {
  const client = await openWorkflows();
  const { workflows } = requestsOf(client.tenant);
  const [first] = workflows;
  // Puts a new object in the store instead of changing the old one, so `first` keeps its values
  // for the comparison below.
  if (first) workflows[0] = { ...first, WorkflowName: 'Gates' };
  // The shortened label matches both 'Activate' and 'Deactivate', whichever the first row offers.
  const switches = () =>
    client.element().querySelector<HTMLElement>('tbody [aria-label*="ctivate"]');
  switches()?.click();
  await client.settle();
  const sent = client.requests.find(({ url }) => url.endsWith(workflow.ActivateDeactivateWorkflow));
  // The record carries the new name, although the row on the page was still the old one when it
  // was pressed.
  expect(sent?.body).toMatchObject({
    objWorkflow: { WorkflowName: 'Gates', IsActive: !first?.IsActive },
  });
  expect(rowTexts(client)[0]).toContain('Gates');
});

it.each([
  ['requests/workflow', 'New product, version 1'],
  ['requests/formbuilder', ''],
])('offers nothing to save on %s to whoever may only view it', async (entry, row) => {
  const client = new TestClient({ user: 'viewer', tenant: 'calculator' });
  await client.openEntry(entry);
  // The form builder is checked as it opens, without a row to choose.
  if (row) await client.click(row);
  expect(client.text()).toContain('Your account may view this, but not change it.');
  const open = client.element().querySelectorAll('main form input:not([readonly])');
  // Comparing the ids, not their number, makes a failure name the fields that are still open.
  expect([...open].map(({ id }) => id)).toEqual([]);
  expect(client.text()).not.toMatch(/Save|Go on to the questions/);
});

it('leads to the form builder where there is no form', async () => {
  const client = new TestClient({ user: 'admin', tenant: 'calculator' });
  // Must happen before the page opens, since the forms are the first list it loads.
  requestsOf(client.tenant).forms.length = 0;
  await client.openEntry('requests/workflow');
  expect(client.text()).toContain('No forms yet');
  await client.click('Build a form');
  expect(location.pathname).toMatch(/requests\/formbuilder$/);
});
