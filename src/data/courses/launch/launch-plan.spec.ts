/*
 * Checks `launchPlan` with one table: each row pairs a course record and its surroundings with the
 * place where it should open, the exact address and the status to report. The constants and small
 * builders before the table hold what rows share, so a row spells out little more than what sets
 * its case apart.
 */
import type { CourseRecord, DeviceCourseRecord } from '#protocol/courses/paths';
import { launchPlan, type Surroundings } from './launch-plan';

const browser: Surroundings = {
  isPhone: false,
  edition: 'business',
  site: 'https://t.example/',
  protocol: 'https://',
};
/**
 * Being on a phone isn't enough for a plan "on phone": the record must be downloaded as well. It
 * does turn the report for a film from "begun" into "done".
 */
const phone = { ...browser, isPhone: true };
/**
 * Any edition but "business" uses the launch page, so the package that opens in a "frame" above
 * opens as a "page" here.
 */
const portal: Surroundings = { ...browser, edition: 'b2c' };
/**
 * `more` is spread last, so a row can override any default.
 */
const course = (
  type: string,
  downloadURL = '',
  more: Partial<CourseRecord> = {},
): CourseRecord => ({
  id: 7,
  topicId: 1,
  name: 'Loads',
  type,
  downloadURL,
  ...more,
});
/**
 * With no `downloadURL` this package doesn't count as downloadable; the row for a downloaded one
 * has to add "x".
 */
const scorm = course('SCORM Course', '', { launchURL: 'Courses/a', courseStartFile: 'i.html' });
const start = 'https://t.example/Courses/a/i.html';
/**
 * The film's id comes from the "v" parameter, or else from a last path segment of exactly 11
 * characters. "aB3-_6789xy" fits; "abc" has three, so that address stays as it is and opens in a
 * "window".
 */
const film = (address: string) => course('You Tube Course', address);
const viewer = `${location.origin}/outside/viewer?url=`;
/**
 * The id is appended directly, hence the "/" at the end. Films whose address starts with this may
 * use the launch page; others get a window of their own.
 */
const player = `${location.origin}/outside/video/`;

/**
 * Marks a record as lying on the phone. The row with a film from a video service has it too, to
 * show that such a film still opens from its own address.
 */
const kept = { IsDownloaded: '1', newUpdatedPath: 'data/a' } as const;

// Columns: name of the case, record, surroundings, `opens`, `address`, `reports`. The last is
// undefined where the app itself has nothing to report, as for packages and films already
// completed.
it.each<[string, DeviceCourseRecord, Surroundings, string, string, string | undefined]>([
  ['a package in the page', scorm, browser, 'frame', start, undefined],
  ['its own window', { ...scorm, isLaunchInNewWindow: 1 }, browser, 'page', start, undefined],
  ['no package', { ...scorm, courseStartFile: null }, browser, 'nowhere', '', undefined],
  ['the portal’s package', scorm, portal, 'page', start, undefined],
  ['a phone’s package', scorm, phone, 'page', start, undefined],
  [
    'a downloaded package',
    { ...kept, ...scorm, downloadURL: 'x' },
    phone,
    'run on phone',
    'data/a/i.html',
    undefined,
  ],
  [
    'a downloaded talk',
    { ...course('Audio Course', 'x'), ...kept },
    phone,
    'player on phone',
    'data/a',
    'done',
  ],
  [
    'a downloaded file',
    { ...course('Single File Course', 'x'), ...kept },
    phone,
    'file on phone',
    'data/a',
    'done',
  ],
  [
    'a film that can’t be downloaded',
    { ...film('https://v.example/a'), ...kept },
    phone,
    'window',
    'https://v.example/a',
    'done',
  ],
  [
    'a film',
    course('Video Course', 'm.example/a.mp4'),
    browser,
    'page',
    'https://m.example/a.mp4',
    'begun',
  ],
  [
    'a film on a phone',
    course('Video Course', 'http://m.example/a.mp4'),
    phone,
    'page',
    'http://m.example/a.mp4',
    'done',
  ],
  [
    'a film already seen',
    course('Video Course', 'http://m.example/a', { courseStatus: 'Completed' }),
    browser,
    'page',
    'http://m.example/a',
    undefined,
  ],
  [
    'a sheet',
    course('Single File Course', 'http://m.example/a.XLSX?x=1&y=2'),
    browser,
    'window',
    `${viewer}http%3A%2F%2Fm.example%2Fa.XLSX%3Fx%3D1%26y%3D2`,
    'done',
  ],
  [
    'a PDF',
    course('Single File Course', 'http://m.example/a.PDF'),
    phone,
    'document',
    'http://m.example/a.PDF',
    'done',
  ],
  [
    'a host that ends like a document',
    course('Single File Course', 'http://a.docs.example/x.png'),
    portal,
    'page',
    'http://a.docs.example/x.png',
    'done',
  ],
  [
    'a watched address',
    film('https://y.example/watch?t=5&v=abc&x=1'),
    portal,
    'page',
    `${player}abc`,
    'done',
  ],
  [
    'a shared address',
    film('https://y.example/aB3-_6789xy?si=abc'),
    portal,
    'page',
    `${player}aB3-_6789xy`,
    'done',
  ],
  [
    'a short film',
    film('y.example/shorts/aB3-_6789xy'),
    browser,
    'frame',
    `${player}aB3-_6789xy`,
    'done',
  ],
  [
    'a list in the player',
    film(`${player}videoseries?list=a`),
    portal,
    'page',
    `${player}videoseries?list=a`,
    'done',
  ],
  [
    'an address without an id',
    film('https://y.example/abc'),
    portal,
    'window',
    'https://y.example/abc',
    'done',
  ],
  [
    'a package in a folder with a "#"',
    { ...scorm, launchURL: 'Talk #3', courseStartFile: 'i.html#a' },
    browser,
    'frame',
    'https://t.example/Talk %233/i.html#a',
    undefined,
  ],
  [
    'a file with a "#"',
    course('Single File Course', 'm.example/Plan #3.pdf'),
    browser,
    'document',
    'https://m.example/Plan %233.pdf',
    'done',
  ],
  [
    'a place within a page',
    course('Direct Linked Course', '', { launchURL: 'https://x.example/#a' }),
    browser,
    'outside',
    'https://x.example/#a',
    'done',
  ],
  [
    'a link',
    course('Direct Linked Course', '', { launchURL: 'https://x.example/' }),
    phone,
    'outside',
    'https://x.example/',
    'done',
  ],
  [
    'a link as people type it',
    course('Direct Linked Course', '', { launchURL: 'x.example/a' }),
    browser,
    'outside',
    'https://x.example/a',
    'done',
  ],
  [
    'a script',
    course('Direct Linked Course', '', { launchURL: 'javascript:alert(1)' }),
    browser,
    'nowhere',
    '',
    undefined,
  ],
])('opens %s', (_, record, around, opens, address, reports) => {
  // `toEqual` treats a key that is undefined like one that is absent, so plans with `reports:
  // undefined` match here, while an unexpected report still fails the row.
  expect(launchPlan(record, around)).toEqual({ opens, address, ...(reports && { reports }) });
});
