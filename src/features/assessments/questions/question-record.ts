import { typedText } from '#core/typed-text';
import type { AssessmentCategoryNode } from '#protocol/assessments/categories';
import type {
  CategoryPathRow,
  MatchEntry,
  SentQuestion,
  StoredOption,
  StoredQuestion,
} from '#protocol/assessments/stored-questions';
import { numberOf } from '#protocol/number-of';
import { type DraftFile, optionKind, type QuestionDraft } from './question-draft';

/** The names from the top down to a category, which distinguish categories of the same name. */
function categoryNames(
  rows: readonly AssessmentCategoryNode[],
  id: number | string | undefined,
  below = rows.length,
): string[] {
  const row = rows.find(({ categoryID }) => String(categoryID) === String(id));
  if (!row || !below) return []; // rows above one another have no top
  const above = numberOf(row.parent_ID) ? categoryNames(rows, row.parent_ID, below - 1) : [];
  return [...above, row.name];
}

/** A category for a drop-down, with those above it. */
export function categoryChoice(
  { categoryID: id }: AssessmentCategoryNode,
  rows: readonly AssessmentCategoryNode[],
) {
  const names = categoryNames(rows, id);
  return { id, names, text: names.join(' > ') };
}

/** The path of a category as the server takes it. */
export function categoryPath(names: readonly string[]): CategoryPathRow[] {
  return names.map((categoryName, i) => ({
    pearntCategoryName: names[i - 1] ?? '',
    categoryName,
    isQuestionCategory: i === names.length - 1,
  }));
}

/** The path of a stored file, which begins with "~"; "" for a file that isn't uploaded yet. */
export const storedPath = ({ file }: DraftFile) =>
  typeof file === 'string' && file ? `~${file.replace(/^~/, '')}` : '';

/** Marks as they are stored, with a point for decimals; "" if they are no number. "1,250" may be a thousand. */
export function marksIn(text: string): string {
  const marks = text.trim().replace(/,(?=\d{1,2}$)/, '.');
  return Number.isFinite(Number(marks)) ? marks : '';
}

/** The question as the service stores it. Parts that are switched off are empty. */
export function recordOf(draft: QuestionDraft): StoredQuestion {
  const kind = optionKind(draft);
  const hasTargets = kind === 'columns' || kind === 'groups';
  const options = draft.options.map((one): StoredOption => {
    const matches = draft.targets.map(({ key, stored, text }): MatchEntry => ({
      optionImage: '',
      optionFeedback: '',
      ...stored,
      option: text,
      rightanswer: one.targets.includes(key),
    }));
    const matchTheOption = hasTargets ? matches : [];
    const hasFile = draft.hasOptionFiles && Boolean(storedPath(one));
    return {
      optionFeedback: '',
      ...one.stored,
      option: one.text,
      optionImage: hasFile ? storedPath(one) : '',
      optionAttachName: hasFile ? one.name : '',
      rightanswer: kind === 'ticks' && one.isRight,
      isLeftOption: true,
      matchTheOption,
      selectedRightAns: matchTheOption.findLast(({ rightanswer }) => rightanswer)?.option ?? '',
    };
  });
  const attachments = draft.hasAttachments ? draft.attachments : [];
  const picture = draft.hasPicture ? storedPath(draft.picture) : '';
  return {
    ...draft.stored,
    questionID: draft.stored.questionID ?? 0,
    questionBankName: typedText(draft.questionBankName, draft.stored.questionBankName),
    questionType: draft.questionType,
    answerType: draft.answerType,
    ...(draft.columnType && { mtcType: draft.columnType }),
    question: draft.question,
    questionImage: picture,
    questionAttachName: picture && draft.picture.name,
    questionInstruction: draft.hasInstruction ? draft.questionInstruction : '',
    correctAnsweredFeedback: draft.hasRightFeedback ? draft.correctAnsweredFeedback : '',
    inCorrectAnsweredFeedback: draft.hasWrongFeedback ? draft.inCorrectAnsweredFeedback : '',
    complexity: draft.complexity,
    questionTags: draft.questionTags,
    questionMarks: marksIn(draft.questionMarks),
    randomizeOptions: draft.randomizeOptions || '',
    options,
    attachment: attachments
      .map((one) => ({ attachmentName: one.name, attachmentImage: storedPath(one) }))
      .filter(({ attachmentImage }) => attachmentImage),
  };
}

/** The record in the form for a request: most texts are encoded, but not those of right options. */
export function sentQuestion(
  record: StoredQuestion,
  domainID: number,
  names: readonly string[],
): SentQuestion {
  const encoded = (text = '') => encodeURIComponent(text);
  return {
    ...record,
    domainID,
    question: encoded(record.question.replaceAll("'", "''")),
    questionImage: encoded(record.questionImage),
    questionInstruction: encoded(record.questionInstruction),
    correctAnsweredFeedback: encoded(record.correctAnsweredFeedback),
    inCorrectAnsweredFeedback: encoded(record.inCorrectAnsweredFeedback),
    complexity: encoded(record.complexity),
    questionTags: encoded(record.questionTags),
    category: categoryPath(names),
    options: record.options.map((one) => ({
      ...one,
      option: encoded(one.option),
      optionImage: encoded(one.optionImage),
    })),
    attachment: (record.attachment ?? []).map((one) => ({
      ...one,
      attachmentImage: encoded(one.attachmentImage),
    })),
  };
}
