import { isOn } from '#protocol/is-on';
import { type OptionRecord, questionKinds, type QuestionRecord } from '#protocol/assessments/quiz';

/** Questions as their authors write them. */
export const questionTypes = {
  normal: 'Normal',
  trueFalse: 'True/False',
  match: 'Match The Column',
  sequence: 'Sequencing (Drag & Drop)',
  group: 'Grouping / Bucketing',
} as const;

/** What an option is to one of the right options. */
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
  /** One for each right option, in their order. */
  readonly matchTheOption?: readonly MatchEntry[];
  /** What editors show of it: the name of its file, and the text of its last match. */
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

/** A level of a category's place in the tree, from the top down. The service spells it so. */
export interface CategoryPathRow {
  /** "" at the top. */
  readonly pearntCategoryName: string;
  readonly categoryName: string;
  /** Only on the last row, the question's own category. */
  readonly isQuestionCategory: boolean;
}

/** A question on its way to the server; sheets say less, and write an option's feedback differently. */
export interface SentQuestion extends Partial<Omit<StoredQuestion, 'category' | 'options'>> {
  readonly category: readonly CategoryPathRow[];
  readonly options: readonly (StoredOption & { readonly optionsFeedback?: string })[];
}

/** The form field that holds the JSON text of an upload. */
export const questionsField = 'questionsAndQuestionBank';
export interface QuestionUpload {
  readonly questions: readonly SentQuestion[];
}

/** Room for the options of a question among the ids of all options. */
const mostOptions = 1000;

/** Stored paths begin with a "~". */
const plainPath = (path: string) => path.replace(/^~/, '');

function kindOf({ answerType = '', questionType }: StoredQuestion): number {
  if (questionType === questionTypes.sequence) return questionKinds.sequence;
  if (questionType === questionTypes.match) return questionKinds.match;
  if (questionType === questionTypes.group) return questionKinds.group;
  return answerType.toUpperCase() === 'MCMS' ? questionKinds.several : questionKinds.single;
}

/** What learners get of a stored question. */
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
    // Only there may an option belong to several targets.
    columnType: isShared ? 'Nonlinear' : 'Linear',
    ...(questionImage && { questionimage: plainPath(questionImage) }),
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
  // Sheets have room for more options than a question needs.
  const options = stored.options
    .map((option, i) => ({ id: first + i, option }))
    .filter(({ option: { option, optionImage } }) => [option, optionImage].some(Boolean));
  if (kind === questionKinds.sequence) {
    return options.map(({ id, option }, i) => ({ id, ...face(option), answer: String(i + 1) }));
  }
  if (kind <= questionKinds.several) {
    return options.map(({ id, option }) => {
      return { id, ...face(option), isAnswer: isOn(option.rightanswer) };
    });
  }
  const right = stored.options.find((one) => one.matchTheOption?.length)?.matchTheOption ?? [];
  const targets = right.map((target, at): OptionRecord => {
    const own = options.filter(({ option }) => isOn(option.matchTheOption?.[at]?.rightanswer));
    // Without any answer the target would itself be something to move.
    const answer = own.map(({ id }) => id).join(', ') || ',';
    return { id: first + mostOptions / 2 + at, ...face(target), answer };
  });
  return [...targets, ...options.map(({ id, option }) => ({ id, ...face(option) }))];
}
