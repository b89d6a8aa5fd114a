/*
 * Lists, saves and deletes a tenant's competency types, competencies, proficiencies and the
 * mappings that pair the last two. The handlers share the framework object that frameworkOf gives
 * for the tenant and rely on getting the same one each time. A save first refuses a duplicate,
 * then takes the sent code or makes one with nextCode, and lets keep write the row. Refusals are
 * ordinary message texts, not errors. The exported tables tie handlers to request paths, with told
 * and said shaping the answer where a path needs it.
 */
import { frameworkOf } from '#demo-server/subjects/competencies/framework';
import type { Call, Replies } from '#demo-server/world';
import type {
  CompetencyProficiencyMappingRecord,
  CompetencyProficiencyRow,
  CompetencyRecord,
  CompetencyTypeRecord,
  ProficiencyRecord,
} from '#protocol/competencies/competencies';
import { competency } from '#protocol/competencies/paths';

/**
 * Ignores case and outer spaces, so " Safety" and "safety " count as the same name.
 */
const same = (one: string, other: string) =>
  one.trim().toLowerCase() === other.trim().toLowerCase();

/** The next code for a row. Codes of deleted rows aren't used again. */
export function nextCode(letter: string, codes: readonly string[]): string {
  // Cuts off the letter and the dash, so "T-12" gives 12. A rest that is no number gives NaN,
  // which becomes 0 and can't spoil the maximum.
  const numbers = codes.map((code) => Number(code.slice(letter.length + 1)) || 0);
  // Counts on from the highest number and leaves gaps alone: T-2 and T-7 lead to T-8. The initial
  // 0 makes an empty list start with 1.
  return `${letter}-${numbers.reduce((most, one) => Math.max(most, one), 0) + 1}`;
}

/** Replaces the row with the same key, or adds it. */
function keep<Row extends object>(rows: Row[], key: keyof Row, row: Row): void {
  // A key that no row has gives -1, so a row sent with an unknown code is added under that code.
  const at = rows.findIndex((one) => one[key] === row[key]);
  // Both branches change the given array itself, which is why callers needn't assign it back. On a
  // replacement the old row is spread first, so fields that the new one lacks survive, and the row
  // keeps its place in the list.
  if (at < 0) rows.push(row);
  else rows[at] = { ...rows[at], ...row };
}

/**
 * Serves adding and modifying alike: an empty code means a new type, a filled one names the row to
 * change.
 */
function saveType({ body, tenant }: Call): string {
  const sent = body as CompetencyTypeRecord;
  const { types } = frameworkOf(tenant);
  const { Competency_Type, Competency_Type_Code: code, Color, Description, Is_Active } = sent;
  // Skips the row that is being edited, so it can be saved again under its own name. A new type
  // has no code yet and is compared with all rows.
  const isTaken = types.some(
    (row) => row.Competency_Type_Code !== code && same(row.Competency_Type, Competency_Type),
  );
  if (isTaken) return 'Competency Type already exists';
  const Competency_Type_Code =
    code ||
    nextCode(
      'T',
      types.map((row) => row.Competency_Type_Code),
    );
  keep(types, 'Competency_Type_Code', {
    Competency_Type_Code,
    Competency_Type,
    Description,
    Color,
    Is_Active,
  });
  return `Competency Type ${code ? 'modified' : 'added'} successfully`;
}

/** Deletes competency types; none of them if one is in use. */
function removeTypes({ body, tenant }: Call): string {
  const codes = (body as CompetencyTypeRecord).Delete_Competency_Type_Code.split(',');
  const framework = frameworkOf(tenant);
  // Looks for uses before anything is deleted. If "T-1,T-2" is sent and a competency has type T-2,
  // T-1 stays as well.
  const isUsed = framework.competencies.some(({ Competency_Type_Code: code }) =>
    codes.includes(code ?? ''),
  );
  if (isUsed) return 'Mapping exists with other masters';
  // The filtered list is a new array, so it must be assigned to the framework; a local variable
  // would leave the stored list as it was.
  framework.types = framework.types.filter((row) => !codes.includes(row.Competency_Type_Code));
  return 'Competency Type deleted successfully';
}

function saveCompetency({ body, tenant }: Call): string {
  const sent = body as CompetencyRecord;
  const { competencies } = frameworkOf(tenant);
  const { Competency_Code: code, Competency_Name, Competency_Type_Code, Is_Active } = sent;
  // Names must be unique across all competencies, whatever their types.
  const isTaken = competencies.some(
    (row) => row.Competency_Code !== code && same(row.Competency_Name, Competency_Name),
  );
  if (isTaken) return 'Competency already exists';
  const Competency_Code =
    code ||
    nextCode(
      'C',
      competencies.map((row) => row.Competency_Code),
    );
  keep(competencies, 'Competency_Code', {
    Competency_Code,
    Competency_Name,
    Competency_Description: sent.Competency_Description,
    Competency_Type_Code,
    Is_Active,
  });
  return `Competency ${code ? 'modified' : 'added'} successfully`;
}

/**
 * Unlike types, competencies that are in use can be deleted: their mappings go with them.
 */
function removeCompetencies({ body, tenant }: Call): string {
  const codes = (body as CompetencyRecord).DeleteCompetency.split(',');
  const framework = frameworkOf(tenant);
  // One test serves both lists, since competencies and mappings carry the same field. Its type
  // admits null, which is read as an empty code.
  const isLeft = (row: { readonly Competency_Code: string | null }) =>
    !codes.includes(row.Competency_Code ?? '');
  framework.competencies = framework.competencies.filter(isLeft);
  framework.mappings = framework.mappings.filter(isLeft);
  return 'Competency deleted successfully';
}

/**
 * Takes the same steps as saveCompetency. Only the name is checked for duplicates, so two
 * proficiencies may share a Sequence.
 */
function saveProficiency({ body, tenant }: Call): string {
  const sent = body as ProficiencyRecord;
  const { proficiencies } = frameworkOf(tenant);
  const { Alias_Name, Is_Active, Proficiency_Code: code, Proficiency_Name, Sequence } = sent;
  const isTaken = proficiencies.some(
    (row) => row.Proficiency_Code !== code && same(row.Proficiency_Name, Proficiency_Name),
  );
  if (isTaken) return 'Proficiency already exists';
  const Proficiency_Code =
    code ||
    nextCode(
      'P',
      proficiencies.map((row) => row.Proficiency_Code),
    );
  keep(proficiencies, 'Proficiency_Code', {
    Proficiency_Code,
    Proficiency_Name,
    Proficiency_Description: sent.Proficiency_Description,
    Alias_Name,
    Sequence,
    Is_Active,
  });
  return `Proficiency ${code ? 'modified' : 'added'} successfully`;
}

function removeProficiencies({ body, tenant }: Call): string {
  const codes = (body as ProficiencyRecord).Proficiency_Codes.split(',');
  const framework = frameworkOf(tenant);
  const isLeft = (row: { readonly Proficiency_Code: string | null }) =>
    !codes.includes(row.Proficiency_Code ?? '');
  framework.proficiencies = framework.proficiencies.filter(isLeft);
  // Without this, mappings would still point to proficiencies that are gone.
  framework.mappings = framework.mappings.filter(isLeft);
  return 'Proficiency deleted successfully';
}

function saveMapping({ body, tenant }: Call): string {
  const sent = body as CompetencyProficiencyMappingRecord;
  const { mappings } = frameworkOf(tenant);
  const { CP_Mapping_Code: code, Competency_Code, Is_Active, Proficiency_Code } = sent;
  // The pair must be unique, not its halves: a competency can be mapped to several proficiencies,
  // and a proficiency to several competencies. Codes are compared exactly, unlike names.
  const isTaken = mappings.some(
    (row) =>
      row.CP_Mapping_Code !== code &&
      row.Competency_Code === Competency_Code &&
      row.Proficiency_Code === Proficiency_Code,
  );
  if (isTaken) return 'Competency Proficiency Mapping already exists';
  const CP_Mapping_Code =
    code ||
    nextCode(
      'M',
      mappings.map((row) => row.CP_Mapping_Code),
    );
  keep<CompetencyProficiencyRow>(mappings, 'CP_Mapping_Code', {
    CP_Mapping_Code,
    Competency_Code,
    Proficiency_Code,
    Proficiency_Description: sent.Proficiency_Description,
    Is_Active,
  });
  return `Competency Proficiency Mapping ${code ? 'modified' : 'added'} successfully`;
}

/**
 * Deletes only the pairing; the competency and the proficiency stay.
 */
function removeMappings({ body, tenant }: Call): string {
  const codes = (body as CompetencyProficiencyMappingRecord).CP_Mapping_Codes.split(',');
  const framework = frameworkOf(tenant);
  framework.mappings = framework.mappings.filter((row) => !codes.includes(row.CP_Mapping_Code));
  return 'Competency Proficiency Mapping deleted successfully';
}

/** Answers with a record that holds a message, as JSON in a text. */
const told = (act: (call: Call) => string) => (call: Call) =>
  JSON.stringify({ Message: act(call) });
/** Answers with a text, as JSON in a text. */
const said = (act: (call: Call) => string) => (call: Call) => JSON.stringify(act(call));

/** Requests that other pages send too. */
export const sharedMasters: Replies = {
  [`POST ${competency.AddCompetencyType}`]: told(saveType),
  [`POST ${competency.AddCompetency}`]: told(saveCompetency),
};

/**
 * The lists of types, competencies and proficiencies are sent as JSON in a text, those of mappings
 * as arrays.
 */
export const seenMasters: Replies = {
  [`GET ${competency.CompetencyTypes}`]: ({ tenant }) => JSON.stringify(frameworkOf(tenant).types),
  [`GET ${competency.Competencies}`]: ({ tenant }) =>
    JSON.stringify(frameworkOf(tenant).competencies),
  [`GET ${competency.GetProficiencies}`]: ({ tenant }) =>
    JSON.stringify(frameworkOf(tenant).proficiencies),
  [`GET ${competency.GetCompetencyProficiencyMappingData}`]: ({ tenant }) =>
    frameworkOf(tenant).mappings,
  // Without the parameter, query.get gives null, which equals no code, so the answer is an empty
  // list.
  [`GET ${competency.CompetencyProficiencyMappingData}`]: ({ query, tenant }) =>
    frameworkOf(tenant).mappings.filter(
      ({ CP_Mapping_Code }) => CP_Mapping_Code === query.get('CP_Mapping_Code'),
    ),
};

/**
 * Adding and modifying share their handlers, because the sent code decides between them and not
 * the path. The mapping handlers aren't wrapped and answer with their bare text.
 */
export const changedMasters: Replies = {
  [`POST ${competency.ModifyCompetencyType}`]: told(saveType),
  [`POST ${competency.ModifyCompetency}`]: told(saveCompetency),
  [`POST ${competency.AddProficiency}`]: said(saveProficiency),
  [`POST ${competency.ModifyProficiency}`]: said(saveProficiency),
  [`POST ${competency.SaveCompetencyProficiencyMappingData}`]: saveMapping,
  [`POST ${competency.ModifyCompetencyProficiencyMappingData}`]: saveMapping,
};

export const removedMasters: Replies = {
  [`POST ${competency.RemoveCompetencyType}`]: told(removeTypes),
  [`POST ${competency.RemoveCompetency}`]: told(removeCompetencies),
  [`POST ${competency.RemoveProficiency}`]: said(removeProficiencies),
  [`POST ${competency.RemoveCompetencyProficiencyMappingData}`]: removeMappings,
};
