/*
 * Turns the rows of one sheet into questions, or tells a single fault for the whole sheet. Blank
 * cells are looked for first, then positions that aren't whole numbers from 1 up, then duplicates.
 * The first check that fails ends the work, so a faulty sheet yields no questions.
 */
import type { FaqRecord } from '#protocol/content/faq';
import type { SheetRow } from '#ui/sheets/read-sheets';

/**
 * These must equal the sheet's titles, and questionsIn unpacks the cells in this order.
 */
const columns = [
  'FAQ Question Text',
  'FAQ Answer',
  'Keywords For Search',
  'Set FAQ Sequence No',
] as const;

/** A question with its row's number in the spreadsheet. */
export interface NumberedQuestion {
  readonly row: number;
  readonly question: Pick<FaqRecord, 'Question' | 'Answer' | 'FAQSearch' | 'Sequence'>;
}

export type SheetQuestions =
  | { readonly questions: readonly NumberedQuestion[]; readonly fault?: undefined }
  | { readonly questions?: undefined; readonly fault: string; readonly isUrgent?: boolean };

/** The questions in a sheet, or its first fault. */
export function questionsIn(rows: readonly SheetRow[]): SheetQuestions {
  // Empty rows are left out, but each row has its number.
  const numbered = rows.map((row, i) => ({ row, at: Number(row['__rowNum__'] ?? i + 1) + 1 }));
  const faulty = numbered.filter(({ row }) => columns.some((column) => !row[column]?.trim()));
  // Without any rows there is nothing to list, so row 1 is named.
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
  // Refuses "0", "05", "-1" and "1.5", and also a number with spaces around it.
  if (places.some((place) => !/^[1-9]\d*$/.test(place)))
    return { fault: 'Please fill only numbers in Set FAQ Sequence No !!', isUrgent: true };
  // Comparing texts is enough, since the check above leaves one way to write each number.
  if (new Set(places).size < places.length)
    return { fault: 'sequence number is duplicate', isUrgent: true };
  return { questions };
}
