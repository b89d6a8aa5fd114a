import { TestBed } from '@angular/core/testing';
import {
  offeringLanguages,
  offeringLess,
  useName,
  withBlanks,
  withNamedMonths,
  withoutUse,
} from '#demo-server/manners';
import { newWorld } from '#demo-server/new-world';
import type { World } from '#demo-server/world';
import { isOff, isOn } from '#protocol/is-on';
import { TestClient } from '#testing/test-client';

interface Editor {
  /** The button that fills the list, where it begins empty. */
  readonly search?: string;
  /** The button that lets an open record be changed. */
  readonly edit?: string;
  /** Whether only what says so is in use. */
  readonly saysUse?: boolean;
  /** Whether texts go with their languages, or their rows tell none. */
  readonly needsLanguages?: boolean;
}

/** Lists of the administration whose first row opens in a form. A new editor joins by its row. */
const editors: readonly (readonly [address: string, editor?: Editor])[] = [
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

/** A record of a list, open in its form: the first one unless it is named. */
async function openRecord(
  world: World,
  address: string,
  { edit, search }: Editor,
  { name = '', rough = false } = {},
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
  const rows = [...page().querySelectorAll<HTMLElement>('tbody tr:has(a, button)')];
  const row = rows.find((one) => one.textContent === name) ?? rows[0];
  row?.querySelector<HTMLElement>(':is(a, button)')?.click();
  await client.settle();
  if (edit) await press(edit);
  client.element().querySelector<HTMLElement>('#m_modal_message .close')?.click();
  await client.settle();
  const shown = world.journal.flatMap(({ path, reply }) => told(reply, path.split('?')[0] ?? ''));
  return {
    /** All that the server tells of the list and the record. */
    stored: shown,
    name: row?.textContent ?? '',
    isOpen: () => buttons(saveButton).length > 0,
    async save() {
      const before = client.requests.length;
      buttons(saveButton).at(-1)?.click();
      await client.settle();
      const sent = client.requests
        .slice(before)
        .filter(({ method, url }) => method !== 'GET' && !url.endsWith('/Logging'));
      const said = client
        .element()
        .querySelector('.ant-alert, #m_modal_text, dialog .late:not(:empty)');
      return {
        bodies: sent.map(({ body }) => body),
        paths: sent.map(({ url }) => new URL(url).pathname.replace('/api/', '')),
        said: said?.textContent.trim(),
        isDone: said?.matches('.ant-alert-success, .success') ?? false,
      };
    },
  };
}

const holdsJson = (text: string) => /^(\[[{]|{")/.test(text);

/** Every value behind its names, without what servers write either way. */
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

/** What was told more often before. */
function lost(before: readonly string[], after: readonly string[]): string[] {
  const counts = new Map<string, number>();
  for (const one of after) counts.set(one, (counts.get(one) ?? 0) + 1);
  return before.filter((one) => {
    const count = counts.get(one) ?? 0;
    counts.set(one, count - 1);
    return count < 1;
  });
}

afterEach(() => vi.unstubAllEnvs());

it.each(
  editors.flatMap(([address, editor = {}]) =>
    ['tidily', 'roughly', 'with named months'].map((how) => [address, how, editor] as const),
  ),
)('%s keeps an untouched record that comes %s', async (address, manner, editor) => {
  // A day that is read here and stored elsewhere must not move.
  if (manner === 'roughly') vi.stubEnv('TZ', 'Asia/Kolkata');
  const world = newWorld();
  const asTold = manner === 'with named months' ? withNamedMonths : undefined;
  world.retold = asTold;
  const { name, stored } = await openRecord(world, address, editor);
  TestBed.resetTestingModule();
  // What the record names may no longer be on offer.
  const shorter = editor.needsLanguages ? offeringLanguages : offeringLess;
  world.retold = asTold && ((reply, method) => asTold(shorter(reply, method)));
  const opened = await openRecord(world, address, editor, { rough: manner === 'roughly' });
  const { isDone, paths, said } = await opened.save();
  expect({ isDone, paths, said }).toMatchObject({ isDone: true });
  world.retold = asTold;
  TestBed.resetTestingModule();
  const after = await openRecord(world, address, editor, { name });
  expect(lost(stored, after.stored)).toEqual([]);
});

/** All texts in a value, also in a form or in JSON. */
function textsIn(value: unknown): string[] {
  if (value instanceof FormData) return textsIn([...value.values()]);
  if (typeof value === 'object' && value !== null) return Object.values(value).flatMap(textsIn);
  if (typeof value !== 'string') return [];
  return holdsJson(value) ? textsIn(JSON.parse(value)) : [value];
}

it.each(editors.map(([address, editor = {}]) => [address, editor] as const))(
  '%s keeps the blanks behind stored names',
  async (address, editor) => {
    const world = newWorld();
    world.retold = withBlanks;
    const opened = await openRecord(world, address, editor);
    const known = new Set(world.journal.flatMap(({ reply }) => textsIn(reply)));
    const { bodies, isDone, said } = await opened.save();
    expect({ isDone, said }).toMatchObject({ isDone: true });
    const cut = textsIn(bodies).filter((text) => known.has(`${text} `) && !known.has(text));
    expect(cut).toEqual([]);
  },
);

/** The members by which a request says this of something's use. */
function useIn(value: unknown, says: (use: unknown) => boolean): string[] {
  if (typeof value === 'string' && holdsJson(value)) return useIn(JSON.parse(value), says);
  if (value instanceof FormData) return useIn(Object.fromEntries(value), says);
  if (typeof value !== 'object' || value === null) return [];
  return Object.entries(value).flatMap(([name, one]) =>
    useName.test(name) && says(one) ? [name] : useIn(one, says),
  );
}

it.each(editors.map(([address, editor = {}]) => [address, editor] as const))(
  '%s leaves in or out of use what comes without a word on it',
  async (address, editor) => {
    const world = newWorld();
    world.retold = withoutUse;
    const opened = await openRecord(world, address, editor);
    const { bodies, isDone, said } = await opened.save();
    expect({ isDone, said }).toMatchObject({ isDone: true });
    expect(useIn(bodies, editor.saysUse ? isOn : isOff)).toEqual([]);
  },
);

it.each(editors.map(([address, editor = {}]) => [address, editor] as const))(
  '%s shows no refusal as done',
  async (address, editor) => {
    const first = await openRecord(newWorld(), address, editor);
    const { paths } = await first.save();
    const faults = [{ says: 'The Record Was Not Changed' }, { status: 403 }, undefined];
    for (const fault of faults) {
      TestBed.resetTestingModule();
      const world = newWorld();
      const opened = await openRecord(world, address, editor);
      for (const path of fault ? paths : [])
        world.faults.push({ path, times: 9, status: 200, delay: 0, ...fault });
      // Only the status says no.
      const refusal = { Status: 0, Message: 'Choose another name' };
      if (!fault) world.retold = (reply, method) => (method === 'GET' ? reply : refusal);
      expect(await opened.save()).toMatchObject({
        isDone: false,
        said: expect.stringMatching(/./) as string,
      });
      expect(opened.isOpen()).toBe(true);
    }
  },
);
