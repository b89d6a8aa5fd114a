/*
 * Builds the rows of question spreadsheets as lists of text: a template that has only headings, an
 * export of one bank, and two samples. columnsOf turns an Extent into the heading row; the
 * template takes its extent from the query, the export from the stored questions. cellsOf returns
 * a record keyed by heading, from which the export picks cells in the order of the columns. A
 * heading must therefore be spelled alike in both places, or its column stays empty.
 */
import { categoryPath } from '#demo-server/subjects/assessments/category-store';
import { categoryOf, questionsOf } from '#demo-server/subjects/assessments/question-store';
import type { Call, Tenant } from '#demo-server/world';
import type { StoredQuestion } from '#protocol/assessments/stored-questions';
import { isOn } from '#protocol/is-on';

/** How many columns a sheet has for options and the like. */
interface Extent {
  readonly options: number;
  readonly hasInstruction: boolean;
  readonly hasFeedback: boolean;
  readonly hasOptionFeedback: boolean;
}

function columnsOf(extent: Extent): string[] {
  const places = Array.from({ length: extent.options }, (_, i) => i + 1);
  return [
    'QuestionID',
    'Question Type',
    'Answer Type',
    'Category',
    'Complexity',
    'Question Tags',
    'Randomize Options',
    'Question Marks',
    'Question Text',
    ...(extent.hasInstruction ? ['Question Instruction'] : []),
    ...(extent.hasFeedback ? ['Correct Answer FeedBack', 'InCorrect Answer FeedBack'] : []),
    'Correct Answer',
    ...places.flatMap((place) => [
      `Option_${place}`,
      ...(extent.hasOptionFeedback ? [`Option_FeedBack_${place}`] : []),
    ]),
  ];
}

export function templateSheet({ query }: Call): string[][] {
  const asksFor = (name: string) => isOn(query.get(name));
  // Without NoOfOptions this is Number(null), so 0, and a text that is no number gives NaN.
  // Array.from makes an empty list of either, and the sheet ends with "Correct Answer".
  return [
    columnsOf({
      options: Number(query.get('NoOfOptions')),
      hasInstruction: asksFor('QuestionInstruction'),
      hasFeedback: asksFor('QuestionLevelFeedback'),
      hasOptionFeedback: asksFor('OptionsLevelFeedback'),
    }),
  ];
}

/** The rows of a spreadsheet with a bank's questions. */
export function questionSheet({ query, tenant }: Pick<Call, 'query' | 'tenant'>): string[][] {
  const name = query.get('QuestionBankName');
  const own = questionsOf(tenant).all.filter((one) => one.questionBankName === name);
  // The question with the most options sets the width for all rows. The 2 keeps two option columns
  // for an empty bank, where Math.max would otherwise return -Infinity.
  const options = Math.max(2, ...own.map((one) => one.options.length));
  const columns = columnsOf({
    options,
    hasInstruction: true,
    hasFeedback: true,
    hasOptionFeedback: true,
  });
  const rows = own.map((question) => cellsOf(tenant, question));
  // A question with two options in a sheet for four has no key such as Option_3, so those cells
  // become "" and the row keeps its length.
  return [columns, ...rows.map((cells) => columns.map((column) => cells[column] ?? ''))];
}

/** A question's row. The import wants a right answer, also where a question has none. */
function cellsOf(
  tenant: Tenant,
  question: StoredQuestion,
): Readonly<Record<string, string | undefined>> {
  const { options } = question;
  // Places count from 1, as in the headings: if the first and third options are right, this is [1,
  // 3] and the cell reads "1,3". With no right option the join gives "", which falls back to "1".
  const right = options.flatMap((one, i) => (isOn(one.rightanswer) ? [i + 1] : []));
  return {
    QuestionID: String(question.questionID),
    'Question Type': question.questionType,
    'Answer Type': question.answerType,
    Category: categoryPath(tenant, categoryOf(question)).join('->'),
    Complexity: question.complexity,
    'Question Tags': question.questionTags,
    'Randomize Options': isOn(question.randomizeOptions) ? 'Yes' : 'No',
    'Question Marks': String(question.questionMarks ?? ''),
    'Question Text': question.question,
    'Question Instruction': question.questionInstruction,
    'Correct Answer FeedBack': question.correctAnsweredFeedback,
    'InCorrect Answer FeedBack': question.inCorrectAnsweredFeedback,
    'Correct Answer': right.join() || '1',
    ...Object.fromEntries(
      options.flatMap(({ option, optionFeedback }, i) => [
        [`Option_${i + 1}`, option],
        [`Option_FeedBack_${i + 1}`, optionFeedback],
      ]),
    ),
  };
}

const heads = [
  ...['Question Type', 'Answer Type', 'Category', 'Complexity', 'Randomize Options'],
  ...['Question Marks', 'Question Text', 'Correct Answer', 'Option_1', 'Option_2', 'Option_3'],
];
/**
 * The cells follow the order of heads. The sample with mistakes relies on it: it replaces cell 7,
 * the right answer, with a fifth option where there are only three, and empties cell 5, the marks.
 */
const good = [
  ['Normal', 'MCSS', 'Safety -> Fire', 'Easy', 'Yes', '1', 'What burns?', '1', 'Rope', 'Sand', ''],
  ['Normal', 'MCMS', 'Safety->Ice', 'Hard', 'No', '2', 'What melts?', '1,3', 'Ice', 'Sand', 'Snow'],
];

/** Spreadsheets to try, by name: one that can be imported, and one with mistakes. */
export const samples: Readonly<Record<string, readonly (readonly string[])[]>> = {
  'Sample.xlsx': [heads, ...good],
  'Mistakes.xlsx': [heads, ...good.flatMap((row) => [row, row.with(7, '5'), row.with(5, '')])],
};
