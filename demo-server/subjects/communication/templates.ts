/*
 * Manages mail templates, the scheduler's templates, custom templates and the categories that
 * templates belong to. Templates live in a map by code for each tenant, and custom ones in a
 * second map; both are saved and deleted by manage. Category mappings have no store of their own:
 * they are derived from the category codes in each template row, and changing a mapping rewrites
 * that row. Lists and searches return short rows, and the details request returns the full one.
 */
import { perTenant } from '#demo-server/memory';
import {
  categoriesOf,
  eventsOf,
  keeperOf,
  modesOf,
} from '#demo-server/subjects/communication/masters';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import type { Call, Subject } from '#demo-server/world';
import { packTexts, textSeparator } from '#protocol/communication/packed-texts';
import { Communication } from '#protocol/communication/paths';
import type { MasterRow } from '#protocol/communication/records';
import type { TemplateFilter } from '#protocol/communication/templates';
import { languages } from '#protocol/languages';
import { common } from '#protocol/tenant-settings/paths';

const mapping = [page('communication/templatecategories', 'Templates', 'Categories of templates')];
const own = [page('communication/templates', 'Templates', 'Mail templates')];
const scheduler = [page('communication/scheduler', 'Communication', 'Mini scheduler')];
/**
 * These pages are listed with the subject, but no handler below asks for a right on them.
 */
const frames = [
  page('communication/templateapproval', 'Templates', 'Approval'),
  page('communication/templateversions', 'Templates', 'Versions'),
  page('communication/mailqueue', 'Communication', 'Mail queue'),
  page('communication/dashboard', 'Communication', 'Overview'),
  page('communication/unsubscription', 'Communication', 'Unsubscription'),
];

/**
 * Keys are lower-case codes, as randomUUID makes them. Codes arrive in either case, so they have
 * to be lowered before a look-up.
 */
type Rows = Map<string, MasterRow>;

/**
 * Counts from 1 in the order of the keys. An unknown language gives 0, which is no language's
 * number.
 */
export const idOfLanguage = (file: string) => Object.keys(languages).indexOf(file) + 1;

/** A text in every language. Most have the English one until somebody translates it. */
export function inLanguages(english: string, dutch = english) {
  // Numbers and texts are built from the same array, so the first number goes with the first text.
  // Whoever unpacks them relies on that order.
  const files = Object.keys(languages);
  return {
    language_ID: files.map(idOfLanguage).join(),
    text: packTexts(files.map((file) => (file === 'nl' ? dutch : english))),
  };
}

/**
 * The code of the row at a position, or "" if there are fewer rows. It is in upper case, so
 * readers lower it before they use it as a key.
 */
const codes = (rows: Rows, at: number) => ([...rows.keys()][at] ?? '').toUpperCase();

/** All templates, also those of the scheduler, which have blocks of their own. */
export const templatesOf = perTenant((tenant): Rows => {
  // The events are positions in the tenant's list of events, as their codes are not known
  // beforehand. [0, 1] becomes the codes of the first two, joined by a comma.
  const seed = [
    { identifier: 'WELCOME', events: [2], subject: 'Welcome, {{UserName}}' },
    { identifier: 'COURSE_ASSIGNED', events: [0], subject: 'A course for you, {{UserName}}' },
    { identifier: 'COURSE_OVERDUE', events: [0, 1], subject: 'Don’t forget, {{UserName}}' },
  ];
  return new Map(
    seed.map(({ events, identifier, subject }) => {
      const templateCode = crypto.randomUUID();
      const { language_ID, text } = inLanguages(
        '<p>Hello {{UserName}}, there is something for you.</p>',
        '<p>Hallo {{UserName}}, er staat iets voor je klaar.</p>',
      );
      const row = {
        templateCode,
        identifier,
        isActive: true,
        isDeleted: false,
        isGlobal: false,
        mode_Code: codes(modesOf(tenant), 0),
        event_Codes: events.map((at) => codes(eventsOf(tenant), at)).join(),
        category_Codes: codes(categoriesOf(tenant), 0),
        template_Keys_Codes: '',
        to: '{{UserEmail}}, desk@harbour.example',
        cc: '',
        bcc: '',
        signature_Identifier: 'TRAINING_DESK',
        subject: inLanguages(subject).text,
        static_Attachment: inLanguages('').text,
        language_ID,
        body: text,
      };
      return [templateCode, row];
    }),
  );
});

/**
 * Custom templates start empty and are kept apart, so their identifiers may be the same as those
 * of ordinary templates.
 */
const customTemplatesOf = perTenant((): Rows => new Map());

/**
 * Splitting an empty text gives one empty part, which the filter drops. So a missing row or one
 * without categories gives an empty list, and "a,,b" gives A and B.
 */
const categoriesIn = (row: MasterRow | undefined) =>
  String(row?.['category_Codes'] ?? '')
    .toUpperCase()
    .split(',')
    .filter(Boolean);

/** A row for each category of each template. */
const mappingsOf = (rows: Rows): MasterRow[] =>
  [...rows].flatMap(([templateCode, row]) =>
    categoriesIn(row).map((categoryCode) => ({
      templateCategoryMappingCode: `${templateCode}/${categoryCode}`,
      templateCode,
      categoryCode,
    })),
  );

/**
 * Takes one category out of a template, named by a mapping code such as "t1/C2". Returns whether
 * it was there: with C1 and C2 known, one is left, and 1 < 2 gives true. An unknown template has
 * no categories, so the answer is false.
 */
function unmap(rows: Rows, mapping: string): boolean {
  const [code = '', category = ''] = mapping.split('/');
  const row = rows.get(code);
  const known = categoriesIn(row);
  const left = known.filter((one) => one !== category);
  if (row) rows.set(code, { ...row, category_Codes: left.join() });
  return left.length < known.length;
}

/**
 * Adds a template to a category, or moves an existing mapping to another one. A mapping code that
 * matches nothing counts as new.
 */
function map(call: Call): { readonly message: string } {
  const rows = templatesOf(keeperOf(call));
  const sent = call.body as MasterRow;
  const code = String(sent['templateCode']).toLowerCase();
  const row = rows.get(code);
  const category = String(sent['categoryCode']).toUpperCase();
  if (!row) return { message: 'NOTFOUND' };
  const mapping = String(sent['templateCategoryMappingCode']);
  // A mapping that is saved unchanged would find its own category and look like a duplicate. This
  // lets it pass, to be taken out and added again.
  const isOwn = mapping === `${code}/${category}`;
  if (categoriesIn(row).includes(category) && !isOwn) return { message: 'MAPPED' };
  const isKnown = unmap(rows, mapping);
  // Reads the row again, because unmap may just have replaced it. If a template has A and B and
  // its mapping to A moves to C, unmap leaves B and the result is B,C. The older row would bring A
  // back.
  const now = rows.get(code) ?? row;
  rows.set(code, { ...now, category_Codes: [...categoriesIn(now), category].join() });
  return { message: isKnown ? 'UPDATED' : 'INSERTED' };
}

const recipients = ['{{UserEmail}}', '{{ManagerEmail}}', '{{TrainerEmail}}', 'OTHER'];

/** Reads the record in a form's field. */
export function sentRecord({ body }: Pick<Call, 'body'>, field: string): MasterRow {
  // The field holds JSON that was percent-encoded, so it is decoded before it is parsed. Malformed
  // text throws here, before anything is stored.
  const text = (body as FormData).get(field) as string;
  return JSON.parse(decodeURIComponent(text)) as MasterRow;
}

/** Saves a record, unless its identifier is in use, or deletes it. */
export function manage(rows: Rows, { flag, ...sent }: MasterRow, code: string): string {
  // A record without a code gets "", which is no key in the map, so it is treated as new unless
  // the flag is UPDATE or DELETE.
  const id = String(sent[code] ?? '').toLowerCase();
  if (flag === 'DELETE') return rows.delete(id) ? 'DELETED' : 'NOTFOUND';
  const known = rows.has(id);
  if (flag === 'UPDATE' && !known) return 'NOTFOUND';
  // Leaves out the record itself, or it could not be saved under the identifier it already has.
  const isTaken = [...rows].some(
    ([other, row]) => other !== id && row['identifier'] === sent['identifier'],
  );
  if (isTaken) return 'IDENTIFIEREXISTS';
  // A new record gets a fresh code, whatever code was sent, and the code in the row is set to
  // match its key.
  const key = known ? id : crypto.randomUUID();
  rows.set(key, { ...sent, [code]: key });
  return known ? 'UPDATED' : 'INSERTED';
}

/**
 * Leaves the texts out, so that lists stay small. The details request gives them.
 */
const listRow = ({ event_Codes, identifier, isActive, isGlobal, templateCode }: MasterRow) => ({
  templateCode,
  identifier,
  isActive,
  isGlobal,
  event_Codes,
});

/** A schedule has texts for each mode: the first that was written stands for it. */
function textsOfSchedule(row: MasterRow): MasterRow {
  // A packed text with nothing in it still has its separators, so these are removed before the
  // test. Subject and body are chosen separately and can come from different modes: with an empty
  // mail subject and an SMS subject "Hi", "Hi" is taken.
  const first = (part: string) =>
    ['email', 'sms', 'pushNotif']
      .map((mode) => String(row[`${mode}${part}`] ?? ''))
      .find((text) => text.replaceAll(textSeparator, '')) ?? '';
  return { subject: first('subject'), body: first('Body') };
}

/** The templates that pass all filters. Of each kind of filter, one value is enough. */
function search({ body, tenant }: Call) {
  const { mode_Code, module_Codes, searchInBody, templateKeys } = body as TemplateFilter;
  // An empty filter lets everything through. Otherwise one of the words, separated by commas, has
  // to occur somewhere in the text. Only the text is lowered here, so callers have to lower the
  // words.
  const has = (text: unknown, words: string | undefined) =>
    !words || words.split(',').some((word) => String(text).toLowerCase().includes(word));
  // Templates store events, not modules, so each event code is looked up for its module. An
  // unknown event adds an empty part that matches no word.
  const modulesIn = (row: MasterRow) =>
    String(row['event_Codes'])
      .toLowerCase()
      .split(',')
      .map((code) => eventsOf(tenant).get(code)?.['moduleCode'])
      .join();
  // The different filters must all hold. A missing searchInBody becomes "", which each body
  // contains, and the percent signs around keys are removed before comparing.
  return [...templatesOf(tenant).values()]
    .filter(
      (row) =>
        has(row['mode_Code'], mode_Code?.toLowerCase()) &&
        has(modulesIn(row), module_Codes?.toLowerCase()) &&
        has(row['body'], templateKeys?.replaceAll('%', '').toLowerCase()) &&
        String(row['body'])
          .toLowerCase()
          .includes((searchInBody ?? '').toLowerCase()),
    )
    .map(listRow);
}

export const templates: Subject = {
  pages: [...own, ...scheduler, ...mapping, ...frames],
  administrators: {
    [`GET ${Communication.EventDDLLisat}`]: ({ tenant }) =>
      [...eventsOf(tenant).values()].map((row) => ({
        event_Code: row['eventCode'],
        name: row['name'],
        module_Code: row['moduleCode'],
        is_Available_For_Unsubscribe: row['IsAvailableForUnsubscribe'] ? 1 : 0,
      })),
    // Uses the tenant that keeperOf picks, as the category mappings do, so the codes in this list
    // fit those requests.
    [`GET ${Communication.GetTemplates}`]: (call) =>
      [...templatesOf(keeperOf(call)).values()].map(listRow),
    [`POST ${Communication.GetTemplateDetailsUsingFilter}`]: onPages('view', own, search),
    [`GET ${common.getAllTemplatesVersions}`]: () => [{ Versions: '1.0' }, { Versions: '1.1' }],
    [`GET ${Communication.GetTemplateDetails}`]: onPages(
      'view',
      [...own, ...scheduler],
      ({ query, tenant }) => {
        const row = templatesOf(tenant).get((query.get('TemplateCode') ?? '').toLowerCase());
        // The row is spread last, so an ordinary template keeps its own subject and body. A
        // schedule without these fields shows the ones taken from its modes.
        return row ? [{ ...textsOfSchedule(row), ...row }] : [];
      },
    ),
    [`GET ${Communication.GetStaticToCcBccKeys}`]: () =>
      JSON.stringify(recipients.map((Value) => ({ Value }))),
    [`POST ${Communication.CreateUpdateTemplates}`]: onPages(
      'edit',
      [...own, ...scheduler],
      (call) =>
        manage(templatesOf(call.tenant), sentRecord(call, 'TemplateModelData'), 'templateCode'),
    ),
    [`POST ${Communication.DeleteTemplate}`]: onPages('delete', scheduler, ({ body, tenant }) => {
      // The flag comes after the spread, so this request deletes whatever flag the body has.
      const record = { ...(body as MasterRow), flag: 'DELETE' };
      return { message: manage(templatesOf(tenant), record, 'templateCode') };
    }),
    [`GET ${Communication.GetCustomTemplateList}`]: onPages('view', own, ({ tenant }) =>
      [...customTemplatesOf(tenant).values()].map((row) => ({
        CustomTemplate_Code: row['customTemplateCode'],
        Event_Code: row['event_Codes'],
        Template_Identifier: row['identifier'],
        IsGlobal: row['isGlobal'] ? 1 : 0,
      })),
    ),
    [`GET ${Communication.GetCustomTemplateDetails}`]: onPages('view', own, (call) => {
      const code = (call.query.get('CustomTemplateCode') ?? '').toLowerCase();
      const row = customTemplatesOf(call.tenant).get(code);
      if (!row) return [];
      // The details repeat some fields under other names than those used for saving, so both sets
      // are in the reply.
      return [
        {
          ...row,
          customTemplate_Code: code,
          key_Codes: row['custom_Template_Keys_Codes'],
          communicationMode_Code: row['mode_Code'],
          staticAttachement: row['static_Attachment'],
          ref_Language_Id: row['language_ID'],
          ref_Domain_ID: call.tenant.domainID,
        },
      ];
    }),
    [`POST ${Communication.CreateUpdateCustomTemplates}`]: onPages('edit', own, (call) => {
      const record = sentRecord(call, 'CustomTemplateModelData');
      return manage(customTemplatesOf(call.tenant), record, 'customTemplateCode');
    }),
    [`POST ${Communication.DeleteCustomTemplate}`]: onPages('delete', own, ({ body, tenant }) =>
      manage(customTemplatesOf(tenant), body as MasterRow, 'customTemplateCode'),
    ),
    [`GET ${Communication.GetTemplateCategoryMapping}`]: onPages('view', mapping, (call) =>
      mappingsOf(templatesOf(keeperOf(call))),
    ),
    [`POST ${Communication.CreateUpdateTemplateCategoryMapping}`]: onPages('edit', mapping, map),
    [`POST ${Communication.DeletelTemplateCategoryMapping}`]: onPages('delete', mapping, (call) => {
      const rows = templatesOf(keeperOf(call));
      const codes = String((call.body as MasterRow)['templateCategoryMappingCode']).split(',');
      // Unmapping stops at the first mapping that is not found.
      return { message: codes.every((code) => unmap(rows, code)) ? 'DELETED' : 'NOTFOUND' };
    }),
  },
};
