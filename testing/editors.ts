import { newWorld } from '#demo-server/new-world';
import type { World } from '#demo-server/world';
import { TestClient } from './test-client';

export interface Editor {
  /** The button that fills a list which begins empty. */
  readonly search?: string;
  /** The button that opens a shown record for changes. */
  readonly edit?: string;
  /** Whether a record is in use only if the server says so. */
  readonly saysUse?: boolean;
  /** Whether the form can keep its texts only while their languages are offered. */
  readonly needsLanguages?: boolean;
}

/** Lists of the administration whose first row opens in a form. A new editor joins by its row. */
export const editors: readonly (readonly [address: string, editor?: Editor])[] = [
  ['assess/questionlist'],
  ['assessment/list', { search: 'View Report' }],
  ['audience/conditions'],
  ['audience/rules'],
  ['authority/list'],
  ['badgerules', { saysUse: true }],
  ['blendedlearningpath/list'],
  ['calculator/designcenters', { saysUse: true }],
  ['checklistgroups'],
  ['classroomtraining/addmodifytraining', { search: 'Search' }],
  ['classroomtraining/categories'],
  ['classroomtraining/templatelist'],
  ['classroomtraining/trainingnames'],
  ['communication/apidetails'],
  ['communication/events', { saysUse: true }],
  ['communication/modes', { saysUse: true }],
  ['communication/senderemails'],
  ['communication/services'],
  ['communication/signatures'],
  ['communication/templatecategories', { saysUse: true }],
  ['communication/templatekeys', { saysUse: true }],
  ['communication/templatelayouts'],
  ['communication/templates', { needsLanguages: true }],
  ['companies/addmodify', { search: 'Search' }],
  ['companies/masterdata'],
  ['companies/masters'],
  ['competency/list'],
  ['competency/mapping'],
  ['competency/mastermapping'],
  ['competency/proficiencies'],
  ['competency/types'],
  ['coupons', { edit: 'Edit' }],
  ['equivalencelist'],
  ['faqadmin/faqlist', { search: 'Search' }],
  ['feedbacksurvey'],
  ['interventions/groups'],
  ['learningpath/list'],
  ['lna/trainings'],
  ['masterlearningpath/list'],
  ['modifydeletebanner', { needsLanguages: true }],
  ['modifydeletesplash'],
  ['modifylibrarystatus', { saysUse: true }],
  ['newsandannouncementlist', { search: 'Search' }],
  ['requests/workflow'],
  ['searchcourse', { search: 'View Report', saysUse: true }],
  ['supportmanagement'],
  ['tenant/holidays'],
  ['users/basicdetails', { search: 'Search' }],
  ['users/details', { search: 'Search' }],
  ['users/masterdata'],
  ['users/masters'],
  ['venuelist'],
];

const saveButton = /^(Save|Update)( the rule)?$/;

/** A world that is the same each time, with the same codes for what it holds. */
export function sameWorld(): World {
  let count = 0;
  vi.spyOn(crypto, 'randomUUID').mockImplementation(
    () => `0-0-0-0-${String(count++).padStart(12, '0')}`,
  );
  return newWorld();
}

interface OpenOptions {
  readonly name?: string;
  readonly rough?: boolean;
  /** What a colleague does while the list is open and its user looks at another window. */
  readonly meanwhile?: () => unknown;
}

/** Opens a record of a list in its form: the first one, unless it is named. */
export async function openRecord(
  world: World,
  address: string,
  { edit, search }: Editor,
  { name = '', rough = false, meanwhile }: OpenOptions = {},
) {
  const client = new TestClient({ user: 'admin', rough, world });
  const page = () => client.element().querySelector('main') ?? client.element();
  const buttons = (text: RegExp) =>
    [...page().querySelectorAll('button')].filter((one) => text.test(one.textContent.trim()));
  world.journal.length = 0;
  await client.openEntry(address);
  const press = async (text: string) => {
    buttons(new RegExp(`^${text}$`))
      .at(-1)
      ?.click();
    await client.settle();
  };
  if (search) await press(search);
  if (meanwhile) {
    meanwhile();
    await client.comeBack();
  }
  const rows = [...page().querySelectorAll<HTMLElement>('tbody tr:has(a, button)')];
  const row = rows.find((one) => one.textContent === name) ?? rows[0];
  row?.querySelector<HTMLElement>(':is(a, button)')?.click();
  await client.settle();
  if (edit) await press(edit);
  client.element().querySelector<HTMLElement>('#m_modal_message .close')?.click();
  await client.settle();
  const shown = world.journal.flatMap(({ path, reply }) => told(reply, path.split('?')[0] ?? ''));
  return {
    /** All that the server has of the list and the record. */
    stored: shown,
    name: row?.textContent ?? '',
    client,
    isOpen: () => buttons(saveButton).length > 0,
    button: () => buttons(saveButton).at(-1),
    /** Presses "Save" in the page's last form, or in the given one. */
    async save(form?: HTMLFormElement | null) {
      const before = client.requests.length;
      const saving = buttons(saveButton);
      (saving.findLast((one) => one.form === form) ?? saving.at(-1))?.click();
      await client.settle();
      const sent = client.requests
        .slice(before)
        .filter(({ method, url }) => method !== 'GET' && !url.endsWith('/Logging'));
      const said = client
        .element()
        .querySelector('.ant-alert, #m_modal_text, dialog .late:not(:empty)');
      return {
        sent,
        bodies: sent.map(({ body }) => body),
        paths: sent.map(({ url }) => new URL(url).pathname.replace('/api/', '')),
        said: said?.textContent.trim(),
        isDone: said?.matches('.ant-alert-success, .success') ?? false,
      };
    },
  };
}

export const holdsJson = (text: string) => /^(\[[{]|{")/.test(text);

/**
 * Every value in a reply with its names, as one text each, the same however the server writes it.
 */
function told(value: unknown, name: string): string[] {
  if (typeof value === 'string' && holdsJson(value)) return told(JSON.parse(value), name);
  if (Array.isArray(value)) return value.flatMap((one) => told(one, name));
  if (typeof value === 'object' && value !== null) {
    return Object.entries(value).flatMap(([member, one]) => told(one, `${name} ${member}`));
  }
  const text = JSON.stringify(value ?? '')
    .toLowerCase()
    .replaceAll(', ', ',')
    .replace(/^"\s*|\s*"$/g, '');
  if (/^(0|false|no|na|19[07]0.01.01.*|01-jan-19[07]0.*)?$/.test(text)) return [];
  return [`${name}: ${text === 'true' ? '1' : text}`];
}
