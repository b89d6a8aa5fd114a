/*
 * Checks the rows of a spreadsheet, turns them into training records, and later turns the
 * service's reply into messages. positionTrainingsIn accepts or refuses a sheet as a whole, and
 * returns the row numbers in the order of the records. mappingNews must get the numbers from that
 * same call, since it pairs reply and sheet rows by their index alone.
 */
import type {
  LnaUploadResultRow,
  PositionTrainingRecord,
} from '#protocol/competencies/needs-analysis';
import type { MessageLine } from '#ui/message-lines/message-lines';
import type { ValueRow } from '#ui/sheets/read-sheets';
import { rowNews, rowNumber } from '../each-sheet';

const columns = ['User_Code', 'Position_Code', 'Training Name'] as const;

interface PositionSheet {
  readonly training: readonly PositionTrainingRecord[];
  /** The number of each row in the sheet. */
  readonly places: readonly number[];
  /** The reason why the sheet is refused; "" for none. */
  readonly fault: string;
}

export function positionTrainingsIn(rows: readonly ValueRow[], DomainID: number): PositionSheet {
  const places = rows.map(rowNumber);
  const isMissing = (value: unknown) => value === undefined || value === '';
  // Only an absent cell or an empty text counts as missing, so a 0 passes.
  const lacking = places.filter((_, i) => columns.some((name) => isMissing(rows[i]?.[name])));
  // A sheet without rows is refused too: [0] makes the list non-empty, so the message names row 0.
  // If rows 2 and 5 lack a value, it begins "Row No 2 | 5."
  const told = rows.length ? lacking : [0];
  if (told.length) {
    const fault = `Row No ${told.join(' | ')}.\nThese fields User_Code,Position_Code and Training Name are mandatory.`;
    return { training: [], places, fault };
  }
  const training = rows.map((row) => ({
    DomainID,
    PositionCode: row['Position_Code'] ?? '',
    TrainingName: row['Training Name'] ?? '',
    ZonalCode: row['User_Code'] ?? '',
  }));
  return { training, places, fault: '' };
}

const nothing = '-';
/**
 * Compared with the reply letter for letter; with another spelling here, successful rows would be
 * reported as refused.
 */
const mapped = 'Training Assing successfully!!';

/** The results for the rows. If one is refused, unknown positions and trainings aren't listed. */
export function mappingNews(
  reply: readonly LnaUploadResultRow[],
  places: readonly number[],
): readonly MessageLine[] {
  // Without a known place, index 0 becomes row 2, as if a header filled row 1.
  const rows = reply.map((row, i) => ({ ...row, place: places[i] ?? i + 2 }));
  const refused = rows.filter(({ Response }) => Response !== nothing && Response !== mapped);
  if (refused.length)
    return refused.map(({ Response, place }) => rowNews(place, Response || unexplained));
  const unknown = rows
    .filter(({ Response }) => Response === nothing)
    .map(({ PositionCode = nothing, TrainingName = nothing, place }) => ({
      place,
      text: [PositionCode, TrainingName].filter((value) => value !== nothing).join('\n'),
    }));
  if (!unknown.length) return [{ text: 'Role and Training mapped Successfully.' }];
  // Rows that name neither position nor training are left out if another row names one. If none
  // does, each gets the general text.
  const explained = unknown.filter(({ text }) => text);
  return (explained.length ? explained : unknown).map(({ place, text }) =>
    rowNews(place, text || unexplained),
  );
}

const unexplained = 'Something went wrong!!';
