/*
 * Keeps the addresses that a tenant's mail must avoid or may reach in any case, and lets
 * administrators see, add and remove them. The rows lie in maps under a key of domain, space and
 * type number, and every reader and writer has to build that key in the same way. Requests need
 * the view or edit right on the pages here. mailListsOf boils the maps down to two sets, one
 * refused and one welcome.
 */
import { perTenant } from '#demo-server/memory';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import type { Call, Subject, Tenant } from '#demo-server/world';
import type {
  SuppressionAddRecord,
  SuppressionDeleteRecord,
  SuppressionRow,
} from '#protocol/communication/mail-lists';
import { mailManagement } from '#protocol/communication/paths';

const pages = [
  page('communication/suppression', 'Communication', 'Bounced addresses'),
  page('communication/whitelist', 'Communication', 'White list'),
  page('communication/complaints', 'Communication', 'Complaints'),
];

/**
 * Only these domains accept new addresses. The last one starts without any, and its map is made
 * when the first is added.
 */
const domains = ['mail.harbour.example', 'news.harbour.example', 'quiet.harbour.example'];
/**
 * The one type whose addresses are welcome; all other types count as refused.
 */
const whiteList = 3;

/** Addresses by domain and type. */
const addressesOf = perTenant(
  () =>
    new Map<string, Map<string, SuppressionRow>>([
      [`${domains[0]} 0`, rowsOf('gone@former.example', 'full@box.example')],
      [`${domains[0]} 1`, rowsOf('angry@reader.example')],
      [`${domains[0]} 2`, rowsOf('no-more@reader.example')],
      [`${domains[1]} 0`, rowsOf(...Array.from({ length: 10_000 }, (_, i) => `a${i}@old.example`))],
    ]),
);

function rowsOf(...addresses: string[]): Map<string, SuppressionRow> {
  // The 0 does for every seeded list, since rowOf treats only the white list differently.
  return new Map(addresses.map((address) => [address, rowOf(address, 0)]));
}

function rowOf(address: string, type: number): SuppressionRow {
  const created_at = '2026-03-09T08:00:00';
  // Rows of the white list carry the address as value, the others as address.
  return type === whiteList ? { value: address, created_at } : { address, created_at };
}

/** The addresses that get no mail, and those that get it in any case. */
export function mailListsOf(tenant: Tenant) {
  const all = [...addressesOf(tenant)];
  // Gathers over all domains, so an address refused for one domain is in the set for the whole
  // tenant. The space before the number matters: without it, a type such as 13 would pass for 3.
  const of = (isWhite: boolean) =>
    new Set(
      all.flatMap(([key, rows]) =>
        key.endsWith(` ${whiteList}`) === isWhite ? [...rows.keys()] : [],
      ),
    );
  return { refused: of(false), welcome: of(true) };
}

/** Adds an address, which stands in the query or in a record. */
function add({ body, query, tenant }: Call): string {
  const record = body as Partial<SuppressionAddRecord>;
  // The query goes before the record, and only the record's domain needs decoding here.
  const domain = query.get('domainName') ?? decodeURIComponent(record.domainName ?? '');
  const type = Number(query.get('suppressionType') ?? record.suppressionType);
  const address = query.get('address') ?? record.address ?? '';
  // An entry for a whole domain has no @ and is let through by its supType.
  const isAddress = address.includes('@') || record.supType === 'domain';
  if (!domains.includes(domain) || !isAddress) {
    return JSON.stringify({ message: 'This is no address' });
  }
  const key = `${domain} ${type}`;
  // Adding an address again replaces its row, so it stays listed once.
  const rows = addressesOf(tenant).get(key) ?? new Map<string, SuppressionRow>();
  addressesOf(tenant).set(key, rows.set(address, rowOf(address, type)));
  return JSON.stringify({ message: 'Address has been added' });
}

function remove({ body, tenant }: Call): string {
  const { Address, domainName, IsDelete, suppressionType } = body as SuppressionDeleteRecord;
  if (!IsDelete) return '';
  // False for an unknown address and undefined for an unknown list; both give 'No such address'.
  const isGone = addressesOf(tenant).get(`${domainName} ${suppressionType}`)?.delete(Address);
  return JSON.stringify({ message: isGone ? 'Address has been removed' : 'No such address' });
}

export const mailLists: Subject = {
  pages,
  administrators: {
    [`GET ${mailManagement.GetDomains}`]: onPages('view', pages, () =>
      domains.map((Name) => ({ Name })),
    ),
    [`GET ${mailManagement.Suppressions}`]: onPages('view', pages, ({ query, tenant }) => {
      // A list nobody has filled yet gives empty items, not an error.
      const key = `${query.get('domainName')} ${query.get('suppressionType')}`;
      return { items: [...(addressesOf(tenant).get(key)?.values() ?? [])] };
    }),
    [`POST ${mailManagement.addSuppressions}`]: onPages('edit', pages, add),
    [`POST ${mailManagement.DeleteSuppression}`]: onPages('edit', pages, remove),
  },
};
