/** Questions as administrators write them, and the banks that hold them. */

/** The types by which the service sorts questions. Sheets may name others, such as "True/False". */
export const questionTypes = {
  normal: 'Normal',
  match: 'Match The Column',
  sequence: 'Sequencing (Drag & Drop)',
  group: 'Grouping / Bucketing',
} as const;

/** One right answer, or several. */
export const answerTypes = { one: 'MCSS', several: 'MCMS' } as const;

/** A level of a category's place in the tree, from the top down. The service spells it so. */
export interface CategoryPathRow {
  /** "" at the top. */
  readonly pearntCategoryName: string;
  readonly categoryName: string;
  /** Only on the last row, the question's own category. */
  readonly isQuestionCategory: boolean;
}

/** Whether an option belongs to the right option of the same place. */
export interface MatchRecord {
  readonly option?: string;
  readonly optionImage?: string;
  readonly optionFeedback?: string;
  readonly rightanswer?: boolean | number | string;
}

export interface BankOption {
  readonly option?: string;
  readonly optionImage?: string;
  readonly optionFeedback?: string;
  /** The same from a sheet. */
  readonly optionsFeedback?: string;
  readonly rightanswer?: boolean | number | string;
  /** Set by the editor, whose texts are URL-encoded; those of sheets aren't. */
  readonly isLeftOption?: boolean;
  readonly matchTheOption?: readonly MatchRecord[];
}

export interface AttachmentRecord {
  readonly attachmentName?: string;
  readonly attachmentImage?: string;
}

/** A question of a bank. */
export interface BankQuestion {
  readonly questionID: number | string;
  readonly domainID?: number | string;
  readonly questionBankName?: string;
  readonly questionType?: string;
  readonly answerType?: string;
  /** "Linear" or "Nonlinear"; the service sets it on every question. */
  readonly mtcType?: string;
  readonly question?: string;
  readonly questionImage?: string;
  readonly questionInstruction?: string;
  readonly correctAnsweredFeedback?: string;
  readonly inCorrectAnsweredFeedback?: string;
  readonly complexity?: string;
  readonly questionTags?: string;
  readonly questionMarks?: number | string;
  readonly randomizeOptions?: boolean | number | string;
  readonly options?: readonly BankOption[];
  readonly attachment?: readonly AttachmentRecord[];
}

export interface StoredQuestion extends BankQuestion {
  /** The first one is the question's own. */
  readonly category?: readonly { readonly categoryID: number | string }[];
}

export interface SentQuestion extends BankQuestion {
  readonly category: readonly CategoryPathRow[];
}

/** The text in the form field of the same name. */
export const questionsField = 'questionsAndQuestionBank';
export interface QuestionUpload {
  readonly questions: readonly SentQuestion[];
}

export interface QuestionBankRow {
  readonly QuestionBank: string;
  /** Those of its questions. */
  readonly Category?: readonly {
    readonly QuestionCategoryID: number | string;
    readonly QuestionCategory: string;
  }[];
  readonly Complexity?: readonly {
    readonly QuestionComplexityID: number | string;
    readonly QuestionComplexity: string;
  }[];
}

/** A question in a list. */
export interface QuestionRow {
  readonly QuestionID: number | string;
  readonly QuestionBankName: string;
  readonly Question: string;
  readonly Category?: string;
  readonly Complexity?: string;
}

/** The banks that a text names. It joins them by commas, which a name may hold too. */
export function banksIn(text: string, known: readonly string[]): string[] {
  const names = known.toSorted((one, other) => other.length - one.length);
  const found: string[] = [];
  for (let rest = text.trim(); rest;) {
    const name = names.find((one) => one && (rest === one || rest.startsWith(`${one},`)));
    if (name) found.push(name);
    const end = name?.length ?? rest.indexOf(',');
    rest = end < 0 ? '' : rest.slice(end + 1).trimStart();
  }
  return found;
}
