import { TestClient } from '#testing/test-client';

it.each([
  ['b2b', false],
  ['external', true], // its tenant wants the menu closed
  ['b2c', true],
] as const)('begins in the frame of %s with the menu folded: %s', async (tenant, isFolded) => {
  const client = new TestClient({ user: 'learner', tenant });
  await client.open('/');
  const { classList } = document.body;
  expect(classList.contains('m-aside-left--minimize')).toBe(isFolded);
});
