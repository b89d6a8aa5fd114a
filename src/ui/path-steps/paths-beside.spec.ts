import { encryptText } from '#protocol/signing/encryption';
import { TestClient } from '#testing/test-client';

const [topic, assessment] = ['11', '61'].map((id) => encodeURIComponent(encryptText(id)));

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
