import type { FaqRecord } from '#protocol/content/faq';
import type { SheetRow } from '#ui/sheets/read-sheets';

const columns = [
  'FAQ Question Text',
  'FAQ Answer',
  'Keywords For Search',
  'Set FAQ Sequence No',
] as const;

/** A question with the number of its row, as the spreadsheet shows it. */
export interface NumberedQuestion {
  readonly row: number;
  readonly question: Pick<FaqRecord, 'Question' | 'Answer' | 'FAQSearch' | 'Sequence'>;
}

export type SheetQuestions =
  | { readonly questions: readonly NumberedQuestion[]; readonly fault?: undefined }
  | { readonly questions?: undefined; readonly fault: string; readonly isUrgent?: boolean };

/** The questions of one sheet, or the first thing that is wrong with it. */
export function questionsIn(rows: readonly SheetRow[]): SheetQuestions {
  // The reader leaves blank rows out, but tells where each row stood.
  const numbered = rows.map((row, i) => ({ row, at: Number(row['__rowNum__'] ?? i + 1) + 1 }));
  const faulty = numbered.filter(({ row }) => columns.some((column) => !row[column]?.trim()));
  const numbers = rows.length ? faulty.map(({ at }) => at) : [1];
  if (numbers.length)
    return { fault: `Row No : ${numbers.join(' | ')}\nAll fields are mandatory.` };

  const questions = numbered.map(({ row, at }) => {
    const [Question = '', Answer = '', FAQSearch = '', Sequence = ''] = columns.map(
      (column) => row[column],
    );
    return { row: at, question: { Question, Answer, FAQSearch, Sequence } };
  });
  const places = questions.map(({ question }) => question.Sequence);
  if (places.some((place) => !/^[1-9]\d*$/.test(place)))
    return { fault: 'Please fill only numbers in Set FAQ Sequence No !!', isUrgent: true };
  if (new Set(places).size < places.length)
    return { fault: 'sequence number is duplicate', isUrgent: true };
  return { questions };
}
