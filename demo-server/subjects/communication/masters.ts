/*
 * Runs the master tables of communication, such as categories, events and modes, from one
 * description per table. repliesOf turns each description into a load, a save and a remove
 * endpoint, and masters merges them all. The rows live in maps from code to row, one per tenant,
 * except the modules, which the whole world shares. keepRow and removeRows change those maps in
 * place, so the next load, and other code that reads the exported maps, sees the result.
 */
import { perTenant, perWorld } from '#demo-server/memory';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import { hostOf } from '#demo-server/tenants';
import type { Call, MenuPage, Replies, Subject, Tenant } from '#demo-server/world';
import { Communication } from '#protocol/communication/paths';
import type { MasterRow, MasterValue } from '#protocol/communication/records';
import { languages } from '#protocol/languages';

/**
 * Keyed by the row's code, which the row also holds itself. Keys must be in lower case, because
 * saving and removing lower the codes they are sent before looking them up.
 */
type Rows = Map<string, MasterRow>;

interface Table {
  readonly pages: readonly MenuPage[];
  /**
   * The member that holds the row's key. Saving sets it, and a remove request lists the codes
   * under the same name.
   */
  readonly code: string;
  /** The member whose value must be unique. */
  readonly name: string;
  /** The service's word when that value is in use. */
  readonly taken?: string;
  readonly load: string;
  readonly save: string;
  readonly remove: string;
  /**
   * Takes the whole call, since the modules hang on the world and the other tables on the tenant.
   */
  readonly rowsOf: (call: Call) => Rows;
  /** Members that are stored, but never sent back. */
  readonly secrets?: readonly string[];
}

function rowsIn(code: string, seed: readonly MasterRow[]): Rows {
  return new Map(
    seed.map((row) => {
      // A seed may bring its own code, as the modules do so that events can refer to them; the
      // others get a random one.
      const id = String(row[code] ?? crypto.randomUUID());
      // The defaults come before the row, so a seed can override them, as 'Retired event' does
      // with isActive. The code comes last, so that it equals the key.
      return [id, { isActive: true, isDeleted: false, ...row, [code]: id }];
    }),
  );
}

/**
 * Makes one row per name: 'SMS, PUSH NOTIFICATIONS' gives two, both with the same further members.
 */
const named = (names: string, more: MasterRow = {}) =>
  names.split(', ').map((name) => ({ name, description: '', ...more }));

export const categoriesOf = perTenant(() =>
  rowsIn('categoryCode', named('Welcome, Reminders, Safety')),
);
/**
 * Switches the four abilities together: on for e-mail, off for the plain modes.
 */
const flags = (isOn: boolean) => ({
  isSubjectSupported: isOn,
  isCcAndBccSupported: isOn,
  isAttachmentSupported: isOn,
  isSignatureSupported: isOn,
});
export const modesOf = perTenant(() =>
  rowsIn('modeCode', [
    ...named('EMAIL', { contentType: 'HTML', ...flags(true) }),
    ...named('SMS, PUSH NOTIFICATIONS', { contentType: 'PLAIN', ...flags(false) }),
  ]),
);
/** The code of a module, which events of all tenants refer to. */
const moduleCode = (n: number) => `5f0c1e52-3b7a-4c1d-9e0f-${String(n).padStart(12, '0')}`;
/** The modules, which all tenants share. */
export const modulesOf = perWorld(() =>
  rowsIn(
    'moduleCode',
    Array.from({ length: 25 }, (_, i) => ({
      moduleCode: moduleCode(i),
      name: ['E-learning', 'Classroom training', 'Assessments'][i] ?? `Module ${i + 1}`,
      description: 'What its events are about',
      purchaseID: `P-${(i % 4) + 1}`,
    })),
  ),
);
/**
 * The first two get their identifier from the name: 'Course assigned' becomes COURSE_ASSIGNED.
 * Only the first space is replaced, which is enough for names of two words.
 */
export const eventsOf = perTenant(() =>
  rowsIn('eventCode', [
    ...named('Course assigned, Course overdue', {
      moduleCode: moduleCode(0),
      priority: 'General',
      IsAvailableForUnsubscribe: true,
    }).map((row) => ({ ...row, identifier: row.name.toUpperCase().replace(' ', '_') })),
    ...named('Retired event', {
      identifier: 'OLD',
      moduleCode: moduleCode(1),
      priority: 'Low',
      isActive: false,
    }),
  ]),
);
const sendersOf = perTenant(({ name }) =>
  rowsIn('senderEmailCode', [
    {
      name: 'Training desk',
      identifier: '{{Support}}',
      email: `desk@${name.toLowerCase()}.example`,
      password: 'kept',
    },
  ]),
);
/**
 * Refers to the tenant's first mode, which is EMAIL as seeded. Reading modesOf here ties the two
 * tables together, so the code is one that the modes really have.
 */
const apiDetailsOf = perTenant((tenant) =>
  rowsIn('apiDetailCode', [
    {
      modeCode: [...modesOf(tenant).keys()][0],
      api: 'https://mail.example/v1',
      apiKey: 'kept',
      secretKey: 'kept',
    },
  ]),
);
const requirementsOf = perTenant(() =>
  rowsIn('businessRequirementCode', [
    { identifier: 'BR-1', shortDescription: 'Nobody gets a mail twice', detailedDescription: '' },
  ]),
);
const testCasesOf = perTenant(() =>
  rowsIn('testCaseCode', [{ testCaseID: 'TC-1', shortDescription: 'A welcome in Dutch' }]),
);

/**
 * A language's id is its place in languages, counted from 1, so reordering that object would shift
 * the texts to other languages.
 */
const inEachLanguage = (keyValue: string) =>
  Object.keys(languages).map((_, i) => ({ Ref_Language_ID: i + 1, keyValue }));
/**
 * The value of {{Company}} is the tenant's name, the same in each language.
 */
export const keysOf = perTenant(({ name }) =>
  rowsIn('templateKeyCode', [
    { name: '{{UserName}}', identifier: 'USER', sampleData: 'Ana Lindqvist' },
    { name: '{{User-Name}}', identifier: 'OLD_USER', sampleData: '' },
    {
      name: '{{Company}}',
      identifier: 'COMPANY',
      staticKey: true,
      languageDetails: inEachLanguage(name) as unknown as MasterValue,
    },
  ]),
);

/**
 * A list of one page, because both onPages and the subject's pages take lists.
 */
const menu = (address: string, name: string) => [
  page(`communication/${address}`, 'Communication', name),
];
/**
 * Adding a table here is enough to give it its menu page and its three endpoints.
 */
const tables: readonly Table[] = [
  {
    pages: menu('categories', 'Categories'),
    code: 'categoryCode',
    name: 'name',
    taken: 'CATEGORY NAME EXIST',
    load: Communication.GetCategory,
    save: Communication.CreateUpdateCategory,
    remove: Communication.DeleteCategories,
    // A function, since the tenant is known only when a request comes in.
    rowsOf: ({ tenant }) => categoriesOf(tenant),
  },
  {
    pages: menu('events', 'Events'),
    code: 'eventCode',
    name: 'name',
    taken: 'MAPPED',
    load: Communication.GetGenEvents,
    save: Communication.CreateUpdateGenEvents,
    remove: Communication.DeleteGenEvents,
    rowsOf: ({ tenant }) => eventsOf(tenant),
  },
  {
    pages: menu('modules', 'Modules'),
    code: 'moduleCode',
    name: 'name',
    taken: 'MODULE NAME EXIST',
    load: Communication.GetGridData,
    save: Communication.CreateUpdateModule,
    remove: Communication.DeleteModule,
    // The same rows for all tenants: a module saved or removed by one changes for the others too.
    rowsOf: ({ world }) => modulesOf(world),
  },
  {
    pages: menu('modes', 'Modes'),
    code: 'modeCode',
    name: 'name',
    taken: 'MODE NAME EXIST',
    load: Communication.GetModes,
    save: Communication.CreateUpdateMode,
    remove: Communication.DeleteMode,
    rowsOf: ({ tenant }) => modesOf(tenant),
  },
  {
    pages: menu('senderemails', 'Sender addresses'),
    code: 'senderEmailCode',
    name: 'name',
    taken: 'MODE NAME EXIST',
    load: Communication.GetSenderEmails,
    save: Communication.CreateUpdateSenderEmail,
    remove: Communication.DeleteSenderEmails,
    // The password is stored with the row, but told blanks it in what is loaded.
    rowsOf: ({ tenant }) => sendersOf(tenant),
    secrets: ['password'],
  },
  {
    pages: menu('apidetails', 'Providers'),
    code: 'apiDetailCode',
    name: 'apiDetailCode',
    load: Communication.GetAllAPIDetails,
    save: Communication.CreateUpdateAPIDetails,
    remove: Communication.DeleteAPIDetails,
    // These rows have no name but their code, so keepRow doesn't refuse them as taken, and the
    // table needs no word for that.
    rowsOf: ({ tenant }) => apiDetailsOf(tenant),
    secrets: ['apiKey', 'secretKey'],
  },
  {
    pages: menu('businessrequirements', 'Business requirements'),
    code: 'businessRequirementCode',
    name: 'identifier',
    taken: 'SIGNATURE NAME EXIST',
    load: Communication.GetBusinessRequirements,
    save: Communication.CreateUpdateBusinessRequirements,
    remove: Communication.DeleteBusinessRequirements,
    rowsOf: ({ tenant }) => requirementsOf(tenant),
  },
  {
    pages: menu('testcases', 'Test cases'),
    code: 'testCaseCode',
    name: 'testCaseID',
    taken: 'MODE NAME EXIST',
    load: Communication.GetTestCases,
    save: Communication.CreateUpdateTestCases,
    remove: Communication.DeleteTestCases,
    rowsOf: ({ tenant }) => testCasesOf(tenant),
  },
  {
    pages: menu('templatekeys', 'Keys in texts'),
    code: 'templateKeyCode',
    name: 'name',
    taken: 'SIGNATURE NAME EXIST',
    load: Communication.GetTemplateKeys,
    save: Communication.CreateUpdateTemplateKeys,
    remove: Communication.DeleteTemplateKeys,
    rowsOf: ({ tenant }) => keysOf(tenant),
  },
];

/** Saves a row, and returns the service's word for that; undefined if its name is in use. */
export function keepRow(
  rows: Rows,
  sent: MasterRow,
  { code, name, secrets = [] }: Pick<Table, 'code' | 'name' | 'secrets'>,
): 'INSERTED' | 'UPDATED' | undefined {
  // A missing code becomes an empty text, which finds no row and so leads to an insert.
  const id = String(sent[code] ?? '').toLowerCase();
  const own = rows.get(id);
  const word = (row: MasterRow) => String(row[name] ?? '').toLowerCase();
  // Ignores casing and leaves out the row itself: a new 'welcome' is refused beside 'Welcome', but
  // 'Welcome' can be saved again under its own name. Inactive rows count as well.
  const isTaken = [...rows].some(([other, row]) => other !== id && word(row) === word(sent));
  if (isTaken && name !== code) return undefined;
  // Loading sends secrets as empty texts, so an empty one coming back means unchanged and the
  // stored value stays. Without this, each edit of another member would wipe the password. It also
  // means that a secret can be replaced but not cleared; a new row without one gets an empty text.
  const stays = secrets.filter((secret) => !sent[secret]);
  const kept = Object.fromEntries(stays.map((secret) => [secret, own?.[secret] ?? '']));
  // A code that no row has isn't taken over; the row gets a fresh one and counts as inserted.
  const key = own ? id : crypto.randomUUID();
  // Replaces the whole row, so apart from secrets, members that weren't sent are gone. The sender
  // has to send the full row.
  rows.set(key, { ...sent, ...kept, [code]: key });
  return own ? 'UPDATED' : 'INSERTED';
}

export function removeRows(rows: Rows, codes: MasterValue): boolean {
  // Takes one code or several, joined by commas. All are deleted before every looks at the
  // outcomes; calling delete inside every would stop at the first unknown code and leave the rest
  // in place. True only if each code had a row.
  return String(codes ?? '')
    .toLowerCase()
    .split(',')
    .map((code) => rows.delete(code))
    .every(Boolean);
}

/** The tenant whose rows a request is about. One tenant also administers those of the others. */
export function keeperOf({ body, query, tenant, world }: Call): Tenant {
  // Stands in the query or in the body. If neither has it, the result is NaN, which equals no
  // domainID, so the caller's own tenant is used.
  const asked = Number(query.get('Ref_Domain_ID') ?? (body as MasterRow | null)?.['refDomainID']);
  const isParent = tenant === world.tenants[0];
  // An unknown domain, or a caller who isn't the first tenant, falls back to the caller's own
  // tenant without an error.
  return (isParent && world.tenants.find(({ domainID }) => domainID === asked)) || tenant;
}

function repliesOf(table: Table): Replies {
  const { code, load, pages, remove, rowsOf, save, secrets = [], taken = '' } = table;
  // The order of the spreads matters: a domainName stored in the row wins over the one worked out
  // here, and the blanks come last so that they cover the stored secrets. The stored row itself
  // stays unchanged.
  const told = (row: MasterRow, { origin, tenant }: Call) => ({
    // Added now, since the port in the tenant's address is known only from the request.
    ...(secrets.length && { domainName: hostOf(tenant, origin) }),
    ...row,
    ...Object.fromEntries(secrets.map((secret) => [secret, ''])),
  });
  return {
    // Readable for all administrators, since pages of templates offer most of these lists.
    [`GET ${load}`]: (call) =>
      [...rowsOf({ ...call, tenant: keeperOf(call) }).values()].map((row) => told(row, call)),
    [`POST ${save}`]: onPages('edit', pages, (call) => ({
      message: keepRow(rowsOf(call), call.body as MasterRow, table) ?? taken,
    })),
    [`POST ${remove}`]: onPages('delete', pages, (call) => ({
      message: removeRows(rowsOf(call), (call.body as MasterRow)[code]) ? 'DELETED' : 'NOTFOUND',
    })),
  };
}

export const masters: Subject = {
  pages: tables.flatMap(({ pages }) => pages),
  administrators: {
    ...Object.fromEntries(tables.flatMap((table) => Object.entries(repliesOf(table)))),
    // The packages that the modules' purchaseID points to: the sixth module, with i = 5, has P-2,
    // which is 'Package 2' here.
    [`GET ${Communication.GetModule}`]: () =>
      [1, 2, 3, 4].map((n) => ({ purchaseID: `P-${n}`, moduleName: `Package ${n}` })),
  },
};
