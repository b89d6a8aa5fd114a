import { perTenant } from '#demo-server/memory';
import { categoryPath } from '#demo-server/subjects/assessments/category-store';
import { bankQuestions } from '#demo-server/subjects/assessments/demo-banks';
import type { Tenant } from '#demo-server/world';
import type {
  BankQuestion,
  QuestionBankRow,
  QuestionRow,
} from '#protocol/assessments/question-banks';
import type { ComplexityEntry } from '#protocol/reports/filter-lists';

/** A question of a bank, and the category that it is filed under. */
export interface KeptQuestion extends BankQuestion {
  readonly questionID: number;
  readonly questionBankName: string;
  readonly categoryID: number;
}

/** The tenant's questions by their ids. */
export const questionsOf = perTenant(
  (): Map<number, KeptQuestion> =>
    new Map(bankQuestions().map((question) => [question.questionID, question])),
);

export const complexities: readonly ComplexityEntry[] = ['Easy', 'Medium', 'Hard'].map(
  (name, i) => ({ complexityID: i + 1, name }),
);

export function questionBanks(tenant: Tenant): QuestionBankRow[] {
  const banks = new Map<string, { categories: Set<number>; levels: Set<string> }>();
  for (const { categoryID, complexity = '', questionBankName } of questionsOf(tenant).values()) {
    const bank = banks.get(questionBankName) ?? { categories: new Set(), levels: new Set() };
    bank.categories.add(categoryID);
    bank.levels.add(complexity);
    banks.set(questionBankName, bank);
  }
  return [...banks].map(([QuestionBank, { categories, levels }]) => ({
    QuestionBank,
    Category: [...categories].map((id) => ({
      QuestionCategoryID: id,
      QuestionCategory: categoryPath(tenant, id).at(-1) ?? '',
    })),
    Complexity: complexities
      .filter(({ name }) => levels.has(name))
      .map(({ complexityID, name }) => ({
        QuestionComplexityID: complexityID,
        QuestionComplexity: name,
      })),
  }));
}

/** The questions of these banks. */
export function questionRows(tenant: Tenant, banks: readonly string[]): QuestionRow[] {
  const wanted = new Set(banks);
  const names = new Map<number, string>();
  return [...questionsOf(tenant).values()]
    .filter(({ questionBankName }) => wanted.has(questionBankName))
    .map(({ categoryID, complexity = '', question = '', questionBankName, questionID }) => {
      const Category = names.get(categoryID) ?? categoryPath(tenant, categoryID).at(-1) ?? '';
      names.set(categoryID, Category);
      return {
        QuestionID: questionID,
        QuestionBankName: questionBankName,
        Question: question,
        Category,
        Complexity: complexity,
      };
    });
}
