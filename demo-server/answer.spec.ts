/*
 * Checks what the demo server replies to sign-ins, menu requests, tours, version checks and set
 * faults. Each case builds its own world, sends signed calls to one tenant of it, and compares the
 * reply or what the world has kept, such as its outbox and journal. Calls within a case share that
 * world, so their order counts: a tour saved twice or a fault used up shows in the calls that
 * follow.
 */
import { demoPassword, demoPin } from '#demo-server/demo-accounts';
import { newWorld } from '#demo-server/new-world';
import { decryptWithKey, md5Hex, payloadKey } from '#protocol/signing/encryption';
import { b2cuser, loginModule } from '#protocol/sign-in/paths';
import { common } from '#protocol/tenant-settings/paths';
import type { UserRecord } from '#protocol/sign-in/user-record';
import { walkthrough } from '#protocol/home/walkthrough';
import { signedCalls, tenantOf } from '#testing/signed-calls';

// The rows for "gone" show that the password is judged before the state: only the right one learns
// that the account is deactivated. The password "undefined" would let "nobody" in if the password
// of a missing account were turned into text and compared.
it.each([
  ['learner', demoPassword, 'User Login Successful.'],
  ['Ana.Lindqvist@harbour.example', demoPassword, 'User Login Successful.'],
  ['locked', demoPassword, 'You are Locked at Login. Contact Your Reporting Authority.'],
  ['gone', demoPassword, 'User may be deactivated in the System. Contact System Administrator.'],
  ['gone', 'wrong', 'User Login Failed. Please Check Username and Password.'],
  ['nobody', 'undefined', 'User Login Failed. Please Check Username and Password.'],
])('answers %s with the password "%s": %s', (UserCode, password, Message) => {
  const world = newWorld();
  // The tenant's own key is mixed into the hashed password, so the hash has to be made for the
  // tenant that is asked.
  const key = String(tenantOf(world, 'b2b').settings['txtAPPKEY']);
  const ask = signedCalls(world, 'b2b');
  const signIn = (IsAdvancedLogin: boolean) => {
    // An advanced login sends the MD5 of the password followed by the key; a plain one sends the
    // password as typed.
    const Password = IsAdvancedLogin ? md5Hex(password + key) : password;
    return ask('POST', loginModule.signIn, { UserCode, Password, IsAdvancedLogin });
  };
  // Both ways of signing in must give the same message.
  expect([signIn(false).body, signIn(true).body]).toMatchObject([{ Message }, { Message }]);
});

// An empty MPIN asks what the portal knows of a name: "learner" is told to enter one, while
// "locked", "partnered" and "distributor" hear at once what stands in their way.
it.each([
  ['learner', '', 'Please Enter Password.'],
  ['learner', demoPin, 'User Login Successful.'],
  ['learner', 'wrong', 'User Login Failed. Please Check Username and Password.'],
  ['locked', '', 'You are Locked at Login. Contact Your Reporting Authority.'],
  ['newcomer', '', 'OTP sent to registered mail id.'],
  ['unconfirmed', demoPin, 'PLEASE VALIDATE OTP'],
  ['partnered', '', 'EMAILREGISTEREDASTHIRDPARTY'],
  ['distributor', '', 'The email address is registered as distributor.'],
  ['ARN-10042 E204518', demoPin, 'User Login Successful.'],
])('answers %s at the portal with the MPIN "%s": %s', (name, Password, Message) => {
  const world = newWorld();
  // "ARN-10042 E204518" splits into ARN and EUIN. A name without a space leaves EUIN empty and is
  // sent as the UserCode instead.
  const [ARN, EUIN = ''] = name.split(' ');
  const who = EUIN ? { UserCode: '', ARN, EUIN } : { UserCode: name, ARN: '', EUIN };
  const { body } = signedCalls(world, 'b2c')('POST', b2cuser.signIn, { ...who, Password });
  expect(body).toMatchObject({ Message });
  // The newcomer's one-time password is the one message that may be sent; a second message, or one
  // to anybody else, fails the case.
  expect(world.outbox).toHaveLength(name === 'newcomer' ? 1 : 0);
});

it('tells the signing secret of a single sign-on in a form that only the client reads', () => {
  const world = newWorld();
  const { accounts, settings } = tenantOf(world, 'b2b');
  const body = { UserCode: 'learner', Password: demoPassword };
  const record = signedCalls(world, 'b2b')('POST', loginModule.signIn, body).body as UserRecord;
  const key = payloadKey(String(settings['txtAPPKEY']));
  // The learner is the first account of the tenant, so the decrypted key must equal that
  // account's.
  expect(decryptWithKey(record.userSSOKey, key)).toBe(accounts[0]?.ssoKey);
});

// 401 is for a caller without an account, 403 for a known one without the right. The type of
// "lower" is "admin" in small letters, which doesn't count as an administrator's, and "gone" is
// deactivated.
it.each([
  ['admin', 200],
  ['lower', 403],
  ['learner', 403],
  ['gone', 403],
  ['', 401],
])('shows the administration’s menu to "%s": %i', (user, status) => {
  expect(signedCalls(newWorld(), 'b2b', user)('GET', common.adminModule).status).toBe(status);
});

// The caption that is sent, "string", doesn't come back; the stage "HOME" takes its place.
it('keeps what it is told of a tour, for this user and platform', () => {
  const world = newWorld();
  const ask = signedCalls(world, 'b2b', 'learner');
  const save = (Platform: string, Status: boolean) =>
    ask('POST', walkthrough.save, {
      Stage: 'HOME',
      Status,
      Platform,
      Walkthrough_Caption: 'string',
    });
  const seen = (user: string) =>
    signedCalls(world, 'b2b', user)('GET', `${walkthrough.status}?Stage=HOME`).body;

  // The third call replaces what the first one said of WEB and leaves its row in front, so there
  // are two rows and not three.
  save('WEB', false);
  save('MOB', false);
  save('WEB', true);

  expect(seen('learner')).toMatchObject([
    { Walkthrough_Caption: 'HOME', Platform: 'WEB', IsWalkthroughDone: 1 },
    { Walkthrough_Caption: 'HOME', Platform: 'MOB', IsWalkthroughDone: 0 },
  ]);
  // The manager has saved nothing, so his list is empty rather than the learner's.
  expect(seen('manager')).toEqual([]);
});

// The two flags are separate: 8.10.0 is old but may go on, while 7.9.9 must be updated.
it.each([
  ['9.0.0', false, false],
  ['8.10.0', true, false],
  ['7.9.9', true, true],
])(
  'offers a newer version to %s: %s, and insists: %s',
  (version, isOldVersion, mandatoryUpdate) => {
    const ask = signedCalls(newWorld(), 'b2b');
    const { body } = ask('GET', `${common.appVersionValidity}?VersionCode=${version}`);
    expect(body).toMatchObject({ isOldVersion, mandatoryUpdate });
  },
);

it('lets the work of a request be done whose reply is an error, or refuses both', () => {
  const world = newWorld();
  const rate = (user: string) =>
    signedCalls(world, 'b2b', user)('POST', 'v1/FeedBack/Rating', { ModuleID: 1, OptionID: 5 });
  const fault = { path: 'v1/FeedBack', times: 1, status: 502, delay: 0 };
  // Faults are used in this order. The learner's call takes the one that acts, so its work is done
  // behind the 502; the manager's takes the plain one, which does nothing but fail.
  world.faults.push({ ...fault, acts: true }, fault);
  expect([rate('learner'), rate('manager')]).toMatchObject([{ status: 502 }, { status: 502 }]);
  // Both faults are used up, so this call gets a real reply. The count would be 4 if the manager's
  // refused rating had been stored.
  const rows = rate('learner').body as [{ Counts: number }];
  expect(rows[0].Counts).toBe(3); // two others have rated it before
});

it('notes every request, and lets as many fail as it was told', () => {
  const world = newWorld();
  // The path is a prefix, so this fault meets whichever "v1/" request comes first, and only that
  // one.
  world.faults.push({ path: 'v1/', times: 1, status: 503, delay: 0 });
  const ask = signedCalls(world, 'b2c', 'learner');
  ask('GET', `${common.checkForThirdParty}?ThirdPartyName=Northline`);
  ask('GET', `${common.checkForThirdParty}?ThirdPartyName=Northline`);
  // The failed request is in the journal too, and the path there keeps its query.
  expect(world.journal).toMatchObject([
    { status: 503, path: `${common.checkForThirdParty}?ThirdPartyName=Northline` },
    { status: 200, reply: [{ logoUrl: '/assets/20189/logo.svg' }] },
  ]);
});
