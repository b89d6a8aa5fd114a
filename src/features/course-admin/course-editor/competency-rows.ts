/*
 * Turns what is ticked in a form into rows of competencies, and puts such a row into a new list
 * without changing the old one.
 */
import type { ModuleCompetency } from '#protocol/course-admin/courses';
import type { CompetencyEntry } from '#protocol/reports/filter-lists';

/** The rows with this one added. It replaces the row with the same competency and type. */
export function withCompetency(
  rows: readonly ModuleCompetency[],
  row: ModuleCompetency,
  edited: ModuleCompetency | undefined,
): ModuleCompetency[] {
  const isSame = (one: ModuleCompetency) =>
    one.CompetencyType === row.CompetencyType && one.CompetencyName === row.CompetencyName;
  // An edited row must be an element of rows itself, since it is found by identity and a copy
  // would match nothing.
  const replaced = edited ?? rows.find(isSame);
  return replaced ? rows.map((one) => (one === replaced ? row : one)) : [...rows, row];
}

export function competencyRow(
  CompetencyType: string,
  { competencyCode, competencyName, proficiency = [] }: CompetencyEntry,
  ticked: ReadonlySet<string>,
): ModuleCompetency {
  // Codes and names both come from this one filtered list, so they keep the catalogue's order:
  // ticking P-2 before P-1 still gives "P-1,P-2" where the catalogue has P-1 first.
  const chosen = proficiency.filter(({ proficiencyCode }) => ticked.has(proficiencyCode));
  return {
    ModuleCode: 'ELEARN',
    CompetencyType,
    CompetencyCode: competencyCode,
    CompetencyName: competencyName,
    ProficiencyCode: chosen.map((one) => one.proficiencyCode).join(),
    ProficiencyName: chosen.map((one) => one.proficiencyName).join(),
  };
}
