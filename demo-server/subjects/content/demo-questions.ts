/**
 * Holds sample questions with their answers, sorted into nested topics. The short tuples are the
 * source, and demoQuestions makes new objects from them on each call, so changes to one table
 * don't reach another. Topics name their parent by id, and questions name their topic the same
 * way. A parent needn't be in the list, so a walk upwards can end at an id without a topic.
 */
export interface Topic {
  readonly id: number;
  /** The id of the topic above; 0 at the top. */
  parent: number;
  name: string;
  description: string;
  image: string;
  isActive: boolean;
}

export interface Question {
  readonly id: number;
  /**
   * The id of the topic that the question stands in.
   */
  topic: number;
  question: string;
  answer: string;
  keywords: string;
  /**
   * In the demo data, the place among the questions of the same topic, counted from 1 and kept as
   * text.
   */
  sequence: string;
  isActive: boolean;
}

export interface FaqTable {
  readonly topics: Topic[];
  readonly questions: Question[];
}

/**
 * Each entry is an id, the parent's id and a name. Topic 5 stands below 2, and 2 below 1, which
 * makes the three levels. Topic 4 names 99, which isn't in the list.
 */
const topics = [
  [1, 0, 'Learning'],
  [2, 1, 'Certificates'],
  [3, 0, 'Your account'],
  [4, 99, 'Moved from the old portal'],
  [5, 2, 'Renewing certificates'],
  [6, 1, 'On the phone'],
  [7, 3, 'Passwords'],
  [8, 0, 'Trainings on site'],
] as const;

/**
 * The order counts: ids follow the place in this list, and the sequence follows the order within a
 * topic. An entry put in the middle shifts the ids of all after it.
 */
const questions: readonly (readonly [topic: number, question: string, answer: string])[] = [
  [
    1,
    'Can I stop in the middle of a course?',
    '<p style="color: #0b7a3e">Yes.</p><p>You go on where you left.</p>',
  ],
  [
    2,
    'Where do I find my certificates?',
    'On the page of each course that you have <b>completed</b>.<img src="x" onerror="document.title = \'run\'">',
  ],
  [3, 'Who sees my results?', ''],
  [4, 'Where have the old courses gone?', 'To the archive.'],
  [1, 'How long does a course stay open?', '<p>Until its due date, which stands on its page.</p>'],
  [1, 'May I repeat a course?', '<p>As often as you like. Your best result counts.</p>'],
  [1, 'Why is a course locked?', '<p>Another one has to be completed first.</p>'],
  [2, 'Can I print a certificate?', '<p>Yes, open it and choose “Print”.</p>'],
  [2, 'My name is spelled wrong', '<p>Change it in your profile, then open it again.</p>'],
  [5, 'When does a certificate expire?', '<p>The day stands below its number.</p>'],
  [5, 'Who reminds me?', '<p>You get a mail thirty days before.</p>'],
  [5, 'Do I have to take the whole course again?', '<p>No, only the test.</p>'],
  [6, 'Can I learn without a network?', '<p>Yes, download the course before.</p>'],
  [6, 'How much room do courses take?', '<p>Most take less than 100 MB.</p>'],
  [6, 'When is my progress sent?', '<p>As soon as the phone has a network again.</p>'],
  [3, 'How do I change my photo?', '<p>Open your profile and choose “Replace”.</p>'],
  [3, 'I have changed departments', '<p>Your courses follow the next day.</p>'],
  [7, 'I forgot my password', '<p>Choose “Forgot password” when you sign in.</p>'],
  [7, 'How long must a password be?', '<p>Eight letters or more, one of them a digit.</p>'],
  [7, 'Is my account locked?', '<p>After five wrong passwords, for an hour.</p>'],
  [8, 'Where is the training centre?', '<p>At gate 4, behind the crane hall.</p>'],
  [8, 'What do I have to bring?', '<p>Safety shoes and your badge.</p>'],
  [8, 'I am ill on the day', '<p>Call your trainer. You get another date.</p>'],
  [8, 'Is there lunch?', '<p>Yes, in the canteen.</p>'],
  [8, 'May I bring a colleague?', '<p>Only if he is on the list.</p>'],
];

/** Topics in three levels, and a question that nobody has answered yet. */
export function demoQuestions(): FaqTable {
  return {
    topics: topics.map(([id, parent, name]) => ({
      id,
      parent,
      name,
      description: '',
      image: id === 1 ? '/assets/demo/talk.svg' : '',
      isActive: true,
    })),
    questions: questions.map(([topic, question, answer], i) => ({
      id: i + 1,
      topic,
      question,
      answer,
      keywords: question.split(' ').at(-1)?.replace('?', '') ?? '',
      sequence: String(questions.slice(0, i + 1).filter(([other]) => other === topic).length),
      isActive: true,
    })),
  };
}
