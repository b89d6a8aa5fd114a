/*
 * Checks that launch data comes back whole from the address that carries it, that reading gives
 * null for texts and addresses outside its rules, and that minutes turn into HH:MM:SS. Except for
 * the first rows of the refusals, the queries are made by `launchAddress`, so writer and reader
 * are tested as a pair.
 */
import { encryptText } from '#protocol/signing/encryption';
import {
  durationText,
  launchAddress,
  type LaunchData,
  readLaunchData,
} from '#protocol/course-run/launch-data';

/**
 * The name holds "||", the separator of the fields, and the query's own "&", "=", "%" and "+": it
 * survives because each value is encoded before they are joined.
 */
const data: LaunchData = {
  userId: '12',
  student_name: 'Ana || Müller & Co = 100% +1',
  course_id: '7',
  userCode: 'ana',
  apiSecretKey: 'key',
  apiId: 'id',
  API_BaseURL: `${location.origin}/api`,
  url: `${location.origin}/courses/a/index.html?x=1&y=2`,
  coursetype: 'SCORM Course',
  domain_id: '5',
  mobileApp: 'web',
  duration: '00:30:00',
  learningPathId: '',
};
const queryOf = (address: string) => address.slice(address.indexOf('?'));
const queryFor = (text: string) => `?data=${encryptText(text)}`;

it.each(['', '4711'])('arrives unchanged with the learning path "%s"', (learningPathId) => {
  for (let n = 0; n < 20; n++) {
    const address = launchAddress({ ...data, learningPathId }, n);
    expect(address).toMatch(/^assets\/SCORM\/Launch\.html\?t=\d+&data=[A-Za-z0-9]+=*$/);
    expect(readLaunchData(queryOf(address))).toEqual({ ...data, learningPathId });
  }
});

// The path is the value after the thirteen named and empty fields; reading drops one with a ":".
it('takes no duration for a learning path', () => {
  const address = launchAddress({ ...data, learningPathId: '00:30:00' }, 1);
  expect(readLaunchData(queryOf(address))?.learningPathId).toBe('');
});

it.each([
  ['no data', '?t=1'],
  ['no Base64', '?data=%%%'],
  ['a foreign text', queryFor('hello')],
  ['a missing start file', queryOf(launchAddress({ ...data, url: 'http://a/b/null' }, 1))],
  ['a foreign server', queryOf(launchAddress({ ...data, API_BaseURL: 'http://a/api' }, 1))],
  ['a foreign package', queryOf(launchAddress({ ...data, url: 'http://a/b.html' }, 1))],
  ['a script', queryOf(launchAddress({ ...data, url: 'javascript:alert(1)//' }, 1))],
])('refuses %s', (_, query) => {
  expect(readLaunchData(query)).toBeNull();
});

// 0.5 minutes are 30 seconds, NaN counts as 0, and hours run on past 99.
it.each([
  [90, '01:30:00'],
  [0.5, '00:00:30'],
  [NaN, '00:00:00'],
  [6000, '100:00:00'],
])('writes %s minutes as %s', (minutes, text) => {
  expect(durationText(minutes)).toBe(text);
});
