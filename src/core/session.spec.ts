/*
 * Checks how values survive the encrypted storage and how the session reads settings and user
 * types from it. The tests write through `EncryptedStorage` or straight into `localStorage`, then
 * ask either object.
 */
import { TestBed } from '@angular/core/testing';
import { enAppSession, lastingKeys } from '#protocol/session-keys';
import { AppSessionObject } from './app-session-object';
import { EncryptedStorage } from './encrypted-storage';

let session: AppSessionObject;
let storage: EncryptedStorage;

beforeEach(() => {
  // `localStorage` outlasts a test, so it is emptied before the objects are made.
  localStorage.clear();
  session = TestBed.inject(AppSessionObject);
  storage = TestBed.inject(EncryptedStorage);
});

// Types aren't all kept: null comes back as "", the text "true" as a boolean, and the number 5 as
// text.
it.each([
  [null, ''],
  [true, true],
  ['true', true],
  [5, '5'],
  ['ü & =', 'ü & ='],
])('keeps %s and gives back %s', async (value, back) => {
  storage.set(enAppSession.Email, value);
  expect(await storage.get(enAppSession.Email)).toBe(back);
});

it('knows no value that was never written, and fails only where told for a damaged one', async () => {
  expect(await storage.get(enAppSession.Email)).toBeNull();
  // Plain text under the key of `Email` can't be decrypted: `get` rejects, while `read` gives
  // null.
  localStorage.setItem('9', 'somebody else’s');
  await expect(storage.get(enAppSession.Email)).rejects.toThrow();
  expect(storage.read(enAppSession.Email)).toBeNull();
});

it('clears everything but what outlives every clearing', () => {
  // The lasting keys must survive; the two others stand for what must go.
  for (const key of [...lastingKeys, 'closeTime', '30']) localStorage.setItem(key, 'x');
  storage.clear();
  expect(Object.keys(localStorage).sort()).toEqual([...lastingKeys].sort());
});

it('finds a setting in any case, in the last group that has it', async () => {
  const row = (SwitchKey: string, SwitchValue: string) => ({
    SwitchKey,
    SwitchName: '',
    SwitchValue,
  });
  // "chkDays" is in the first and last groups, so the last one's two rows win, whatever their
  // case. "txtAPPID" is found in the first because no later group has it. The null group is passed
  // over.
  const groups = [
    [row('chkDays', 'old'), row('txtAPPID', 'a')],
    null,
    [row('CHKDAYS', 'Mo'), row('chkDays', 'Tu')],
  ];
  storage.set(enAppSession.DomainObject, JSON.stringify(groups));

  const values = async (key: string) =>
    (await session.getDomainSetting(key)).map(({ SwitchValue }) => SwitchValue);

  expect(await values('chkdays')).toEqual(['Mo', 'Tu']);
  // A missing setting still yields one row, with an empty value, so callers can read the first row
  // without a check.
  expect(await values('missing')).toEqual(['']);
  expect(session.readSettings('TXTAPPID', 'missing')).toEqual({ TXTAPPID: 'a', missing: '' });
  // Text that isn't JSON counts as having no settings instead of throwing.
  storage.set(enAppSession.DomainObject, 'no list');
  expect(session.hasSettings()).toBe(false);
});

// The case of the type matters here, unlike that of setting names.
it.each([
  ['Admin', true],
  ['Administrator', true],
  ['admin', false],
])('takes a user of the type %s for an administrator: %s', async (type, is) => {
  storage.set(enAppSession.hasLoggedIn, true);
  storage.set(enAppSession.UserType, type);
  expect(session.isAdministrator()).toBe(is);
  // A rejection's value is taken as the answer, so a refusal that rejects with false compares like
  // a returned one.
  const answer = session.isAuthorizedForAdmin().catch((refused: unknown) => refused);
  expect(await answer).toBe(is);
});
