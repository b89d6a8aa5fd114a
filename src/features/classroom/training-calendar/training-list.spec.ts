import { batchesOf } from '#demo-server/subjects/classroom/batches';
import { TestClient } from '#testing/test-client';

it('shows whoever comes back what has changed meanwhile, and the same as before without a network', async () => {
  const client = new TestClient({ user: 'learner' });
  const learner = client.tenant.accounts[0]?.person.id ?? 0;
  await client.open('/b2b/classroomtraining');
  const first = () => document.querySelector('app-training-item')?.textContent;
  expect(first()).toContain('Accepted');
  for (const { participants } of batchesOf(client.tenant)) {
    const part = participants.get(learner);
    if (part) participants.set(learner, { ...part, user: 'Cancelled' });
  }
  client.online = false;
  await client.comeBack();
  expect(first()).toContain('Accepted');

  client.online = true;
  await client.comeBack();
  expect(first()).toContain('You can’t come');
});
