/*
 * Plays an edit in the forms for signatures, templates and layouts: the box for all tenants is
 * ticked, the clearing is confirmed, and the box is unticked before the save. The stored texts
 * must then equal those from before.
 */
import { layoutsOf } from '#demo-server/subjects/communication/layouts';
import { signaturesOf } from '#demo-server/subjects/communication/signatures';
import { templatesOf } from '#demo-server/subjects/communication/templates';
import type { Tenant } from '#demo-server/world';
import { TestClient } from '#testing/test-client';

const rowIn = (rows: ReturnType<typeof layoutsOf>, name: string) =>
  [...rows.values()].find(({ identifier }) => identifier === name);

it.each<[string, string, (tenant: Tenant, name: string) => unknown]>([
  ['signatures', 'TRAINING_DESK', (tenant, name) => signaturesOf(tenant).get(name)?.texts],
  ['templates', 'WELCOME', (tenant, name) => rowIn(templatesOf(tenant), name)?.['body']],
  ['templatelayouts', 'LETTER', (tenant, name) => rowIn(layoutsOf(tenant), name)?.['body']],
])('has the stored texts again when it isn’t for all tenants after all: %s', async (...test) => {
  const [address, name, textsOf] = test;
  const client = new TestClient({ user: 'admin' });
  await client.openEntry(`communication/${address}`);
  // A copy, so that the last comparison can't be with an object that the save has changed in
  // place.
  const before = structuredClone(textsOf(client.tenant, name));
  expect(before).toBeDefined();
  await client.click(name);
  await client.tick('For all tenants. ');
  await client.click('Clear the texts');
  await client.tick('For all tenants. ');
  await client.type('Identifier', 'RENAMED');
  expect(client.text().includes('Choose it again in each template')).toBe(address === 'signatures');
  await client.click('Save');
  // Looking the entry up by its new name also proves that the save went through: without it the
  // result would be undefined, which the check above rules out for the earlier texts.
  expect(textsOf(client.tenant, 'RENAMED')).toEqual(before);
});
