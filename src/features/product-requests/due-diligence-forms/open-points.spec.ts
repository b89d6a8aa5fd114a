/*
 * Tests which gaps and faults are found in both forms: conditional questions, e-mail addresses and
 * shareholders' percentages.
 */
import { newRequestLevels } from './new-request-levels';
import { openPoints, openRows } from './open-points';
import { questionnaireLevels } from './questionnaire-levels';

it.each([
  ['misses no number that only some have', 'level2.providePan', '', []],
  ['misses the holding company only where there is one', 'level4.holdingCompanystruct', 'no', []],
  [
    'misses it there',
    'level4.holdingCompanystruct',
    'yes',
    ['LEVEL_NAMEOFHOLDING', 'LEVEL_ADDRESS', 'LEVEL_COUNTRY', 'LEVEL_CITY'],
  ],
])('%s', (_, key, value, missed) => {
  // The level under test is the first number in the key, so "level4.holdingCompanystruct" gives 4.
  const level = Number(/\d+/.exec(key)?.[0]);
  // Answers the other required questions on level 2, so that the first case can expect no point
  // there at all.
  const others = { 'level2.fullLegalName': 'A', 'level2.country': 'B', 'level2.city': 'C' };
  const points = openPoints(questionnaireLevels, { ...others, [key]: value });
  expect(points.filter((one) => one.level === level).map(({ label }) => label)).toEqual(missed);
});

it('finds an address that is none', () => {
  const faults = (address: string) =>
    openPoints(newRequestLevels, { 'level4.CcWorkEmailID': address }).filter(({ fault }) => fault);
  expect(faults('ines(at)foundry.example')).toMatchObject([{ level: 4 }]);
  expect(faults('ines@foundry.example')).toEqual([]);
});

// A comma, a point and a percent sign are all read: 33.4, 33.3 and 33.3 make 100 and pass, while
// 60 and 41 make 101. "half" becomes NaN, which fails the range check just as -5 does.
it.each([
  [['50', '50 %'], undefined],
  [['33,4', '33,3', '33.3'], undefined],
  [['60', '41'], 'SHARES_TOO_MANY'],
  [['-5'], 'SHARE_IMPOSSIBLE'],
  [['half'], 'SHARE_IMPOSSIBLE'],
])('judges shares of %s', (shares, fault) => {
  const shareholders = shares.map((perOwnerShip) => ({ shareHoldname: 'A', perOwnerShip }));
  const points = openRows({ values: {}, certificates: [], persons: [], shareholders });
  // The empty lists yield points too, but without a fault, so the search skips those.
  expect(points.find((one) => one.fault)?.fault).toBe(fault);
});
