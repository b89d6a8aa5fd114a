import { environment } from '#protocol/environment';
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

it('folds the portal’s menu with a new width of the window, not with a phone’s keyboard', async () => {
  const client = new TestClient({ user: 'learner', tenant: 'b2c' });
  await client.open('/');
  const frame = client.get(FrameState);
  const after = (width: number) => {
    frame.isMenuOpen.set(true);
    frame.isMinimized.set(false);
    vi.stubGlobal('innerWidth', width);
    dispatchEvent(new Event('resize'));
    return [frame.isMenuOpen(), frame.isMinimized()];
  };
  expect(after(innerWidth)).toEqual([true, false]);
  expect(after(innerWidth - 1)).toEqual([false, true]);
  vi.unstubAllGlobals();
});

it('shows a sandbox of the portal with its courses only', async () => {
  const build = vi.spyOn(environment, 'isSandbox', 'get').mockReturnValue(true);
  const client = new TestClient({ user: 'learner', tenant: 'b2c' });
  await client.open('/b2c/elearn');
  const entries = [...client.element().querySelectorAll('#divMenuList a')];
  expect(entries.map(({ textContent }) => textContent.trim())).toEqual(['Elearn']);
  build.mockRestore();
});

it('leads by the menu from a page to the entry that it lies below', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/classroomtraining/RequestNewTraining');
  client.element().querySelector<HTMLElement>('#divMenuList .active')?.click();
  await client.settle();
  expect(location.pathname).toBe('/b2b/classroomtraining');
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
