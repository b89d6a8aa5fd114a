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
  readonly option: string;
  readonly optionImage?: string;
  readonly optionFeedback?: string;
  readonly rightanswer: boolean | number | string;
}

export interface StoredOption {
  readonly option: string;
  readonly optionImage?: string;
  readonly optionFeedback?: string;
  readonly rightanswer?: boolean | number | string;
  readonly isLeftOption?: boolean;
  /** One for each right option, in their order. */
  readonly matchTheOption?: readonly MatchEntry[];
}

export interface StoredQuestion {
  readonly questionID: number | string;
  readonly domainID?: number | string;
  readonly questionBankName: string;
  readonly questionType: string;
  /** "MCSS" with one right answer, "MCMS" with several. */
  readonly answerType: string;
  /** "Linear" or "Nonlinear". */
  readonly mtcType?: string;
  readonly question: string;
  readonly questionImage?: string;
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

const plainPath = (path = '') => path.replace(/^~/, '');

function kindOf({ answerType, questionType }: StoredQuestion): number {
  if (questionType === questionTypes.sequence) return questionKinds.sequence;
  if (questionType === questionTypes.match) return questionKinds.match;
  if (questionType === questionTypes.group) return questionKinds.group;
  return answerType === 'MCMS' ? questionKinds.several : questionKinds.single;
}

/** What learners get of a stored question. */
export function learnerQuestion(stored: StoredQuestion): QuestionRecord {
  const { attachment, questionID, questionImage } = stored;
  const questionTypeId = kindOf(stored);
  const first = Number(questionID) * 100 + 1;
  const named = (
    id: number,
    { option, optionImage }: Pick<StoredOption, 'option' | 'optionImage'>,
  ) => ({
    id,
    name: option,
    ...(optionImage && { image: plainPath(optionImage) }),
  });
  const options = stored.options.map((one, i): OptionRecord => {
    const base = named(first + i, one);
    if (questionTypeId === questionKinds.sequence) return { ...base, answer: String(i + 1) };
    const isChosen = questionTypeId <= questionKinds.several;
    return isChosen ? { ...base, isAnswer: isOn(one.rightanswer) } : base;
  });
  const isMatched = questionTypeId >= questionKinds.match;
  const targets = isMatched ? (stored.options[0]?.matchTheOption ?? []) : [];
  const places = targets.map((target, at): OptionRecord => {
    const own = stored.options.flatMap(({ matchTheOption }, i) =>
      isOn(matchTheOption?.[at]?.rightanswer) ? [first + i] : [],
    );
    return { ...named(first + 50 + at, target), answer: own.join(', ') };
  });
  return {
    id: questionID,
    name: stored.question,
    questionTypeId,
    options: [...places, ...options],
    score: stored.questionMarks ?? 1,
    shuffleOptions: isOn(stored.randomizeOptions),
    ...(questionImage && { questionimage: plainPath(questionImage) }),
    ...(attachment?.[0] && { attachment: plainPath(attachment[0].attachmentImage) }),
    ...(isMatched && { columnType: stored.mtcType ?? 'Linear' }),
  };
}
