/*
 * Checks that a save does not undo what is stored or what colleagues have changed in the meantime.
 * The first two tests call the value functions directly. The last one edits a template through the
 * page while the demo server's record changes underneath, and then compares the texts by language.
 */
import type { Visitor } from '#core/visitor';
import { templatesOf } from '#demo-server/subjects/communication/templates';
import { unpackTexts } from '#protocol/communication/packed-texts';
import type { MasterRow } from '#protocol/communication/records';
import { TestClient } from '#testing/test-client';
import { writeRecipients } from '../texts/recipients';
import { partsOf, readValues, templateOverLatest, writeTemplate } from './template-values';

// Each row gives active_Flag, isActive and whether mails count as sent. In the first, the flag is
// off and wins over isActive; in the last there is no flag, so isActive decides.
it.each([
  [false, true, false],
  [true, true, true],
  [undefined, false, false],
])(
  'keeps a mail with the switch %s as it is, unless somebody turns it',
  (own, isActive, isSent) => {
    const parts = partsOf(undefined);
    // An undefined flag is left out altogether, like in a record that never had one.
    const stored = { isActive, ...(own !== undefined && { active_Flag: own }) };
    const values = readValues(stored, parts, []);
    expect(values.isActive).toBe(isSent);
    const write = (change: object) =>
      writeTemplate({
        ...{ parts, stored, texts: [], languages: [], isGlobal: false },
        values: { ...values, ...change },
        visitor: {} as Visitor,
      });
    // Without a turn, isActive keeps its stored value even where it disagrees with the flag. Once
    // somebody turns the switch, both take the new value.
    expect(write({})).toMatchObject({ isActive, active_Flag: isSent });
    const turned = { isActive: !isSent };
    expect(write(turned)).toMatchObject({ ...turned, active_Flag: !isSent });
  },
);

it.each([
  ['joins what two people have added', 'MAIL', 'A,C', 'MANAGER,ana@quay.example'],
  ['takes the recipients from whoever has changed the mode', 'SMS', 'A,C', 'ana@quay.example'],
])('%s', (_, mode_Code, event_Codes, to) => {
  const words = ['MANAGER', 'OTHER'];
  const read = (stored: object) =>
    readValues(
      { mode_Code: 'MAIL', event_Codes: 'A', to: '', ...stored },
      partsOf(undefined),
      words,
    );
  // The user has added event B and a colleague C to the opened A, which gives A,C,B in both cases.
  // The recipients are joined only while the mode is the same; with SMS entered, the colleague's
  // MANAGER is dropped.
  const entered = read({ mode_Code, event_Codes: 'A,B', to: 'ana@quay.example' });
  const merged = templateOverLatest(entered, read({}), read({ event_Codes, to: 'MANAGER' }), words);
  expect(merged.events).toEqual(['A', 'C', 'B']);
  expect(writeRecipients(merged.to)).toBe(to);
});

/**
 * Unpacks the bodies by language, so that the comparison does not depend on the order in which
 * they are packed.
 */
const readBodies = ({ body, language_ID }: MasterRow = {}) =>
  unpackTexts(String(language_ID), String(body));

it.each([
  [
    'written in another language',
    {},
    ({ body, language_ID }: MasterRow) => ({
      language_ID: `${String(language_ID)},99`,
      body: `${String(body)}#)-!^Bula`,
    }),
  ],
  ['taken back from all tenants', { isGlobal: true }, () => ({ isGlobal: false })],
])('keeps the languages that an open form lacks of a template that was %s', async (...changes) => {
  const [, before, since] = changes;
  const client = new TestClient({ user: 'admin' });
  const stored = (name: string) =>
    [...templatesOf(client.tenant).values()].find(({ identifier }) => identifier === name) ?? {};
  // Changes the server's own record. This happens once before the form opens and again while it is
  // open, the second time in the role of a colleague.
  Object.assign(stored('WELCOME'), before);
  await client.openEntry('communication/templates');
  await client.click('WELCOME');
  Object.assign(stored('WELCOME'), since(stored('WELCOME')));
  // Read after the colleague's change and before the save, since these are the texts that must
  // survive it.
  const texts = readBodies(stored('WELCOME'));
  await client.type('Identifier', 'NEW_NAME');
  await client.click('Save');
  expect(readBodies(stored('NEW_NAME'))).toEqual(texts);
});
