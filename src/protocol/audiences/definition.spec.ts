/*
 * Pins the exact texts that carry one side of an audience to the server, and the way back from
 * stored rows. A side starts as emptySide with a few members replaced, so each expectation shows
 * what those members change and what the empty ones still write. The last test closes the circle
 * by writing out again what it has read.
 */
import {
  audienceFilterString,
  audienceMastersString,
  emptySide,
  filterKinds,
  readSide,
} from '#protocol/audiences/definition';

const { authorities, pickedCodes, names, emails, joined, registered, typedCodes } = filterKinds;

it('writes all kinds of filters, also those without values', () => {
  expect(audienceFilterString(emptySide)).toBe(
    `${authorities}|,${pickedCodes}|,${names}|,${emails}|,${joined}|null~null,${registered}|null~null,${typedCodes}|`,
  );
  // Each picked id gets its own closing "~", while typed text only has its commas replaced: "ann,
  // bob" becomes "ann~ bob" and keeps its space. An open end of a period is written as "null".
  const side = {
    ...emptySide,
    authorities: new Set(['101', '102']),
    names: 'ann, bob',
    joined: { from: '2020-01-31', to: '' },
  };
  expect(audienceFilterString(side)).toBe(
    `${authorities}|101~102~,${pickedCodes}|,${names}|ann~ bob,${emails}|,${joined}|01-31-2020~null,${registered}|null~null,${typedCodes}|`,
  );
});

const value = (MasterDataID: number, ParentID: string | null = null) => ({
  MasterDataID,
  MasterDataName: '',
  ParentMasters: null,
  ParentID,
});
/**
 * Only the master shown as a tree repeats a value for each parent, so 5 with the parents "3,4" is
 * written as "5~5". Value 31 has the same parents but appears once, and master 8 drops out because
 * nothing in it is ticked.
 */
const masters = [
  { KeyID: 7, KeyName: '', FilterCol: [value(31, '3,4'), value(32), value(33)] },
  { KeyID: 8, KeyName: '', FilterCol: [value(50)] },
  { KeyID: 9, KeyName: '', TypeOfView: 'TreeView' as const, FilterCol: [value(5, '3,4')] },
];

// The masters decide the order, not the ticks: 32 ticked before 31 still gives "31~32".
it.each([
  [[], '', ''],
  [['32', '31'], '7|31~32,', '31,32,'],
  [['31', '5'], '7|31,9|5~5,', '31,5,5,'],
])('writes the ticks %j by masters and bare', (ticked, saved, tried) => {
  expect(audienceMastersString(masters, new Set(ticked), 'saved')).toBe(saved);
  expect(audienceMastersString(masters, new Set(ticked), 'tried')).toBe(tried);
});

it('reads back what is stored, in any case, and loses nothing', () => {
  const side = readSide(
    [{ Ref_UserMasterData_ID: 31 }, { Ref_UserMasterData_ID: '5' }],
    [
      { Filter_Code: authorities.toLowerCase(), Value: 101 },
      { Filter_Code: pickedCodes.toLowerCase(), Value: 'E7' },
      { Filter_Code: names.toLowerCase(), Value: 'ann' },
      { Filter_Code: names, Value: 'bob' },
      { Filter_Code: joined, Date_From: '2020-01-31T00:00:00', Date_To: '' },
    ],
  );
  // Every stored name brings its own comma, the last one too, which is why the text ends in "bob,"
  // and is written back as "ann~bob~".
  expect(side).toEqual({
    ...emptySide,
    authorities: new Set(['101']),
    pickedCodes: ['E7'],
    names: 'ann,bob,',
    joined: { from: '2020-01-31', to: '' },
    ticked: new Set(['31', '5']),
  });
  expect(audienceFilterString(side)).toContain(`${names}|ann~bob~,`);
});
