/*
 * Checks which questions are asked for a row, how an answer opens the next question, and how
 * ranges in texts are read. The first two tests run the plans from `boxQuestions` through
 * `stepwiseSelection`; the last one tests the functions for ranges alone.
 */
import { boxQuestions } from '../kitchen-fittings/box-questions';
import { bounds, inRange, widestUpper } from './ranges';
import { stepwiseSelection } from './stepwise-selection';

/** A row with a value for every field. A test can change some of them. */
const row = (values: Readonly<Record<string, string>>) => ({
  Functionality: 'Push',
  DrawerType: 'Inner',
  DesignElement: 'Glass',
  Height: 'C',
  Weight: '30 KG',
  Finish: 'White',
  NominalLength: '450',
  ...values,
});
/**
 * Capitals differ from the default "Inner" on purpose: the design element must be asked for all
 * the same.
 */
const inner = { DrawerType: 'INNER' };
/**
 * These end the list in each case. `slice(1)` drops the weight where the row has none.
 */
const rest = ['Weight', 'Finish', 'NominalLength'];

it.each([
  ['a line', inner, ['DrawerType', 'DesignElement', 'Height', ...rest]],
  ['a line', { DrawerType: 'Outer' }, ['DrawerType', 'Height', ...rest]],
  ['a line', { ...inner, DesignElement: '' }, ['DrawerType', 'Height', ...rest]],
  ['a line', { ...inner, Weight: '' }, ['DrawerType', 'DesignElement', 'Height', ...rest.slice(1)]],
  ['DASQUE', { ...inner, Height: 'M' }, ['Functionality', 'DrawerType', 'Height', ...rest]],
  ['DASQUE', inner, ['Functionality', 'DrawerType', 'Height', 'DesignElement', ...rest]],
  [
    'DASQUE',
    { DrawerType: 'Outer', Height: 'd' },
    ['Functionality', 'DrawerType', 'Height', ...rest],
  ],
  ['BREVOK', inner, ['Functionality', 'DrawerType', 'Height', ...rest]],
])('%s asks of %j: %j', (line, values, fields) => {
  const only = row(values);
  // The row serves as its own answers, so each question that is asked gets one and the selection
  // runs to its end.
  const { questions, found } = stepwiseSelection([only], boxQuestions(line), only);
  expect(questions.map(({ field }) => field)).toEqual(fields);
  expect(found).toEqual([only]);
});

it('opens a question with the answer before it, and offers what that leaves', () => {
  // Only the second row has the height "M", so that answer leaves "60 KG" as the one weight.
  const rows = [row({ Height: 'C' }), row({ Height: 'M', Weight: '60 KG' })];
  // The weight is missing although the finish after it is given, to show that a later answer
  // doesn't count across a gap.
  const answers = { Functionality: 'Push', DrawerType: 'Inner', Height: 'M', Finish: 'White' };
  const { questions, found } = stepwiseSelection(rows, boxQuestions('KMRVEX'), answers);
  // Height offers "M" before "C", unlike the rows. Weight is open but unanswered, so the two
  // questions after it have no options, and "White" is ignored.
  expect(questions.map(({ options, answer }) => [options.map(({ text }) => text), answer])).toEqual(
    [
      [['Push'], 'Push'],
      [['Inner'], 'Inner'],
      [['M', 'C'], 'M'],
      [['60 KG'], ''],
      [[], ''],
      [[], ''],
    ],
  );
  expect(found).toBeUndefined();
});

it('reads ranges, both ends included', () => {
  const rows = ['5-12', '8 - 15', '', 'none', '9.5-15'].map((Weight) => ({ Weight }));
  // 8 lies inside 5-12 and is the lower end of "8 - 15", but it is below 9.5. Texts that are no
  // range never match.
  expect(rows.filter(({ Weight }) => inRange(Weight, 8)).map((one) => one.Weight)).toEqual([
    '5-12',
    '8 - 15',
  ]);
  // The empty text and "none" are skipped, which leaves 5 as the least lower end and 15 as the
  // greatest upper end.
  expect(bounds(rows, 'Weight')).toEqual({ lower: 5, upper: 15 });
  // None of these rows has a height, so there are no limits to give.
  expect(bounds(rows, 'Height')).toBeUndefined();
  // Two ranges share the highest upper end of 15, and both rows are kept in their order.
  expect(widestUpper(rows, 'Weight').map(({ Weight }) => Weight)).toEqual(['8 - 15', '9.5-15']);
});
