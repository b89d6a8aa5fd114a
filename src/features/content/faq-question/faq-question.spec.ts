/*
 * Drives the question editor and the topic form inside it, against the demo server's data. Data
 * changed in prepare is what the page loads; data changed after openQuestion plays the part of a
 * colleague who works at the same time. Faults put into the demo world make single requests fail,
 * and the tests look at the requests sent, the stored data and the fields on the page.
 */
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { EncryptedStorage } from '#core/encrypted-storage';
import { faqOf } from '#demo-server/subjects/content/faq-topics';
import { FAQAdmin } from '#protocol/content/paths';
import { TestClient } from '#testing/test-client';

/**
 * prepare runs before the page opens. saves and stored are functions, so each call sees the
 * requests and the data of that moment.
 */
async function openQuestion(id: number, prepare?: (client: TestClient) => void) {
  const client = new TestClient({ user: 'admin' });
  prepare?.(client);
  const word = encodeURIComponent(client.get(EncryptedStorage).addressId(id));
  await client.open(`/admin/subpagelist/105/faqadmin/addmodifyquestion/${word}`);
  const saves = () => client.requests.filter(({ url }) => url.includes(FAQAdmin.addmodifyfaq));
  const stored = () => faqOf(client.tenant).questions.find((one) => one.id === id);
  return { client, saves, stored };
}

it('changes a question, and returns to a list that has searched', async () => {
  const { client, saves, stored } = await openQuestion(8, ({ tenant }) => {
    const question = faqOf(tenant).questions.find(({ id }) => id === 8);
    // Imported answers may have blanks around them.
    if (question) question.answer = ' At the desk. ';
  });
  await client.type('Keywords', 'paper');
  await client.tick('Your account');
  await client.click('Save');
  expect(client.text()).toContain('Question and Answer Updated Sucessfully');
  expect(stored()).toMatchObject({ topic: 3, keywords: 'paper', isActive: true });
  // The answer was not touched in the form, and is still sent without its blanks.
  expect(saves()[0]?.body).toMatchObject({ Answer: 'At the desk.' });
  // The page leaves only after its wait, so the address is polled with a longer timeout.
  await expect.poll(() => location.pathname, { timeout: 10_000 }).toContain('/faqlist/');
});

it('asks before it shows a question again that a colleague has switched off since', async () => {
  const { client, saves, stored } = await openQuestion(8);
  await client.type('Keywords', 'paper');
  // Changed after opening: the page still holds the question as switched on, and only the load
  // before the save finds it off.
  Object.assign(stored() ?? {}, { isActive: false });
  const { questions } = client.get(ConfirmDialogService);
  // The dialog is refused first and accepted then. The check for no saves stands before each
  // answer, so in the second round it also proves that the refusal sent nothing.
  for (const answer of [false, true]) {
    await client.click('Save');
    expect(questions()[0]?.message).toBe('FAQ_SHOWN_AGAIN');
    expect(saves()).toEqual([]);
    questions()[0]?.answer(answer);
    await client.settle();
  }
  expect(stored()).toMatchObject({ keywords: 'paper', isActive: true });
});

it('says what is missing in a new question, and sends nothing', async () => {
  const { client, saves } = await openQuestion(0);
  // A leading zero breaks the pattern for the position, so all four fields have a fault.
  await client.type('Position', '05');
  await client.click('Save');
  for (const text of [
    'Enter a question.',
    'Enter an answer.',
    'a whole number from 1',
    'Tick a topic.',
  ])
    expect(client.text()).toContain(text);
  expect(saves()).toEqual([]);
});

it('leads to the topic when nothing else is missing', async () => {
  const { client, saves } = await openQuestion(8, ({ tenant }) => {
    const question = faqOf(tenant).questions.find(({ id }) => id === 8);
    // Topic 0 is read as no ticked topic, which leaves that as the only fault in the form.
    if (question) question.topic = 0;
  });
  await client.click('Save');
  expect(document.activeElement?.id).toBe('faq-topic');
  expect(saves()).toEqual([]);
});

it('keeps the form when the server refuses the question', async () => {
  const { client, stored } = await openQuestion(8, ({ tenant }) => {
    // Gives another question the same topic and text, so that saving question 8 is refused as a
    // double.
    const [first] = faqOf(tenant).questions;
    if (first) Object.assign(first, { topic: 2, question: 'Can I print a certificate?' });
  });
  await client.type('Keywords', 'paper');
  await client.click('Save');
  expect(client.element().querySelector('[role=alert]')?.textContent).toContain('already exists');
  expect(stored()?.keywords).not.toBe('paper');
});

it('offers another try, and no form, when the question cannot be loaded', async () => {
  // The fault holds for one request, so the first load fails and the second try gets the question.
  const { client } = await openQuestion(8, ({ world }) =>
    world.faults.push({ path: FAQAdmin.faqbyId, times: 1, status: 500, delay: 0 }),
  );
  expect(client.element().querySelector('#question')).toBeNull();
  await client.click('Try again');
  expect(client.element().querySelector('#question')).not.toBeNull();
});

it('offers no topic to change while that cannot be loaded', async () => {
  // Only the details of the topic fail here; the question itself loads.
  const { client } = await openQuestion(8, ({ world }) =>
    world.faults.push({ path: FAQAdmin.topicdetail, times: 1, status: 500, delay: 0 }),
  );
  const topicName = () => client.element().querySelector<HTMLInputElement>('#topic-name');
  expect(topicName()).toBeNull();
  await client.click('Try again');
  expect(topicName()?.value).toBe('Certificates');
});

it('adds a topic that the question can then stand under', async () => {
  const { client } = await openQuestion(0);
  await client.type('Name', 'Canteen');
  await client.click('New topic');
  expect(client.text()).toContain('Topic Added Successfully.');
  // The new topic stands in both trees: the one for the question and the one for the place of a
  // further topic.
  expect(client.text().match(/Canteen/g)).toHaveLength(2);
});

it('offers a topic that was added though no answer came', async () => {
  const { client } = await openQuestion(0);
  const path = FAQAdmin.admintopicdetail;
  // With acts the server does its work and still answers 504, so the topic exists though the page
  // was told of a failure. The tick at the end succeeds only if the topic has reached the tree.
  client.world.faults.push({ path, times: 1, status: 504, acts: true, delay: 0 });
  await client.type('Name', 'Canteen');
  for (const button of ['New topic', 'New topic', 'Try again']) await client.click(button);
  expect(client.text()).toContain('already exists');
  await client.tick('Canteen');
});

it('changes the question’s topic over what colleagues have made of it since', async () => {
  const { client } = await openQuestion(8);
  const topic = faqOf(client.tenant).topics.find(({ name }) => name === 'Certificates');
  // Renamed after the page has loaded the topic, so the form still shows the old name.
  if (topic) topic.name = 'Proofs';
  await client.fill('#topic-description', 'On paper');
  await client.click('Change the topic');
  // The name is the colleague's, as it was not touched here; the description is the one entered.
  expect(topic).toMatchObject({ name: 'Proofs', description: 'On paper' });
  const field = client.element().querySelector<HTMLInputElement>('#topic-name');
  expect(field?.value).toBe('Proofs');
  // This is the name the topic had when the page opened. It counts as a change only because the
  // form went on from 'Proofs' after the last save; compared with the first state, it would look
  // untouched.
  await client.fill(field, 'Certificates');
  await client.click('Change the topic');
  expect(topic?.name).toBe('Certificates');
});
