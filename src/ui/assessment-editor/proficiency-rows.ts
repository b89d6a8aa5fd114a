import type { ProficiencySelection } from '#protocol/assessments/editor';
import type { Competencies, CompetencyEntry } from '#protocol/reports/filter-lists';

/**
 * The name of a competency's level, with the competency before it unless the name has that already.
 */
function levelName(competency: string, proficiency: string): string {
  return proficiency.indexOf(competency) > 0 ? proficiency : `${competency} > ${proficiency}`;
}

export const keyOf = ({ competencyCode, proficiencyCode }: ProficiencySelection): string =>
  JSON.stringify([competencyCode, proficiencyCode]);

/** The competencies of a type. */
export function competenciesOf({ competency }: Competencies, type: string): CompetencyEntry[] {
  return competency.filter(({ competencyTypeCode }) => competencyTypeCode === type);
}

/** Names of ticked competencies of which no level is chosen: only levels are stored. */
export function withoutLevel(
  { competency }: Competencies,
  ticked: ReadonlySet<string>,
  chosen: readonly ProficiencySelection[],
): string[] {
  const known = new Set(chosen.map(({ competencyCode }) => competencyCode));
  const missing = competency.filter(
    (one) =>
      ticked.has(one.competencyCode) &&
      !known.has(one.competencyCode) &&
      proficiencyRows([one], ticked).length,
  );
  return [...new Set(missing.map(({ competencyName }) => competencyName))];
}

/** The levels of the ticked competencies, as an assessment stores them. */
export function proficiencyRows(
  competencies: readonly CompetencyEntry[],
  ticked: ReadonlySet<string>,
): ProficiencySelection[] {
  return competencies
    .filter(({ competencyCode }) => ticked.has(competencyCode))
    .flatMap(({ competencyCode, competencyName, competencyTypeCode, proficiency = [] }) =>
      proficiency
        .filter(({ proficiencyName }) => proficiencyName)
        .map(({ proficiencyCode, proficiencyName }) => ({
          competencyCode,
          competencyType: competencyTypeCode,
          competencyName,
          moduleCode: 'assessment',
          proficiencyName: levelName(competencyName, proficiencyName),
          proficiencyCode,
          isSelected: true,
        })),
    );
}
