import type { Tenant, World } from '#demo-server/world';

/** Remembers what `create` makes for an owner at the first call. */
function remember<Owner extends object, Kept>(
  create: (owner: Owner) => Kept,
): (owner: Owner) => Kept {
  const all = new WeakMap<Owner, { readonly kept: Kept }>();
  return (owner) => {
    const known = all.get(owner) ?? { kept: create(owner) };
    all.set(owner, known);
    return known.kept;
  };
}

/** Keeps a subject's data for each tenant. It begins anew when the demo starts. */
export function perTenant<Kept>(create: (tenant: Tenant) => Kept): (tenant: Tenant) => Kept {
  return remember(create);
}

/** Keeps data that all tenants share. */
export function perWorld<Kept>(
  create: (tenants: readonly Tenant[]) => Kept,
): (world: Pick<World, 'tenants'>) => Kept {
  const memoryOf = remember(create);
  return ({ tenants }) => memoryOf(tenants);
}
