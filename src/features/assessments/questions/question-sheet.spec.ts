/*
 * Tests how questionsIn turns the rows of a sheet into questions to send or into messages about
 * faults. The tests build on one faultless row and change single cells of it, so that a message
 * can be traced to the changed cells. Messages count the header as row 1, which makes the first
 * row of data row 2.
 */
import { processorTime } from '#testing/processor-time';
import { questionsIn } from './question-sheet';

/**
 * The decimal comma, the apostrophes and the spaces around "Steam" are there to be converted,
 * doubled and trimmed.
 */
const good = {
  'Question Type': 'Normal',
  'Answer Type': 'MCMS',
  Category: 'Safety -> Fire',
  'Randomize Options': 'Yes',
  'Question Marks': '0,5',
  'Question Text': "What's hot?",
  'Correct Answer': '1, 3',
  Option_1: "A flame's tip",
  Option_2: 'Ice',
  Option_3: ' Steam ',
};
/**
 * Five options are read though the good row has three, which leaves two empty ones at the end of
 * its question.
 */
const reading = { domainID: 7, bank: 'Safety, north', optionCount: 5 };
const faultsOf = (...rows: Record<string, string>[]) => questionsIn(rows, reading).faults;

it('reads a question with room for more options, and its category level by level', () => {
  const { faults, records } = questionsIn([good], reading);
  expect(faults).toEqual([]);
  expect(records[0]).toMatchObject({
    domainID: 7,
    questionID: '0',
    questionBankName: 'Safety, north',
    questionMarks: '0.5',
    question: "What''s hot?",
    category: [
      { pearntCategoryName: '', categoryName: 'Safety', isQuestionCategory: false },
      { pearntCategoryName: 'Safety', categoryName: 'Fire', isQuestionCategory: true },
    ],
  });
  expect(records[0]?.options.map(({ option, rightanswer }) => [option, rightanswer])).toEqual([
    ["A flame''s tip", true],
    ['Ice', false],
    ['Steam', true],
    ['', false],
    ['', false],
  ]);
});

const invalid =
  'Invalid Option number in Correct Answer column at row no 2, please refer column header comments.';
const single =
  'Only One Option No should be in Correct Answer column when Answer Type is MCSS at row no 2.';
const noMarks = 'Question Marks column is missing or value is empty at row no 2.';

// Each case gives the changed cells and the messages in their order. '1,' fails because its empty
// second part counts as option 0, and '6,0' fails twice because neither number has an option. The
// marks '1,000' fail because a comma counts as a decimal sign only before one or two final digits.
it.each<[Record<string, string>, string[]]>([
  [{ 'Correct Answer': '1,' }, [invalid]],
  [{ 'Correct Answer': '4' }, [invalid]],
  [{ 'Correct Answer': '6,0' }, [invalid, invalid]],
  [
    { 'Correct Answer': 'x' },
    ['Inappropriate Input in Correct Answer column at row no 2 please refer comment.'],
  ],
  [
    { 'Correct Answer': '1.3' },
    [
      'Correct Answer at row no 2 is the number 1.3. Format the cell as text, then enter the options’ numbers again, with commas between them.',
    ],
  ],
  [{ 'Answer Type': 'mcss', 'Correct Answer': '2,3' }, [single]],
  [
    { 'Question Type': 'True/False', 'Answer Type': 'mcss', 'Correct Answer': '1' },
    ["If Question Type is 'True/False' than Answer Type should be 'MCSS' at row no 2."],
  ],
  [{ 'Question Marks': 'two' }, [noMarks]],
  [{ 'Question Marks': '1,000' }, [noMarks]],
  [{ 'Question Marks': '' }, [noMarks]],
  [{ Option_2: ' Steam' }, ['Options are duplicate at row no 2.']],
  [
    { Option_2: '', Option_3: '', 'Correct Answer': '1' },
    ['Minimum Two Options are required at row no 2.'],
  ],
  [{ Category: '->' }, ['Category column is missing or value is empty at row no 2.']],
])('finds what is wrong with %j', (cells, faults) => {
  expect(faultsOf({ ...good, ...cells })).toEqual(faults);
});

it('takes no option from a stored question', () => {
  // Without a QuestionID, the options 6 and 7 are ignored in silence, so row 2 gives no message.
  // The stored question in row 3 ends at option 6 but is still told 7, since the message names the
  // highest number in the whole sheet.
  const sequence = { ...good, Option_4: 'Rain', Option_6: 'Snow', Option_7: 'Hail' };
  const stored = { ...sequence, QuestionID: '12' };
  expect(faultsOf(sequence, { ...stored, Option_7: '' }, stored)).toEqual([
    'Set the number of options to 7, or the question at row no 3 loses some.',
    'Set the number of options to 7, or the question at row no 4 loses some.',
  ]);
  const { records } = questionsIn([stored], { ...reading, optionCount: 7 });
  expect(records[0]?.options.at(-1)?.option).toBe('Hail');
});

it('numbers rows as the sheet does, and sends none of them while one is wrong', () => {
  const rows = [good, { ...good, 'Question Text': '' }];
  // The first row is good, yet records stays empty because of the second.
  expect(questionsIn(rows, reading)).toEqual({
    records: [],
    needsFile: true,
    faults: ['Question Text column is missing or value is empty at row no 3.'],
  });
});

// Work that grows with the square of the rows would show here, such as a search of the whole sheet
// for its last option at every row.
it('tests thousands of rows at once', () => {
  const rows = Array.from({ length: 5000 }, () => good);
  const time = processorTime(() => {
    expect(questionsIn(rows, reading).records).toHaveLength(5000);
  });
  expect(time).toBeLessThan(1000);
});
