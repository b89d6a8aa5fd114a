/*
 * Turns the rows of a filled-in sheet into decisions to send, and the server's results into
 * messages about those rows. decisionsIn takes either the whole sheet or nothing: one bad row is
 * enough for a fault that lists the row numbers. decisionNews pairs results with rows by position,
 * so it needs the places and decisions of the very sheet that was sent.
 */
import type { LnaUploadResultRow, TrainingDecision } from '#protocol/competencies/needs-analysis';
import type { MessageLine } from '#ui/message-lines/message-lines';
import type { SheetRow } from '#ui/sheets/read-sheets';
import { rowNews, rowNumber } from '../each-sheet';

/** The mandatory columns of the import, which come first in the export. */
export const decisionColumns = ['UserCode', 'TrainingName', 'Status', 'Remark'] as const;

/**
 * Without a fault, training and places run in parallel, one entry for each row. A refused sheet
 * has no decisions but keeps its places.
 */
interface DecisionSheet {
  readonly training: readonly TrainingDecision[];
  /** The number of each row in the sheet. */
  readonly places: readonly number[];
  /** The reason why the sheet is refused; "" for none. */
  readonly fault: string;
}

export function decisionsIn(rows: readonly SheetRow[], DomainID: number): DecisionSheet {
  const places = rows.map(rowNumber);
  const refusal = (numbers: readonly number[], reason: string): DecisionSheet => ({
    training: [],
    places,
    fault: `Row Number ${numbers.join(' | ')}.\n${reason}`,
  });
  // A cell with nothing but spaces counts as missing. A sheet without rows is refused too, under
  // the row number 0.
  const lacking = places.filter((_, i) => decisionColumns.some((name) => !rows[i]?.[name]?.trim()));
  if (!rows.length || lacking.length) {
    const reason = 'These fields UserCode,TrainingName,Status and Remark are mandatory.';
    return refusal(rows.length ? lacking : [0], reason);
  }
  // Spaces and case don't matter here, so " RE JECT " passes as a rejection. The decision itself
  // carries the status as it was typed.
  const isDecision = ({ Status = '' }: SheetRow) =>
    ['accept', 'reject'].includes(Status.replace(/\s/g, '').toLowerCase());
  const undecided = places.filter((_, i) => !isDecision(rows[i] ?? {}));
  if (undecided.length) return refusal(undecided, 'Status could be only either Accept or Reject');
  const training = rows.map(
    ({ Remark = '', Status = '', TrainingName = '', UserCode = '' }): TrainingDecision => ({
      DomainID,
      UserCode,
      TrainingName,
      AdminStatus: Status,
      AdminRemark: Remark,
      ManagerStatus: '',
      ManagerRemark: '',
    }),
  );
  return { training, places, fault: '' };
}

/** The results for the rows. */
export function decisionNews(
  reply: readonly LnaUploadResultRow[],
  { places, training }: Pick<DecisionSheet, 'places' | 'training'>,
): readonly MessageLine[] {
  // Accepted rows give no line but still take up their position, so i keeps pointing at the right
  // row.
  const refused = reply.flatMap(({ Response = '', TrainingName }, i) => {
    const word = Response.toLowerCase();
    if (word === 'trainingaccepted') return [];
    const name = TrainingName ?? training[i]?.TrainingName ?? '';
    const isUnmapped = word === 'nomappingisexists';
    const text = isUnmapped ? `${name} is not mapped with the Role.` : Response;
    // Where no place is known, the number comes from the position: the first result counts as row
    // 2, below the headings.
    return rowNews(places[i] ?? i + 2, text || 'Something went wrong!!');
  });
  return refused.length ? refused : [{ text: 'The file has been successfully uploaded' }];
}
