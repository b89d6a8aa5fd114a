/*
 * Gathers the subjects of the tenant settings into one list for the server. It adds one of its
 * own, the sample page, whose fixed id 109 replaces the one that `page` would make from its
 * address.
 */
import { domainSwitches } from '#demo-server/subjects/tenant-settings/domain-switches';
import { calendar } from '#demo-server/subjects/tenant-settings/calendar';
import { authorities } from '#demo-server/subjects/tenant-settings/authorities';
import { adminMenu } from '#demo-server/subjects/tenant-settings/admin-menu';
import { domains } from '#demo-server/subjects/tenant-settings/domains';
import { eventLog } from '#demo-server/subjects/tenant-settings/event-log';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { menuRights } from '#demo-server/subjects/tenant-settings/menu-rights';
import { menus } from '#demo-server/subjects/tenant-settings/menus';
import type { Subject } from '#demo-server/world';

/** A page that sends no requests, so that only its rights matter. */
const samplePage: Subject = {
  pages: [page('tenant/globaladmin', 'Tenant', 'Sample page', { id: 109 })],
};

/**
 * Subjects needn't have every part: the sample page has no replies, and `menus` has no pages.
 */
export const tenantSettings: readonly Subject[] = [
  authorities,
  adminMenu,
  domains,
  eventLog,
  menuRights,
  menus,
  samplePage,
  calendar,
  domainSwitches,
];
