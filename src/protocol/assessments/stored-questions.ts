import { isOn } from '#protocol/is-on';
import { type OptionRecord, questionKinds, type QuestionRecord } from '#protocol/assessments/quiz';

/** The types of questions, as authors choose them. */
export const questionTypes = {
  normal: 'Normal',
  trueFalse: 'True/False',
  match: 'Match The Column',
  sequence: 'Sequencing (Drag & Drop)',
  group: 'Grouping / Bucketing',
} as const;

/** Whether an option belongs to one of the right options. */
export interface MatchEntry {
  readonly option?: string;
  readonly optionImage?: string;
  readonly optionFeedback?: string;
  readonly rightanswer: boolean | number | string;
}

export interface StoredOption {
  readonly option?: string;
  readonly optionImage?: string;
  readonly optionFeedback?: string;
  readonly rightanswer?: boolean | number | string;
  readonly isLeftOption?: boolean;
  /** One entry for each right option, in their order. */
  readonly matchTheOption?: readonly MatchEntry[];
  /** Texts that editors show: the name of the option's file, and its last match. */
  readonly optionAttachName?: string;
  readonly selectedRightAns?: string;
}

export interface StoredQuestion {
  readonly questionID: number | string;
  readonly domainID?: number | string;
  readonly questionBankName: string;
  readonly questionType: string;
  /** "MCSS" with one right answer, "MCMS" with several. */
  readonly answerType?: string;
  /** "Linear" or "Nonlinear". */
  readonly mtcType?: string;
  readonly question: string;
  readonly questionImage?: string;
  readonly questionAttachName?: string;
  readonly questionInstruction?: string;
  readonly correctAnsweredFeedback?: string;
  readonly inCorrectAnsweredFeedback?: string;
  readonly complexity?: string;
  readonly questionTags?: string;
  readonly questionMarks?: number | string;
  readonly randomizeOptions?: boolean | number | string;
  /** The first one is the question's own. */
  readonly category?: readonly { readonly categoryID: number | string }[];
  readonly options: readonly StoredOption[];
  readonly attachment?: readonly {
    readonly attachmentName: string;
    readonly attachmentImage: string;
  }[];
}

/** A category on the way from the top to the question's. The server's own spelling. */
export interface CategoryPathRow {
  /** "" at the top. */
  readonly pearntCategoryName: string;
  readonly categoryName: string;
  /** Whether this is the question's own category, which is the last row. */
  readonly isQuestionCategory: boolean;
}

/**
 * A question as it is saved. Those from spreadsheets have fewer fields, and another name for
 * options' feedback.
 */
export interface SentQuestion extends Partial<Omit<StoredQuestion, 'category' | 'options'>> {
  readonly category: readonly CategoryPathRow[];
  readonly options: readonly (StoredOption & { readonly optionsFeedback?: string })[];
}

/** The form field that holds the JSON text of an upload. */
export const questionsField = 'questionsAndQuestionBank';
export interface QuestionUpload {
  readonly questions: readonly SentQuestion[];
}

/** The distance between the option ids of two questions, so that all are unique. */
const mostOptions = 1000;

/** A path without the "~" that stored ones begin with. */
const plainPath = (path: string) => path.replace(/^~/, '');

function kindOf({ answerType = '', questionType }: StoredQuestion): number {
  if (questionType === questionTypes.sequence) return questionKinds.sequence;
  if (questionType === questionTypes.match) return questionKinds.match;
  if (questionType === questionTypes.group) return questionKinds.group;
  return answerType.toUpperCase() === 'MCMS' ? questionKinds.several : questionKinds.single;
}

/** A stored question as learners get it. */
export function learnerQuestion(stored: StoredQuestion): QuestionRecord {
  const { answerType = '', attachment, mtcType, questionID, questionImage } = stored;
  const isShared = mtcType === 'Nonlinear' && answerType.toUpperCase() === 'MCMS';
  return {
    id: questionID,
    name: stored.question,
    questionTypeId: kindOf(stored),
    options: optionsOf(stored),
    score: stored.questionMarks ?? 1,
    shuffleOptions: isOn(stored.randomizeOptions),
    // Only in such questions an option may belong to several targets.
    columnType: isShared ? 'Nonlinear' : 'Linear',
    ...(questionImage && { questionimage: plainPath(questionImage) }),
    questionInstruction: stored.questionInstruction ?? '',
    correctAnsweredFeedback: stored.correctAnsweredFeedback ?? '',
    inCorrectAnsweredFeedback: stored.inCorrectAnsweredFeedback ?? '',
    ...(attachment?.[0]?.attachmentImage && {
      attachment: plainPath(attachment[0].attachmentImage),
    }),
  };
}

function optionsOf(stored: StoredQuestion): OptionRecord[] {
  const kind = kindOf(stored);
  const first = (Number(stored.questionID) || 0) * mostOptions + 1;
  const face = ({ option, optionImage }: Pick<StoredOption, 'option' | 'optionImage'>) => ({
    name: option,
    ...(optionImage && { image: plainPath(optionImage) }),
  });
  // Questions from spreadsheets may have empty options.
  const options = stored.options
    .map((option, i) => ({ id: first + i, option }))
    .filter(({ option: { option, optionImage } }) => [option, optionImage].some(Boolean));
  if (kind === questionKinds.sequence) {
    return options.map(({ id, option }, i) => ({ id, ...face(option), answer: String(i + 1) }));
  }
  if (kind <= questionKinds.several) {
    return options.map(({ id, option }) => {
      const { optionFeedback = '', rightanswer } = option;
      return { id, ...face(option), optionFeedback, isAnswer: isOn(rightanswer) };
    });
  }
  const right = stored.options.find((one) => one.matchTheOption?.length)?.matchTheOption ?? [];
  const targets = right.map((target, at): OptionRecord => {
    const own = options.filter(({ option }) => isOn(option.matchTheOption?.[at]?.rightanswer));
    // An option without any answer would be one to move, not a target.
    const answer = own.map(({ id }) => id).join(', ') || ',';
    return { id: first + mostOptions / 2 + at, ...face(target), answer };
  });
  return [...targets, ...options.map(({ id, option }) => ({ id, ...face(option) }))];
}
