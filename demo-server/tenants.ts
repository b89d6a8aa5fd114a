import type { Replies, World } from '#demo-server/world';
import { common, type DomainSettingRow, multitenancy, type SwitchOptions } from '#protocol/tenants';

export function newWorld(): World {
  const settings = { rbtRequestMode: 'HTTP', rbtBusinessModel: 'b2b', txtProjectTitle: 'Harbour' };
  return { tenants: [{ host: '127.0.0.1', domainID: 20184, settings }] };
}

export const tenants: Replies = {
  [`GET ${multitenancy.domainName}`]: ({ world, segment }) => {
    const [name] = atob(segment).split(':');
    return world.tenants.find((tenant) => tenant.host === name)?.domainID ?? null;
  },
  [`GET ${multitenancy.switchOptions}`]: ({ tenant }): SwitchOptions => {
    const rows = Object.entries(tenant.settings).map(([key, value]): DomainSettingRow => ({
      SwitchKey: key,
      SwitchName: key,
      SwitchValue: value,
    }));
    return [{ TextBoxOptions: JSON.stringify(rows), BrowseOptions: '' }];
  },
  [`GET ${multitenancy.languageMaster}`]: () => [
    { Language_ID: 1, Language_Name: 'English', Language_Code: 'en' },
  ],
  [`GET ${common.appVersionValidity}`]: () => null,
};
