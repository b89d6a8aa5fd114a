import type { Tenant, World } from '#demo-server/world';

/** What `create` makes for an owner when it is first asked for, and the same ever after. */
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

/** A subject's memory, one for each tenant. It begins anew with the demo. */
export function perTenant<Kept>(create: (tenant: Tenant) => Kept): (tenant: Tenant) => Kept {
  return remember(create);
}

/** A subject's memory of what tenants have in common. */
export function perWorld<Kept>(
  create: (tenants: readonly Tenant[]) => Kept,
): (world: Pick<World, 'tenants'>) => Kept {
  const memoryOf = remember(create);
  return ({ tenants }) => memoryOf(tenants);
}
