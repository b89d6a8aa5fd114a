/*
 * Follows a visitor through several visits to see when stored tenant settings serve and when
 * today's replace them. Each test in the group starts after a finished first visit; it then
 * changes the tenant on the demo server or adds faults, calls comeAgain and opens a page. What
 * counts is the text on the page, the requests sent and the addresses the client left for. Changes
 * to the settings show only from the next visit on, so their order relative to comeAgain and open
 * matters.
 */
import { TestBed } from '@angular/core/testing';
import { demoPassword } from '#demo-server/demo-accounts';
import { multitenancy } from '#protocol/tenant-settings/paths';
import { tenantOf } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';
import { TestPhone } from '#testing/test-phone';
import { MultiTenancy } from './multi-tenancy';

it('lets a phone speak only with the server whose certificate fits', async () => {
  const phone = new TestPhone();
  const tenancy = new TestClient({ device: phone }).get(MultiTenancy);

  phone.answers.certificate = 'CONNECTION_NOT_SECURE';
  await expect(tenancy.initMultiTenancy()).rejects.toThrow('SSL pinning mismatch');

  phone.answers.certificate = 'CONNECTION_SECURE';
  // The same instance can try again because loadDomain forgets a host once its attempt has ended,
  // even in failure.
  await tenancy.initMultiTenancy();
  expect(tenancy.domainID).toBe('20184');
});

describe('whoever comes again', () => {
  let client: TestClient;

  /** The same browser the next day. */
  function comeAgain(device?: TestPhone): void {
    // Storage is copied before the reset and handed to the new client together with the same
    // world, so both the visitor's entries and the server's changed settings carry over.
    const stored = Object.fromEntries(Object.entries(localStorage)) as Record<string, string>;
    const { world } = client;
    TestBed.resetTestingModule();
    client = new TestClient({ world, stored, ...(device && { device }) });
  }

  async function signIn(): Promise<void> {
    await client.type('Username', 'learner');
    await client.type('Password', demoPassword);
    await client.click('Sign in');
    expect(client.text()).toContain('Recently assigned');
  }

  // Counts in the current client only, so requests of visits before the last comeAgain don't add
  // to it.
  const askedFor = (path: string) => client.requests.filter(({ url }) => url.includes(path)).length;

  beforeEach(async () => {
    client = new TestClient();
    await client.open('/login');
  });

  it('finds the sign-in as it is set today, and signs in with today’s key', async () => {
    const { settings } = tenantOf(client.world, 'b2b');
    Object.assign(settings, { txtAPPKEY: 'another key', rbtSignUp: 'No' });
    expect(client.text()).toContain('Register');
    comeAgain();
    await client.open('/login');
    expect(client.text()).not.toContain('Register');
    await signIn();
    expect(askedFor(multitenancy.switchOptions)).toBe(1);
    expect(askedFor(multitenancy.languageMaster)).toBe(1);
  });

  // Opening isn't awaited, so that the stored sign-in can be seen while the replies are held for
  // 300 ms. The typed 'half' must outlast the change of label.
  it('sees the sign-in at once, and today’s settings beside what he has typed by then', async () => {
    const { settings } = tenantOf(client.world, 'b2b');
    Object.assign(settings, { rbtSignUp: 'No', txtLoginUsernameText: 'Staff number' });
    comeAgain();
    const slow = { path: 'v1/DomainSettings', times: 99, status: 200, delay: 300 };
    client.world.faults.push(slow);
    void client.open('/login');
    await vi.waitUntil(() => client.text().includes('Register'));
    await client.type('Username', 'half');
    expect(client.text()).not.toContain('Register');
    expect(client.text()).toContain('Staff number');
    const field = document.querySelector<HTMLInputElement>('#INPUT_B2B_USER_LOGIN_SIGNINID');
    expect(field?.value).toBe('half');
  });

  // Unlike other failures, a certificate that doesn't fit is passed on by renew, so the stored
  // settings don't lead to the form.
  it('can’t go on with a phone whose server shows another certificate by now', async () => {
    const phone = new TestPhone();
    phone.answers.certificate = 'CONNECTION_NOT_SECURE';
    comeAgain(phone);
    await client.open('/login');
    expect(client.text()).not.toContain('Remember me');
    await client.click('Try again');
    expect(client.text()).toContain('Something went wrong');
    expect(client.text()).not.toContain('Remember me');
  });

  // The middle visit stores the old version and the last one meets today's. With V8 stored and V10
  // set today, the client must not leave, though the stored value alone would send it away.
  it.each([
    ['has moved to this client', 'V8', 'V10', []],
    ['still has the older one', 'V8', 'V8', ['/Login.aspx']],
  ])('is sent where today’s settings say, when the tenant %s', async (_, old, today, left) => {
    const { settings } = tenantOf(client.world, 'b2b');
    settings['rbtAppRedirectVersion'] = old;
    comeAgain();
    await client.open('/login');
    settings['rbtAppRedirectVersion'] = today;
    comeAgain();
    await client.open('/login');
    expect(client.left).toEqual(left);
  });

  // The replies take 20 seconds, but waitForToday gives up after 4, which lies within the 10
  // allowed here.
  it('is sent to the older client within seconds while the service hangs', async () => {
    tenantOf(client.world, 'b2b').settings['rbtAppRedirectVersion'] = 'V8';
    comeAgain();
    await client.open('/login');
    comeAgain();
    client.world.faults.push({ path: 'v1/DomainSettings', times: 9, status: 200, delay: 20_000 });
    void client.open('/login');
    await vi.waitUntil(() => client.left.length, 10_000);
  });

  // The failure ends in renew, so today still resolves and the stored settings stay in use.
  it('finds the sign-in as it was while the service fails', async () => {
    comeAgain();
    client.world.faults.push({ path: 'v1/DomainSettings', times: 99, status: 503, delay: 0 });
    await client.open('/login');
    expect(client.text()).toContain('Sign in to your courses');
  });

  it('signs in with today’s key though the service fails while the page opens', async () => {
    tenantOf(client.world, 'b2b').settings['txtAPPKEY'] = 'another key';
    comeAgain();
    client.world.faults.push({ path: 'v1/DomainSettings', times: 4, status: 503, delay: 0 });
    await client.open('/login');
    // With the faults gone, the renew that the constructor hands to ApiService as renewKey can
    // fetch the new key during sign-in.
    client.world.faults.length = 0;
    await signIn();
  });

  it.each([
    ['are on their way', 300, 300],
    ['come after those of that one were asked for', 5200, 1000],
  ])('finds another organisation with its own look, though today’s settings %s', async (...row) => {
    const [, first, delay] = row;
    // This has to be stored by a visit of its own, so that the last visit can offer the choice of
    // sites while today's settings are still held back.
    tenantOf(client.world, 'b2b').settings['rbtIsDomainDropdown'] = 'Yes';
    comeAgain();
    await client.open('/login');
    comeAgain();
    client.world.faults.push(
      { path: multitenancy.switchOptions, times: 1, status: 200, delay: first },
      { path: 'v1/DomainSettings', times: 99, status: 200, delay },
    );
    void client.open('/login');
    await vi.waitUntil(() => document.querySelector('#site option'), 5000);
    // From here on domainName is another host, so resolve discards a late reply for the first
    // tenant instead of storing it over the chosen one.
    await client.choose('site', '127.0.0.6');
    await vi.waitUntil(() => client.text().includes('Foundry'), 10_000);
    const links = [...document.querySelectorAll<HTMLLinkElement>('link[domaincss]')];
    const { domainID } = tenantOf(client.world, 'calculator');
    // The two links are style.css and responsive.css of the chosen tenant; none of the first
    // tenant's may remain.
    expect(links.map(({ href }) => href)).toEqual([
      expect.stringContaining(`/${domainID}/`),
      expect.stringContaining(`/${domainID}/`),
    ]);
  });

  // The entry 'home' is among those that do without languages: initMultiTenancy waits for today's
  // settings instead, and followToday skips the language request.
  it('signs in by a company account without waiting for the languages', async () => {
    comeAgain();
    await client.open('/home?code=x&state=x');
    expect(askedFor(multitenancy.switchOptions)).toBe(1);
    expect(askedFor(multitenancy.languageMaster)).toBe(0);
  });

  // The choice survives because renew resolves the stored host, not the address of the page; one
  // request for settings is therefore enough.
  it('stays with the organisation that he has chosen', async () => {
    tenantOf(client.world, 'b2b').settings['rbtIsDomainDropdown'] = 'Yes';
    comeAgain();
    await client.open('/login');
    await client.choose('site', '127.0.0.6');
    comeAgain();
    await client.open('/login');
    expect(client.text()).toContain('Foundry');
    expect(askedFor(multitenancy.switchOptions)).toBe(1);
  });
});
