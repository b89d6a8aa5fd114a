import { TestClient } from '#testing/test-client';
import { TestPhone } from '#testing/test-phone';
import { FrameState } from './frame-state';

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

it('closes what is open over the page with the phone’s back button first', async () => {
  const client = new TestClient({ user: 'learner', device: new TestPhone() });
  await client.open('/b2b/library');
  await client.click('Close'); // what the app may do on the phone
  const frame = client.get(FrameState);
  const back = async () => {
    document.dispatchEvent(new Event('backbutton'));
    await client.settle();
  };
  frame.isMenuOpen.set(true);
  await client.settle();
  await back();
  frame.toggle('account');
  await client.settle();
  await back();
  expect([frame.isMenuOpen(), frame.popOver(), location.pathname]).toEqual([
    false,
    null,
    '/b2b/library',
  ]);
  await back();
  expect(location.pathname).not.toBe('/b2b/library');
});
