/*
 * Drives the list of audiences through a small host page and checks what reaches the demo server.
 * Each test ticks audiences by name and goes on to their rows. It then assigns them and compares
 * the request, the messages and the rules that the demo tenant holds afterwards.
 */
import { Component } from '@angular/core';
import { audiencesOf } from '#demo-server/subjects/audiences/audiences';
import { rulesOf } from '#demo-server/subjects/audiences/rules';
import { ModalService } from '#core/modal.service';
import { audiencemanagementmodule } from '#protocol/audiences/paths';
import { TestClient } from '#testing/test-client';
import { warnsOfLoss } from '#testing/warns-of-loss';
import { AudienceManagementListComponent } from './audience-management-list.component';

@Component({
  template: `<app-AudienceManagement-List
    moduleCode="BANNER"
    amObjectCode="b7"
    elementName="Spring"
  />`,
  imports: [AudienceManagementListComponent],
})
class Host {}

/** The audiences that the object is mapped to. */
const mappedTo = ({ tenant }: TestClient) =>
  rulesOf(tenant)
    .filter(({ objects }) => objects.some(({ objectID }) => objectID === 'b7'))
    .map((rule) => audiencesOf(tenant).find(({ code }) => code === rule.audience)?.name);

/**
 * Ticks the named audiences and opens their rows, but assigns nothing yet. The modal's methods are
 * replaced by ones that resolve at once, so no test waits for somebody to close a message.
 */
async function choose(...names: string[]) {
  const client = new TestClient({ user: 'admin' });
  await client.show(Host);
  const success = vi.spyOn(client.get(ModalService), 'success').mockResolvedValue();
  const error = vi.spyOn(client.get(ModalService), 'error').mockResolvedValue();
  for (const name of names) await client.tick(name);
  await client.click('Go on with these');
  // Reads the requests anew at each call, so a test can ask before and after a click. The result
  // is undefined as long as no mapping was sent.
  const sent = () => {
    const { body } = client.requests.findLast(({ url }) =>
      url.includes(audiencemanagementmodule.getObjectMapping),
    ) ?? { body: undefined };
    return body as { RuleDetails: string } | undefined;
  };
  return { client, success, error, sent };
}

it('assigns the object to the ticked audiences', async () => {
  const { client, success, sent } = await choose('Gate', 'Quay');
  client.element().querySelector<HTMLElement>('[aria-label="Only once: Quay"]')?.click();
  await client.choose('trigger-0', 'First sign-in');
  await client.type('Valid from', '2026-03-09');
  // Going on a second time must keep what was already entered for Gate: the trigger and the first
  // date are still in the request below.
  await client.click('Go on with these');
  await client.type('Valid until', '2026-03-01');
  await client.click('Assign');
  expect(sent()).toBeUndefined();
  expect(warnsOfLoss()).toBe(true);
  await client.type('Valid until', '2026-03-31');
  // A blank number of days has to arrive as null, as the last but one value of Gate's rule shows.
  await client.type('Expires after (days)', ' ');
  await client.click('Assign');
  // Rules are joined by "|" and their values by "~". Dates go out with the month first, so
  // 2026-03-09 becomes 03-09-2026. The last value is 1 for Quay alone, which was ticked as "Only
  // once".
  expect(sent()?.RuleDetails).toMatch(
    /^Gate__First sign-in__Spring~a\d+~c100~0~null~null~03-09-2026~03-31-2026~null~0\|Quay~a\d+~null~0~null~null~null~null~null~1$/,
  );
  expect(success).toHaveBeenCalledWith('Module Assigned Successfully');
  expect(mappedTo(client)).toEqual(['Gate', 'Quay']);
  expect(warnsOfLoss()).toBe(false);
  expect(client.element().querySelector('fieldset')).toBeNull();
  // What is still ticked would be sent again.
  expect(client.element().querySelector('tbody :checked')).toBeNull();
});

it('shows a refusal as it stands, and keeps the rows', async () => {
  const { client, error } = await choose('Gate');
  const { getObjectMapping: path } = audiencemanagementmodule;
  client.world.faults.push({ path, times: 1, status: 200, says: 'INVALIDINPUT', delay: 0 });
  await client.click('Assign');
  expect(error).toHaveBeenCalledWith('INVALIDINPUT');
  expect(client.element().querySelectorAll('fieldset')).toHaveLength(1);
});

it('leaves out an audience that a colleague has deleted, and assigns the others at the next try', async () => {
  const { client, error, sent } = await choose('Gate', 'Quay');
  const audiences = audiencesOf(client.tenant);
  audiences.splice(
    audiences.findIndex(({ name }) => name === 'Gate'),
    1,
  );
  await client.click('Assign');
  // The first try sends nothing: it drops Gate's row and tick, so that the user sees what is left
  // before assigning it.
  expect(sent()).toBeUndefined();
  expect(client.element().querySelectorAll('fieldset')).toHaveLength(1);
  expect(client.text()).toContain('1 ticked');
  await client.click('Assign');
  expect(error.mock.calls).toEqual([['TICKED_GONE']]);
  expect(mappedTo(client)).toEqual(['Quay']);
});
