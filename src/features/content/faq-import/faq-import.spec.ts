/*
 * Tests the import of questions at two levels. The first test gives rows straight to questionsIn
 * and checks which fault it tells; the second puts a workbook into the page's file field and
 * follows it to the server's data.
 */
import { faqOf } from '#demo-server/subjects/content/faq-topics';
import { workbook } from '#demo-server/workbook';
import { FAQAdmin } from '#protocol/content/paths';
import { TestClient } from '#testing/test-client';
import { questionsIn } from './faq-sheet';

const titles = ['FAQ Question Text', 'FAQ Answer', 'Keywords For Search', 'Set FAQ Sequence No'];
/**
 * These rows have no __rowNum__, so their numbers come from their index: the first counts as row
 * 2, below the titles.
 */
const rowsWith = (...places: string[]) =>
  places.map((place, i) => {
    const cells = [`Q${i}`, 'A', 'K', place];
    return Object.fromEntries(titles.map((title, at) => [title, cells[at]]));
  });

// Blank positions at indexes 1 and 3 are rows 3 and 5. A sheet without rows is told as row 1.
it.each([
  [['1', '2', '10'], undefined],
  [[], 'Row No : 1\nAll fields are mandatory.'],
  [['1', '', '2', ' '], 'Row No : 3 | 5\nAll fields are mandatory.'],
  ...['0', '05', '-1', '1.5', '12a'].map((place): [string[], string] => [
    [place],
    'Please fill only numbers in Set FAQ Sequence No !!',
  ]),
  [['3', '3'], 'sequence number is duplicate'],
])('says about the positions %j: %s', (places, fault) => {
  expect(questionsIn(rowsWith(...places)).fault).toBe(fault);
});

it('sends every row to the ticked topic, and lists those that were refused', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.open('/admin/subpagelist/105/faqadmin/import');
  await client.tick('Your account');
  const rows = [
    titles,
    ['New one?', 'Yes.', 'new', '7'],
    ['Who sees my results?', 'You.', 'results', '8'],
  ];
  const field = client.element().querySelector('[type=file]') as HTMLInputElement;
  // Sheet2 is empty. It must be passed over, which the check for "Row No : 1" below confirms.
  const file = new File([new Uint8Array(workbook('FAQ', rows, ['Sheet2', []]))], 'faq.xlsx');
  // Scripts can't put an array into the files of an input, so the property is redefined on this
  // element.
  Object.defineProperty(field, 'files', { value: [file], configurable: true });
  field.dispatchEvent(new Event('change'));
  await expect.poll(() => client.text()).toContain('faq.xlsx');
  await client.settle();
  // This click takes the tick away, and with it the import button. The next one brings both back.
  await client.tick('Your account');
  expect(client.text()).not.toContain('Import the questions');
  await client.tick('Your account');
  await client.click('Import the questions');
  // The titles are row 1, so the second question is row 3.
  await expect.poll(() => client.text()).toContain('Row 3: Question already exists');
  expect(client.text()).not.toContain('Row No : 1');
  expect(client.text()).not.toContain('Added Sucessfully');
  expect(client.text()).toContain('Other questions added: 1');
  expect(client.requests.filter(({ url }) => url.includes(FAQAdmin.addmodifyfaq))).toHaveLength(2);
  const stored = faqOf(client.tenant).questions.find(({ question }) => question === 'New one?');
  expect(stored).toMatchObject({ topic: 3, sequence: '7' });
});
