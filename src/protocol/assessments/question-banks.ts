/** Question banks for drop-downs of the administration. */

export interface QuestionBankRow {
  readonly QuestionBank: string;
  /** The categories and levels of its questions. */
  readonly Category?: readonly BankCategory[];
  readonly Complexity?: readonly BankComplexity[];
}

export interface BankCategory {
  readonly QuestionCategoryID: number | string;
  readonly QuestionCategory: string;
}

export interface BankComplexity {
  readonly QuestionComplexityID: number | string;
  readonly QuestionComplexity: string;
}

export interface BankQuestionRow {
  readonly QuestionID: number | string;
  readonly QuestionBankName: string;
  readonly Question: string;
  readonly Category?: string;
  readonly Complexity?: string;
}

/**
 * The banks in a text that joins their names by ",". Since names may hold commas, the longest match
 * counts.
 */
export function bankNamesIn(text: string, known: readonly string[]): string[] {
  const byLength = known.toSorted((one, other) => other.length - one.length);
  const found: string[] = [];
  let rest = text;
  while (rest) {
    const name = byLength.find((one) => one && `${rest},`.startsWith(`${one},`));
    const taken = name ?? rest.split(',', 1)[0] ?? '';
    if (name) found.push(name);
    rest = rest.slice(taken.length + 1);
  }
  return found;
}
