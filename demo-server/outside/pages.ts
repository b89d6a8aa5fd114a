/*
 * Gathers the pages of the outside systems and answers for them at an address that carries the
 * tenant's number. A request at a tenant's own host is sent on to that address by a redirect; one
 * that is already there is answered directly. Relays use the same function to ask these systems
 * without a network.
 */
import { findPage, type Visit } from '#demo-server/find-page';
import { accountPages } from '#demo-server/outside/accounts';
import { adfsPages } from '#demo-server/outside/adfs';
import { authenticationPages } from '#demo-server/outside/authentication';
import { mapTiles } from '#demo-server/outside/maps';
import { shopPages } from '#demo-server/outside/shop';
import { sitePages } from '#demo-server/outside/sites';
import { webServices } from '#demo-server/outside/web-services';
import { outsideHost, outsideUrl } from '#demo-server/tenants';
import type { PageReply, PageRequest, Pages, World } from '#demo-server/world';

const systems: Pages = {
  ...webServices,
  ...mapTiles,
  ...adfsPages,
  ...accountPages,
  ...authenticationPages,
  ...shopPages,
  ...sitePages,
};

/** The answer of another system at its own address. The address names the tenant that uses it. */
export function askOutside(world: World, request: Visit): PageReply | undefined {
  const url = new URL(request.url);
  // /outside/20189/authentication/ChangePassword gives the id 20189 and the path
  // /authentication/ChangePassword. Without a match the id is undefined, which becomes NaN and
  // equals no tenant's number.
  const [, id, path = ''] = /^\/outside\/(\d+)(\/.*)/.exec(url.pathname) ?? [];
  const tenant = world.tenants.find(({ domainID }) => domainID === Number(id));
  if (!tenant || url.hostname !== outsideHost) return undefined;
  url.pathname = path;
  return findPage(systems, world, { ...request, url: url.href }, tenant);
}

/** Leads on to another system, since builds know it by an address at the tenant's own host. */
function leadOutside(visit: PageRequest): PageReply | undefined {
  const { tenant, url, world } = visit;
  const isThere = url.hostname === outsideHost && /^\/outside\/\d/.test(url.pathname);
  if (isThere) return askOutside(world, { ...visit, url: url.href });
  const path = url.pathname.replace('/outside', '') + url.search;
  // Status 307 makes the browser repeat the method and body, so a form that was posted arrives as
  // a POST.
  return { status: 307, headers: { location: outsideUrl(tenant, url) + path } };
}

/**
 * Both methods need an entry, since the redirect for a POST leads to an address that is again
 * under /outside/.
 */
export const outsidePages: Pages = {
  'GET /outside/': leadOutside,
  'POST /outside/': leadOutside,
};
