/*
 * Checks the pure functions that read a stored question into a draft, change it and turn it into
 * request fields, and the conversion of colours. No page or server takes part. Drafts come from
 * newQuestion or draftOf and are judged mainly by what questionContent makes of them.
 */
import type { FeedbackSurveyOption, SurveyQuestionRow } from '#protocol/surveys/form-builder';
import {
  draftOf,
  newOption,
  newQuestion,
  questionContent,
  questionOverLatest,
  renumber,
  withCategory,
  withReports,
  withShape,
} from './question-draft';
import { pickedColor, storedColor } from './wire-color';

const options = (...names: string[]): FeedbackSurveyOption[] =>
  names.map((Name, i) => ({ ID: i + 1, Name }));
/**
 * Ids count from 1 in this order, so the order matters: the tests rely on 5 for “Rating”, 6 for
 * “Matrix” and 1 for “Slider”.
 */
const offered = {
  types: options('One', 'Several', 'Yes or no', 'Words', 'Rating', 'Matrix'),
  forms: options('After it'),
  categories: options('Place'),
  shapes: options('Slider', 'Stars'),
  reports: options('Pie Chart', 'Bar Chart', 'Table'),
};
const rows = (...texts: string[]) => texts.map((text, key) => ({ ...newOption, key, text }));

it('numbers all rows when one is added, and none when one is removed', () => {
  const three = renumber(rows('A', ' ', 'B'));
  const left = three.toSpliced(1, 1);
  // Three rows got the places 0, 1 and 2 with IncDec 3 - 1 = 2. Without the middle one, 0 and 2
  // remain as they were.
  expect(left.map(({ minMax, IncDec }) => [minMax, IncDec])).toEqual([
    [0, 2],
    [2, 2],
  ]);
  // The blank row is left out, as it has no id yet.
  const content = questionContent({ ...newQuestion(1), options: three }, offered);
  expect(content.QuestionOptionText).toBe(
    '[{"ID":0,"Name":"A","minMax":0,"IncDec":2},{"ID":0,"Name":"B","minMax":2,"IncDec":2}]',
  );
  expect(questionContent(newQuestion(1), offered).QuestionOptionText).toBe('[]');
});

it('sends a slider as two labels, other shapes as their rows', () => {
  const slider = { ...newQuestion(5), start: 'Never', end: 'Often' };
  expect(questionContent(slider, offered)).toMatchObject({
    RatingShape: '[{"ID":1,"Name":"Slider"}]',
    QuestionOptionText:
      '[{"ID":0,"Name":"Never","minMax":0,"IncDec":0},{"ID":0,"Name":"Often","minMax":0,"IncDec":0}]',
    StartFrom: 'Never',
    EndTo: 'Often',
  });
  // The rows are added after withShape, which would clear them along with the labels and the
  // colour.
  const stars = { ...withShape({ ...slider, color: 'rgb(1,2,3)' }, 2), options: rows('Good') };
  expect(questionContent(stars, offered)).toMatchObject({
    RatingShape: '',
    StartFrom: '',
    EndTo: '',
    Color: 'rgb(203,160,160)',
    QuestionOptionText: '[{"ID":0,"Name":"Good","minMax":0,"IncDec":0}]',
  });
});

it('keeps the last reports when none is chosen, and empties both form and category', () => {
  // The empty choice changes reportIDs but not lastReportIDs, so checkField is empty while
  // SelectedReportType still has 1 and 3.
  const draft = withReports(withReports(newQuestion(1), [1, 3]), []);
  const { checkField, SelectedReportType } = questionContent(draft, offered);
  expect(checkField).toEqual([]);
  expect(SelectedReportType?.map(({ ID }) => ID)).toEqual([1, 3]);
  expect(withCategory({ ...draft, formID: 1, categoryID: 1 }, 0)).toMatchObject({
    formID: 0,
    categoryID: 0,
  });
});

it('reads a stored question however its numbers are written, and gives its ids back', () => {
  const row: SurveyQuestionRow = {
    QuestionID: '7',
    QuestionName: '<b>Room?</b>',
    QuestionTypeID: '6',
    DetailID: '1',
    QuestionCategoryID: 1,
    QReportType: '1, 3',
    QuestionOptionColumnData: [
      { ID: 4, Name: 'Today' },
      { ID: 5, Name: ' ' },
    ],
    OtherComments: 'More?',
    ColumnID: '44',
    QuestionOptionID: '33',
    QCompulsory: 'Yes',
  };
  const draft = draftOf(row);
  // The row has no QuestionOptionRowData at all. The blank column with id 5, in contrast, is
  // stored and therefore sent back.
  expect(draft.options).toHaveLength(1); // an empty one to fill in
  expect(questionContent(draft, offered)).toMatchObject({
    QuestionID: 7,
    QuestionOptionID: '33',
    ColumnID: '44',
    ColumnText:
      '[{"ID":4,"Name":"Today","minMax":0,"IncDec":0},{"ID":5,"Name":" ","minMax":0,"IncDec":0}]',
    OtherComments: 'More?',
    Compulsory: true,
    SelectedReportType: [
      { ID: 1, Name: 'Pie Chart' },
      { ID: 3, Name: 'Table' },
    ],
  });
  expect(questionContent(newQuestion(1), offered)).not.toHaveProperty('ColumnID');
});

it.each([
  ['rgb(203,160,160)', '#cba0a0'],
  ['rgb(0, 9, 300)', '#0009ff'],
  ['#ABCDEF', '#abcdef'],
  ['tomato', ''],
])('picks %s as "%s"', (stored, picked) => {
  // Parts above 255 are capped, so 300 becomes ff, and a colour given by name yields an empty
  // string.
  expect(pickedColor(stored)).toBe(picked);
  if (picked) expect(pickedColor(storedColor(picked))).toBe(picked);
});

it('keeps the options that a colleague has added, renamed or removed since', () => {
  // The first character is the id, with * for an option not stored yet, and the rest is the name:
  // “2Worse” is option 2, “Worse”.
  const optionsOf = (...names: readonly string[]) =>
    names.map((one, minMax) => ({
      ID: one.startsWith('*') ? 0 : Number(one[0]),
      Name: one.slice(1),
      minMax,
      IncDec: names.length - 1,
    }));
  const read = (...names: readonly string[]) =>
    draftOf({
      QuestionID: 7,
      QuestionName: 'How?',
      QuestionTypeID: 1,
      DetailID: 1,
      QuestionCategoryID: 1,
      QuestionOptionRowData: optionsOf(...names),
    });
  const opened = read('1Good', '2Bad', '3Awful');
  const entered = { ...read('1Good', '2Worse', '3Awful', '*None', '*Some'), isNeeded: true };
  // "None" was stored by a save that got no answer.
  const latest = read('1Great', '2Bad', '4None', '5Fine');
  // Option 1 takes the colleague's name and 2 the user's, as one side changed each. 3 goes, since
  // the colleague removed it and the user left it alone. “None” has no id but the text of the new
  // 4, so it takes that id instead of appearing twice. “Some” stays new, “Fine” is added, and the
  // places are counted afresh.
  const merged = questionOverLatest(entered, opened, latest);
  expect(merged.isNeeded).toBe(true);
  expect(merged.options.map(({ ID, minMax, text }) => [ID, text, minMax])).toEqual([
    [1, 'Great', 0],
    [2, 'Worse', 1],
    [4, 'None', 2],
    [0, 'Some', 3],
    [5, 'Fine', 4],
  ]);
});
