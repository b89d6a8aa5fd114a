import type { OjtTask } from '#protocol/competencies/on-the-job';
import type { ReadSheet, SheetRow } from '#ui/sheets/read-sheets';

export interface FormsFault {
  readonly text: string;
  /** The beginning of the message, in bold. */
  readonly strong?: string;
  /** The sheet and row of the fault; missing if the text names them. */
  readonly place?: { readonly name: string; readonly row: number };
}

/** A name in a row that no other sheet has. */
export interface LooseName {
  readonly sheet: string;
  readonly rows: readonly number[];
  readonly name: string;
}

interface FormsWorkbook {
  /** The import's record as JSON text. */
  readonly record: string;
  readonly rowCount: number;
  /** Such names. The server may know them already, or leave out their rows. */
  readonly looseNames: readonly LooseName[];
  /** The reason why the workbook is refused. */
  readonly fault?: FormsFault;
}

/**
 * The three sheets in their order, with the mandatory columns of each, and the message if one is
 * empty.
 */
const rules = [
  { needed: ['Name'], lacking: 'All fields are mandatory in Forms Sheet .' },
  {
    needed: ['TaskGroupName', 'Objectives', 'FormName', 'Sequence'],
    lacking: 'All fields are mandatory in TaskGroup sheet.',
    noNumber: 'Please fill only numbers in TaskGroups sheet in Sequence coloumn !!',
  },
  {
    needed: ['TaskName', 'TaskGroupName', 'TaskOptions', 'Sequence'],
    lacking: 'All fields are mandatory in Tasks sheet.',
    noNumber: 'Please fill only number in Tasks sheet in  Sequence !!',
  },
] as const;

/** The row's number in the spreadsheet. */
export const rowNumber = ({ __rowNum__: place }: SheetRow): number => Number(place) + 1;

/**
 * The forms with their task groups and tasks, or the first fault. Throws a `RangeError` if their
 * text is too long for the browser.
 */
export function formsIn(sheets: readonly ReadSheet[], domainID: number): FormsWorkbook {
  const all = rules.map((_, i) => sheets[i]?.rows ?? []);
  for (const [i, { lacking, needed, ...rule }] of rules.entries()) {
    const rows = all[i] ?? [];
    const gaps = rows.filter((cells) => needed.some((name) => !cells[name]));
    if (!rows.length || gaps.length) {
      const places = rows.length ? gaps.map(rowNumber) : [1];
      return refusal({ text: `Row No : ${places.join(' | ')}\n${lacking}`, strong: lacking });
    }
    if (!('noNumber' in rule)) continue;
    const wrong = rows.find(({ Sequence = '' }) => !/^[1-9]/.test(Sequence));
    if (!wrong) continue;
    const place = { name: sheets[i]?.name ?? '', row: rowNumber(wrong) };
    return refusal({ text: rule.noNumber, place });
  }
  const [forms = [], groups = [], tasks = []] = all;
  return {
    record: recordText(forms, groups, tasks, domainID),
    rowCount: forms.length + groups.length + tasks.length,
    looseNames: [
      ...looseNames(sheets[1], 'FormName', namesIn(forms, 'Name')),
      ...looseNames(sheets[2], 'TaskGroupName', namesIn(groups, 'TaskGroupName')),
    ],
  };
}

const refusal = (fault: FormsFault): FormsWorkbook => ({
  record: '',
  rowCount: 0,
  looseNames: [],
  fault,
});

const namesIn = (rows: readonly SheetRow[], column: string) =>
  new Set(rows.map((cells) => cells[column]));

/** The names that no other sheet has. They are compared exactly: "Safety " isn't "Safety". */
function looseNames(
  sheet: ReadSheet | undefined,
  column: string,
  known: ReadonlySet<string | undefined>,
): LooseName[] {
  const found = new Map<string, number[]>();
  for (const cells of sheet?.rows ?? []) {
    const name = cells[column] ?? '';
    if (known.has(name)) continue;
    const rows = found.get(name) ?? [];
    rows.push(rowNumber(cells));
    found.set(name, rows);
  }
  return [...found].map(([name, rows]) => ({ sheet: sheet?.name ?? '', rows, name }));
}

/**
 * The record as JSON text. Each form has all task groups, and each of these all tasks, which the
 * server links by their names. Ten forms have hundreds of thousands of tasks, so their text is made
 * only once.
 */
function recordText(
  forms: readonly SheetRow[],
  groups: readonly SheetRow[],
  tasks: readonly SheetRow[],
  domainID: number,
): string {
  const taskList = JSON.stringify(
    tasks.map((cells): Partial<Record<keyof OjtTask, string | undefined>> => ({
      Name: cells['TaskName'],
      GroupName: cells['TaskGroupName'],
      TaskOptions: cells['TaskOptions'],
      Owner: cells['Owner'] || undefined,
      Sequence: cells['Sequence'],
    })),
  );
  const groupList = groups.map(({ FormName, Objectives, Sequence, TaskGroupName: Name }) =>
    withMore({ Name, Objectives, FormName, Sequence }, `"tasks":${taskList}`),
  );
  const more = `"taskGroups":[${groupList.join()}],"DomainID":${domainID}`;
  const formList = forms.map(({ Description, Name }) =>
    withMore({ Name, Description: Description || undefined }, more),
  );
  return `{"forms":[${formList.join()}]}`;
}

/** The JSON text of a record, to which members are added as text. */
const withMore = (record: object, members: string) =>
  `${JSON.stringify(record).slice(0, -1)},${members}}`;
