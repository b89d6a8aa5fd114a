import type { Call, Tenant, World } from '#demo-server/world';

/** The tenant at this host; the build's own for any other name of this machine. */
export function tenantAt(world: World, hostname: string): Tenant {
  const found = world.tenants.find(({ host }) => host === hostname) ?? world.tenants[0];
  if (!found) throw new Error('No tenant');
  return found;
}

/** The tenant's host, with the port of this visit. */
export function hostOf({ host }: Tenant, origin: string | URL): string {
  const { port } = new URL(origin);
  return port ? `${host}:${port}` : host;
}

/**
 * The address of other systems that the tenant uses. Its host is another name of this machine, so
 * that browsers keep their scripts apart from the client.
 */
export function outsideUrl({ domainID }: Tenant, origin: string | URL): string {
  const { port } = new URL(origin);
  return `http://${outsideHost}${port && `:${port}`}/outside/${domainID}`;
}

export const outsideHost = 'localhost';

/** A setting's first value, with addresses filled in. */
export function settingOf({ tenant, origin }: Pick<Call, 'tenant' | 'origin'>, key: string) {
  const value = tenant.settings[key] ?? '';
  const text = typeof value === 'string' ? value : (value[0] ?? '');
  return text.replaceAll('{outside}', outsideUrl(tenant, origin));
}
