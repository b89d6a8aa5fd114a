import { fileName } from '#core/file-address';
import {
  type MatchEntry,
  questionTypes,
  type StoredOption,
  type StoredQuestion,
} from '#protocol/assessments/stored-questions';
import { isOn } from '#protocol/is-on';
import type { OptionRow, RowChange } from '#ui/option-rows/option-rows';

/** A file in the form. A stored one is given by its path. */
export interface DraftFile {
  readonly file: File | string;
  readonly name: string;
}

/** A target for options: a right option to match, or a group. */
export interface DraftTarget extends OptionRow {
  readonly stored?: MatchEntry;
}

export interface DraftOption extends OptionRow, DraftFile {
  readonly isRight: boolean;
  /** The keys of the targets that the option belongs to. */
  readonly targets: readonly (number | string)[];
  readonly stored?: StoredOption;
}

export type ColumnType = '' | 'Linear' | 'Nonlinear';

/** A question as its editor has it. */
export interface QuestionDraft {
  /** The stored record. Fields that the form doesn't have go back unchanged. */
  readonly stored: Partial<StoredQuestion>;
  readonly questionType: string;
  /** "MCSS" for one right answer, "MCMS" for several; "" until that is chosen for a match. */
  readonly answerType: string;
  readonly columnType: ColumnType;
  readonly categoryID: number | string;
  readonly questionBankName: string;
  readonly complexity: string;
  readonly questionMarks: string;
  readonly question: string;
  readonly questionTags: string;
  readonly randomizeOptions: boolean;
  readonly hasInstruction: boolean;
  readonly questionInstruction: string;
  readonly hasRightFeedback: boolean;
  readonly correctAnsweredFeedback: string;
  readonly hasWrongFeedback: boolean;
  readonly inCorrectAnsweredFeedback: string;
  readonly hasPicture: boolean;
  readonly picture: DraftFile;
  readonly hasOptionFiles: boolean;
  readonly options: readonly DraftOption[];
  readonly targets: readonly DraftTarget[];
  readonly hasAttachments: boolean;
  readonly attachments: readonly (DraftFile & { readonly key: number })[];
}

const noFile: DraftFile = { file: '', name: '' };
export const newTarget: Omit<DraftTarget, keyof OptionRow> = {};
export const newOption: Omit<DraftOption, keyof OptionRow> = {
  ...noFile,
  isRight: false,
  targets: [],
};

let keys = 0;
const emptyRow = () => ({ key: `row-${++keys}`, text: '' });
const emptyOption = (): DraftOption => ({ ...newOption, ...emptyRow() });

export const newQuestion = (): QuestionDraft => ({
  stored: {},
  questionType: '',
  answerType: 'MCSS',
  columnType: '',
  categoryID: '',
  questionBankName: '',
  complexity: '',
  questionMarks: '',
  question: '',
  questionTags: '',
  randomizeOptions: false,
  hasInstruction: false,
  questionInstruction: '',
  hasRightFeedback: false,
  correctAnsweredFeedback: '',
  hasWrongFeedback: false,
  inCorrectAnsweredFeedback: '',
  hasPicture: false,
  picture: noFile,
  hasOptionFiles: false,
  options: [],
  targets: [],
  hasAttachments: false,
  attachments: [{ ...noFile, key: 0 }],
});

const storedFile = (path = ''): DraftFile => ({ file: path, name: fileName(path) });

/** The draft of a stored question. Its optional parts are switched on if they have content. */
export function draftOf(stored: StoredQuestion): QuestionDraft {
  // Questions from spreadsheets may have empty options.
  const filled = stored.options.filter((one) => one.option || one.optionImage);
  const entries = filled.find((one) => one.matchTheOption?.length)?.matchTheOption ?? [];
  const targets = entries.map((entry) => ({
    ...emptyRow(),
    text: entry.option ?? '',
    stored: entry,
  }));
  const options = filled.map((one): DraftOption => ({
    ...emptyOption(),
    ...storedFile(one.optionImage),
    text: one.option ?? '',
    isRight: isOn(one.rightanswer),
    targets: targets
      .filter((_, i) => isOn(one.matchTheOption?.[i]?.rightanswer))
      .map(({ key }) => key),
    stored: one,
  }));
  const attachments = (stored.attachment ?? []).map(({ attachmentImage }, key) => {
    return { ...storedFile(attachmentImage), key };
  });
  const {
    correctAnsweredFeedback = '',
    inCorrectAnsweredFeedback = '',
    questionInstruction = '',
  } = stored;
  return {
    ...newQuestion(),
    stored,
    questionType: stored.questionType,
    answerType: (stored.answerType ?? '').toUpperCase(), // spreadsheets may have small letters
    columnType: stored.mtcType === 'Nonlinear' ? 'Nonlinear' : 'Linear',
    categoryID: stored.category?.[0]?.categoryID ?? '',
    questionBankName: stored.questionBankName,
    complexity: stored.complexity ?? '',
    questionMarks: String(stored.questionMarks ?? ''),
    question: stored.question,
    questionTags: stored.questionTags ?? '',
    randomizeOptions: isOn(stored.randomizeOptions),
    hasInstruction: Boolean(questionInstruction),
    questionInstruction,
    hasRightFeedback: Boolean(correctAnsweredFeedback),
    correctAnsweredFeedback,
    hasWrongFeedback: Boolean(inCorrectAnsweredFeedback),
    inCorrectAnsweredFeedback,
    hasPicture: Boolean(stored.questionImage),
    picture: storedFile(stored.questionImage),
    hasOptionFiles: options.some(({ file }) => file),
    options,
    targets,
    hasAttachments: attachments.length > 0,
    ...(attachments.length && { attachments }),
  };
}

/** The control beside an option's text, which says whether it is right. */
export function optionKind({
  columnType,
  questionType,
}: QuestionDraft): 'ticks' | 'columns' | 'groups' | 'places' {
  if (questionType === questionTypes.match) return columnType ? 'columns' : 'places';
  if (questionType === questionTypes.group) return 'groups';
  return questionType === questionTypes.sequence ? 'places' : 'ticks';
}

/** Whether each option has a right option of its own, so that both lists have the same length. */
export const isPaired = (draft: QuestionDraft): boolean =>
  draft.questionType === questionTypes.match && draft.columnType === 'Linear';

/** Whether an option may belong to several targets. */
export const sharesOptions = (draft: QuestionDraft): boolean =>
  optionKind(draft) === 'columns' && draft.answerType === 'MCMS';

/** Changes the type, which begins with a single empty option. */
export function withType(draft: QuestionDraft, questionType: string): QuestionDraft {
  const isMatch = questionType === questionTypes.match;
  const answers = { answerType: isMatch ? '' : 'MCSS', columnType: '' } as const;
  return { ...draft, ...answers, questionType, options: [emptyOption()], targets: [] };
}

/** Changes the kind of columns. In linear ones, each option has one match. */
export function withColumns(draft: QuestionDraft, columnType: ColumnType): QuestionDraft {
  const isLinear = columnType === 'Linear';
  const answerType = isLinear ? 'MCSS' : '';
  const targets = isLinear ? [emptyRow()] : [];
  return { ...draft, columnType, answerType, options: [emptyOption()], targets };
}

/**
 * Changes whether there are several right answers. If there is only one, the first marked option
 * stays.
 */
export function withAnswers(draft: QuestionDraft, answerType: string): QuestionDraft {
  const options = draft.options.map((one, i) => {
    const isFirst = draft.options.findIndex(({ isRight }) => isRight) === i;
    return answerType === 'MCMS'
      ? one
      : { ...one, isRight: one.isRight && isFirst, targets: one.targets.slice(0, 1) };
  });
  return { ...draft, answerType, options };
}

/**
 * Marks an option as right or wrong. If there is only one right answer, the others lose their mark.
 */
export function withRight(draft: QuestionDraft, at: number, isRight: boolean): QuestionDraft {
  const isSingle = draft.answerType !== 'MCMS';
  const options = draft.options.map((one, i) => {
    if (i === at) return { ...one, isRight };
    return isSingle && isRight ? { ...one, isRight: false } : one;
  });
  return { ...draft, options };
}

/** Matches an option to targets. In linear columns, a target belongs to one option only. */
export function withTargets(
  draft: QuestionDraft,
  at: number,
  targets: DraftOption['targets'],
): QuestionDraft {
  const options = draft.options.map((one, i) => {
    if (i === at) return { ...one, targets };
    if (!isPaired(draft)) return one;
    return { ...one, targets: one.targets.filter((key) => !targets.includes(key)) };
  });
  return { ...draft, options };
}

function resized<Row>(rows: readonly Row[], count: number, empty: () => Row): Row[] {
  return Array.from({ length: count }, (_, i) => rows[i] ?? empty());
}

/** The texts of removed rows, which come back if the number of options was only being typed. */
export interface Typed {
  readonly options: readonly DraftOption[];
  readonly targets: readonly DraftTarget[];
}

/** Changes the number of options. Typed texts stay, targets and matches are cleared. */
export function withOptionCount(draft: QuestionDraft, count: number, typed: Typed): QuestionDraft {
  const options = resized(typed.options, count, emptyOption);
  const targets = isPaired(draft) ? resized(typed.targets, count, emptyRow) : [];
  return { ...draft, options: options.map((one) => ({ ...one, targets: [] })), targets };
}

export function withTargetCount(draft: QuestionDraft, count: number, typed: Typed): QuestionDraft {
  const options = draft.options.map((one) => ({ ...one, targets: [] }));
  return { ...draft, options, targets: resized(typed.targets, count, emptyRow) };
}

/** Whether another type of question would clear typed options. */
export const hasOptions = ({ options, targets }: QuestionDraft): boolean =>
  options.some(({ file, text }) => text.trim() || file) || targets.some(({ text }) => text.trim());

/**
 * Adds or removes a row in one of the lists. If options have matches in pairs, the other list
 * changes, too. Questions from spreadsheets lack the right options at first.
 */
export function withRow(
  draft: QuestionDraft,
  list: 'options' | 'targets',
  { at, type }: RowChange,
): QuestionDraft {
  if (type === 'changed') return draft;
  const follow = <Row>(rows: readonly Row[], row: Row) =>
    type === 'added' ? rows.toSpliced(at, 0, row) : rows.toSpliced(at, 1);
  const before = draft[list].length + (type === 'added' ? -1 : 1);
  const isTwin = (other: typeof list) =>
    isPaired(draft) && other !== list && draft[other].length === before;
  const targets = isTwin('targets') ? follow(draft.targets, emptyRow()) : draft.targets;
  const options = isTwin('options') ? follow(draft.options, emptyOption()) : draft.options;
  const known = new Set(targets.map(({ key }) => key));
  return {
    ...draft,
    targets,
    options: options.map((one) => ({
      ...one,
      targets: one.targets.filter((key) => known.has(key)),
    })),
  };
}
