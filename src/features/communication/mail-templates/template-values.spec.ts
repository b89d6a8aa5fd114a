import type { Visitor } from '#core/visitor';
import { writeRecipients } from '../texts/recipients';
import { partsOf, readValues, templateOverLatest, writeTemplate } from './template-values';

it.each([
  [false, true, false],
  [true, true, true],
  [undefined, false, false],
])(
  'keeps a mail with the switch %s as it is, unless somebody turns it',
  (own, isActive, isSent) => {
    const parts = partsOf(undefined);
    const stored = { isActive, ...(own !== undefined && { active_Flag: own }) };
    const values = readValues(stored, parts, []);
    expect(values.isActive).toBe(isSent);
    const write = (change: object) =>
      writeTemplate({
        ...{ parts, stored, texts: [], languages: [], isGlobal: false },
        values: { ...values, ...change },
        visitor: {} as Visitor,
      });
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
  const entered = read({ mode_Code, event_Codes: 'A,B', to: 'ana@quay.example' });
  const merged = templateOverLatest(entered, read({}), read({ event_Codes, to: 'MANAGER' }), words);
  expect(merged.events).toEqual(['A', 'C', 'B']);
  expect(writeRecipients(merged.to)).toBe(to);
});
