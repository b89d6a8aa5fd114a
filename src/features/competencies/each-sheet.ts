import type { Operation, PageVisit } from '#core/open-page';
import { reasonOf } from '#core/reason-of';
import { failureText, isUnanswered } from '#core/refusal';
import { injectSay } from '#core/say';
import { listOf } from '#protocol/list-of';
import { replyText } from '#protocol/reply-text';
import type { MessageLine } from '#ui/message-lines/message-lines';
import type { StepResult } from '#ui/sheet-import/import-step';
import { type ReadSheet, readSheets } from '#ui/sheets/read-sheets';

/** What became of a sheet, or of one of its rows. */
interface SheetLine extends MessageLine {
  readonly row?: number | undefined;
}

/** What the server says of each row. Whatever else it answers is why it has taken none. */
export function rowsSaid<Row>(reply: readonly Row[] | null): readonly Row[] {
  const isList: boolean = Array.isArray(reply);
  if (reply && !isList) throw new Error(replyText(reply));
  return listOf(reply);
}

/**
 * Takes in each sheet of a workbook by itself. What became of one stands beside what became of the
 * others, each with its sheet's name. With `reasons` the server's own words tell why one has failed.
 */
export function injectEachSheet(page: PageVisit, operation: Operation, { reasons = false } = {}) {
  const say = injectSay();
  return async (
    file: File,
    take: (sheet: ReadSheet) => Promise<readonly SheetLine[]>,
  ): Promise<StepResult> => {
    const lines: MessageLine[] = [];
    const wasOnline = navigator.onLine;
    const textOf = (error: unknown) =>
      (reasons && !isUnanswered(error) && reasonOf(error)) ||
      failureText(error, undefined, wasOnline);
    for (const sheet of await readSheets(file)) {
      const told = await take(sheet).catch((error: unknown): SheetLine[] => {
        page.report(error, operation);
        return [{ text: say(textOf(error)), isRefusal: true }];
      });
      for (const { isRefusal = false, row, strong, text } of told) {
        const place = row ? 'IN_SHEET_ROW' : 'IN_SHEET';
        lines.push({ text: say(place, { name: sheet.name, row, text }), isRefusal, strong });
      }
    }
    return { isPassed: lines.every(({ isRefusal }) => !isRefusal), lines };
  };
}

/** Where a row stands in its sheet; the header is row 1. */
export const rowNumber = (row: object, place: number): number =>
  ((row as { readonly __rowNum__?: number }).__rowNum__ ?? place + 1) + 1;

/** What the server says of a row. Commas and hyphens are left out, as they always were. */
export const rowNews = (row: number, text: string): MessageLine => ({
  text: `Row No ${row}.\u00a0${text}`.replace(/[,-]/g, ''),
  strong: `Row No ${row}.`,
  isRefusal: true,
});

/** Why nothing of a sheet is taken; its first line names the rows. */
export const sheetFault = (text: string): MessageLine => ({
  text,
  strong: text.split('\n', 1)[0],
  isRefusal: true,
});
