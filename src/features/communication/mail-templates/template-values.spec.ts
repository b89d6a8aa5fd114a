import type { Visitor } from '#core/visitor';
import { partsOf, readValues, writeTemplate } from './template-values';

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
