import type { QuestionDraft } from './question-draft';
import type { SectionDraft } from './section-draft';

export interface JumpTarget {
  readonly type: 'question' | 'section';
  /** The name of the section, or the text of the question. */
  readonly data: string;
  readonly code: string;
}

/**
 * The targets of jumps: the other sections, and all questions with another text than this one's.
 */
export function jumpTargets(
  { sectionCode, text }: Pick<QuestionDraft, 'sectionCode' | 'text'>,
  sections: readonly Pick<SectionDraft, 'code' | 'name'>[],
  questionsOf: (section: string) => readonly Pick<QuestionDraft, 'code' | 'text'>[],
): JumpTarget[] {
  return [
    ...sections
      .filter(({ code }) => code !== sectionCode)
      .map(({ code, name }): JumpTarget => ({ type: 'section', data: name, code })),
    ...sections
      .flatMap(({ code }) => questionsOf(code))
      .filter((one) => one.text !== text)
      .map((one): JumpTarget => ({ type: 'question', data: one.text, code: one.code })),
  ];
}
