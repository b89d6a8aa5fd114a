/*
 * Holds the sample questions of the demo as constant lists by subject, built when the module loads
 * with the helpers from question-forms. The way a helper is called says what is right: one takes
 * the right answer first, order takes the steps in their proper sequence, several splits its
 * options into right and wrong, and sort files each option under its target. Ids must stay unique
 * across the lists, because marksFor in judging.ts looks a question up by id and takes the first
 * hit. The short lists therefore begin at separate tens, and the generated voyages start at 2001.
 */
import { one, order, several, sort } from '#demo-server/subjects/assessments/question-forms';
import type { QuestionRecord } from '#protocol/assessments/quiz';

/**
 * These questions use each of the helpers and vary the optional last argument. A score may be text
 * ('2') or a number (3), which is why marksFor converts it before adding. With isMatch each target
 * has one partner, as in 1004; without it a target can collect several options, as in 1005. The
 * question texts may contain markup.
 */
export const loads: readonly QuestionRecord[] = [
  one(
    1001,
    'A truck brakes from 50 km/h to nothing. What does a load do that nobody has tied down?',
    ['It goes on at 50 km/h', 'It stays where it is', 'It brakes with the truck'],
    { questionimage: '/assets/demo/truck.svg', score: '2' },
  ),
  several(
    1002,
    'Which of these belong on a truck before it leaves the <b>quay</b>?',
    {
      right: ['Straps without cuts', 'Mats that don’t slip'],
      wrong: ['A rope that somebody found', 'Good hope'],
    },
    { attachment: '/media/crane-signals.pdf' },
  ),
  order(1003, 'You secure a load alone. In which order?', [
    'Look at the floor of the truck',
    'Close the gaps between the pieces',
    'Put the straps on',
    'Check them after ten kilometres',
  ]),
  sort(
    1004,
    'What holds what?',
    {
      'Steel pipes': ['Chains and wedges'],
      'Boxes of glass': ['Padding and a net'],
      'A tank container': ['Twist locks'],
    },
    { isMatch: true, score: 3 },
  ),
  sort(1005, 'May it travel on the same truck as <i>food</i>?', {
    'It may': ['Paper', 'Tiles'],
    'It may not': ['Pesticide', 'Car batteries'],
  }),
];

/**
 * In 1011 each letter is a target with a single partner, so isMatch is set. The attachment begins
 * with {host}, while those in the loads begin with a plain path, so code that reads attachments
 * meets both forms.
 */
export const radio: readonly QuestionRecord[] = [
  sort(
    1011,
    'Who is who in the radio alphabet?',
    { Q: ['Quebec'], G: ['Golf'], T: ['Tango'], W: ['Whiskey'] },
    { isMatch: true, attachment: '{host}/media/radio-discipline.mp3' },
  ),
  one(1012, 'You have heard everything, and will do it. What do you say?', [
    '“Wilco”',
    '“Roger”',
    '“Over and out”',
  ]),
  one(1013, 'Why does nobody say “over and out”?', [
    '“Over” waits for an answer, “out” doesn’t',
    'It is too long',
    'It belongs to the navy',
  ]),
];

/**
 * Targets needn't be evenly filled: Class F in 1021 has one option, the others two. In 1023 the
 * text Foam stands under two targets, so a text alone doesn't tell where an option belongs. The
 * answers of 1024 are pairs of words instead of plain strings, and all three pairs start with the
 * same word, so only the second word tells them apart.
 */
export const fire: readonly QuestionRecord[] = [
  sort(
    1021,
    'Which fire is which?',
    {
      'Class A': ['Pallets', 'Rope'],
      'Class B': ['Diesel', 'Paint'],
      'Class F': ['The canteen’s deep fryer'],
    },
    { attachment: '{host}/media/extinguishers.mp4' },
  ),
  several(1022, 'The deep fryer burns. What helps?', {
    right: ['A lid', 'A wet-chemical extinguisher'],
    wrong: ['Water', 'Opening the window'],
  }),
  sort(1023, 'What puts out what? An extinguisher may stand at several fires.', {
    'Burning pallets': ['Foam', 'Water'],
    'Burning paint': ['Foam', 'Carbon dioxide'],
  }),
  one(
    1024,
    'Which of these do you carry <u>to</u> a fire?',
    [
      ['This', 'extinguisher'],
      ['This', 'letter'],
      ['This', 'drums'],
    ],
    { questionimage: '/assets/demo/extinguisher.svg' },
  ),
];

/**
 * Where a question ends in an ellipsis, the answer completes the sentence, so its options begin in
 * lower case and have to read on from the question.
 */
export const deck: readonly QuestionRecord[] = [
  one(1031, 'Port is …', ['left', 'right', 'where the bar is']),
  one(1032, 'A ship shows a green light on its …', ['starboard side', 'port side', 'stern']),
  one(1033, 'What is a “knot” on a log?', ['A nautical mile an hour', 'A kilometre an hour']),
  one(1034, 'Who has named the “head” of a ship after its bow?', [
    'Sailors who needed a toilet',
    'Captains who needed an office',
  ]),
];

export const knots: readonly QuestionRecord[] = [
  one(1041, 'Which knot makes a loop that doesn’t slip?', ['The bowline', 'The slip knot']),
  order(1042, 'The rabbit explains the bowline. What does it do?', [
    'It comes out of the hole',
    'It runs round the tree',
    'It goes back down the hole',
  ]),
  one(
    1043,
    'Two ropes of unequal thickness become one by …',
    ['a sheet bend', 'a reef knot', 'persuasion'],
    { attachment: '/media/shift-handover.docx' },
  ),
];

export const flags: readonly QuestionRecord[] = [
  sort(
    1051,
    'What do these flags say?',
    {
      'Blue and white, with a swallowtail': ['I have a diver down'],
      'Yellow alone': ['My ship is healthy'],
      'Red and white quarters': ['You are running into danger'],
    },
    { isMatch: true },
  ),
  one(1052, 'All are aboard, and the ship is about to sail. Which flag?', [
    'Blue Peter',
    'Red Jack',
  ]),
];

/**
 * In 1063 both the signaller and anybody at all are right. Choosing just one of them earns
 * nothing, since a partly right answer counts as wrong.
 */
export const calls: readonly QuestionRecord[] = [
  one(1061, 'Both arms crossed above the head?', ['Stop', 'Lift', 'Lunch']),
  one(1062, 'One arm up, the hand draws circles?', ['Lift', 'Lower', 'Turn the crane']),
  several(1063, 'Who may say “stop” to the crane?', {
    right: ['The signaller', 'Anybody at all'],
    wrong: ['Nobody'],
  }),
  one(1064, 'You can’t see the signaller any more. You …', ['stop', 'guess', 'honk and go on']),
];

/**
 * Each row is a question followed by its answers, the right one first, and the map at the end
 * splits the two. The id comes from the position, 1071 + i, so the twelfth row gets 1082. A row
 * put in the middle shifts the ids of all rows after it. The list can grow to twenty rows, up to
 * id 1090, before it runs into the goods at 1091.
 */
export const ladder: readonly QuestionRecord[] = [
  ['How steep does a ladder stand?', 'Four up for one out', 'One up for four out'],
  ['How far does it rise above the edge?', 'A metre', 'A hand'],
  ['How many hands and feet stay on it?', 'Three', 'Two'],
  ['Who holds it?', 'A hook or a colleague', 'Its own weight'],
  ['What hangs from your belt?', 'Tools on a line', 'A full bucket'],
  ['The wind blows at 60 km/h. You …', 'stay down', 'climb faster'],
  ['A rung is loose. The ladder …', 'goes to the workshop', 'goes on until Friday'],
  ['Your shoes are muddy. You …', 'clean them first', 'climb on the heels'],
  ['Somebody stands on the ladder. You …', 'wait', 'follow him'],
  ['What do you look at while you climb?', 'The rungs', 'Your phone'],
  ['The ladder ends too low. You …', 'fetch a longer one', 'stand on the top rung'],
  ['Where does it never stand?', 'Before a door that opens', 'On firm ground'],
].map(([name = '', ...texts], i) => one(1071 + i, name, texts));

/**
 * Three of the four options in 1091 are right, so ticking everything still fails because of the
 * sand.
 */
export const goods: readonly QuestionRecord[] = [
  several(1091, 'Which of these are dangerous goods?', {
    right: ['Perfume', 'Lithium batteries', 'Fireworks'],
    wrong: ['Sand'],
  }),
  one(1092, 'An orange plate says 33 above 1203. What is in the tank?', [
    'Petrol',
    'Milk',
    'Water',
  ]),
];

/**
 * The steps of 1101 are listed in their right order. Each has its own place to match, so swapping
 * two of them loses the whole score.
 */
export const crane: readonly QuestionRecord[] = [
  order(
    1101,
    'Before the first lift of the day. In which order?',
    ['Read the log', 'Walk round the crane', 'Try the brakes', 'Lift an empty hook'],
    { questionimage: '/assets/demo/crane.svg' },
  ),
  one(1102, 'The load swings. What do you do with the trolley?', [
    'Follow the load at its turning point',
    'Pull against it',
    'Close your eyes',
  ]),
];

export const groups: readonly QuestionRecord[] = [
  one(1111, 'Nobody answers your question. You …', ['count to seven', 'answer it', 'leave']),
  one(1112, 'Somebody knows it all. You …', ['let him teach a part', 'prove him wrong']),
];

export const day: readonly QuestionRecord[] = [
  one(1121, 'A black ball above the deck means …', ['at anchor', 'football', 'out of coffee']),
  one(1122, 'Three balls in a row below each other?', ['Aground', 'At anchor']),
];

export const night: readonly QuestionRecord[] = [
  one(1131, 'Red over white at night?', ['Fishing', 'Flying', 'Sailing']),
  one(1132, 'You see red and green at once. The ship …', ['comes at you', 'sails away']),
];

/** A very long assessment: 200 questions on how far ships get. */
export const reckoning: readonly QuestionRecord[] = Array.from({ length: 200 }, (_, i) => {
  // The two remainders run at different lengths, which gives speeds from 8 to 21 knots and times
  // from 2 to 12 hours. A pair of figures comes back only after 154 voyages.
  const [speed, hours] = [8 + (i % 14), 2 + (i % 11)];
  const miles = speed * hours;
  // The right distance goes first, then three typical slips: an hour too many, a knot too few, and
  // double. Voyage 1 has 8 knots for 2 hours and offers 16, 24, 14 and 32. The four always differ
  // because no voyage is shorter than 2 hours; with a single hour, miles + speed would equal miles
  // * 2. Every twentieth question, starting with the first, has a picture.
  return one(
    2001 + i,
    `Voyage ${i + 1}: ${speed} knots for ${hours} hours. How far does the ship get?`,
    [miles, miles + speed, miles - hours, miles * 2].map((answer) => `${answer} nautical miles`),
    i % 20 ? {} : { questionimage: '/assets/demo/crane.svg' },
  );
});
