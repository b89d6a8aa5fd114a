/*
 * Calls launchAnotherApp twice on each platform, with a phone that records the addresses it is
 * asked to open. The app opens the first time and is missing the second time, which must lead to
 * the store page.
 */
import { DeviceError } from '#core/device/device';
import { TestPhone } from '#testing/test-phone';
import { launchAnotherApp } from './another-app';

it.each([
  ['ios', 'corvanelms://', 'https://apps.example/corvane'],
  [
    'android',
    'package:com.corvane.CorvaneLMSV2',
    'https://play.google.com/store/apps/details?id=com.corvane.CorvaneLMSV2',
  ],
] as const)('starts the other app on %s, or shows it in the store', async (platform, app, page) => {
  const phone = new TestPhone(platform);
  const opened: string[] = [];
  let isThere = true;
  phone.openOutside = (address) => {
    opened.push(address);
    // Only the app's address can fail, so the store page opens in both rounds.
    const fails = address === app && !isThere;
    return fails ? Promise.reject(new DeviceError('unavailable', address)) : Promise.resolve();
  };
  await launchAnotherApp(phone, 'https://apps.example/corvane');
  isThere = false;
  await launchAnotherApp(phone, 'https://apps.example/corvane');
  expect(opened).toEqual([app, app, page]);
});
