/*
 * Makes the question banks with which the demo starts: a small one that covers the question types,
 * a very large one, and one for each pair of place and year. Most questions are computed from
 * their position, so every start gives the same text. Helpers build questions with the id 0, and
 * the last step flattens the banks into one list, where each question gets its bank's name, its
 * final id and its category.
 */
import type { KeptQuestion } from '#demo-server/subjects/assessments/question-store';
import {
  answerTypes,
  type BankOption,
  type BankQuestion,
  questionTypes,
} from '#protocol/assessments/question-banks';

/** Banks with a few questions each. */
const places = ['Gate', 'Yard', 'Quay', 'Crane', 'Hold', 'Bridge', 'Workshop'];
const years = [2022, 2023, 2024, 2025, 2026];

const option = (text: string, rightanswer = false): BankOption => ({
  option: text,
  optionImage: '',
  optionFeedback: '',
  rightanswer,
  matchTheOption: [],
});

/** Options with the places of the right options that they belong to. */
function matched(
  right: readonly string[],
  options: Readonly<Record<string, readonly number[]>>,
): BankOption[] {
  // Each option carries the full list of targets and marks its own by position. With the targets
  // 'Burning pallets' and 'Burning paint', Water with [0] is right for the first and wrong for the
  // second, while Foam with [0, 1] is right for both.
  return Object.entries(options).map(([text, own]) => ({
    ...option(text),
    matchTheOption: right.map((target, i) => ({ option: target, rightanswer: own.includes(i) })),
  }));
}

/**
 * The first text is the right answer and the others are wrong. An empty list would leave a single
 * right option without text, so callers that pass one must supply their own options.
 */
const choice = (question: string, [right = '', ...wrong]: readonly string[]): BankQuestion => ({
  questionID: 0,
  questionType: questionTypes.normal,
  answerType: answerTypes.one,
  question,
  options: [option(right, true), ...wrong.map((text) => option(text))],
});

/** One of each type, and one with every sign that gets lost easily. */
const safety: readonly BankQuestion[] = [
  {
    ...choice('What does a load do when the truck brakes?', ['It goes on', 'It stops at once']),
    questionImage: '~/assets/demo/truck.svg',
    questionInstruction: 'Think of a cup on a dashboard.',
    correctAnsweredFeedback: 'So tie it down.',
    inCorrectAnsweredFeedback: 'It goes on at 50 km/h.',
    questionTags: 'load, truck',
  },
  {
    ...choice('Which of these belong on a truck?', []),
    answerType: answerTypes.several,
    options: [
      option('Straps without cuts', true),
      option('Mats that don’t slip', true),
      option('Good hope'),
    ],
    attachment: [
      { attachmentName: 'crane-signals.pdf', attachmentImage: '~/media/crane-signals.pdf' },
    ],
  },
  {
    ...choice('A fire extinguisher is checked every year.', ['True', 'False']),
    questionType: 'True/False',
  },
  {
    ...choice('You secure a load alone. In which order?', []),
    questionType: questionTypes.sequence,
    options: ['Look at the floor', 'Close the gaps', 'Put the straps on'].map((text) =>
      option(text),
    ),
  },
  {
    ...choice('What holds what?', []),
    questionType: questionTypes.match,
    options: matched(['Chains', 'A net'], { 'Steel pipes': [0], 'Boxes of glass': [1] }),
  },
  {
    ...choice('What puts out what?', []),
    questionType: questionTypes.match,
    answerType: answerTypes.several,
    mtcType: 'Nonlinear',
    options: matched(['Burning pallets', 'Burning paint'], {
      Foam: [0, 1],
      Water: [0],
      'Carbon dioxide': [1],
    }),
  },
  {
    ...choice('May it travel with food?', []),
    questionType: questionTypes.group,
    options: matched(['It may', 'It may not'], { Paper: [0], Tiles: [0], Pesticide: [1] }),
  },
  choice('It’s 5% steeper, and the driver’s speed is < 10 km/h. What’s "safe" + sound?', [
    'The driver\'s belt & the "low" gear',
    '100% trust',
  ]),
];

/** How far ships get. */
function voyage(i: number): BankQuestion {
  // Speeds run from 8 to 21 knots and times from 2 to 12 hours. The first voyage has 8 knots for 2
  // hours, so 16 miles is right, and 24 (an hour too many) and 14 are wrong. Neither speed nor
  // hours is ever 0, so the three answers always differ.
  const [speed, hours] = [8 + (i % 14), 2 + (i % 11)];
  const miles = speed * hours;
  return choice(`Voyage ${i + 1}: ${speed} knots for ${hours} hours. How far does the ship get?`, [
    ...[miles, miles + speed, miles - hours].map((answer) => `${answer} nautical miles`),
  ]);
}

export function bankQuestions(): KeptQuestion[] {
  // Seven places in five years give 35 names, all places of one year before the next year.
  const small = years.flatMap((year) => places.map((place) => `${place} ${year}`));
  const banks: readonly (readonly [string, readonly BankQuestion[]])[] = [
    ['Safety, north', safety],
    ['Voyages', Array.from({ length: 5000 }, (_, i) => voyage(i))],
    ...small.map((name, at) => {
      // Each small bank continues where the one before it stopped: the first has voyages 1 to 8,
      // the second 9 to 16. They repeat questions of the large bank, so a question's text doesn't
      // identify it.
      const questions = Array.from({ length: 8 }, (_, i) => voyage(at * 8 + i));
      return [name, questions] as const;
    }),
  ];
  // Order matters in the second step. The defaults stand before the question, so its own values
  // win, such as 'Nonlinear' for mtcType; the id and category stand after it and replace the 0
  // from the helper. Numbering runs through all banks, from 1 to 5288, and categories go round
  // from 1 to 6, which leaves 7 without questions.
  return banks
    .flatMap(([questionBankName, questions]) =>
      questions.map((question) => ({ ...question, questionBankName })),
    )
    .map((question, i) => ({
      mtcType: 'Linear',
      questionMarks: '1',
      randomizeOptions: i % 2 === 0,
      complexity: ['Easy', 'Medium', 'Hard'][i % 3] ?? '',
      ...question,
      questionID: i + 1,
      categoryID: 1 + (i % 6),
    }));
}
