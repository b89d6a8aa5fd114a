import { learnerMenu } from '#demo-server/subjects/tenant-settings/menus';
import { accountNamed, userRecord } from '#demo-server/subjects/sign-in/sign-in';
import type { TenantKind, World } from '#demo-server/world';
import { encryptText } from '#protocol/signing/encryption';
import { enAppSession } from '#protocol/session-keys';
import { multitenancy, settingGroups, type SwitchOptions } from '#protocol/tenant-settings/paths';
import { userSession } from '#protocol/sign-in/user-record';
import { signedCalls, tenantOf } from './signed-calls';

/** The environment that tests run in, with its single page. */
declare const jsdom: { reconfigure(settings: { url: string }): void };

/** Moves the tests' page to the tenant's own address. */
export function openAt(world: World, kind: TenantKind): void {
  jsdom.reconfigure({ url: `http://${tenantOf(world, kind).host}/` });
}

/** What signs the requests of a tenant's users where that isn't their password. */
const secrets: Readonly<Record<string, string>> = { b2c: 'SSO', quenby: '' };

/** The content of local storage after a sign-in with the password. */
export function signedIn(
  world: World,
  kind: TenantKind,
  user: string,
  origin = `http://${tenantOf(world, kind).host}`,
): Record<string, string> {
  const tenant = tenantOf(world, kind);
  const account = accountNamed(tenant, user);
  if (!account) throw new Error(`No user "${user}" in ${tenant.name}`);
  const apiSecretKey = String(tenant.settings['txtAPPKEY']);
  const password = secrets[String(tenant.settings['rbtBusinessModel'])] ?? account.password;
  // The test's own lists of requests and faults stay as they are.
  const aside = { ...world, journal: [], faults: [] };
  const ask = signedCalls(aside, kind, '', origin);
  const [groups = {}] = ask('GET', multitenancy.switchOptions).body as SwitchOptions;
  const rows = settingGroups
    .map((group) => groups[group])
    .filter((group) => typeof group === 'string' && group !== '')
    .map((group) => JSON.parse(group as string) as unknown);
  const values = [
    [enAppSession.DomainObject, JSON.stringify(rows)],
    [enAppSession.domainID, tenant.domainID],
    [enAppSession.apiSecretKey, apiSecretKey],
    [enAppSession.apiId, String(tenant.settings['txtAPPID'])],
    [enAppSession.domainProtoCol, 'http://'],
    [enAppSession.domainUrl, origin],
    [enAppSession.languageMaster, JSON.stringify(ask('GET', multitenancy.languageMaster).body)],
    ...userSession(userRecord(account, apiSecretKey), { password, apiSecretKey }),
    [enAppSession.userModule, JSON.stringify(learnerMenu(tenant, account))],
  ] as const;
  return Object.fromEntries(
    values.map(([key, value]) => [String(key), encryptText(String(value ?? ''))]),
  );
}
