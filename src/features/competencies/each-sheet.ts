import type { Operation, PageVisit } from '#core/open-page';
import { reasonOf } from '#core/reason-of';
import { failureText, isUnanswered } from '#core/refusal';
import { injectSay } from '#core/say';
import { listOf } from '#protocol/list-of';
import { replyText } from '#protocol/reply-text';
import type { MessageLine } from '#ui/message-lines/message-lines';
import type { StepResult } from '#ui/sheet-import/import-step';
import { type ReadSheet, readFilledSheets } from '#ui/sheets/read-sheets';

/** The result for a sheet, or for one of its rows. */
interface SheetLine extends MessageLine {
  readonly row?: number | undefined;
}

/** The server's results for each row. Any other reply is an error with the reason. */
export function rowsSaid<Row>(reply: readonly Row[] | null): readonly Row[] {
  const isList: boolean = Array.isArray(reply);
  if (reply && !isList) throw new Error(replyText(reply));
  return listOf(reply);
}

/**
 * Imports each sheet of a workbook separately. All results show together, with the sheets' names.
 * With `reasons`, the server's own text says why a sheet has failed.
 */
export function injectEachSheet(page: PageVisit, operation: Operation, { reasons = false } = {}) {
  const say = injectSay();
  return async (
    file: File,
    take: (sheet: ReadSheet) => Promise<readonly SheetLine[]>,
  ): Promise<StepResult> => {
    const lines: MessageLine[] = [];
    const wasOnline = navigator.onLine;
    const textOf = (error: unknown) => {
      if (isUnanswered(error) && wasOnline) return 'MAY_HAVE_WORKED';
      const reason = reasons && !isUnanswered(error) && reasonOf(error);
      return reason || failureText(error, undefined, wasOnline);
    };
    for (const sheet of await readFilledSheets(file)) {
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

/** The number of a row in its sheet. The header is row 1. */
export const rowNumber = (row: object, place: number): number =>
  ((row as { readonly __rowNum__?: number }).__rowNum__ ?? place + 1) + 1;

/** The server's text for a row, without commas and hyphens. */
export const rowNews = (row: number, text: string): MessageLine => ({
  text: `Row No ${row}.\u00a0${text}`.replace(/[,-]/g, ''),
  strong: `Row No ${row}.`,
  isRefusal: true,
});

/** The reason why a whole sheet is refused. The first line names the rows. */
export const sheetFault = (text: string): MessageLine => ({
  text,
  strong: text.split('\n', 1)[0],
  isRefusal: true,
});
