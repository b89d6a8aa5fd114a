import { demoAttempts } from '#demo-server/subjects/courses/courses';
import { demoNews } from '#demo-server/subjects/home/demo-news';
import { demoTenants } from '#demo-server/demo-tenants';
import { outsideMemory } from '#demo-server/outside/memory';
import type { Call, Replies, Settings, Subject, Tenant, World } from '#demo-server/world';
import { environment, type OfferedDomain } from '#protocol/environment';
import { languages } from '#protocol/languages';
import {
  common,
  type DomainSettingRow,
  multitenancy,
  settingGroups,
  type SwitchOptions,
  type ThirdPartyRow,
} from '#protocol/tenants/paths';

export function newWorld(): World {
  const tenants = demoTenants();
  return {
    tenants,
    versions: { newest: environment.version, oldest: '8.0.0' },
    tours: [],
    toured: new Set(),
    news: demoNews(tenants),
    newsSeen: new Map(),
    devices: [],
    eventLog: [],
    outbox: [],
    codes: new Map(),
    journal: [],
    faults: [],
    isRough: false,
    outside: outsideMemory(tenants),
    attempts: demoAttempts(tenants),
    ratings: new Map(),
    certificates: new Map(),
    enrolments: new Set(),
    answers: new Set(),
    calendars: new Map(),
    uploads: new Map(),
  };
}

/** The tenant of a host name; the build's own for any other name of this machine. */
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

/** A setting's first value, with the tenant's own address filled in. */
export function settingOf({ tenant, origin }: Pick<Call, 'tenant' | 'origin'>, key: string) {
  const value = tenant.settings[key] ?? '';
  return (typeof value === 'string' ? value : (value[0] ?? '')).replaceAll('{origin}', origin);
}

/** Whom a client asks about while it still signs as the build. */
function askedTenant({ world, query, tenant }: Call): Tenant {
  const asked = Number(query.get('DomainID'));
  return world.tenants.find(({ domainID }) => domainID === asked) ?? tenant;
}

const kinds: Readonly<Record<(typeof settingGroups)[number], string>> = {
  TextBoxOptions: 'txt',
  BrowseOptions: 'br',
  CheckBoxOptions: 'chk',
  DropDownOptions: 'ddl',
  ListBoxOptions: 'lst',
  RadioButtonOptions: 'rbt',
  TextFieldOptions: 'tfd',
};

/** The settings of one kind of control as JSON text, "" when there are none. */
function rowsOf(settings: Settings, kind: string, origin: string): string {
  const rows = Object.entries(settings)
    .filter(([key]) => key.startsWith(kind))
    .flatMap(([key, values]) => [values].flat().map((value) => settingRow(key, value)));
  return rows.length ? JSON.stringify(rows).replaceAll('{origin}', origin) : '';
}

function settingRow(key: string, SwitchValue: string): DomainSettingRow {
  const SwitchName = key.replace(/^[a-z]+/, '').replace(/(?<=[a-z])(?=[A-Z])/g, ' ');
  return { SwitchKey: key, SwitchName, SwitchValue };
}

/** The language in its own words. A client's variant carries his name. */
function languageName(file: string, code: string): string {
  const name = new Intl.DisplayNames(code, { type: 'language' }).of(code) ?? file;
  const client = /_([A-Z][a-z]+)$/.exec(file)?.[1];
  const title = name.charAt(0).toLocaleUpperCase(code) + name.slice(1);
  return client ? `${title} (${client})` : title;
}

const visitors: Replies = {
  [`GET ${multitenancy.domainName}`]: ({ world, segment }) => {
    const [name = ''] = atob(segment).split(':');
    return tenantAt(world, name).domainID;
  },
  [`GET ${multitenancy.switchOptions}`]: (call): SwitchOptions => {
    const { settings } = askedTenant(call);
    const groups = settingGroups.map((group) => [
      group,
      rowsOf(settings, kinds[group], call.origin),
    ]);
    return [Object.fromEntries(groups) as SwitchOptions[number]];
  },
  [`GET ${multitenancy.languageMaster}`]: () =>
    Object.entries(languages).map(([file, code], i) => ({
      Ref_Language_ID: i + 1,
      Language_Name: languageName(file, code),
      Language_Code: file,
    })),
  [`GET ${common.checkForThirdParty}`]: ({ tenant, query }): ThirdPartyRow[] => {
    const partner = tenant.partners[(query.get('ThirdPartyName') ?? '').toLowerCase()];
    return partner ? [partner] : [];
  },
};

const applications: Replies = {
  [`GET ${multitenancy.getDomainURL}`]: ({ origin, query, world }): OfferedDomain[] => {
    const asked = query.get('DomainName')?.toLowerCase();
    return world.tenants
      .filter(({ name }) => name.toLowerCase() === asked)
      .map((tenant) => ({
        clientName: tenant.name,
        DomainUrl: hostOf(tenant, origin),
        BrandingUrl: `${origin}/outside/branding/${tenant.domainID}`,
      }));
  },
  /** Phones compare it with what they are shown; a simulated one takes any. */
  [`GET ${multitenancy.getSSLCertificate}`]: () => 'A94A8FE5CCB19BA61C4C0873D391E987982FBBD3',
};

export const tenants: Subject = { visitors, applications };
