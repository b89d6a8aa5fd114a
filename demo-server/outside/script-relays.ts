import { identityProviderPages } from '#demo-server/outside/identity-provider';
import { placeSearch } from '#demo-server/outside/maps';
import { askOutside } from '#demo-server/outside/pages';
import { json } from '#demo-server/page-replies';
import { outsideUrl, settingOf } from '#demo-server/tenants';
import type { PageReply, PageRequest, Pages } from '#demo-server/world';

function fetchKeys({ world }: PageRequest, url: string): PageReply | undefined {
  return askOutside(world, { method: 'GET', url, headers: {}, body: '' });
}

/** The public keys of the company's ADFS. Only addresses in tenants' settings are asked. */
function adfsKeys(visit: PageRequest): PageReply | undefined {
  const { url, world } = visit;
  const asked = url.searchParams.get('adfs') ?? '';
  const isKnown = world.tenants.some((tenant) =>
    settingOf({ tenant, origin: url.origin }, 'txtADFSHostUrl').split(',').includes(asked),
  );
  return isKnown && asked ? fetchKeys(visit, `${asked}/adfs/discovery/keys`) : json('', 403);
}

/** Asks other systems for the client where browsers forbid that to scripts. */
export const scriptRelays: Pages = {
  ...identityProviderPages,
  ...placeSearch,
  // An address reserved for examples, since that of this machine would look like a fault.
  'GET /service/ip': () => json({ ip: '203.0.113.7' }),
  'GET /service/account-keys': (visit) =>
    fetchKeys(visit, `${outsideUrl(visit.tenant, visit.url)}/accounts/keys`),
  'GET /service/adfs-keys': adfsKeys,
};
