import { frameworkOf } from '#demo-server/subjects/competencies/framework';
import { keep, nextCode } from '#demo-server/subjects/competencies/masters';
import type { Call } from '#demo-server/world';
import { workbook, workbookType } from '#demo-server/workbook';
import type { CompetencyImport, CompetencyImportRow } from '#protocol/competencies/competencies';

/** The row of that name, or a new one with the next code. */
function findOrAdd<Row extends object>(
  rows: Row[],
  [key, letter]: readonly [keyof Row, string],
  nameField: keyof Row,
  name: string,
): Row {
  const known = rows.find((row) => String(row[nameField]).toLowerCase() === name.toLowerCase());
  if (known) return known;
  const code = nextCode(
    letter,
    rows.map((row) => String(row[key])),
  );
  const row = { Is_Active: true, [key]: code, [nameField]: name } as unknown as Row;
  rows.push(row);
  return row;
}

/** Adds what is missing, and changes what is there. */
export function importFramework({ body, tenant }: Call): string {
  const rows = JSON.parse((body as CompetencyImport).JsonImportData) as CompetencyImportRow[];
  const strange = rows.find(({ Sequence }) => !/^\d+$/.test(Sequence));
  if (strange) return `Sequence "${strange.Sequence}" is no number`;
  const { competencies, mappings, proficiencies, types } = frameworkOf(tenant);
  for (const row of rows) {
    const type = findOrAdd(
      types,
      ['Competency_Type_Code', 'T'],
      'Competency_Type',
      row.Competency_Type,
    );
    const competency = findOrAdd(
      competencies,
      ['Competency_Code', 'C'],
      'Competency_Name',
      row.Competency_Name,
    );
    const { Competency_Type_Code } = type;
    keep(competencies, 'Competency_Code', { ...competency, Competency_Type_Code });
    const level = findOrAdd(
      proficiencies,
      ['Proficiency_Code', 'P'],
      'Proficiency_Name',
      row.Proficiency_Name,
    );
    const { Alias_Name, Proficiency_Description, Sequence } = row;
    keep(proficiencies, 'Proficiency_Code', { ...level, Alias_Name, Sequence: Number(Sequence) });
    const { Competency_Code } = competency;
    const { Proficiency_Code } = level;
    const stored = mappings.find(
      (one) => one.Competency_Code === Competency_Code && one.Proficiency_Code === Proficiency_Code,
    );
    keep(mappings, 'CP_Mapping_Code', {
      CP_Mapping_Code:
        stored?.CP_Mapping_Code ??
        nextCode(
          'M',
          mappings.map((one) => one.CP_Mapping_Code),
        ),
      Competency_Code,
      Proficiency_Code,
      Proficiency_Description,
      Is_Active: row.Is_Active === 'TRUE',
    });
  }
  return 'Competencies imported successfully';
}

const columns = [
  ...['Competency_Type', 'Competency_Name', 'Proficiency_Name', 'Alias_Name', 'Sequence'],
  ...['Proficiency_Description', 'Is_Active'],
];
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
export const importSheets = {
  [`GET ${folder}CompetencyProficiencyMasterImport.xlsx`]: template,
  [`GET /${folder}CompetencyProficiencyMasterImport.xlsx`]: template,
  /** A name with a digit after an empty row, and a second sheet without mistakes. */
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
