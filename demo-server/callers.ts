import { tenantAt } from '#demo-server/tenants';
import type { Account, Audience, DemoRequest, Tenant, World } from '#demo-server/world';
import { environment } from '#protocol/environment';
import { credentials, signature } from '#protocol/signing/signature';

/** Seconds by which a client's clock may be wrong. */
const tolerance = 5 * 60;

/** Who has signed a request. */
export interface Caller {
  readonly tenant: Tenant;
  readonly account?: Account;
  readonly audiences: readonly Audience[];
}

/** An API id with its key, which the users of these tenants may sign with. */
interface Application {
  readonly domainID: number;
  readonly apiId: string;
  readonly apiSecretKey: string;
  readonly tenants: readonly [Tenant, ...Tenant[]];
}

/**
 * The API ids that a client of this tenant may use: also the build's own, until it knows its
 * tenant.
 */
function applications({ tenants }: World, visited: Tenant): Application[] {
  const { domainID, apiId, apiSecretKey } = environment;
  return [
    { domainID, apiId, apiSecretKey, tenants: [visited, ...tenants] },
    ...tenants.map((tenant): Application => ({
      domainID: tenant.domainID,
      apiId: String(tenant.settings['txtAPPID']),
      apiSecretKey: String(tenant.settings['txtAPPKEY']),
      tenants: [tenant],
    })),
  ];
}

/** Finds the caller by the signature in the authorization header. */
export function callerOf(world: World, request: DemoRequest): Caller {
  const visited = tenantAt(world, new URL(request.url).hostname);
  const known = applications(world, visited);
  const header = request.headers['authorization'] ?? '';
  const named = known.find(
    ({ apiId, apiSecretKey }) => header === credentials(apiId, apiSecretKey),
  );
  if (named) return { tenant: named.tenants[0], audiences: ['anybody', 'applications'] };
  return signerOf(known, header, request) ?? { tenant: visited, audiences: ['anybody'] };
}

/** The user whose secret has made the signature, or a visitor, who has none. */
function signerOf(known: Application[], header: string, request: DemoRequest): Caller | undefined {
  const [userCode = '', domain, id, , seconds = ''] = header.replace('amx ', '').split(':');
  const isFresh = Math.abs(Date.now() / 1000 - Number(seconds)) <= tolerance;
  const application = known.find(
    ({ apiId, domainID }) => apiId === id && String(domainID) === domain,
  );
  if (!application || !isFresh) return undefined;
  const { method, url: address, body } = request;
  const signs = (secret: string) =>
    header ===
    `amx ${signature({ ...application, userCode, secret, method, address, seconds, body })}`;
  if (!userCode) {
    const [tenant] = application.tenants;
    return signs('') ? { tenant, audiences: ['anybody', 'signers', 'visitors'] } : undefined;
  }
  for (const tenant of application.tenants) {
    const account = tenant.accounts.find(
      ({ person, password, ssoKey }) =>
        // Guests may sign by their e-mail address, and users of the coaching edition without a
        // secret.
        [person.UserCode, person.Email].includes(userCode) &&
        (signs(password) || signs(ssoKey) || (tenant.kind === 'coaching' && signs(''))),
    );
    if (account) return { tenant, account, audiences: audiencesOf(account) };
  }
  if (!signs('')) return undefined;
  for (const tenant of application.tenants) {
    const account = tenant.accounts.find(
      ({ person, state }) => person.UserCode === userCode && state === 'active',
    );
    if (account) return { tenant, account, audiences: ['anybody', 'signers', 'courseWindows'] };
  }
  return undefined;
}

function audiencesOf({ state, person }: Account): Audience[] {
  if (state !== 'active') return ['anybody', 'signers', 'visitors'];
  const isAdministrator = ['Admin', 'Administrator'].includes(person.UserType);
  const users: Audience[] = ['anybody', 'signers', 'visitors', 'courseWindows', 'users'];
  return isAdministrator ? [...users, 'administrators'] : users;
}
