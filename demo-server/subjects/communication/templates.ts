import { perTenant } from '#demo-server/memory';
import { categoriesOf, eventsOf, removeRows } from '#demo-server/subjects/communication/masters';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import type { Subject } from '#demo-server/world';
import { Communication } from '#protocol/communication/paths';
import type { MasterRow } from '#protocol/communication/records';

const mapping = [page('communication/templatecategories', 'Templates', 'Categories of templates')];
const frames = [
  page('communication/templateapproval', 'Templates', 'Approval'),
  page('communication/templateversions', 'Templates', 'Versions'),
  page('communication/mailqueue', 'Communication', 'Mail queue'),
  page('communication/dashboard', 'Communication', 'Overview'),
  page('communication/unsubscription', 'Communication', 'Unsubscription'),
];

export const templatesOf = perTenant((tenant) => {
  const names = ['WELCOME', 'COURSE_ASSIGNED', 'COURSE_OVERDUE'];
  return new Map<string, MasterRow>(
    names.map((identifier, i) => {
      const templateCode = crypto.randomUUID();
      const subject = `${identifier.toLowerCase().replace('_', ' ')}, {{UserName}}`;
      const body = '<p>Hello {{UserName}}, there is something for you.</p>';
      const event = [...eventsOf(tenant).keys()][i - 1];
      const row = { templateCode, identifier, isActive: true, subject, body, event_Codes: event };
      return [templateCode, row];
    }),
  );
});

/** The categories of templates. */
const mappingsOf = perTenant(() => new Map<string, MasterRow>());

export const templates: Subject = {
  pages: [...mapping, ...frames],
  administrators: {
    [`GET ${Communication.EventDDLLisat}`]: ({ tenant }) =>
      [...eventsOf(tenant).values()].map((row) => ({
        event_Code: row['eventCode'],
        name: row['name'],
        module_Code: row['moduleCode'],
        is_Available_For_Unsubscribe: row['IsAvailableForUnsubscribe'] ? 1 : 0,
      })),
    [`GET ${Communication.GetTemplates}`]: ({ tenant }) => [...templatesOf(tenant).values()],
    [`GET ${Communication.GetTemplateCategoryMapping}`]: onPages('view', mapping, ({ tenant }) =>
      [...mappingsOf(tenant).values()].map((row) => ({
        ...row,
        identifier: templatesOf(tenant).get(String(row['templateCode']))?.['identifier'],
        categoryName: categoriesOf(tenant).get(String(row['categoryCode']))?.['name'],
      })),
    ),
    [`POST ${Communication.CreateUpdateTemplateCategoryMapping}`]: onPages(
      'edit',
      mapping,
      ({ body, tenant }) => {
        const sent = body as MasterRow;
        const rows = mappingsOf(tenant);
        const { categoryCode, templateCategoryMappingCode: code, templateCode } = sent;
        const isKnown = [...rows.values()].some(
          (row) => row['templateCode'] === templateCode && row['categoryCode'] === categoryCode,
        );
        if (isKnown) return { message: 'MAPPED' };
        const own = rows.has(String(code));
        const key = own ? String(code) : crypto.randomUUID();
        rows.set(key, { templateCode, categoryCode, templateCategoryMappingCode: key });
        return { message: own ? 'UPDATED' : 'INSERTED' };
      },
    ),
    [`POST ${Communication.DeletelTemplateCategoryMapping}`]: onPages(
      'delete',
      mapping,
      ({ body, tenant }) => {
        const codes = (body as MasterRow)['templateCategoryMappingCode'];
        return { message: removeRows(mappingsOf(tenant), codes) ? 'DELETED' : 'NOTFOUND' };
      },
    ),
  },
};
