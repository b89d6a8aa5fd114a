import { hostOf, outsideUrl, tenantAt } from '#demo-server/tenants';
import type { Call, Replies, Settings, Subject, Tenant } from '#demo-server/world';
import type { OfferedDomain } from '#protocol/environment';
import { languages } from '#protocol/languages';
import {
  common,
  type DomainSettingRow,
  multitenancy,
  settingGroups,
  type SwitchOptions,
  type ThirdPartyRow,
} from '#protocol/tenant-settings/paths';

/**
 * The tenant in the request. A client asks for its settings while it still signs with the build's
 * key.
 */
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
  TextFieldOptions: 'tf',
};

/** The settings of one kind of control, as JSON; "" if there are none. */
function rowsOf(settings: Settings, kind: string, outside: string): string {
  const rows = Object.entries(settings)
    .filter(([key]) => key.startsWith(kind))
    .flatMap(([key, values]) => [values].flat().map((value) => settingRow(key, value)));
  return rows.length ? JSON.stringify(rows).replaceAll('{outside}', outside) : '';
}

function settingRow(key: string, SwitchValue: string): DomainSettingRow {
  const SwitchName = key.replace(/^[a-z]+/, '').replace(/(?<=[a-z])(?=[A-Z])/g, ' ');
  return { SwitchKey: key, SwitchName, SwitchValue };
}

/** A language's name in that language. Those of a single customer have his name added. */
function languageName(file: string, code: string): string {
  const name = new Intl.DisplayNames(code, { type: 'language' }).of(code) ?? file;
  const client = /_([A-Z][a-z]+)$/.exec(file)?.[1];
  const title = name.charAt(0).toLocaleUpperCase(code) + name.slice(1);
  return client ? `${title} (${client})` : title;
}

/** The languages that courses can have. */
const taughtIn = ['English', 'Nederlands'].map((Language_Name, i) => ({
  Ref_Language_ID: i + 1,
  Language_Name,
}));

const visitors: Replies = {
  [`GET ${multitenancy.domainName}`]: ({ world, segment }) => {
    const [name = ''] = atob(segment).split(':');
    return tenantAt(world, name).domainID;
  },
  [`GET ${multitenancy.switchOptions}`]: (call): SwitchOptions => {
    const tenant = askedTenant(call);
    const outside = outsideUrl(tenant, call.origin);
    const groups = settingGroups.map((group) => [
      group,
      rowsOf(tenant.settings, kinds[group], outside),
    ]);
    const settings = Object.fromEntries(groups) as SwitchOptions[number];
    return [{ ...settings, LanguageOptions: JSON.stringify(taughtIn) }];
  },
  [`GET ${multitenancy.languageMaster}`]: (call) => {
    // What all tenants share is translated into fewer languages.
    const isShared = call.query.get('DomainID') === '0';
    const offered = isShared ? ['en', 'nl'] : askedTenant(call).languages;
    return Object.entries(languages)
      .map(([file, code], i) => ({
        Ref_Language_ID: i + 1,
        Language_Name: languageName(file, code),
        Language_Code: file,
      }))
      .filter((row) => offered?.includes(row.Language_Code) ?? true);
  },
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
        BrandingUrl: `${origin}/service/branding/${tenant.domainID}`,
      }));
  },
  /** Phones compare it with what they are shown; a simulated one takes any. */
  [`GET ${multitenancy.getSSLCertificate}`]: () => 'A94A8FE5CCB19BA61C4C0873D391E987982FBBD3',
};

/** Which tenants there are, and how each is set up. */
export const domains: Subject = { visitors, applications };
