/*
 * Checks which browser and system `deviceProfile` finds in typical user agents, including those
 * that name several browsers. Each row joins name and version by a blank, so "- -" means that
 * neither the system nor its version was recognised.
 */
import { deviceProfile } from '#protocol/device-profile';

const phone =
  '5.0 (iPhone; CPU iPhone OS 13_3 like Mac OS X) Version/13.0 Mobile/15E148 Safari/604.1';
const windows = '5.0 (Windows NT 10.0; Win64; x64) AppleWebKit/537.36 (KHTML, like Gecko)';

it.each([
  [`${windows} Chrome/130.0.0.0 Safari/537.36`, 'Chrome 130.0.0.0', 'Windows 10'],
  [`${windows} Chrome/18.1 Safari/537.36 Edge/18.17`, 'Microsoft Edge 18.17', 'Windows 10'],
  [
    '5.0 (Windows NT 6.3; Trident/7.0; rv:11.0) like Gecko',
    'Microsoft Internet Explorer 11.0',
    'Windows 8.1',
  ],
  ['5.0 (X11; Linux x86_64; rv:132.0) Gecko/20100101 Firefox/132.0', 'Firefox 132.0', 'Linux -'],
  [
    '5.0 (Linux; Android 14; Pixel 8) Chrome/130.0 Mobile Safari/537.36',
    'Chrome 130.0',
    'Android 14',
  ],
  [
    '5.0 (Macintosh; Intel Mac OS X 10_15_7) Version/17.1 Safari/605.1',
    'Safari 17.1',
    'Mac OS X 10_15_7',
  ],
  [phone, 'Safari 13.0', 'iOS 13.3.0'],
  ['5.0 (Strange) Browser/9x', 'Browser 9x', '- -'],
])('%s', (appVersion, browser, system) => {
  // `userAgent` is `appVersion` with "Mozilla/" in front, because the function searches both: the
  // version of iOS, for instance, is read from `appVersion`.
  const profile = deviceProfile({
    userAgent: `Mozilla/${appVersion}`,
    appVersion,
    appName: 'Netscape',
    cookieEnabled: true,
  });
  expect(`${profile.browser} ${profile.browserVersion}`).toBe(browser);
  expect(`${profile.os} ${profile.osVersion}`).toBe(system);
});
