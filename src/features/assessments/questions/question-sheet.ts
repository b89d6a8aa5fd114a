/*
 * Turns the rows of a question sheet into questions to send, or into messages about what is wrong
 * with them. questionsIn reads the cells and options of each row, has them tested, and builds the
 * questions only if no row has a fault, so a sheet is taken whole or not at all. The building step
 * tests nothing itself and relies on that order. Marks and category paths are read by the same
 * functions in the tests and in the building, so both agree on what a cell means.
 */
import type { SentQuestion } from '#protocol/assessments/stored-questions';
import type { SheetRow } from '#ui/sheets/read-sheets';
import { hasTwins } from './question-faults';
import { categoryPath, marksIn } from './question-record';

interface Reading {
  readonly domainID: number;
  readonly bank: string;
  /** The number of options to read. Columns beyond it are ignored. */
  readonly optionCount: number;
}

/** The mandatory columns, with their names in messages. */
const needed = {
  'Answer Type': 'Answer Type',
  Category: 'Category',
  'Randomize Options': 'Randomize Options Tags Type',
  'Question Marks': 'Question Marks',
  'Question Text': 'Question Text',
} as const;

const isMissing = (column: string, row: number) =>
  `${column} column is missing or value is empty at row no ${row}.`;

/** A text with doubled quotes, since the service would take a single one for its end. */
const doubled = (text: string) => text.replaceAll("'", "''");

const namesIn = (path: string) =>
  path
    .split('->')
    .map((name) => name.trim())
    .filter(Boolean);

/** The questions in a sheet, and all faults. Row 1 is the header. */
export function questionsIn(
  rows: readonly SheetRow[],
  reading: Reading,
): {
  readonly records: readonly SentQuestion[];
  readonly faults: readonly string[];
  /** Whether there are faults that another number of options doesn't mend. */
  readonly needsFile: boolean;
} {
  // Taken over the whole sheet, so that one new setting serves all rows. Without rows it is
  // -Infinity, but then no message uses it.
  const mostOptions = Math.max(...rows.map(lastOption));
  const read = rows.map((cells, i) => {
    // A missing cell and a blank one both read as an empty text, so later steps needn't tell them
    // apart.
    const cell = (column: string) => cells[column]?.trim() ?? '';
    const options = Array.from({ length: reading.optionCount }, (_, at) =>
      cell(`Option_${at + 1}`),
    );
    // Only rows with a QuestionID are held to this, since a stored question would lose options;
    // elsewhere, further columns are ignored. With 5 options to read, a text in Option_7 cuts the
    // row. Its other faults show only once the number fits.
    const isCut = cell('QuestionID') !== '' && lastOption(cells) > reading.optionCount;
    const faults = isCut
      ? [
          `Set the number of options to ${mostOptions}, or the question at row no ${i + 2} loses some.`,
        ]
      : rowFaults(cell, options, i + 2);
    return { cell, options, faults, isCut };
  });
  const faults = read.flatMap((one) => one.faults);
  const records = faults.length
    ? []
    : read.map(({ cell, options }) => questionOf(cell, options, reading));
  // If all faulty rows are merely cut, this is false, since a higher number of options is enough.
  return { records, faults, needsFile: read.some((one) => !one.isCut && one.faults.length) };
}

/** The number of the last option with a text. */
function lastOption(cells: SheetRow): number {
  // The pattern covers the whole column name, so Option_FeedBack_2 counts as 0, as does an option
  // without a text.
  const filled = Object.entries(cells).map(([column, text]) =>
    text?.trim() ? Number(/^Option_(\d+)$/.exec(column)?.[1] ?? 0) : 0,
  );
  // The 0 stands for rows without options; without it, an empty row would give -Infinity.
  return Math.max(0, ...filled);
}

type Cell = (column: string) => string;

function rowFaults(cell: Cell, options: readonly string[], row: number): string[] {
  const missing = (column: keyof typeof needed) => {
    const text = cell(column);
    // Category and marks must be readable, not just filled: '->' holds no name, and 'two' is no
    // number. Marks of 0 pass, since marksIn returns them as the text '0'.
    const isThere =
      column === 'Category'
        ? namesIn(text).length
        : column === 'Question Marks'
          ? marksIn(text)
          : text;
    return isThere ? [] : [isMissing(needed[column], row)];
  };
  // The order here is the order of the messages. Twins are looked for only among at least two
  // filled options, so a row gets one message about its options at most.
  return [
    ...typeFaults(cell, row),
    ...Object.keys(needed).flatMap((column) => missing(column as keyof typeof needed)),
    ...(options.filter(Boolean).length < 2
      ? [`Minimum Two Options are required at row no ${row}.`]
      : hasTwins(options)
        ? [`Options are duplicate at row no ${row}.`]
        : []),
    ...answerFaults(cell, options, row),
  ];
}

function typeFaults(cell: Cell, row: number): string[] {
  const [type, answers] = [cell('Question Type'), cell('Answer Type')];
  if (!type) return [isMissing('Question Type', row)];
  // An empty answer type passes here because the mandatory columns report it already. The
  // comparison is exact, so 'mcss' is a fault for True/False.
  if (type !== 'True/False' || !answers || answers === 'MCSS') return [];
  return [`If Question Type is 'True/False' than Answer Type should be 'MCSS' at row no ${row}.`];
}

/**
 * Takes option numbers from 1, separated by commas, and gives one message for each wrong part:
 * with three options, '6,0' yields two.
 */
function answerFaults(cell: Cell, options: readonly string[], row: number): string[] {
  const text = cell('Correct Answer');
  if (!text) return [isMissing('Correct Answer', row)];
  const parts = text.split(',');
  // Small letters count too. The numbers themselves aren't tested until there is only one.
  if (cell('Answer Type').toUpperCase() === 'MCSS' && parts.length > 1) {
    return [
      `Only One Option No should be in Correct Answer column when Answer Type is MCSS at row no ${row}.`,
    ];
  }
  return parts.flatMap((part) => {
    if (Number.isNaN(Number(part))) {
      return `Inappropriate Input in Correct Answer column at row no ${row} please refer comment.`;
    }
    // Where decimals have a comma, spreadsheets take the options 1,3 for a number.
    if (Number(part) % 1) {
      return `Correct Answer at row no ${row} is the number ${part}. Format the cell as text, then enter the options’ numbers again, with commas between them.`;
    }
    // This rejects places outside the list as well as options without a text. An empty part, as in
    // '1,', becomes 0 and so place -1, which holds nothing.
    return options[placeIn(part)]
      ? []
      : `Invalid Option number in Correct Answer column at row no ${row}, please refer column header comments.`;
  });
}

/** The place of an option, from 0, for its number in the sheet. */
const placeIn = (part: string) => Number(part) - 1;

function questionOf(
  cell: Cell,
  options: readonly string[],
  { bank, domainID }: Reading,
): SentQuestion {
  // '1, 3' gives the places 0 and 2, since Number ignores the spaces. A number given twice counts
  // once.
  const right = new Set(cell('Correct Answer').split(',').map(placeIn));
  return {
    domainID,
    questionID: cell('QuestionID') || '0',
    questionBankName: bank,
    question: doubled(cell('Question Text')),
    questionInstruction: cell('Question Instruction'),
    correctAnsweredFeedback: cell('Correct Answer FeedBack'),
    inCorrectAnsweredFeedback: cell('InCorrect Answer FeedBack'),
    questionTags: cell('Question Tags'),
    questionMarks: marksIn(cell('Question Marks')),
    questionType: cell('Question Type'),
    answerType: cell('Answer Type'),
    randomizeOptions: cell('Randomize Options'),
    category: categoryPath(namesIn(cell('Category'))),
    complexity: cell('Complexity'),
    options: options.map((option, i) => ({
      option: doubled(option),
      optionImage: '',
      optionsFeedback: cell(`Option_FeedBack_${i + 1}`),
      rightanswer: right.has(i),
      matchTheOption: [],
    })),
    attachment: [],
  };
}
