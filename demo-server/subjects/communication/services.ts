/*
 * Lets administrators list, add, change and delete services. The rows are kept for a whole world,
 * not for each tenant, in a map by ServiceCode that starts with one mailer. Saving and deleting go
 * through the helpers shared with the other master data, and their outcome is turned into the
 * words of this request.
 */
import { keepRow, removeRows } from '#demo-server/subjects/communication/masters';
import { perWorld } from '#demo-server/memory';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import type { Subject } from '#demo-server/world';
import { Communication } from '#protocol/communication/paths';
import type { MasterRow } from '#protocol/communication/records';

const pages = [page('communication/services', 'Communication', 'Services')];
const table = { code: 'ServiceCode', name: 'ServiceIdentifier' };

export const servicesOf = perWorld(() => {
  const ServiceCode = crypto.randomUUID();
  const service = {
    ServiceCode,
    ServiceIdentifier: 'MAILER',
    ServiceName: 'Mailer',
    IsActive: true,
  };
  return new Map<string, MasterRow>([[ServiceCode, service]]);
});

export const services: Subject = {
  pages,
  administrators: {
    [`GET ${Communication.GetServicesDetails}`]: onPages('view', pages, ({ world }) => [
      ...servicesOf(world).values(),
    ]),
    [`POST ${Communication.ManageService}`]: onPages('edit', pages, ({ body, world }) => {
      // The flag only says what to do, so it is split off and not stored with the row.
      const { flag, ...sent } = body as MasterRow;
      const rows = servicesOf(world);
      if (flag === 'DELETE') return removeRows(rows, sent['ServiceCode']) ? 'DELETED' : 'NOTFOUND';
      const word = keepRow(rows, sent, table);
      // "INSERTED" becomes "CREATED", no word means that the identifier is in use, and other words
      // pass unchanged.
      return word === 'INSERTED' ? 'CREATED' : (word ?? 'IDENTIFIER_EXIST');
    }),
  },
};
