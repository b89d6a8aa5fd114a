import type { OjtTask } from '#protocol/competencies/on-the-job';
import type { ReadSheet, SheetRow } from '#ui/sheets/read-sheets';

export interface FormsFault {
  readonly text: string;
  /** The part that stands out. */
  readonly strong?: string;
  /** Where it is, when the text doesn't say so. */
  readonly place?: { readonly name: string; readonly row: number };
}

/** A name by which rows belong to nothing in the workbook. */
export interface LooseName {
  readonly sheet: string;
  readonly rows: readonly number[];
  readonly name: string;
}

interface FormsWorkbook {
  /** The JSON text of the record that the server takes. */
  readonly record: string;
  readonly rowCount: number;
  /** The server may know them, or lose their rows. */
  readonly looseNames: readonly LooseName[];
  /** Why nothing of the workbook is taken. */
  readonly fault?: FormsFault;
}

/** The three sheets in their order: what each row needs, and what is said of one that lacks it. */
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

/** The number that the spreadsheet shows beside the row. */
export const rowNumber = ({ __rowNum__: place }: SheetRow): number => Number(place) + 1;

/**
 * Forms with their task groups and tasks, or the first thing that is wrong with them. Throws a
 * `RangeError` when they come to more text than a browser can hold.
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

/** Names count to the letter: "Safety " is none of "Safety". */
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
 * Each form carries all task groups, and each of them all tasks; the server ties them by name. Ten
 * forms come to hundreds of thousands of tasks, so their text is written only once.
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

/** The JSON text of a record, with members that are text already. */
const withMore = (record: object, members: string) =>
  `${JSON.stringify(record).slice(0, -1)},${members}}`;
