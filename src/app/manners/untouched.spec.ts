import { TestBed } from '@angular/core/testing';
import { decoded } from '#protocol/decoded';
import { TestClient } from '#testing/test-client';

/** Lists whose rows open in a form, with the button that fills them where they begin empty. */
const lists: readonly (readonly [address: string, search?: string])[] = [
  ['assess/questionlist'],
  ['assessment/list', 'View Report'],
  ['audience/conditions'],
  ['audience/rules'],
  ['badgerules'],
  ['blendedlearningpath/list'],
  ['calculator/designcenters'],
  ['checklistgroups'],
  ['classroomtraining/addmodifytraining', 'Search'],
  ['classroomtraining/categories'],
  ['classroomtraining/templatelist'],
  ['classroomtraining/trainingnames'],
  ['communication/apidetails'],
  ['communication/events'],
  ['communication/modes'],
  ['communication/templatelayouts'],
  ['communication/templates'],
  ['companies/addmodify', 'Search'],
  ['companies/masters'],
  ['competency/list'],
  ['competency/mapping'],
  ['equivalencelist'],
  ['faqadmin/faqlist', 'Search'],
  ['feedbacksurvey'],
  ['interventions/groups'],
  ['learningpath/list'],
  ['lna/trainings'],
  ['masterlearningpath/list'],
  ['modifydeletebanner'],
  ['modifydeletesplash'],
  ['modifylibrarystatus'],
  ['newsandannouncementlist', 'Search'],
  ['supportmanagement'],
  ['tenant/holidays'],
  ['users/details', 'Search'],
  ['users/masterdata'],
  ['users/masters'],
  ['venuelist'],
];

/** What leaves when the first record is opened and saved as it is, and what the user reads. */
async function saved(address: string, search: string | undefined, rough: boolean) {
  let codes = 0;
  vi.spyOn(crypto, 'randomUUID').mockImplementation(() => `0-0-0-0-${codes++}`);
  vi.spyOn(Math, 'random').mockReturnValue(0.5);
  const client = new TestClient({ user: 'admin', rough });
  const page = () => client.element().querySelector('main') ?? client.element();
  const press = async (text: RegExp) => {
    const all = [...page().querySelectorAll('button')];
    all.findLast(({ textContent }) => text.test(textContent.trim()))?.click();
    await client.settle();
  };
  await client.openEntry(address);
  if (search) await press(new RegExp(`^${search}$`));
  page().querySelector<HTMLElement>('tbody tr :is(a, button)')?.click();
  await client.settle();
  const before = client.requests.length;
  await press(/^(Save|Update)( the rule)?$/);
  const sent = client.requests
    .slice(before)
    .filter(({ method, url }) => method !== 'GET' && !url.endsWith('/Logging'));
  const said = client.element().querySelector('.ant-alert, #m_modal_text')?.textContent.trim();
  TestBed.resetTestingModule();
  vi.restoreAllMocks();
  return { said, sent: sent.map(({ url, body }) => [url, plain(body)]) };
}

/** Without what servers write either way: case, quotation marks, and members that hold nothing. */
function plain(body: unknown): string {
  const text = JSON.stringify(body instanceof FormData ? Object.fromEntries(body) : body);
  return decoded(text)
    .replace(/[\\"]/g, '')
    .replace(/(\d\d)T(?=\d\d:)/g, '$1 ')
    .replace(/\w+:(null)?(?=[,}])/g, '')
    .replace(/,+(?=[,}])|(?<=\{),+/g, '')
    .toLowerCase();
}

it.each(lists)(
  '%s saves an untouched record alike, however the server writes',
  async (address = '', search) => {
    const tidy = await saved(address, search, false);
    expect(tidy.sent).not.toEqual([]);
    expect(await saved(address, search, true)).toEqual(tidy);
  },
);
