/*
 * Checks how achievements are sorted, shown, shared and printed. The first test calls readJourney
 * directly; the others open the accomplishments page in a TestClient, click in it and look at its
 * text and at the requests it has recorded. Where a window would open, window.open is replaced by
 * a spy that returns a prepared object, or null for a blocked window. Failures are made by pushing
 * a fault for a path before the click that asks for it.
 */
import { attemptsOf } from '#demo-server/subjects/courses/courses';
import type { JourneyRow } from '#protocol/home/accomplishments';
import { ProviderPage } from '#testing/provider-page';
import { TestClient } from '#testing/test-client';
import { journeyDifferences, readJourney } from './journey';

const completed = (CompletionDate: string): JourneyRow => ({
  ModuleName: 'One',
  CompletionDate,
  Year: CompletionDate.slice(-4),
});

/**
 * The path may be any part of the address. The matches are parsed, so that tests compare decoded
 * query values and needn't know how the query was encoded.
 */
const asked = (client: TestClient, path: string) =>
  client.requests.filter(({ url }) => url.includes(path)).map(({ url }) => new URL(url));

it('begins with the earliest, and marks the first of each year', () => {
  // Dates have the day first, so 03/02/2019 is in February. The order given here is wrong on
  // purpose: the row of 2020 must move to the end, and the second row of 2019 must get no mark.
  const Journey = ['15/01/2020', '03/02/2019', '20/12/2019'].map(completed);
  const { rows } = readJourney([{ Journey, CertificateCount: [] }], journeyDifferences.business);
  expect(rows.map(({ CompletionDate, showYearBar }) => [CompletionDate, showYearBar])).toEqual([
    ['03/02/2019', true],
    ['20/12/2019', false],
    ['15/01/2020', true],
  ]);
  // In this edition the rows of a year keep the server's order: the years 2021, 2019, 2021 under
  // the names 0, 1, 2 must come out as 1, 0, 2.
  const JourneyData = [2021, 2019, 2021].map((year, i) => ({ Name: String(i), year }));
  const portal = readJourney([{ JourneyData, OverallData: [] }], journeyDifferences.b2c);
  expect(portal.rows.map(({ ModuleName }) => ModuleName)).toEqual(['1', '0', '2']);
  // A reply without a count gives no rows, even though it has a journey. The next case shows that
  // a count of 0 isn't taken for a missing one.
  expect(readJourney([{ Journey }], journeyDifferences.business).rows).toEqual([]);
  const counted = readJourney([{ Journey, CertificateCount: 0 }], journeyDifferences.business);
  expect(counted.rows).toHaveLength(3);
  expect(counted.counts).toEqual([{ Count: 0 }]);
});

it('opens certificates, by the names and kinds that the server knows', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/accomplishments');
  expect(client.text()).not.toContain('~');
  const replace = vi.fn();
  // A plain object with just the members that opening a certificate needs; the cast to unknown is
  // what lets it pass as a Window.
  const opened = { location: { replace }, close: vi.fn(), closed: false } as unknown as Window;
  const open = vi.spyOn(window, 'open').mockReturnValue(opened);
  for (const name of ['First aid', 'Ropes', 'Yard']) {
    // Labels are matched by their beginning. If none matches, the optional click does nothing, and
    // the lack shows below as a missing request.
    client.element().querySelector<HTMLElement>(`[aria-label^="Certificate ${name}"]`)?.click();
    await client.settle();
  }
  // The kinds must be the server's words, and the names must have "_?_" for an ampersand. The
  // second name pins that a later ampersand stays as it is.
  expect(
    asked(client, 'Certificate/View').map(({ searchParams: told }) => [
      told.get('ModuleType'),
      told.get('ModuleName'),
    ]),
  ).toEqual([
    ['TMS', 'First aid'],
    ['AMS', 'Ropes _?_ hooks & chains'],
    ['LEARNINGPATH', 'Yard basics'],
  ]);
  expect(replace).toHaveBeenCalledTimes(3);

  // The fault is for one request only, so just the next certificate fails.
  client.world.faults.push({ path: 'v1/Certificate/View', times: 1, status: 500, delay: 0 });
  client.element().querySelector<HTMLElement>('[aria-label^="Certificate Health"]')?.click();
  await client.settle();
  expect(client.text()).toContain('Certificate not found !');

  // window.open returns null when the browser blocks a window; the page must then say so.
  open.mockReturnValue(null);
  client.element().querySelector<HTMLElement>('[aria-label^="Certificate First aid"]')?.click();
  await client.settle();
  expect(client.text()).toContain('Your browser has blocked the window');
  open.mockRestore();
});

it('asks for badges when their tab opens, and keeps them when they can’t be asked for anew', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/accomplishments');
  // Opening the page alone must not ask for badges; the first click on the tab does.
  expect(asked(client, 'BadgeList')).toHaveLength(0);
  await client.click('Badges');
  expect(client.text()).toContain('Badges 3');
  // The second click on the tab asks anew and fails. The badges from the first reply must stay,
  // next to the offer to try again.
  client.world.faults.push({ path: 'v1/Badge', times: 1, status: 500, delay: 0 });
  await client.click('Badges');
  expect(client.text()).toContain('Fire warden');
  expect(client.text()).toContain('Try again');
  await client.click('Certificates');
  expect(client.text()).toMatch(/First aid\s+03\/02\/2024/);
});

it('shows what was completed in the demo, and says when nothing was', async () => {
  const client = new TestClient({ user: 'lower' });
  await client.open('/b2b/accomplishments');
  expect(client.text()).toContain('What you complete will appear here');
  // The achievement is written straight into the demo server's data after the page has opened
  // empty, so it can only show if the click on the tab asks again. The key is the person's id, a
  // space and 101; without a matching account it would begin with "undefined" and the last check
  // would fail.
  const user = client.tenant.accounts.find(({ person }) => person.UserCode === 'lower');
  attemptsOf(client.tenant).set(`${user?.person.id} 101`, {
    communicationID: 1,
    status: 'Completed',
    score: 90,
    attempts: 1,
    lastAccessed: null,
    completed: '01/12/2026',
    values: {},
  });
  await client.click('My journey');
  expect(client.text()).toContain('Securing loads on trucks');
});

it('posts a certificate on LinkedIn, in words for people', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/accomplishments');
  const provider = new ProviderPage();
  client
    .element()
    .querySelector<HTMLElement>('[aria-label="Share on LinkedIn Health & Safety"]')
    ?.click();
  // The provider's answer has to be handed over before the client settles, as the dialog is looked
  // for right after that.
  ProviderPage.handOver(provider.leadBack(client.world, 'ana@mail.example'));
  await client.settle();
  const words = 'successfully completing course on Health & Safety';
  expect(client.element().querySelector('dialog')?.textContent).toContain(words);
  const picture = client.element().querySelector<HTMLImageElement>('dialog .certificate');
  expect(picture?.src).toMatch(/\/Certificates\/.*svg$/);
  // The request has "_?_" for the ampersand, while the dialog above and the post below keep "&".
  expect(asked(client, 'UserCertificateUrl')[0]?.searchParams.get('ModuleName')).toBe(
    'Health _?_ Safety',
  );

  client.element().querySelector<HTMLElement>('dialog .ant-btn-primary')?.click();
  await client.settle();
  expect(client.text()).toContain('Certificate successfully posted on LinkedIN');
  const post = client.requests.find(({ url }) => url.includes('MediaShare'));
  // The body is searched as JSON text, so the check doesn't depend on the field that holds the
  // words.
  expect(JSON.stringify(post?.body)).toContain(words);
});

it('prints one certificate a sheet, below the company’s head, when all pictures are there', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/accomplishments');
  await client.click('Certificates');
  const print = vi.fn();
  // A separate document takes the printed page, so its figures can be counted apart from those of
  // the tested page.
  const page = document.implementation.createHTMLDocument();
  const arrived: (() => void)[] = [];
  // Set on the prototype because the pictures are created later, by the code that prints. Their
  // promises stay open until the test calls the collected functions, which lets it see that
  // printing waits for them.
  HTMLImageElement.prototype.decode = () => new Promise((resolve) => arrived.push(resolve));
  const opened = { document: page, print, addEventListener: vi.fn() } as unknown as Window;
  const open = vi.spyOn(window, 'open').mockReturnValue(opened);
  await client.click('Print all');
  expect(page.querySelectorAll('figure')).toHaveLength(4);
  expect(page.querySelector('header')?.textContent).not.toBe('');
  expect(print).not.toHaveBeenCalled();
  for (const resolve of arrived) resolve();
  await client.settle();
  expect(print).toHaveBeenCalled();
  open.mockRestore();
});

it('can print again when the window was closed before its pictures had arrived', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/accomplishments');
  await client.click('Certificates');
  // These pictures never arrive, so only the closing of the window can end the first printing.
  HTMLImageElement.prototype.decode = () => new Promise(() => undefined);
  // The local name hides the global document, so the right side has to go through window.
  const document = window.document.implementation.createHTMLDocument();
  // A real EventTarget, since the closing is told by an event that listeners must receive.
  const opened = Object.assign(new EventTarget(), { document, print: vi.fn() });
  const open = vi.spyOn(window, 'open').mockReturnValue(opened as unknown as Window);
  await client.click('Print all');
  // This event stands for the closing. The second click must then open another window, hence two
  // calls in all.
  opened.dispatchEvent(new Event('pagehide'));
  await client.settle();
  await client.click('Print all');
  expect(open).toHaveBeenCalledTimes(2);
  open.mockRestore();
});
