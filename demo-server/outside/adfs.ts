/*
 * Plays a company's ADFS with the authorization code flow. The authorize page checks client and
 * account, stores a grant under a random code and redirects with that code. The token page then
 * takes the grant out of the shared `adfsGrants` and answers with a signed token, which can be
 * checked with the published keys. Both steps work on the same world, so a code is lost when the
 * world is made anew.
 */
import { outsideOf } from '#demo-server/outside/memory';
import { randomUUID } from 'node:crypto';
import { publishedKeys, signToken } from '#demo-server/outside/adfs-tokens';
import { refuseClient, returnAddress, signInPage } from '#demo-server/outside/sign-in-page';
import { json } from '#demo-server/page-replies';
import { accountNamed } from '#demo-server/subjects/sign-in/sign-in';
import { outsideUrl } from '#demo-server/tenants';
import type { Pages, PageReply, PageRequest } from '#demo-server/world';

const path = '/adfs';
/**
 * Milliseconds, for comparison with `Date.now()`; `tokenLife` below is in seconds, as the token's
 * claims and `expires_in` need it.
 */
const codeLife = 10 * 60_000;
const tokenLife = 60 * 60;

const callback = (visit: PageRequest) => returnAddress(visit, '/home');

/**
 * The id of the client that asks for a sign-in; undefined unless the tenant has it at this address.
 */
function clientOf(visit: PageRequest): string | undefined {
  const query = visit.url.searchParams;
  // The setting may list several ids: "a,b" admits "a" and "b". A missing setting splits into one
  // empty text, which the test for `client` below rejects.
  const known = String(visit.tenant.settings['txtSSOAPPID'] ?? '').split(',');
  return known.find((client) => client && callback(visit) && client === query.get('client_id'));
}

function signInForm(visit: PageRequest, problem = ''): PageReply {
  const { tenant } = visit;
  if (!clientOf(visit)) return refuseClient(tenant);
  return signInPage(tenant, `${tenant.name} account`, problem);
}

/** Signs in, and leads back to the client with a code or an error. */
function signIn(visit: PageRequest): PageReply {
  const client = clientOf(visit);
  // With no valid client, `signInForm` gives the refusal, so nobody is redirected to an unchecked
  // address.
  if (!client) return signInForm(visit);
  const { url, tenant, world } = visit;
  const form = new URLSearchParams(visit.body);
  const state = url.searchParams.get('state');
  const leadBack = (result: Record<string, string>) => {
    // Spreading `false` adds nothing, so `state` is left out if the request had none, while an
    // empty one is still returned.
    const query = new URLSearchParams({ ...result, ...(state !== null && { state }) });
    return { status: 302, headers: { location: `${callback(visit)}?${query.toString()}` } };
  };
  if (form.has('cancel')) {
    return leadBack({ error: 'access_denied', error_description: 'The sign-in was cancelled.' });
  }
  const account = accountNamed(tenant, form.get('name') ?? '');
  if (!account || account.password !== form.get('password')) {
    return signInForm(visit, 'Incorrect e-mail address or password.');
  }
  // The grant records everything that `exchange` compares or puts into the token, since the later
  // request comes without this page's query. Without a `resource`, the token's audience is the
  // client itself.
  const code = randomUUID();
  outsideOf(world).adfsGrants.set(code, {
    client,
    redirect: callback(visit),
    audience: url.searchParams.get('resource') ?? client,
    email: account.person.Email,
    ends: Date.now() + codeLife,
  });
  return leadBack({ code });
}

/** Gives the access token for a code: once, and only to the client that the code was made for. */
function exchange({ url, body, tenant, world }: PageRequest): PageReply {
  const form = new URLSearchParams(body);
  const code = form.get('code') ?? '';
  const grant = outsideOf(world).adfsGrants.get(code);
  // Deleted before the checks, so a failed attempt uses up the code too.
  outsideOf(world).adfsGrants.delete(code);
  // An unknown code has no grant: `undefined` differs from any text and from the `null` of a
  // missing `client_id`, so the second test refuses it. The tests after it can thus read `grant`
  // directly and must stay behind it.
  if (
    form.get('grant_type') !== 'authorization_code' ||
    grant?.client !== form.get('client_id') ||
    grant.redirect !== form.get('redirect_uri') ||
    grant.ends < Date.now()
  ) {
    return json({ error: 'invalid_grant' }, 400);
  }
  // Whole seconds, as JWT claims need: a token made at 1000 ends at 4600.
  const now = Math.floor(Date.now() / 1000);
  const access_token = signToken({
    iss: outsideUrl(tenant, url) + path,
    aud: grant.audience,
    iat: now,
    exp: now + tokenLife,
    sub: grant.email,
    email: grant.email,
  });
  return json({ access_token, token_type: 'bearer', expires_in: tokenLife });
}

/** The company's own ADFS, where some tenants' users sign in. */
export const adfsPages: Pages = {
  [`GET ${path}/oauth2/authorize`]: (visit) => signInForm(visit),
  [`POST ${path}/oauth2/authorize`]: signIn,
  [`POST ${path}/oauth2/token`]: exchange,
  [`GET ${path}/discovery/keys`]: () => json(publishedKeys()),
};
