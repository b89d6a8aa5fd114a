/*
 * Decides whether a client was closed too long, which pages ignore that, and how cookies are
 * ended. Time, path, referrer and cookies are passed in, so no case needs a real clock or page.
 */
import { endedCookies, ignoresLastClose, wasClosedLong } from '#protocol/course-run/last-close';

/**
 * A full second, since `String(date)` drops milliseconds and would shift the case at exactly 10
 * seconds.
 */
const now = Date.parse('2026-06-01T12:00:30Z');

// Null counts as time 0, long ago; "yesterday" gives NaN, which is never greater than the limit.
it.each([
  [String(new Date(now - 5_000)), false],
  [String(new Date(now - 10_000)), false],
  [String(new Date(now - 11_000)), true],
  [String(new Date(now + 3_600_000)), false],
  [null, true],
  ['yesterday', false],
])('a page last alive at %s was closed long: %s', (closeTime, expected) => {
  expect(wasClosedLong(closeTime, now)).toBe(expected);
});

it.each([
  ['/', '', false],
  ['/b2b/index', '', false],
  ['/login', 'http://127.0.0.1/toppage.aspx?x=1', true],
  ['/logout', '', true],
  ['/sso/abc', '', true],
  ['/launchscorm;courseId=4', '', true],
  ['/b2cadminsso/abc', '', true],
  ['/home', '', true],
  ['/approot/sharecode', '', true],
  ['/approot/home', '', true],
  ['/deeplinkurl/abc', '', false],
  ['/homestead', '', false], // a partner
  ['/b2b/home', '', false],
])('%s, entered from "%s", ignores how long it was closed: %s', (path, referrer, expected) => {
  expect(ignoresLastClose(path, referrer)).toBe(expected);
});

// A browser replaces a cookie only under the same path, so each folder is tried with and without
// its final slash.
it('ends each cookie in every folder that it may have been set for', () => {
  const ended = endedCookies('one=1; two=a=b', '/b2b/index');
  const folders = ['/', '/b2b', '/b2b/', '/b2b/index', '/b2b/index/'];
  expect(ended).toEqual(
    ['one', 'two'].flatMap((name) =>
      folders.map((folder) => `${name}=; expires=Thu, 01 Jan 1970 00:00:00 GMT; path=${folder}`),
    ),
  );
});
