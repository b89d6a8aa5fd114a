/*
 * Imports rows of a sheet into the tenant's competency framework, and offers workbooks to start
 * from. Each row names a type, a competency and a level; `importFramework` finds or adds these
 * through one writer per table, then links competency and level in a mapping. The writers change
 * the arrays of `frameworkOf` directly, so there is no separate step to store the result. Rows are
 * matched by name regardless of case, never by code.
 */
import { frameworkOf } from '#demo-server/subjects/competencies/framework';
import { nextCode } from '#demo-server/subjects/competencies/masters';
import type { Call } from '#demo-server/world';
import { workbook, workbookType } from '#demo-server/workbook';
import type { CompetencyImport, CompetencyImportRow } from '#protocol/competencies/competencies';

/** Returns a function that changes the row of the same name, or adds one with the next code. */
function writerOf<Row extends object>(
  rows: Row[],
  [key, letter]: readonly [keyof Row & string, string],
  nameOf: (row: Partial<Row>) => unknown,
): (values: Partial<Row>) => Row {
  const plainName = (row: Partial<Row>) => String(nameOf(row)).toLowerCase();
  // The map is filled once and kept up to date below, so a name that is repeated within the sheet
  // finds the row added earlier.
  const known = new Map(rows.map((row) => [plainName(row), row]));
  const codes = rows.map((row) => String(row[key]));
  return (values) => {
    const name = plainName(values);
    const found = known.get(name);
    // The row is changed in place and keeps its code, so mappings that refer to it still fit. Its
    // name takes on the spelling of the sheet.
    if (found) return Object.assign(found, values);
    // `splice(0)` hands over all codes and empties the list. The first new row thus passes every
    // existing code, and each later one just the code given last, which keeps long imports from
    // going through all codes again.
    const code = nextCode(letter, codes.splice(0));
    codes.push(code);
    // The order decides: `values` may override `Is_Active`, as mappings do, but the new code
    // overrides anything in `values`.
    const row = { Is_Active: true, ...values, [key]: code } as unknown as Row;
    known.set(name, row);
    rows.push(row);
    return row;
  };
}

/** Imports competencies: adds new ones, and changes those that exist. */
export function importFramework({ body, tenant }: Call): string {
  const rows = JSON.parse((body as CompetencyImport).JsonImportData) as CompetencyImportRow[];
  // All rows are checked before the first is written, so a refused sheet changes nothing. "3"
  // passes; "", "-1" and "1.5" don't.
  const strange = rows.find(({ Sequence }) => !/^\d+$/.test(Sequence));
  if (strange) return `Sequence "${strange.Sequence}" is no number`;
  const { competencies, mappings, proficiencies, types } = frameworkOf(tenant);
  const writeType = writerOf(types, ['Competency_Type_Code', 'T'], (row) => row.Competency_Type);
  const writeCompetency = writerOf(
    competencies,
    ['Competency_Code', 'C'],
    (row) => row.Competency_Name,
  );
  const writeLevel = writerOf(
    proficiencies,
    ['Proficiency_Code', 'P'],
    (row) => row.Proficiency_Name,
  );
  // A mapping has no name of its own, so its two codes serve as one, such as "C-01,P-1".
  const writeMapping = writerOf(mappings, ['CP_Mapping_Code', 'M'], (row) =>
    [row.Competency_Code, row.Proficiency_Code].join(),
  );
  // The order is fixed by the codes: the competency needs that of its type, and the mapping those
  // of competency and level.
  for (const row of rows) {
    const { Alias_Name, Competency_Name, Competency_Type, Proficiency_Name, Sequence } = row;
    const { Competency_Type_Code } = writeType({ Competency_Type });
    const { Competency_Code } = writeCompetency({ Competency_Name, Competency_Type_Code });
    const level = { Proficiency_Name, Alias_Name, Sequence: Number(Sequence) };
    const { Proficiency_Code } = writeLevel(level);
    const { Proficiency_Description } = row;
    // Exactly "TRUE" makes a mapping active; any other text, even "true", makes it inactive.
    const Is_Active = row.Is_Active === 'TRUE';
    writeMapping({ Competency_Code, Proficiency_Code, Proficiency_Description, Is_Active });
  }
  return 'Competencies imported successfully';
}

const columns = [
  ...['Competency_Type', 'Competency_Name', 'Proficiency_Name', 'Alias_Name', 'Sequence'],
  ...['Proficiency_Description', 'Is_Active'],
];
/**
 * The cells follow the order of `columns`. With the demo's first data, "Lifting" is changed and
 * "Rigging" is added.
 */
const filled = [
  ['On the quay', 'Lifting', 'Knows', 'Beginner', '1', 'Knows the signs', 'TRUE'],
  ['On the quay', 'Rigging', 'Teaches', 'Expert', '2', 'Shows others the knots', 'TRUE'],
];
const book = (...args: Parameters<typeof workbook>) => ({
  type: workbookType,
  bytes: workbook(...args),
});

const template = () => book('Competencies', [columns, ...filled]);

const folder = '/Download/';
/**
 * As `folder` begins with a slash, the second path starts with two; both return the same template.
 */
export const importSheets = {
  [`GET ${folder}CompetencyProficiencyMasterImport.xlsx`]: template,
  [`GET /${folder}CompetencyProficiencyMasterImport.xlsx`]: template,
  /**
   * A sheet to try, with an empty row, then a name with a digit. Its second sheet has no mistakes.
   */
  [`GET ${folder}CompetencyProficiencyMistakes.xlsx`]: () =>
    book(
      'Mistakes',
      [
        columns,
        ...filled.slice(0, 1),
        [],
        ['On the quay', 'Lifting 2', 'Knows', 'Beginner', '3', 'Knows more signs', 'TRUE'],
      ],
      ['Sound', [columns, ...filled]],
    ),
};
