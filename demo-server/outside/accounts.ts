/*
 * Plays the outside providers where people sign in with an account of their own. A GET shows the
 * form, and a POST checks the entry and redirects to the client's return address. LinkedIn gets a
 * code, kept in the world's `memberGrants` with what it was made for; other providers get a signed
 * token at once. A successful sign-in is also vouched for under the member's link key, which the
 * identity provider demands before it links that account to a user.
 */
import { randomUUID } from 'node:crypto';
import { demoPassword } from '#demo-server/demo-accounts';
import { publishedKeys, signToken } from '#demo-server/outside/adfs-tokens';
import { linkKey, type Member, members } from '#demo-server/outside/members';
import { outsideOf, vouchFor } from '#demo-server/outside/memory';
import { refuseClient, returnAddress, signInPage } from '#demo-server/outside/sign-in-page';
import { html, json } from '#demo-server/page-replies';
import { outsideUrl } from '#demo-server/tenants';
import type { Pages, PageReply, PageRequest } from '#demo-server/world';
import { environment } from '#protocol/environment';

const path = '/accounts/';
/**
 * In milliseconds, as it is added to `Date.now()`: ten minutes.
 */
const codeLife = 10 * 60_000;

/**
 * The rest of the path names the provider: "/accounts/LinkedIn" gives "LinkedIn".
 */
const providerOf = ({ url }: PageRequest) => url.pathname.slice(path.length);
const callback = (visit: PageRequest) => returnAddress(visit, '/approot/sharecode');

/** The id of the tenant's client at this provider; "" for an unknown provider. */
function clientOf(visit: PageRequest): string {
  const provider = providerOf(visit);
  // LinkedIn's client belongs to the tenant's settings, while the ids for other providers come
  // from the environment and are the same for all tenants.
  if (provider === 'LinkedIn') return String(visit.tenant.settings['txtLinkedInClientID']);
  const providers: Readonly<Record<string, { readonly clientId: string }>> =
    environment.signInProviders;
  return providers[provider]?.clientId ?? '';
}

function signInForm(visit: PageRequest, problem = ''): PageReply {
  const { tenant, url } = visit;
  const client = clientOf(visit);
  // The test for a non-empty `client` keeps an unknown provider out: its id is "", which would
  // equal an empty `client_id` in the address.
  const isKnown = client && url.searchParams.get('client_id') === client;
  if (!isKnown || !callback(visit)) return refuseClient(tenant);
  const title = `${providerOf(visit)} account`;
  const names = members.map(({ email }) => email).join(' or ');
  const hint = html`<p>Try ${names} with the password of all accounts.</p>`;
  return signInPage(tenant, title, problem, hint);
}

/**
 * Signs in, and leads back to the client: with a code in the query, a token in the fragment, or an
 * error.
 */
function signIn(visit: PageRequest): PageReply {
  // The form is built first for its checks of client and return address. A reply with a status is
  // passed on as it is, so nothing below runs for a refused client.
  const form = signInForm(visit);
  if (form.status) return form;
  const { body, tenant, url, world } = visit;
  const sent = new URLSearchParams(body);
  const provider = providerOf(visit);
  const leadBack = (answer: Record<string, string>) => {
    // The client gets its `state` back unchanged, or as "" if it sent none, so that it can match
    // the answer to its request.
    const values = { ...answer, state: url.searchParams.get('state') ?? '' };
    // A browser doesn't send the fragment to a server, so a token after "#" reaches only the
    // script on the page; LinkedIn's code goes into the query.
    const sign = provider === 'LinkedIn' ? '?' : '#';
    const location = callback(visit) + sign + new URLSearchParams(values).toString();
    return { status: 302, headers: { location } };
  };
  if (sent.has('cancel')) {
    return leadBack({ error: 'access_denied', error_description: 'The sign-in was cancelled.' });
  }
  const member = members.find(({ email }) => email === sent.get('name')?.trim().toLowerCase());
  if (!member || sent.get('password') !== demoPassword) {
    return signInForm(visit, 'Incorrect e-mail address or password.');
  }
  // This must use the same `linkKey` as the identity provider, or linking would fail after a
  // correct sign-in.
  vouchFor(visit, linkKey(tenant, provider, member.email));
  if (provider !== 'LinkedIn') return leadBack({ id_token: tokenOf(visit, member) });
  const code = randomUUID();
  // Client and return address are stored with the code, so that whoever redeems it can be compared
  // with whoever asked.
  const grant = { member, client: clientOf(visit), redirect: callback(visit) };
  outsideOf(world).memberGrants.set(code, { ...grant, ends: Date.now() + codeLife });
  return leadBack({ code });
}

/**
 * The claims count time in seconds, unlike `codeLife`; the token holds for an hour. The nonce is
 * copied from the request, so the client can tie the token to it.
 */
function tokenOf(visit: PageRequest, { email, firstName, id, lastName }: Member): string {
  const now = Math.floor(Date.now() / 1000);
  return signToken({
    iss: outsideUrl(visit.tenant, visit.url) + path,
    aud: clientOf(visit),
    iat: now,
    exp: now + 60 * 60,
    nonce: visit.url.searchParams.get('nonce') ?? '',
    sub: id,
    name: `${firstName} ${lastName}`.trim(),
    given_name: firstName,
    family_name: lastName,
    email,
    preferred_username: email,
  });
}

/** The sign-in pages of other services, where people have accounts. */
export const accountPages: Pages = {
  [`GET ${path}`]: (visit) => signInForm(visit),
  [`POST ${path}`]: signIn,
  // `findPage` tries the full path before the folders above it, so "/accounts/keys" arrives here
  // while "/accounts/LinkedIn" falls back to the form.
  [`GET ${path}keys`]: () => json(publishedKeys()),
};
