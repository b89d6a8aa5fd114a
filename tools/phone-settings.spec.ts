/*
 * Tests phoneFaults and renamed on the project's real files, read relative to the working
 * directory. The files themselves stay as they are, because renamed works on their text alone.
 */
import { readFileSync } from 'node:fs';
import { environment } from '#protocol/environment';
import { appNames, phoneFaults, type PhoneSettings, renamed } from '#tools/phone-settings';

const demo = JSON.parse(readFileSync('phone/demo.json', 'utf8')) as PhoneSettings;

it.each<[fault: string, settings: Partial<PhoneSettings>]>([
  ['"appId"', { appId: 'learning' }],
  ['"buildNumber"', { buildNumber: 0 }],
  ['"apiurl" leads into the app itself: /api', { build: { ...demo.build, apiurl: '/api' } }],
  [
    '"maps.searchUrl" leads into the app itself: /places',
    {
      build: {
        ...demo.build,
        maps: { ...environment.maps, ...demo.build.maps, searchUrl: '/places' },
      },
    },
  ],
])('finds what a phone can’t use: %s', (fault, settings) => {
  // The demo has to be faultless by itself, so that the one fault expected next can only come from
  // the changed setting.
  expect(phoneFaults(demo)).toEqual([]);
  // The spread replaces build as a whole, so the cases above copy the demo's build into theirs.
  expect(phoneFaults({ ...demo, ...settings })).toEqual([expect.stringContaining(fault)]);
});

it('leaves nothing of a company where the next one’s app is built', () => {
  const first = {
    ...demo,
    appId: 'com.quexby.app',
    appName: 'Quexby',
    version: '93.77',
    buildNumber: 9377,
  };
  const second = {
    ...demo,
    appId: 'org.second',
    appName: 'R&D\'s "2"',
    version: '8.8.8',
    buildNumber: 88,
  };
  for (const path of Object.keys(appNames)) {
    const untouched = readFileSync(path, 'utf8');
    const once = renamed(path, untouched, second);
    const twice = renamed(path, renamed(path, untouched, first), second);
    expect(twice).toBe(once);
    expect(twice).not.toMatch(/quexby|93\.?77/i);
    // Holds only while the files on disk carry the demo's own names and numbers.
    expect(renamed(path, twice, demo)).toBe(untouched);
  }
  const strings = 'android/app/src/main/res/values/strings.xml';
  // The quotes get their backslash first and then become character references, so ' ends as
  // \&#39;.
  expect(renamed(strings, readFileSync(strings, 'utf8'), second)).toContain(
    '<string name="app_name">R&#38;D\\&#39;s \\&#34;2\\&#34;</string>',
  );
});
