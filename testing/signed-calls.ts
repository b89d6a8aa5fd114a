/*
 * Finds tenants and accounts in a demo world and calls the demo server as one of them. The
 * function that signedCalls returns hands each request straight to answer, so no network or client
 * takes part. A missing tenant or account throws in the lookups.
 */
import { answer } from '#demo-server/answer';
import { accountNamed } from '#demo-server/subjects/sign-in/sign-in';
import type { Account, DemoReply, Tenant, TenantKind, World } from '#demo-server/world';
import { signature } from '#protocol/signing/signature';

export function tenantOf({ tenants }: World, kind: TenantKind): Tenant {
  const tenant = tenants.find((one) => one.kind === kind);
  if (!tenant) throw new Error(`No tenant "${kind}"`);
  return tenant;
}

export function accountOf(world: World, kind: TenantKind, name: string): Account {
  const account = accountNamed(tenantOf(world, kind), name);
  if (!account) throw new Error(`No "${name}"`);
  return account;
}

/** Calls to the demo server without a client, signed by a user of the tenant or as a visitor. */
export function signedCalls(
  world: World,
  kind: TenantKind,
  user = '',
  origin = `http://${tenantOf(world, kind).host}`,
) {
  const tenant = tenantOf(world, kind);
  const { txtAPPID, txtAPPKEY } = tenant.settings;
  // Without a user the secret is empty. An unknown name gives an empty secret too, instead of the
  // error that accountOf throws.
  const secret = (user && accountNamed(tenant, user)?.password) ?? '';
  return (method: string, path: string, body: unknown = ''): DemoReply => {
    const url = `${origin}/api/${path}`;
    // Made anew for each call from the current second and the same method, address and body that
    // answer receives.
    const signed = signature({
      userCode: user,
      secret,
      domainID: tenant.domainID,
      apiId: String(txtAPPID),
      apiSecretKey: String(txtAPPKEY),
      method,
      address: url,
      seconds: Math.floor(Date.now() / 1000),
      body,
    });
    return answer(world, { method, url, body, headers: { authorization: `amx ${signed}` } });
  };
}
