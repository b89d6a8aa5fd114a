import { json } from '#demo-server/page-replies';
import { accountNamed } from '#demo-server/sign-in';
import type { Pages, PageReply, PageVisit, Tenant } from '#demo-server/world';
import { environment } from '#protocol/environment';
import { identityProvider } from '#protocol/sign-in';
import { credentials } from '#protocol/signature';

interface LinkRecord {
  readonly LMSUSERCODE: string;
  readonly IDP_USERNAME: string;
  readonly IDP_PROVIDER: string;
  readonly Ref_Domain_ID: string | number;
}

/** Answers those who come with the credentials of the tenant that they ask about. */
function withTenant(
  { world, headers }: PageVisit,
  domainID: string | number | null,
  answer: (tenant: Tenant) => string,
): PageReply {
  const tenant = world.tenants.find((one) => one.domainID === Number(domainID));
  const { txtAPPID, txtAPPKEY } = tenant?.settings ?? {};
  const expected = credentials(String(txtAPPID), String(txtAPPKEY));
  if (!tenant || headers['authorization'] !== expected) return json('', 401);
  return json(answer(tenant));
}

const linkKey = ({ domainID }: Tenant, provider: string | null, name: string | null) =>
  JSON.stringify([domainID, provider?.toUpperCase(), name?.toLowerCase()]);

function findLink(visit: PageVisit): PageReply {
  const query = visit.url.searchParams;
  return withTenant(visit, query.get('Ref_domain_id'), (tenant) => {
    const key = linkKey(tenant, query.get('PROVIDER'), query.get('IdpUserName'));
    return visit.world.outside.links.get(key) ?? 'notavailable';
  });
}

function link(visit: PageVisit): PageReply {
  const record = JSON.parse(visit.body) as LinkRecord;
  return withTenant(visit, record.Ref_Domain_ID, (tenant) => {
    const account = accountNamed(tenant, record.LMSUSERCODE);
    if (!account) return 'notavailableinlmsdb';
    const { UserCode } = account.person;
    const key = linkKey(tenant, record.IDP_PROVIDER, record.IDP_USERNAME);
    visit.world.outside.links.set(key, UserCode);
    return UserCode;
  });
}

/** Knows which user of the service belongs to an account at an outside provider. */
export const identityProviderPages: Pages = {
  [`GET ${environment.identityProviderUrl}${identityProvider.checkuserexist}`]: findLink,
  [`POST ${environment.identityProviderUrl}${identityProvider.linkuser}`]: link,
};
