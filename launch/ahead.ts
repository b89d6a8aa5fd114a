import '#protocol/ahead';
import { environment } from '#protocol/environment';
import { isEntryPath, pathSide } from '#protocol/page-address';
import { queryText } from '#protocol/query-text';
import { enAppSession } from '#protocol/session-keys';
import { signature } from '#protocol/signing/signature';
import {
  type DomainSettingRow,
  multitenancy,
  settingGroups,
  type SwitchOptions,
} from '#protocol/tenants/paths';

interface Signer {
  readonly domainID: string | number;
  readonly apiId: string;
  readonly apiSecretKey: string;
}

const patience = 60_000;

/** Asks for texts and tenant while the app's code is on its way. Whoever has been here has them. */
export function askAhead(): void {
  const isStored = (key: number) => localStorage.getItem(String(key)) !== null;
  const isEntered = isEntryPath(location.pathname, [
    'home',
    'sso',
    'launchscorm',
    'launchmedia',
    'b2cadminsso',
    'jwtauthenticate',
  ]);
  if (isStored(enAppSession.DomainObject) || isEntered || location.host.includes('localhost')) {
    return;
  }
  const ahead: Record<string, Promise<unknown>> = (window.ahead = {});
  const keep = <Reply>(path: string, reply: Promise<Reply>): Promise<Reply> => {
    reply.catch(() => undefined); // whoever takes it hears of it
    ahead[path] = reply;
    return reply;
  };
  if (!isStored(enAppSession.defaultLanguage) || pathSide(location.pathname) === 'admin') {
    const texts = '/assets/i18n/en.json';
    void keep(texts, read(fetch(texts)));
  }
  const { domainID, apiId, apiSecretKey } = environment;
  const build = { domainID, apiId, apiSecretKey };
  const host = location.host.replace('www.', '');
  const found = multitenancy.domainName + btoa(host);
  void keep(found, ask<string | number | null>(found, build)).then(async (DomainID) => {
    if (!DomainID) return;
    const settings = queryText(multitenancy.switchOptions, { DomainID });
    const groups = await keep(settings, ask<SwitchOptions>(settings, build));
    const languages = queryText(multitenancy.languageMaster, { DomainID });
    await keep(languages, ask(languages, tenantSigner(DomainID, groups)));
  }, ignore);
}

function ignore(): void {
  // the app asks again, and tells
}

function tenantSigner(domainID: string | number, [groups = {}]: SwitchOptions): Signer {
  const value = (key: string) => {
    const rows = settingGroups.flatMap((name) => {
      const group = groups[name] || [];
      return typeof group === 'string' ? (JSON.parse(group) as readonly DomainSettingRow[]) : group;
    });
    return rows.find(({ SwitchKey }) => SwitchKey.toLowerCase() === key)?.SwitchValue ?? '';
  };
  return { domainID, apiId: value('txtappid'), apiSecretKey: value('txtappkey') };
}

function ask<Reply>(path: string, signer: Signer): Promise<Reply> {
  const root = new URL(environment.apiurl, location.origin).href.replace(/\/$/, '');
  const address = new URL(`${root}/${path}`).href;
  const seconds = Math.floor(Date.now() / 1000);
  const signed = signature({
    ...signer,
    userCode: '',
    secret: '',
    method: 'GET',
    address,
    seconds,
  });
  const headers = { authorization: `amx ${signed}` };
  return read(fetch(address, { headers, signal: AbortSignal.timeout(patience) }));
}

async function read<Reply>(request: Promise<Response>): Promise<Reply> {
  const reply = await request;
  if (!reply.ok) throw new Error(`${reply.url}: ${reply.status}`);
  return reply.json() as Promise<Reply>;
}
