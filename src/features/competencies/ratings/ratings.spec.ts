/*
 * Tests the ratings page through a TestClient: the tests click and fill in what a user would, then
 * check the page's text and the requests that were sent. openRatings opens the page for a user and
 * returns helpers bound to that client, so tests share no state through them. The helpers that
 * click also settle the client, so expectations can follow directly. Failing or late replies are
 * set up by pushing entries to client.world.faults, which must happen before the request they are
 * meant for.
 */
import { User_Competency } from '#protocol/competencies/paths';
import type { RatedCompetency } from '#protocol/competencies/ratings';
import { enAppSession } from '#protocol/session-keys';
import { encryptText } from '#protocol/signing/encryption';
import { TestClient } from '#testing/test-client';

async function openRatings(user: string) {
  const client = new TestClient({ user });
  await client.open('/b2b/lnacp');
  // A function, not a value, because forms come and go during a test. A form inside a hidden part
  // of the page is passed over, so the helpers act on the one that the user sees.
  const shown = () =>
    [...client.element().querySelectorAll('app-rating-form')].findLast(
      (form) => !form.closest('[hidden]'),
    );
  // Looks only inside the visible form. If no button has the text, nothing is clicked and no error
  // is thrown, so a test has to check the effect.
  const press = async (text: string) => {
    const buttons = [...(shown()?.querySelectorAll('button') ?? [])];
    buttons.find(({ textContent }) => textContent.includes(text))?.click();
    await client.settle();
  };
  /** Rates each competency with its last or its first level. */
  const rateAll = async (place: 'last' | 'first') => {
    for (const levels of shown()?.querySelectorAll('.levels') ?? []) {
      const inputs = [...levels.querySelectorAll('input')];
      inputs.at(place === 'last' ? -1 : 0)?.click();
    }
    await client.settle();
  };
  // Clicks in the open dialog, apart from press(), because the form and its question both have a
  // button "Submit". The text must match exactly here.
  const answer = async (text: string) => {
    const buttons = [...client.element().querySelectorAll<HTMLElement>('dialog[open] button')];
    buttons.find(({ textContent }) => textContent.trim() === text)?.click();
    await client.settle();
  };
  const sent = (path: string) => client.requests.filter(({ url }) => url.includes(path));
  const codeOf = (code: string) =>
    client.tenant.accounts.find(({ person }) => person.UserCode === code)?.person.UCMMCode ?? '';
  return { answer, client, codeOf, press, rateAll, sent, shown };
}

it('has nothing to rate for whom no code is known, as after a sign-in by PIN', async () => {
  const stored = { [String(enAppSession.UCMMCode)]: encryptText('') };
  const client = new TestClient({ user: 'learner', stored });
  await client.open('/b2b/lnacp');
  expect(client.text()).toContain('No competencies yet');
});

it('submits one’s own rating once all that has levels is rated, and then closes it', async () => {
  const { answer, client, codeOf, press, rateAll, sent, shown } = await openRatings('learner');
  expect(client.text()).not.toContain('Your team');
  expect(client.text()).toContain('7 of 12 rated');
  // Five of the twelve are still unrated, so pressing the button doesn't even bring up the
  // question.
  await press('Submit');
  expect(client.element().querySelector('dialog[open]')).toBeNull();

  await rateAll('last');
  expect(client.text()).toContain('12 of 12 rated');
  await press('Submit');
  // Pressing the button only asks; requests go out after the answer.
  expect(sent(User_Competency.AddUser_Competencies)).toEqual([]);
  await answer('Submit');

  const own = codeOf('learner');
  const [saved] = sent(User_Competency.AddUser_Competencies);
  // The whole query is compared, with its order. The manager's code goes out as the text "null",
  // since the user rates himself.
  expect(saved?.url.split('?')[1]).toBe(
    `user_Competency_Master_Mapping_Code=${own}&Ref_Domain_ID=20184&Stage_Code=` +
      '&Manager_Competency_Master_Mapping_Code=null',
  );
  const body = saved?.body as RatedCompetency[];
  expect(body).toHaveLength(12); // one more competency has no levels, so it can't be rated
  // P-3 is the last of the levels. They are counted from 0, so it reads "2 Leads" once the form is
  // closed.
  expect(body[0]).toMatchObject({ Competency_Name: 'Lifting', Self_Proficiency_Code: 'P-3' });
  const [submitted] = sent(User_Competency.UserCompetenciesSubmit);
  expect(submitted?.url.split('?')[1]).toBe(
    `user_Competency_Master_Mapping_Code=${own}&Is_Submit=true&Ref_Domain_ID=20184` +
      '&Manager_Competency_Master_Mapping_Code=null',
  );
  expect(client.element().querySelector('app-modal')?.textContent).toContain('was submitted');
  expect(shown()?.querySelector('input')).toBeNull();
  expect(shown()?.textContent).toContain('2 Leads');
});

it('lets a manager rate a member beside what that one says, under the member’s code', async () => {
  const { answer, client, codeOf, press, rateAll, sent, shown } = await openRatings('manager');
  await client.click('Your team');
  await client.fill('[type=search].search_input', 'LINDQ');
  expect(client.element().querySelectorAll('.team li')).toHaveLength(1);
  await client.click('Rate');
  // The member's own levels don't count here: for a manager the form reads
  // Manager_Proficiency_Code, which is still empty.
  expect(shown()?.textContent).toContain('0 of 12 rated');
  expect(shown()?.querySelector('input:checked')).toBeNull();
  expect(shown()?.textContent).toMatch(/Own rating\s*1 Teaches/);

  await rateAll('first');
  // Leaving and returning before the submission checks the drafts: if they were lost, the rating
  // would be incomplete and couldn't be submitted.
  await press('Back to the team');
  await client.click('Rate');
  await press('Submit');
  await answer('Submit');
  const codes = `user_Competency_Master_Mapping_Code=${codeOf('learner')}`;
  const [saved] = sent(User_Competency.AddUser_Competencies);
  expect(saved?.url).toContain(`?${codes}&`);
  expect(saved?.url).toContain(`Manager_Competency_Master_Mapping_Code=${codeOf('manager')}`);
  // The manager's level is added beside the member's own, which has to go back unchanged.
  expect((saved?.body as RatedCompetency[])[0]).toMatchObject({
    Self_Proficiency_Code: 'P-2',
    Manager_Proficiency_Code: 'P-1',
  });
  expect(shown()?.textContent).toContain('It stays as it is');

  await press('Back to the team');
  await client.click('History');
  expect(client.element().querySelector('dialog[open]')?.textContent).toMatch(
    /Tomas Okafor\s*Lifting: Knows/,
  );
});

it('never shows the late reply on one member under another’s name', async () => {
  const { client, press, shown } = await openRatings('manager');
  await client.click('Your team');
  const path = User_Competency.User_Competencies;
  // The reply succeeds but takes 100 ms, and only the first request is delayed. The second
  // member's reply can therefore overtake the first one's.
  client.world.faults.push({ path, times: 1, status: 200, delay: 100 });
  const view = (name: string) => {
    const members = [...client.element().querySelectorAll('.team li')];
    const member = members.find(({ textContent }) => textContent.includes(name));
    member?.querySelectorAll('button')[1]?.click();
  };
  const heading = () => client.element().querySelector('h1:not([hidden] *)')?.textContent;
  view('Aisha Abara'); // a member with a complete rating
  await expect.poll(heading).toBe('Aisha Abara');
  await press('Back to the team');
  view('Bram Bakker'); // a member without any ratings
  await client.settle();
  // Waits longer than the delay, so the first member's reply has had time to arrive. If it were
  // applied to the form now open, "1 Teaches" would appear.
  await new Promise((resolve) => setTimeout(resolve, 150));
  expect(heading()).toBe('Bram Bakker');
  expect(shown()?.textContent).toContain('Not rated');
  expect(shown()?.textContent).not.toContain('1 Teaches');
});

it('keeps the chosen levels when they can’t be sent', async () => {
  const { answer, client, press, rateAll } = await openRatings('learner');
  await rateAll('first');
  const path = User_Competency.AddUser_Competencies;
  // Fails the saving itself, so showClosed finds the rating still open and the error is shown. The
  // fault applies once, which lets the second try succeed with the kept levels.
  client.world.faults.push({ path, times: 1, status: 500, delay: 0 });
  await press('Submit');
  await answer('Submit');
  expect(client.text()).toContain('Something went wrong');
  expect(client.text()).toContain('12 of 12 rated');

  await press('Submit');
  await answer('Submit');
  expect(client.text()).toContain('was submitted');
  expect(client.text()).not.toContain('Something went wrong');
});

it.each([
  ['its answer got lost', 'last', 'The rating was submitted'],
  ['another tab has done so with other levels', 'first', 'It stays as it is'],
] as const)('closes a rating that is submitted already, since %s', async (_, place, said) => {
  const { answer, client, press, rateAll, shown } = await openRatings('learner');
  const path = User_Competency.UserCompetenciesSubmit;
  // With `acts` the submission takes effect although its answer is an error, so the rating is
  // closed without the page knowing.
  client.world.faults.push({ path, times: 1, status: 504, acts: true, delay: 0 });
  // Makes the check in showClosed fail too, so the first try ends with "No answer came". It is
  // pushed after the page has opened, or it would hit the first load instead.
  client.world.faults.push({
    path: User_Competency.User_Competencies,
    times: 1,
    status: 500,
    delay: 0,
  });
  await rateAll('last');
  await press('Submit');
  await answer('Submit');
  expect(client.text()).toContain('No answer came');
  // The second try decides between the cases. Choosing the last levels again matches what is
  // stored, so success is reported; the first levels differ, so the message says that the rating
  // stays as it is.
  await rateAll(place);
  await press('Submit');
  await answer('Submit');
  expect(client.element().querySelector('app-modal')?.textContent).toContain(said);
  expect(client.text()).not.toContain('No answer came');
  expect(shown()?.querySelector('input')).toBeNull();
  // Both cases end with the stored level, even where other levels were chosen last.
  expect(shown()?.textContent).toContain('2 Leads');
});

it('offers managers another try when their team doesn’t come, and counts nobody meanwhile', async () => {
  const client = new TestClient({ user: 'manager' });
  const path = User_Competency.ManagerTeamList;
  // Pushed before the page opens, because the team is requested on opening.
  client.world.faults.push({ path, times: 1, status: 500, delay: 0 });
  await client.open('/b2b/lnacp');
  const tabs = () => client.element().querySelector('app-tabs')?.textContent;
  // The pattern ends right after the name, so a count, even 0, would fail it. After the retry the
  // tab shows 4.
  expect(tabs()).toMatch(/Your team\s*$/);
  await client.click('Your team');
  await client.click('Try again');
  expect(tabs()).toMatch(/Your team\s*4/);
  expect(client.text()).toContain('Bram Bakker');
});
