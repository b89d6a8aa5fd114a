/*
 * Checks the pages of other systems through answerPage, as a browser or another server would ask
 * for them. The first tests give addresses and names to the older client's pages and look at where
 * these lead or what they show. The last one follows the linking of an outside account step by
 * step in a single world, where each step depends on the state that the steps before it left.
 */
import { answerPage } from '#demo-server/answer-page';
import { demoPassword } from '#demo-server/demo-accounts';
import { linkKey } from '#demo-server/outside/members';
import { vouchFor } from '#demo-server/outside/memory';
import { newWorld } from '#demo-server/new-world';
import type { Tenant } from '#demo-server/world';
import { environment } from '#protocol/environment';
import { identityProvider, loginModule } from '#protocol/sign-in/paths';
import { credentials } from '#protocol/signing/signature';
import { signedCalls } from '#testing/signed-calls';

const origin = 'http://127.0.0.1:8100';

/**
 * Makes a new world for each visit, so no cookie, order or proof carries over from one case to the
 * next.
 */
function visit(path: string) {
  return answerPage(newWorld(), { method: 'GET', url: origin + path, headers: {}, body: '' });
}

// An undefined location means that there was no redirect. The second row keeps its double slash as
// a path on the own host, and the last hides another host behind what looks like the own one.
it.each([
  ['127.0.0.1:8100', '/Admin/admin_home.aspx', `${origin}/Admin/admin_home.aspx`],
  ['127.0.0.1:8100', '//elsewhere.example', `${origin}//elsewhere.example`],
  ['elsewhere.example', '/Admin/admin_home.aspx', undefined],
  ['127.0.0.1:8100@elsewhere.example', '/', undefined],
])('leads on from the older sign-in to %s%s: %s', (host, path, location) => {
  const reply = visit(`/Login.aspx?returnUrl=${btoa(host)}${path}`);
  expect(reply?.headers?.['location']).toBe(location);
});

it.each([
  ['/b2b/index?a=1', `${origin}/b2b/index?a=1`],
  ['//elsewhere.example/', '/admin'],
  ['javascript:alert(1)', '/admin'],
])('frames the client at %s: %s', (page, source) => {
  // The page is encoded as one value, or its own question mark and ampersands would blur into the
  // outer query.
  const text = visit(`/admin/admin_home.aspx?page=${encodeURIComponent(page)}`)?.text;
  expect(text).toContain(`<iframe src="${source}"`);
});

it('shows a partner’s name as text', () => {
  const text = visit('/thirdpartylogin.aspx?usergroup=<img src=x onerror="alert(1)">')?.text;
  expect(text).toContain('&lt;img src=x');
  // The name contains a whole tag, so finding the escaped form isn't enough: the raw one must be
  // absent, too.
  expect(text).not.toContain('<img');
});

it('links an outside account only for who shows the tenant’s credentials and both accounts', () => {
  const world = newWorld();
  const { txtAPPID, txtAPPKEY } = world.tenants[0]?.settings ?? {};
  const [tenant] = world.tenants as [Tenant];
  const own = credentials(String(txtAPPID), String(txtAPPKEY));
  // The name and provider are written differently here than in the query below, Max and GOOGLE
  // against max and Google. The link is found nevertheless, since linkKey puts its whole key in
  // lower case.
  const ask = (method: string, path: string, authorization: string, LMSUSERCODE = '') => {
    const record = { LMSUSERCODE, IDP_USERNAME: 'Max@mail.example', IDP_PROVIDER: 'GOOGLE' };
    const body = JSON.stringify({ ...record, Ref_Domain_ID: '20184' });
    const url = origin + environment.identityProviderUrl + path;
    const reply = answerPage(world, { method, url, headers: { authorization }, body });
    // A refusal becomes the number 401, so that it can't be confused with the JSON texts of the
    // other answers.
    return reply?.status === 401 ? 401 : (JSON.parse(reply?.text ?? '') as unknown);
  };
  const link = (code: string, header = own) => ask('POST', identityProvider.linkuser, header, code);
  const query = '?Ref_domain_id=20184&IdpUserName=max@mail.example&PROVIDER=Google';
  const find = (header = own) => ask('GET', identityProvider.checkuserexist + query, header);

  // The credentials that the build itself carries aren't the tenant's, and must be refused like
  // missing ones.
  const buildsOwn = credentials(environment.apiId, environment.apiSecretKey);
  expect([find(''), find(buildsOwn), link('learner', '')]).toEqual([401, 401, 401]);
  expect([find(), link('nobody')]).toEqual(['notavailable', 'notavailableinlmsdb']);
  expect(link('learner')).toBe('notavailableinlmsdb');
  // Proves the outside account only. The link must still fail, because nobody has shown yet that
  // the user learner is theirs.
  vouchFor({ tenant, world }, linkKey(tenant, 'GOOGLE', 'max@mail.example'));
  expect(link('learner')).toBe('notavailableinlmsdb');
  // Signing in with the password supplies the second proof. It has to happen in the same world,
  // where the first proof is kept.
  signedCalls(world, 'b2b')('POST', loginModule.signIn, {
    UserCode: 'learner',
    Password: demoPassword,
  });
  // The link is made before the search, as the elements of an array are evaluated in order. The
  // user code is accepted in capitals and comes back as it is stored.
  expect([link('LEARNER'), find()]).toEqual(['learner', 'learner']);
});
