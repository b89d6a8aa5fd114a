import { follow, link } from '#testing/learner-list';
import { assessmentAddress, courseAddress } from '#testing/learning-address';
import { TestClient } from '#testing/test-client';

async function goBack(client: TestClient): Promise<void> {
  document.querySelector<HTMLElement>('.breadcrumb1 button')?.click();
  await client.settle();
}

/** Opens the topics, and leaves only what has expired. */
async function openNarrowed(client: TestClient, module: string): Promise<void> {
  await client.open(`/b2b/${module}`);
  const field = document.querySelector('app-course-filters [id$=availability]');
  await client.choose(field?.id ?? '', 'Expired');
}

it.each([
  ['elearn', 'Lashing, old rules', 'Securing loads', courseAddress, 101],
  ['assess', 'Crane rules of 1998', 'Knots & lines', assessmentAddress, 65],
] as const)(
  'narrows the lists below the topics of %s, but none that is reached another way',
  async (module, expired, open, addressOf, id) => {
    const client = new TestClient({ user: 'learner' });
    await openNarrowed(client, module);
    await follow(client, 'Terminal safety', 'Loads', expired);
    await goBack(client);
    expect(link(expired)).toBeDefined();
    expect(link(open)).toBeUndefined();

    await client.open('/b2b/home');
    await client.open(addressOf(client, 11, id));
    await goBack(client);
    expect(link(open)).toBeDefined();
  },
);

it.each(['elearn', 'assess'])(
  'leads back from a topic to the topics above in %s, though these were narrowed',
  async (module) => {
    const client = new TestClient({ user: 'learner' });
    await client.open(`/b2b/${module}`);
    await client.click('Not started');
    await follow(client, 'Terminal safety');
    expect(location.pathname).toContain('/subtopic/');
    await goBack(client);
    expect(location.pathname).toBe(`/b2b/${module}`);
  },
);
