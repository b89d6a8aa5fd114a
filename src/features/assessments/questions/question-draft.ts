import { fileName } from '#core/file-address';
import {
  type MatchEntry,
  questionTypes,
  type StoredOption,
  type StoredQuestion,
} from '#protocol/assessments/stored-questions';
import { isOn } from '#protocol/is-on';
import type { OptionRow, RowChange } from '#ui/option-rows/option-rows';

/** A file of the form; a stored one is its path. */
export interface DraftFile {
  readonly file: File | string;
  readonly name: string;
}

/** What options are matched to: a right option, or a group. */
export interface DraftTarget extends OptionRow {
  readonly stored?: MatchEntry;
}

export interface DraftOption extends OptionRow, DraftFile {
  readonly isRight: boolean;
  /** Keys of the targets that it belongs to. */
  readonly targets: readonly (number | string)[];
  readonly stored?: StoredOption;
}

export type ColumnType = '' | 'Linear' | 'Nonlinear';

/** A question as it is written. */
export interface QuestionDraft {
  /** The record that it came as; whatever else it holds goes back with it. */
  readonly stored: Partial<StoredQuestion>;
  readonly questionType: string;
  /** "MCSS" or "MCMS"; "" until it is chosen for the columns of a match. */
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

/** A stored question, with its switches on for whatever it holds. */
export function draftOf(stored: StoredQuestion): QuestionDraft {
  // Sheets have room for more options than a question needs.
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
    answerType: (stored.answerType ?? '').toUpperCase(), // sheets write it in any case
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

/** What an option of the question has beside its text. */
export function optionKind({
  columnType,
  questionType,
}: QuestionDraft): 'ticks' | 'columns' | 'groups' | 'places' {
  if (questionType === questionTypes.match) return columnType ? 'columns' : 'places';
  if (questionType === questionTypes.group) return 'groups';
  return questionType === questionTypes.sequence ? 'places' : 'ticks';
}

/** Whether there are as many right options as options. */
export const isPaired = (draft: QuestionDraft): boolean =>
  draft.questionType === questionTypes.match && draft.columnType === 'Linear';

/** Whether an option may belong to several targets. */
export const sharesOptions = (draft: QuestionDraft): boolean =>
  optionKind(draft) === 'columns' && draft.answerType === 'MCMS';

/** Another type begins with a single empty option. */
export function withType(draft: QuestionDraft, questionType: string): QuestionDraft {
  const isMatch = questionType === questionTypes.match;
  const answers = { answerType: isMatch ? '' : 'MCSS', columnType: '' } as const;
  return { ...draft, ...answers, questionType, options: [emptyOption()], targets: [] };
}

/** Linear columns can be matched in one way only. */
export function withColumns(draft: QuestionDraft, columnType: ColumnType): QuestionDraft {
  const isLinear = columnType === 'Linear';
  const answerType = isLinear ? 'MCSS' : '';
  const targets = isLinear ? [emptyRow()] : [];
  return { ...draft, columnType, answerType, options: [emptyOption()], targets };
}

/** What has become too much is no answer any more. */
export function withAnswers(draft: QuestionDraft, answerType: string): QuestionDraft {
  const options = draft.options.map((one, i) => {
    const isFirst = draft.options.findIndex(({ isRight }) => isRight) === i;
    return answerType === 'MCMS'
      ? one
      : { ...one, isRight: one.isRight && isFirst, targets: one.targets.slice(0, 1) };
  });
  return { ...draft, answerType, options };
}

/** Marks an option as right; where there is one right answer, it takes the mark from the others. */
export function withRight(draft: QuestionDraft, at: number, isRight: boolean): QuestionDraft {
  const isSingle = draft.answerType !== 'MCMS';
  const options = draft.options.map((one, i) => {
    if (i === at) return { ...one, isRight };
    return isSingle && isRight ? { ...one, isRight: false } : one;
  });
  return { ...draft, options };
}

/** Matches an option to targets; in linear columns each of these belongs to one option only. */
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

/** Texts that another number has cut off, in case it was only being typed. */
export interface Typed {
  readonly options: readonly DraftOption[];
  readonly targets: readonly DraftTarget[];
}

/** Another number of options. Typed texts stay, while targets and matches begin anew. */
export function withOptionCount(draft: QuestionDraft, count: number, typed: Typed): QuestionDraft {
  const options = resized(typed.options, count, emptyOption);
  const targets = isPaired(draft) ? resized(typed.targets, count, emptyRow) : [];
  return { ...draft, options: options.map((one) => ({ ...one, targets: [] })), targets };
}

export function withTargetCount(draft: QuestionDraft, count: number, typed: Typed): QuestionDraft {
  const options = draft.options.map((one) => ({ ...one, targets: [] }));
  return { ...draft, options, targets: resized(typed.targets, count, emptyRow) };
}

/** Whether another type would take something that somebody has written. */
export const hasOptions = ({ options, targets }: QuestionDraft): boolean =>
  options.some(({ file, text }) => text.trim() || file) || targets.some(({ text }) => text.trim());

/**
 * A row has come or gone in one of the lists. Where they are paired, its twin follows; questions of
 * a sheet lack the right options at first.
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
