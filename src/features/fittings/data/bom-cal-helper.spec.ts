/*
 * Checks the functions that turn a calculator's packed data into rows, choices, filters and merged
 * articles, and those that find a way through the tree of topics. Most cases stand in tables of
 * input and expected result, chosen for the edges: short rows, repeated values, missing parents
 * and loops. The functions get all they need as arguments, so the tests don't depend on each
 * other.
 */
import { FormBuilder, Validators } from '@angular/forms';
import type { CalcTopic } from '#protocol/fittings/records';
import { BomCalHelper } from './bom-cal-helper';

/**
 * In the inputs "," parts the rows, in the outputs "*~" does, and "~|" parts the columns in both.
 * The first row of inputs belongs to the first group of outputs, and so on.
 */
const record = {
  CalCode: 'Fol var',
  InputMaster: 'Drawer Type~|Height',
  InputData: 'Inner~|M,Outer~| D ,Short',
  OutputMaster: 'Child Article No~|Child Qty',
  OutputData: 'A1~|2*~A2~|1~|more*~',
};

// "more" has no column and is dropped. "Short" has no height, so that key is absent. Its group is
// the empty text after the last "*~", which gives an empty article number and no quantity.
it('unpacks rows, also those that are shorter than their header', () => {
  const [set] = BomCalHelper.getFlatData([record]);
  expect(set).toEqual({
    calCode: 'Folvar',
    data: [
      { DrawerType: 'Inner', Height: 'M', ChildArticleNo: 'A1', ChildQty: '2' },
      { DrawerType: 'Outer', Height: 'D', ChildArticleNo: 'A2', ChildQty: '1' },
      { DrawerType: 'Short', ChildArticleNo: '' },
    ],
  });
  // Without inputs there is still one row, and the mark "-" replaces the "X" from the data.
  const outputs = { OutputMaster: 'SUB-ChildArticleNo', OutputData: 'X' };
  const [marked] = BomCalHelper.getFlatData([{ CalCode: 'Folvar', ...outputs }]);
  expect(marked?.data).toEqual([{ 'SUB-ChildArticleNo': '-' }]);
});

// Heights go by their fixed order, with unknown ones such as "X" last. Lengths are sorted as
// texts, so "100" comes before "45". "Silkgrey" equals "Silk grey" without its blank, and the
// first spelling stays.
it.each([
  ['Height', ['d', 'X', 'C', '', 'M', 'F'], ['M', 'C', 'F', 'd', 'X']],
  ['Length', ['45', '100', '45', '9'], ['100', '45', '9']],
  ['Finish', ['Silk grey', 'Silkgrey', 'Oak'], ['Oak', 'Silk grey']],
])('offers each %s once, in its order', (column, values, expected) => {
  // The row without the column and the empty value must not become choices.
  const rows = [...values.map((value) => ({ [column]: value })), {}];
  const { [column]: options } = BomCalHelper.getUniqueArrayData(rows, [column]);
  expect(options?.map(({ text }) => text)).toEqual(expected);
});

it('fails for a column that no row has', () => {
  // Only rows that lack the column cause the error; an empty list of rows doesn't.
  expect(() => BomCalHelper.getUniqueArrayData([{ Height: 'M' }], ['Width'])).toThrow('Width');
});

// Each blank counts, so two don't match one, but capitals don't matter. For tall units a value
// must equal an entry of the list. The last case has a single text instead of a list, and "200"
// must not match as a part of "2000".
it.each([
  ['Soft Close', 'SOFT CLOSE', '', true],
  ['Soft Close', 'SOFT  CLOSE', '', false],
  [['2000'], '2000', 'TALLUNITS', true],
  [['2000'], '200', 'TALLUNITS', false],
  ['2000', '200', 'TALLUNITS', false],
])('compares %j with %s in "%s": %s', (Values, value, calculator, fits) => {
  const found = BomCalHelper.flexFilter([{ A: value }], [{ Field: 'A', Values }], calculator);
  expect(found).toHaveLength(fits ? 1 : 0);
});

it('merges equal articles, and says how many of each description came first', () => {
  const row = (ChildArticleNo: string, ChildArticleDescription: string, ChildQty: string) => ({
    ChildArticleNo,
    ChildArticleDescription,
    ChildQty,
  });
  // K1 adds up to 2 + 3 + 1 = 6. Its last row repeats the description "A", so that 1 goes into the
  // sum but not into the text. K2 occurs once and keeps its plain description.
  const rows = [row('K1', 'A', '2'), row('K2', 'B', '1'), row('K1', 'C', '3'), row('K1', 'A', '1')];
  expect(BomCalHelper.getDuplicateValueMerge(rows)).toEqual([
    row('K1', 'A(2),C(3)', '6'),
    row('K2', 'B', '1'),
  ]);
});

it('writes weights as the data does', () => {
  const filters = [{ Field: 'WeightCaryingCapacity', Values: '30kg' }];
  const write = (value: string) =>
    BomCalHelper.appendKg(filters, [{ WeightCaryingCapacity: value }])[0]?.Values;
  // The first row decides: if its weight has the unit, "30kg" is rewritten as "30 KG", otherwise
  // the filter stays as it is.
  expect([write('45 Kg'), write('45')]).toEqual(['30 KG', '30kg']);
});

// Topic 5 has a parent that doesn't exist, so its trail begins with itself. Topics 6 and 7 are
// each other's parents, and the trail stops before 7 would come again.
it.each([
  [3, 'Top > Group > Leaf'],
  [1, 'Top'],
  [5, 'Orphan'],
  [7, 'Hen > Egg'],
  [99, ''],
])('leads to topic %s by "%s"', (id, path) => {
  // Ids come as numbers and as texts, and both must match.
  const topic = (topicID: number | string, parentID: number | string, name: string): CalcTopic => ({
    topicID,
    parentID,
    name,
  });
  const topics = [
    ...[topic('1', '0', 'Top'), topic(2, '1', 'Group'), topic(3, 2, 'Leaf')],
    ...[topic(5, 4, 'Orphan'), topic(6, 7, 'Hen'), topic(7, 6, 'Egg')],
  ];
  const trail = BomCalHelper.getHierarchyTopicData(topics, id);
  expect(BomCalHelper.createHierarchyTopic(trail)).toBe(path);
});

// The id -1 goes up one level: from A, B, C to B, with A above it. From a trail of one entry it
// leads above the top and stays -1. An id that isn't in the trail gets an empty one.
it.each([
  [-1, 3, { id: 2, name: 'B', bredcrumData: [{ ID: 1, label: 'A' }] }],
  [-1, 1, { id: -1, name: '', bredcrumData: [] }],
  [2, 3, { id: 2, name: '', bredcrumData: [{ ID: 1, label: 'A' }] }],
  [9, 3, { id: 9, name: '', bredcrumData: [] }],
])('leads by a step to %s on a trail of %s', (id, length, expected) => {
  const trail = ['A', 'B', 'C'].map((label, i) => ({ ID: i + 1, label })).slice(0, length);
  const click = { id, name: '', length, bredcrumData: trail };
  expect(BomCalHelper.breadcrumb(click)).toEqual({ ...expected, length });
  // The trail that was passed in must keep its entries.
  expect(trail).toHaveLength(length);
});

it('finds a topic by its id, else by the last word of the address', () => {
  const topics: CalcTopic[] = [
    { topicID: 1, parentID: '0', name: 'Top', path: 'top' },
    { topicID: '3', parentID: 1, name: 'Last', sequence: '10' },
    { topicID: 2, parentID: '1', name: 'First', sequence: 9 },
  ];
  // Gives the length of the trail and the number of topics directly below.
  const find = (topicID: string) => {
    const found = BomCalHelper.checkTopicIDAndGetData(topics, { topicID }, 'top');
    return [found.bredcrumData, found.data].map((list) => list.length);
  };
  // An empty id falls back to the word "top", which has two topics below. "none" isn't a number
  // and counts as 0, so only the top topic is below it.
  expect([find('2'), find(''), find('none')]).toEqual([
    [2, 0],
    [1, 2],
    [0, 1],
  ]);
  const below = BomCalHelper.filterData(BomCalHelper.setOjectParam(topics, 1, true));
  // The sequence is compared as a number: 9 comes before "10", which as texts would be the other
  // way round.
  expect(below.map(({ name }) => name)).toEqual(['First', 'Last']);
  expect(BomCalHelper.filterData(BomCalHelper.setOjectParam(topics, 3))).toEqual([topics[1]]);
});

it('makes a form out of columns, and one rule out of several', () => {
  const form = BomCalHelper.createControl(['NominalLength', 'Height'], new FormBuilder());
  expect(form.value).toEqual({ nominalLength: null, height: null });
  const rules = [Validators.minLength(1), Validators.pattern(/^\d+$/)];
  const control = form.controls['height'];
  control?.setValidators(BomCalHelper.bindValidations(rules.map((validator) => ({ validator }))));
  control?.setValue('450 mm');
  // The text is long enough for the first rule, so only the second reports an error.
  expect(Object.keys(control?.errors ?? {})).toEqual(['pattern']);
  expect(BomCalHelper.bindValidations([])).toBeNull();
});
