/*
 * Runs each way of signing in against the demo server and checks where the user lands and whose
 * session is stored. The table of ways splits a sign-in in two: "come" does everything up to the
 * last step and returns that step as a function. Between the two, the tests change the world: they
 * leave another session, replace the tenant's key, or add faults and delays. All ways in the table
 * sign in the person that personOf finds, so one check of the id fits them all.
 */
import { AppSessionObject } from '#core/app-session-object';
import { answerPage } from '#demo-server/answer-page';
import { demoPassword, demoPin } from '#demo-server/demo-accounts';
import { newWorld } from '#demo-server/new-world';
import { partnerToken } from '#demo-server/outside/adfs-tokens';
import { outsideOf } from '#demo-server/outside/memory';
import { devicesOf } from '#demo-server/subjects/sign-in/devices';
import type { TenantKind } from '#demo-server/world';
import { enAppSession } from '#protocol/session-keys';
import { b2cuser, loginModule } from '#protocol/sign-in/paths';
import { encryptText } from '#protocol/signing/encryption';
import { addmodifyuser } from '#protocol/users/paths';
import { ProviderPage } from '#testing/provider-page';
import { accountOf } from '#testing/signed-calls';
import { signedIn } from '#testing/signed-in';
import { TestClient } from '#testing/test-client';

/** The page that the visitor wanted to open. */
const wanted = '/elearn';
/**
 * For "b2b" this gives returnUrl=%2Fb2b%2Felearn. The slashes are encoded, so that the address
 * stays one value in the query.
 */
const query = (model: string) => `returnUrl=${encodeURIComponent(`/${model}${wanted}`)}`;

/**
 * One row of the table. The tests rely on "come" stopping before the request in "asks" is sent,
 * since they add faults for that request only afterwards.
 */
interface Way {
  readonly tenant: TenantKind;
  /** The request that the service answers with the user. */
  readonly asks: string;
  /** Does all steps of a sign-in but the last, which it returns. */
  readonly come: (client: TestClient, query: string) => Promise<() => Promise<void>>;
  /**
   * The pages that are opened after the sign-in: without a wanted page, with one, and for a link
   * from a mail.
   */
  readonly lands: readonly [first: string, address: string | undefined, link: string];
}

/**
 * Types both fields but leaves the click to the caller, who may change storage or settings before
 * it.
 */
async function fillIn(client: TestClient, name: string, password: string) {
  await client.type('Username', name);
  await client.type('Password', password);
  return () => client.click('Sign in');
}

/**
 * With an empty query the address is just "/login?q=redirect&", which is the case without a wanted
 * page.
 */
const byForm: Way['come'] = async (client, query) => {
  await client.open(`/login?q=redirect&${query}`);
  return fillIn(client, 'learner', demoPassword);
};

/**
 * Registers the id "once" for the learner in the demo server's memory. Opening the address is
 * itself the last step, so there is no place for a wanted page.
 */
const byId: Way['come'] = (client) => {
  outsideOf(client.world).signOnIds.set('once', personOf(client).id);
  return Promise.resolve(() => client.open('/sso/once'));
};

/**
 * The learner's account differs from tenant to tenant, so it is looked up by the client's own
 * tenant kind.
 */
function personOf({ tenant, world }: TestClient) {
  return accountOf(world, tenant.kind, 'learner').person;
}

/**
 * The names end up in the titles of the tests, and one test picks three of them by name, so a
 * renamed way must be renamed there too.
 */
const ways: Readonly<Record<string, Way>> = {
  'name and password': {
    tenant: 'b2b',
    asks: loginModule.signIn,
    come: byForm,
    lands: ['/b2b/index', '/b2b/elearn', '/b2b/learningpath'],
  },
  'name and password, where one module shows': {
    tenant: 'single',
    asks: loginModule.signIn,
    come: byForm,
    lands: ['/b2b/elearn', '/b2b/elearn', '/b2b/elearn'],
  },
  'fields that the tenant has configured': {
    tenant: 'signup',
    asks: addmodifyuser.loginProcess,
    // This tenant's form takes the mail address as the name, so it is read from the account
    // instead of typing "learner".
    come: async (client, query) => {
      const { Email } = accountOf(client.world, 'signup', 'learner').person;
      await client.open(`/login?q=redirect&${query}`);
      return fillIn(client, Email, demoPassword);
    },
    lands: ['/b2b/index', '/b2b/index', '/b2b/learningpath'],
  },
  'the company’s account': {
    tenant: 'external',
    asks: loginModule.ssoLoginInMobile,
    come: async (client, query) => {
      await client.open(`/login?q=redirect&${query}`);
      await client.click('Company account');
      // Takes the address that the client left for and empties the list. The test for all ways
      // expects "left" to be empty at the end.
      const [url = ''] = client.left.splice(0);
      const body = new URLSearchParams({ name: 'learner', password: demoPassword }).toString();
      const reply = answerPage(client.world, { method: 'POST', url, headers: {}, body });
      // The provider's reply must lead back by a "location" header. Without one, new URL('')
      // throws and the test stops here.
      const back = new URL(reply?.headers?.['location'] ?? '');
      return () => client.open(back.pathname + back.search);
    },
    lands: ['/b2b/index', '/b2b/index', '/b2b/learningpath'],
  },
  'an account elsewhere': {
    tenant: 'external',
    asks: loginModule.ssoLoginInMobile,
    come: async (client, query) => {
      // Created before the click, so that it is in place when the page turns to the provider.
      const page = new ProviderPage();
      await client.open(`/login?q=redirect&${query}`);
      await client.click('Sign in with Google');
      // The provider's answer arrives outside the client's own actions, so the client has to
      // settle before anything is checked.
      return () => {
        ProviderPage.handOver(page.leadBack(client.world, 'ana@mail.example'));
        return client.settle();
      };
    },
    lands: ['/b2b/index', '/b2b/elearn', '/b2b/learningpath'],
  },
  'a single sign-on': {
    tenant: 'b2b',
    asks: loginModule.v10_ssoLogin,
    come: byId,
    lands: ['/b2b/index', undefined, '/b2b/learningpath'],
  },
  'a single sign-on, where one module shows': {
    tenant: 'single',
    asks: loginModule.v10_ssoLogin,
    come: byId,
    lands: ['/b2b/elearn', undefined, '/b2b/learningpath'],
  },
  'a link that signs in': {
    tenant: 'external',
    asks: loginModule.ssoLoginDeeplink,
    come: (client) => {
      // With signsIn true the link itself lets the user in, unlike the link "abc" further down,
      // which only names a page.
      const page = { page: ['elearn'], signsIn: true, isOpened: false };
      outsideOf(client.world).deepLinks.set('in', { userID: personOf(client).id, ...page });
      return Promise.resolve(() => client.open('/deeplinkurl/in'));
    },
    lands: ['/b2b/elearn', undefined, '/b2b/elearn'],
  },
  'the portal': {
    tenant: 'b2c',
    asks: b2cuser.signIn,
    come: async (client, query) => {
      // Has to be set before the page opens, as the steps below depend on it: first the mail
      // address, then the MPIN.
      client.tenant.settings['chkLoginWindowPopUpActivation'] = ['INVESTOR'];
      await client.open(`/b2chome?${query}`);
      await client.type('E-mail address', personOf(client).Email);
      await client.click('Continue');
      await client.type('MPIN', demoPin);
      return () => client.click('Sign in');
    },
    lands: ['/b2c/index', '/b2c/index', '/b2c/learningpath'],
  },
  'a partner’s page': {
    tenant: 'b2c',
    asks: b2cuser.ThirdPartySignin,
    come: async (client, query) => {
      await client.open(`/b2cthirdpartylogin/northline?${query}`);
      return fillIn(client, 'learner', demoPin);
    },
    lands: ['/b2c/index', '/b2c/elearn', '/b2c/learningpath'],
  },
  'a partner’s token': {
    tenant: 'b2c',
    asks: loginModule.isUserExist,
    come: (client) => {
      // The token carries the learner's mail address, which is all that ties it to his account
      // here.
      const token = partnerToken(personOf(client).Email);
      return Promise.resolve(() => client.open(`/jwtauthenticate?token=${token}`));
    },
    lands: ['/b2c/index', undefined, '/b2c/learningpath'],
  },
};

/**
 * Each way is crossed with three targets and three earlier sessions. An undefined place drops its
 * target: 11 ways give 33 places, 4 are undefined, and the other 29 with 3 sessions each make 87
 * cases.
 */
const cases = Object.entries(ways).flatMap(([name, { lands }]) =>
  (['nothing', 'an address', 'a link'] as const).flatMap((target, i) => {
    const place = lands[i];
    const before = ['nobody', 'learner', 'veteran'] as const;
    return place ? before.map((user) => [name, target, user, place] as const) : [];
  }),
);

/** Stores the session of a user who signed in before, or in another tab. */
function leaveSession({ tenant, world }: TestClient, user: string): void {
  // The marker texts "Of somebody" and the count "1" are what the test later looks for to see
  // whether anything of the earlier user is left.
  const left = {
    ...signedIn(world, tenant.kind, user),
    [enAppSession.oldcount]: encryptText('1'),
    [enAppSession.adminModule]: encryptText('[{"Name":"Of somebody"}]'),
    [enAppSession.isDeviceInfoSet]: encryptText('yes'),
    [enAppSession.arnName]: encryptText('Of somebody'),
    [enAppSession.couponCode]: encryptText('Of somebody'),
    elearn_save_filter_obj: encryptText('Of somebody'),
    learningPathId: 'Of somebody',
  };
  // Written straight to storage. The browser sends no storage event to the window that writes, so
  // the open page doesn't hear of it unless a test dispatches one.
  for (const [key, value] of Object.entries(left)) localStorage.setItem(key, value);
}

it.each(cases)('lets in by %s who came for %s after %s: %s', async (name, target, user, place) => {
  const { come, tenant } = ways[name] as Way;
  const world = newWorld();
  // The test keeps this object and reads isOpened from it at the end, to learn whether the link
  // was followed.
  const link = { userID: 0, page: ['learningpath'], signsIn: false, isOpened: false };
  outsideOf(world).deepLinks.set('abc', link);
  const client = new TestClient({ tenant, world });
  // Opened before the way in, so the target has to outlast the whole sign-in.
  if (target === 'a link') await client.open('/deeplinkurl/abc');
  const enter = await come(
    client,
    target === 'an address' ? query(tenant === 'b2c' ? tenant : 'b2b') : '',
  );
  // Left only after "come", so the session appears while the sign-in page is already open, just
  // before the last step.
  if (user !== 'nobody') leaveSession(client, user);
  // Comes after leaveSession, so that it replaces any language stored there. The choice made
  // before the sign-in must survive it.
  localStorage.setItem(String(enAppSession.defaultLanguage), encryptText('nl'));
  await enter();

  expect(location.pathname).toContain(place); // users with a single course are led on to it
  expect(client.left).toEqual([]);
  // Polled, because the link may be marked a little after the page has opened. Where a way ends at
  // "/elearn" although a link was opened, the link must stay unmarked.
  await expect.poll(() => link.isOpened).toBe(place.endsWith('/learningpath'));
  const session = client.get(AppSessionObject);
  const { id } = personOf(client);
  expect(session.text(enAppSession.id)).toBe(String(id));
  expect(session.text(enAppSession.defaultLanguage)).toBe('nl');
  // The last entry counts, as the list may hold earlier ones.
  expect(devicesOf(client.tenant).at(-1)).toMatchObject({ User_Id: String(id), Flag: 'LOGIN' });
  // Only the veteran is somebody else. The values left under the learner's name belong to the user
  // who signs in, so nothing is claimed about them.
  if (user !== 'veteran') return;
  const { adminModule, arnName, couponCode, oldcount } = enAppSession;
  const others = [adminModule, arnName, couponCode, oldcount, 'elearn_save_filter_obj'] as const;
  // The joined text must hold neither a marker nor the old count "1"; empty values pass.
  expect(others.map((key) => session.text(key)).join()).not.toMatch(/somebody|1/);
  expect(localStorage.getItem('learningPathId')).toBeNull(); // requests name it
});

it('opens the first page for an administrator, though another one was administering', async () => {
  const client = new TestClient({ tenant: 'b2b' });
  await client.open('/login');
  const enter = await fillIn(client, 'deputy', demoPassword);
  leaveSession(client, 'admin');
  // The mode of the earlier administrator. If it were kept, the deputy could land in the
  // administration instead of on the first page.
  localStorage.setItem('mode', 'admin');
  await enter();
  expect(location.pathname).toBe('/b2b/index');
});

it.each(Object.entries(ways))(
  'lets in by %s though the tenant’s key has changed since the page opened',
  async (_, { come, lands, tenant }) => {
    const client = new TestClient({ tenant });
    const enter = await come(client, '');
    // The page has read its settings by now, so it still holds the old key when the last step
    // sends its request.
    client.tenant.settings['txtAPPKEY'] = 'the key of today';
    client.requests.length = 0;
    await enter();
    expect(location.pathname).toContain(lands[0]);
    expect(client.get(AppSessionObject).text(enAppSession.id)).toBe(String(personOf(client).id));
  },
);

it.each(['a single sign-on', 'a link that signs in', 'a partner’s token'])(
  'lets in by %s at another try after an outage',
  async (name) => {
    const { asks, come, lands, tenant } = ways[name] as Way;
    const client = new TestClient({ tenant });
    const enter = await come(client, '');
    // Two faults cover the entry and the first "Try again". The second click is the third request
    // and gets through, which shows that a failed try doesn't use up the id, link or token.
    client.world.faults.push({ path: asks, times: 2, status: 503, delay: 0 });
    await enter();
    await client.click('Try again');
    expect(client.get(AppSessionObject).isSignedIn()).toBe(false);
    await client.click('Try again');
    expect(location.pathname).toContain(lands[0]);
  },
);

// Each way runs twice: once over an outdated session of the same user and once over that of
// another.
it.each(
  Object.keys(ways).flatMap((name) => [
    [name, 'learner'],
    [name, 'manager'],
  ]),
)('lets in by %s though a session of %s has an outdated password', async (name, user) => {
  const { come, lands, tenant } = ways[name] as Way;
  const client = new TestClient({ tenant });
  const enter = await come(client, '');
  leaveSession(client, user);
  const key = String(enAppSession.UserPassWord);
  localStorage.setItem(key, encryptText('of before'));
  // The writing window gets no such event from the browser, so it is dispatched by hand. The page
  // then notices the outdated password before the user enters.
  dispatchEvent(new StorageEvent('storage', { key })); // as other tabs hear of it
  await client.settle();
  await enter();
  expect(location.pathname).toContain(lands[0]);
  expect(client.get(AppSessionObject).text(enAppSession.id)).toBe(String(personOf(client).id));
  expect(client.text()).not.toContain('Sign in again');
});

it.each(Object.entries(ways))(
  'takes nobody’s session away by %s if he has signed in in another tab meanwhile',
  async (_, { asks, come, tenant }) => {
    const client = new TestClient({ tenant });
    const enter = await come(client, '');
    // The request succeeds, but its reply is held back for 1500 ms, which leaves time for the
    // other sign-in.
    const late = { path: asks, times: 1, status: 200, delay: 1500 };
    client.world.faults.push(late);
    const entering = enter();
    // The count drops to 0 when the server has taken the request. Only then is the other session
    // stored, so it falls between request and reply.
    await vi.waitFor(() => expect(late.times).toBe(0), 10_000);
    leaveSession(client, 'veteran');
    for (const key of ['tp', enAppSession.thirdPartyName, enAppSession.tpLogoUrl]) {
      localStorage.setItem(String(key), encryptText('of his partner'));
    }
    // Taken before the late reply arrives. Afterwards each of these entries must still be there
    // with the very same encrypted text, which a rewrite would change; new entries are allowed.
    const stored = Object.entries(localStorage);
    await entering;
    // Whatever is written anew is encrypted otherwise.
    expect(Object.entries(localStorage)).toEqual(expect.arrayContaining(stored));
    expect(client.get(AppSessionObject).text(enAppSession.UserCode)).toBe('veteran');
    expect(client.text()).toContain('Somebody else has signed in on this device');
  },
);

it('lets in an employee whose company checks his password, though another session is outdated', async () => {
  const client = new TestClient({ tenant: 'signup' });
  await client.open('/login');
  const enter = await fillIn(client, 'employee', demoPassword);
  leaveSession(client, 'manager');
  // Changed at the server only, so the session that was just left for the manager no longer
  // matches his account.
  accountOf(client.world, 'signup', 'manager').password = 'another';
  dispatchEvent(new StorageEvent('storage', { key: String(enAppSession.UserCode) }));
  await client.settle();
  await enter();
  expect(location.pathname).toBe('/b2b/index');
  expect(client.get(AppSessionObject).text(enAppSession.UserCode)).toBe('employee');
});
