/*
 * Holds the topics and assessments that the demo server starts from, and chooses between two sets
 * by user code. The ordinary set is written out by hand; the large one is built from it once, when
 * the module loads, by repeating its assessments under new ids, names and topics. Assessments
 * point to topics by id, and topics point to their parents in the same way, so ids must stay
 * consistent within each set. Both sets are shared by all callers and typed as read-only; a
 * learner's results are kept elsewhere.
 */
import { inDays, slashDay } from '#demo-server/days';
import * as questions from '#demo-server/subjects/assessments/demo-questions';
import type { AssessmentRecord, AssessmentTopicRecord } from '#protocol/assessments/assessments';
import type { QuestionRecord, QuizConfigRecord } from '#protocol/assessments/quiz';

/**
 * Translates one word into the two flags of the record: 'topics' gives IsParent 1 and
 * IsContentAvailable 0, 'assessments' the reverse, and 'both' sets both to 1. The word isn't
 * checked against the data, so it has to be changed by hand when a topic gains its first child or
 * assessment.
 */
const topic = (
  Topic_ID: number,
  ParentID: number,
  Topic_Name: string,
  Topic_Description: string,
  has: 'topics' | 'assessments' | 'both',
): AssessmentTopicRecord => ({
  Topic_ID,
  Topic_Name,
  Topic_Description,
  ParentID: String(ParentID),
  IsParent: has === 'assessments' ? 0 : 1,
  IsContentAvailable: has === 'topics' ? 0 : 1,
});

/**
 * The tree follows from the parent ids, with 0 for the top level: 121 lies in 12, which lies in 1.
 * Assessments hang on these ids through topicId.
 */
export const demoTopics: readonly AssessmentTopicRecord[] = [
  topic(1, 0, 'Terminal safety', 'What keeps people and cargo whole.', 'topics'),
  topic(11, 1, 'Loads', 'Trucks, straps, and what moves when it shouldn’t.', 'assessments'),
  topic(12, 1, 'Emergencies', 'Fires, spills, and whom to call.', 'topics'),
  topic(121, 12, 'Fire', 'Small fires, and when to run from them.', 'assessments'),
  topic(122, 12, 'Dangerous goods', 'What must never stand side by side.', 'assessments'),
  topic(3, 0, 'Radio and signals', 'How people hear and see one another.', 'both'),
  topic(31, 3, 'At sea', 'Lights, flags and distances.', 'assessments'),
  topic(4, 0, 'Teaching others', 'Know it first, then say it.', 'assessments'),
];

/** An assessment without its learner's results. */
export interface DemoAssessment {
  /**
   * Stored attempts are keyed by user id and this id, so it must be unique within a set. The
   * initial attempts are made for 62, 63 and 72, and changing one of these here would detach its
   * results.
   */
  readonly id: number;
  /**
   * Has to equal the Topic_ID of a topic in the same set.
   */
  readonly topicId: number;
  readonly name: string;
  readonly description: string;
  /**
   * Several assessments may share one list, as 73 and 70 do with the crane questions, so an edit
   * to such a list shows in each of them.
   */
  readonly questions: readonly QuestionRecord[];
  /**
   * May be missing altogether. Its scoreDisplayType decides which score counts; without it the
   * best one does.
   */
  readonly config?: QuizConfigRecord;
  /** How many attempts a learner has; any number by default. */
  readonly attempts?: number;
  readonly picture?: string;
  readonly isMandatory?: boolean;
  /** The last day, as the service writes it: 31/01/2027. */
  readonly expires?: string;
  /**
   * Set by hand and not worked out from the expiry date, so the two have to be kept in step.
   */
  readonly isExpired?: boolean;
  readonly type?: string;
  /** Whether the catalogue offers it, so that nobody has it at first. */
  readonly isOffered?: boolean;
  /** How many more people may enrol. */
  readonly enrolmentsLeft?: number;
  /** The learners' comment on its expiry. */
  readonly comment?: string;
  /** The users who have it at first; everybody by default. */
  readonly learners?: readonly string[];
  /** Whether no learner sees it. */
  readonly isHidden?: boolean;
  /** Draws the questions for an attempt; without it each attempt has them all. */
  readonly drawn?: () => readonly QuestionRecord[];
  readonly count?: number;
  /** The paths that contain it. */
  readonly paths?: AssessmentRecord['LearningPathIDs'];
}

/**
 * Settings that many assessments share. They are spread first in each config, so an entry written
 * after them would win.
 */
const timed = { showClock: true, allowBack: true, showPager: true } as const;

/**
 * The expiry dates of 61 and 63 are counted from the day on which the module loads, so they lie
 * ahead at every start, while the expired ones have fixed dates. Durations and flags come in
 * several forms on purpose of the record type: 64 has '1' and 1 where others have numbers and
 * true, so readers must cope with both.
 */
export const demoAssessments: readonly DemoAssessment[] = [
  {
    id: 61,
    topicId: 11,
    name: 'Loads, the final questions',
    description: 'Every kind of question, and one truck.',
    questions: questions.loads,
    config: { ...timed, duration: 10, requiredAll: true, isShowReport: true, shuffleOptions: true },
    attempts: 5,
    picture: 'truck',
    isMandatory: true,
    expires: slashDay(inDays(25)),
    paths: '501, 511',
  },
  {
    id: 64,
    topicId: 11,
    name: 'One minute on deck',
    description: 'Four questions in sixty seconds.',
    questions: questions.deck,
    config: { ...timed, duration: '1', shuffleQuestions: 1, shuffleOptions: 1 },
    picture: 'crane',
  },
  {
    id: 65,
    topicId: 11,
    name: 'Knots & lines',
    description: 'Take all the time you like.',
    questions: questions.knots,
    config: { allowBack: true, showPager: true, shuffleOptions: true },
    picture: 'drums',
    paths: '514',
  },
  {
    id: 68,
    topicId: 11,
    name: 'Before you climb',
    description: 'Ladders, five questions at a time.',
    questions: questions.ladder,
    config: { ...timed, duration: 15, pageSize: 5, shuffleQuestions: true, shuffleOptions: true },
    picture: 'cone',
  },
  {
    id: 73,
    topicId: 11,
    name: 'Crane licence',
    description: 'A single attempt, so have some coffee first.',
    questions: questions.crane,
    config: { ...timed, duration: 20, lockOnNoOfAttempt: true },
    attempts: 1,
    picture: 'lifting',
    isMandatory: true,
  },
  {
    id: 70,
    topicId: 11,
    name: 'Crane rules of 1998',
    description: 'Nobody may take it any more.',
    questions: questions.crane,
    isExpired: true,
    expires: '31/12/2025',
  },
  {
    id: 71,
    topicId: 11,
    name: 'Winter on the quay',
    description: 'Ice, and what it does to boots.',
    questions: questions.ladder,
    isExpired: true,
    expires: '01/03/2026',
    comment: 'I was on leave until April.',
  },
  {
    id: 63,
    topicId: 121,
    name: 'Fire classes',
    description: 'What burns, and what puts it out.',
    questions: questions.fire,
    config: { ...timed, duration: 10, scoreDisplayType: 'Latest Attempt Score' },
    picture: 'extinguisher',
    expires: slashDay(inDays(10)),
  },
  {
    id: 72,
    topicId: 122,
    name: 'Dangerous goods',
    description: 'Orange plates, and what they hide.',
    questions: questions.goods,
    config: { ...timed, duration: 5, lockOnNoOfAttempt: true },
    attempts: 2,
    picture: 'drums',
    isMandatory: true,
  },
  {
    id: 62,
    topicId: 3,
    name: 'Radio alphabet',
    description: 'From Alfa to Zulu.',
    questions: questions.radio,
    config: { allowBack: true, showPager: true, scoreDisplayType: 'Average Score' },
    picture: 'talk',
  },
  {
    id: 67,
    topicId: 3,
    name: 'Hands that speak',
    description: 'Each answer leads on at once; there is no way back.',
    questions: questions.calls,
    config: { showClock: true, duration: 3, autoMove: true, allowBack: true },
    picture: 'talk',
  },
  {
    id: 66,
    topicId: 31,
    name: 'Flags at a glance',
    description: 'A clock that only counts.',
    questions: questions.flags,
    config: { ...timed, duration: 0 },
  },
  {
    id: 69,
    topicId: 31,
    name: 'Two hundred voyages',
    description: 'For night shifts.',
    questions: questions.reckoning,
    config: { ...timed, duration: 120, shuffleQuestions: true, shuffleOptions: true },
  },
  {
    id: 75,
    topicId: 31,
    name: 'Signals by day',
    description: 'What hangs from the mast.',
    questions: questions.day,
    config: { allowBack: true },
    type: 'Learning Path',
    paths: '509',
  },
  {
    id: 76,
    topicId: 31,
    name: 'Signals by night',
    description: 'What shines from the mast.',
    questions: questions.night,
    config: { allowBack: true },
    type: 'Learning Path',
    paths: '509',
  },
  {
    id: 74,
    topicId: 4,
    name: 'In front of a group',
    description: 'For those who teach others.',
    questions: questions.groups,
    isOffered: true,
    enrolmentsLeft: 2,
    paths: '503',
  },
  {
    id: 77,
    topicId: 122,
    name: 'Tank inspectors',
    description: 'All seats are taken.',
    questions: questions.goods,
    isOffered: true,
    enrolmentsLeft: 0,
  },
];

/** The questions of twenty years, for somebody with very many assessments. */
const archive = (() => {
  // Twenty topics at the top level, from 1000 for 2006 to 1019 for 2025.
  const years = Array.from({ length: 20 }, (_, i) =>
    topic(1000 + i, 0, `Year ${2006 + i}`, `What was asked in ${2006 + i}.`, 'assessments'),
  );
  // Offered assessments are left out, since nobody has them at first. That leaves 15 of the 17 to
  // repeat.
  const own = demoAssessments.filter(({ isOffered }) => !isOffered);
  // The remainder starts the list again after its last entry: with 15 entries, place 15 holds the
  // first one once more. The filter below removes the undefined that indexing allows for, which
  // would really occur only if the list were empty.
  const assessments = Array.from({ length: 500 }, (_, i) => own[i % own.length])
    .filter((known) => known !== undefined)
    .map((known, i): DemoAssessment => {
      // Copies lose their paths, so the learning paths named there aren't claimed by dozens of
      // assessments.
      const { paths: _, ...one } = known;
      // Ids run from 10000 to 10499, clear of those written by hand. The first 250 all go to topic
      // 1000, which makes one very long topic, and the others are spread over 1001 to 1019: for i
      // = 250 the remainder is 3, so the topic is 1004.
      const [id, topicId] = [10_000 + i, i < 250 ? 1000 : 1001 + (i % 19)];
      // The new values stand after the spread so that they replace the copied ones. The number in
      // the name tells copies apart, such as 'Loads, the final questions (16)' for the second copy
      // of the first assessment.
      return { ...one, id, topicId, name: `${one.name} (${i + 1})` };
    });
  return { topics: years, assessments };
})();

/** The topics and assessments for this user. */
export function assessmentsOf(userCode = ''): {
  readonly topics: readonly AssessmentTopicRecord[];
  readonly assessments: readonly DemoAssessment[];
} {
  // Only this exact user code gets the large set; everybody else, even without a code, gets the
  // ordinary one.
  return userCode === 'veteran' ? archive : { topics: demoTopics, assessments: demoAssessments };
}
