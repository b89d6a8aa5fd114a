/*
 * Tests the mapping form from the open page down to the requests that leave it. openMapping opens
 * the form as the user "admin" and returns helpers that tick, search, submit and confirm; the
 * tests then compare the recorded requests and the text in view. Faults pushed to the client's
 * world delay or break a request. Each test makes its own client, so neither ticks nor requests
 * carry over.
 */
import { trainingNamesOf } from '#demo-server/subjects/classroom/masters';
import { LNA } from '#protocol/competencies/paths';
import { TestClient } from '#testing/test-client';

async function openMapping() {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('lna/roletraining');
  await client.click('Map a training');
  // A function rather than a list, because the requests grow during a test; each call gives the
  // bodies sent up to then.
  const sent = () =>
    client.requests.filter(({ url }) => url.endsWith(LNA.PostRoleTraining)).map(({ body }) => body);
  const confirm = async () => {
    // With no dialog open this clicks nothing and raises no error. Whether the question came shows
    // only in what the test expects afterwards.
    client.element().querySelector<HTMLElement>('dialog[open] .ant-btn-primary')?.click();
    await client.settle();
  };
  const submit = async () => {
    client.element().querySelector<HTMLElement>('.action-bar .ant-btn-primary')?.click();
    await client.settle();
  };
  const find = async (wanted: string) => {
    await client.fill('#role-holder', wanted);
    await client.click('Search');
  };
  /** Ticks a box of the form. The list behind it has the same texts. */
  const tick = async (text: string) => {
    // Looks inside the form only and takes the first label that contains the text. A second call
    // for the same label would untick it.
    const labels = [...client.element().querySelectorAll('app-role-mapping label')];
    const label = labels.find(({ textContent }) => textContent.includes(text));
    label?.querySelector('input')?.click();
    await client.settle();
  };
  const training = trainingNamesOf(client.tenant).find(({ name }) => name === 'Mooring lines');
  return { client, confirm, find, sent, submit, tick, training };
}

it('maps one training to several roles, once somebody has agreed', async () => {
  const { client, confirm, sent, submit, tick, training } = await openMapping();
  await tick('Driver');
  await tick('Planner');
  // Two roles but no training are an incomplete choice, which brings a message instead of the
  // question.
  await submit();
  expect(client.text()).toContain('Select role and training');

  // Ticking a second training replaces the first: both the question and the request name Mooring
  // lines alone.
  await tick('Berth plans');
  await tick('Mooring lines');
  await submit();
  expect(client.text()).toContain('Map “Mooring lines” to 2 roles?');
  // Asking must not send anything yet; the request follows the consent.
  expect(sent()).toEqual([]);
  await confirm();
  expect(sent()).toEqual([
    { DomainID: 20184, RolesIDs: '503,504', TrainingIDs: String(training?.id) },
  ]);
  expect(client.text()).toContain('Role and Training mapped Successfully.');
  expect(client.text()).toMatch(/Driver\s*Mooring lines/);

  // Now with a single role, which the question names instead of counting.
  await client.click('Map a training');
  await tick('Clerk');
  await tick('Mooring lines');
  await submit();
  expect(client.text()).toContain('Map “Mooring lines” to “Clerk”?');
});

it('keeps ticks on roles that the user found doesn’t have, and in view', async () => {
  const { client, confirm, find, sent, submit, tick } = await openMapping();
  await tick('Driver');
  // The address contains a plus sign because a bare one in a query can be read as a space; it has
  // to arrive as %2B.
  await find('nobody+here@example.com');
  expect(client.text()).toContain('Nobody has this code or address');
  expect(client.requests.at(-1)?.url).toContain('&UserCodeOrEmail=nobody%2Bhere%40example.com');

  // This person's role is not Driver, so the tick made before the search falls outside the roles
  // then on offer.
  const holder = client.tenant.accounts.find(({ person }) =>
    person.UserMasters.some(({ UserMasterData_Name }) => UserMasterData_Name === 'Crane operator'),
  );
  await find(holder?.person.Email ?? '');
  await tick(holder?.person.UserCode ?? '-');
  expect(client.text()).toContain(`Roles of ${holder?.person.FirstName}`);
  expect(client.text()).toContain('Driver (ticked before)');
  await tick('All'); // ticks the user's only role
  await client.click('Show all roles');
  await tick('Mooring lines');
  await submit();
  await confirm();
  // The ids keep the order of ticking: 503 for Driver from before the search, then 502 from the
  // person's own role.
  expect(sent()).toMatchObject([{ RolesIDs: '503,502' }]);
});

it('asks about a role that was ticked before the trainings came', async () => {
  const { client } = await openMapping();
  await client.click('Cancel');
  // Holds back the next request for the trainings by 200 ms while the roles come as usual. The
  // form was opened and cancelled once before, so this meets the second opening.
  const late = { path: LNA.GetTrainingList, times: 1, status: 200, delay: 200 };
  client.world.faults.push(late);
  // Not awaited yet, because the test has to act in the time before the trainings arrive.
  const opening = client.click('Map a training');
  const box = await vi.waitUntil(() =>
    client.element().querySelector<HTMLElement>('app-role-mapping input[type="checkbox"]'),
  );
  expect(client.text()).not.toContain('Mooring lines');
  box.click();
  await opening;
  expect(client.text()).toContain('Mooring lines');
  // The early tick must count as a change, so cancelling has to bring up the question about
  // leaving. The test waits for that text and not for the click.
  void client.click('Cancel');
  await vi.waitFor(() => expect(client.text()).toContain('Leave'));
});

it('keeps the choices when the request fails or is refused', async () => {
  const { client, confirm, sent, submit, tick, training } = await openMapping();
  await tick('Driver');
  await tick('Mooring lines');
  // Breaks one request only, so the second attempt below reaches the server's own check.
  client.world.faults.push({ path: LNA.PostRoleTraining, times: 1, status: 500, delay: 0 });
  await submit();
  await confirm();
  expect(client.text()).toContain('Something went wrong!!');
  expect(client.text()).toContain('Which training');

  const names = trainingNamesOf(client.tenant);
  // Takes the training out of the demo server's list in place, since a new array would leave the
  // server's data as they were. The open form still offers it, and the server refuses it.
  names.splice(0, names.length, ...names.filter((one) => one !== training));
  // Nothing is ticked again: a second request can go out only if the choices outlasted the
  // failure.
  await submit();
  await confirm();
  expect(sent()).toHaveLength(2);
  expect(client.text()).toContain('Something went wrong!!');
  expect(client.text()).toContain('Which training');
});
