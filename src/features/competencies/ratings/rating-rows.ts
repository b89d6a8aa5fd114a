import type { RatedCompetency } from '#protocol/competencies/ratings';

/** The members with the user's own level and his manager's. */
export type RatingField = 'Self_Proficiency_Code' | 'Manager_Proficiency_Code';

interface Level {
  readonly code: string;
  readonly name: string;
}

export interface RatingRow {
  readonly code: string;
  readonly name: string;
  /** The competency's levels, beginning with level 0. */
  readonly levels: readonly Level[];
  /** The text of each chosen level, such as "1 Teaches"; "" for none. */
  readonly said: Readonly<Record<RatingField, string>>;
}

export function ratingRow(competency: RatedCompetency): RatingRow {
  const { Competency_Code: code, Competency_Name: name = code, Proficiencies = [] } = competency;
  const levels = Proficiencies.map(({ Proficiency_Code, Proficiency_Name = '' }) => ({
    code: Proficiency_Code,
    name: Proficiency_Name,
  }));
  const said = (field: RatingField) => {
    const at = levels.findIndex((level) => level.code === competency[field]);
    return at < 0 ? '' : `${at} ${levels[at]?.name ?? ''}`;
  };
  return {
    code,
    name,
    levels,
    said: {
      Self_Proficiency_Code: said('Self_Proficiency_Code'),
      Manager_Proficiency_Code: said('Manager_Proficiency_Code'),
    },
  };
}

/** The stored levels by competency. One that a competency no longer has is left out. */
export function storedLevels(
  competencies: readonly RatedCompetency[],
  field: RatingField,
): ReadonlyMap<string, string> {
  return new Map(
    competencies.flatMap(({ Competency_Code, Proficiencies = [], [field]: stored }) =>
      Proficiencies.some(({ Proficiency_Code }) => Proficiency_Code === stored) && stored
        ? [[Competency_Code, stored] as const]
        : [],
    ),
  );
}
