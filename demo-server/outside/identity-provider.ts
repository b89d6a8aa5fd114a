/*
 * Keeps the links between outside accounts and the tenant's users, in the world's outside memory.
 * Both pages pass through `withTenant`, which finds the tenant by its domain id and compares the
 * authorization header before any link is read or written. Linking also depends on earlier steps
 * having vouched for the outside account and for the user's password.
 */
import { isVouched, outsideOf, vouchFor } from '#demo-server/outside/memory';
import { linkKey } from '#demo-server/outside/members';
import { json } from '#demo-server/page-replies';
import { accountNamed } from '#demo-server/subjects/sign-in/sign-in';
import type { Pages, PageReply, PageRequest, Tenant } from '#demo-server/world';
import { environment } from '#protocol/environment';
import { identityProvider, type ProviderLink } from '#protocol/sign-in/paths';
import { credentials } from '#protocol/signing/signature';

/** Answers callers who have the credentials of the tenant that they ask about. */
function withTenant(
  { world, headers }: PageRequest,
  domainID: string | number | null,
  answer: (tenant: Tenant) => string,
): PageReply {
  const tenant = world.tenants.find((one) => one.domainID === Number(domainID));
  const { txtAPPID, txtAPPKEY } = tenant?.settings ?? {};
  // Computed even for an unknown tenant, from the word "undefined" twice, so the test for
  // `!tenant` must stay beside the comparison.
  const expected = credentials(String(txtAPPID), String(txtAPPKEY));
  if (!tenant || headers['authorization'] !== expected) return json('', 401);
  return json(answer(tenant));
}

function findLink(visit: PageRequest): PageReply {
  const query = visit.url.searchParams;
  return withTenant(visit, query.get('Ref_domain_id'), (tenant) => {
    // Tenant, provider and name together form the key, so it must be built as in the sign-in that
    // vouches for it.
    const key = linkKey(tenant, query.get('PROVIDER'), query.get('IdpUserName'));
    return outsideOf(visit.world).links.get(key) ?? 'notavailable';
  });
}

/**
 * Links an account at the provider to a user, who must have signed in there and know his password.
 */
function link(visit: PageRequest): PageReply {
  const { body, world } = visit;
  const record = JSON.parse(body) as ProviderLink;
  return withTenant(visit, record.Ref_Domain_ID, (tenant) => {
    const site = { tenant, world };
    const { Email, UserCode, id } = accountNamed(tenant, record.LMSUSERCODE)?.person ?? {};
    const key = linkKey(tenant, record.IDP_PROVIDER, record.IDP_USERNAME);
    // A link that already leads to this same user replaces the proof of the password. A link to
    // somebody else does not.
    const isLinked = UserCode && outsideOf(world).links.get(key) === UserCode;
    const mayLink = isLinked || isVouched(site, `password of ${String(id)}`);
    // The outside account must be vouched for in either case, even when the link exists. A user
    // without an address or code can't be linked.
    if (!Email || !UserCode || !mayLink || !isVouched(site, key)) return 'notavailableinlmsdb';
    // Replaces an earlier link under this key, so an outside account leads to one user at a time.
    outsideOf(world).links.set(key, UserCode);
    vouchFor(site, Email);
    return UserCode;
  });
}

/** Knows which user of the service belongs to an account at an outside provider. */
export const identityProviderPages: Pages = {
  [`GET ${environment.identityProviderUrl}${identityProvider.checkuserexist}`]: findLink,
  [`POST ${environment.identityProviderUrl}${identityProvider.linkuser}`]: link,
};
