/*
 * Drives the client as a learner through a TestClient and reads from the page which steps and path
 * links stand beside an assessment or a course. The first test compares the steps' names, the
 * second the path link's target with the one in the list of paths.
 */
import { WayHere } from '#data/way-here';
import { encryptText } from '#protocol/signing/encryption';
import { courseAddress } from '#testing/learning-address';
import { TestClient } from '#testing/test-client';

/**
 * Ids go into the address encrypted, then URL-encoded, as the encrypted text may hold characters
 * that would split the path.
 */
const [topic, assessment] = ['11', '61'].map((id) => encodeURIComponent(encryptText(id)));

// "3. Training" is the fallback for a training step, which shows its number and kind instead of a
// name.
it('names the steps of a path, and the one that shows without asking for it', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open(`/b2b/assess/assesslist/${topic}/assessdetails/${assessment}`);
  const [path] = client.element().querySelectorAll('app-path-steps');
  const names = [...(path?.querySelectorAll('strong') ?? [])].map(({ textContent }) => textContent);
  expect(names).toEqual([
    'Securing loads on trucks',
    'Lift with your legs',
    '3. Training',
    'Loads, the final questions',
  ]);
});

it.each(['b2b', 'b2c'] as const)('leads to the page that the list opens, in %s', async (tenant) => {
  const client = new TestClient({ user: 'learner', tenant });
  /** The page to which the path's name leads: its id is written differently each time. */
  const pageOf = (name: string) => {
    const links = [...client.element().querySelectorAll('a')];
    const link = links.find(({ textContent }) => textContent.includes(name));
    // A limit of 4 turns /b2b/a/b/c into '', b2b, a and b, so the id behind them isn't compared.
    return link && new URL(link.href).pathname.split('/', 4);
  };
  await client.open(`/${tenant}/learningpath`);
  const listed = pageOf('New at the terminal');
  client.get(WayHere).toPath(501, '101');
  await client.open(courseAddress(client, 11, 101));
  expect(pageOf('New at the terminal')).toEqual(listed);
});
