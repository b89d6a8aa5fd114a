/*
 * Lets administrators add settings to their tenant and read the categories for them. A new setting
 * goes straight into `tenant.settings`, under a key made from its label and kind of control.
 */
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import type { Call, Subject } from '#demo-server/world';
import {
  domainSwitch,
  type DomainSwitchRecord,
  type SwitchCategory,
} from '#protocol/tenant-settings/domain-setting';

const pages = [page('tenant/settings', 'Tenant', 'New setting')];

const categories: readonly SwitchCategory[] = [
  { ID: 1, Name: 'General', Sequence: 10 },
  { ID: '2', Name: 'Look', Sequence: '20' },
];

/** The beginning and end of a setting's key, by its kind of control. */
const keys: Readonly<Record<string, readonly [string, string]>> = {
  Switch: ['rbt', ''],
  RadioButton: ['rbt', ''],
  Checkbox: ['chk', ''],
  'File Upload': ['flp', ''],
};

/** Adds a setting, unless its key is in use. */
function add({ body, tenant }: Call): string {
  // The start of the key matters later, too: `rowsOf` in the tenants' domains groups settings by
  // prefixes such as `txt`, `chk` and `rbt`.
  const { ControlType, DefaultValue, FileLocation, LabelName } = body as DomainSwitchRecord;
  // Other kinds of control count as text.
  const [start, end] = keys[ControlType] ?? ['txt', 'Text'];
  const name = LabelName.replace(/\W/g, '');
  // The end isn't doubled: as text, "Welcome line" becomes `txtWelcomelineText` and "Welcome Text"
  // becomes `txtWelcomeText`.
  const key = start + name + (name.endsWith(end) ? '' : end);
  if (key in tenant.settings) return `There is a setting “${key}” already`;
  tenant.settings[key] = FileLocation || DefaultValue;
  return 'SUCCESS';
}

export const domainSwitches: Subject = {
  pages,
  administrators: {
    [`GET ${domainSwitch.getCategory}`]: onPages('view', pages, () => categories),
    [`POST ${domainSwitch.addModifyDomainSwitch}`]: onPages('edit', pages, add),
  },
};
