/** The ratings of people's competencies, by themselves and by their managers. */

/** A value that may arrive as text or number. */
type Value = string | number;

export interface RatedCompetency {
  readonly Competency_Code: string;
  readonly Competency_Name?: string;
  /** The level that the user has chosen for himself. */
  readonly Self_Proficiency_Code?: string;
  readonly Manager_Proficiency_Code?: string;
  /** The competency's levels, lowest first. */
  readonly Proficiencies?: readonly {
    readonly Proficiency_Code: string;
    readonly Proficiency_Name?: string;
  }[];
}

export interface UserCompetencyRecord {
  readonly Competencies?: readonly RatedCompetency[];
  /**
   * Whether the user has submitted his ratings, and his manager his. They can't be changed after
   * that.
   */
  readonly Is_User_Submit?: Value | boolean;
  readonly Is_Manager_Submit?: Value | boolean;
}

/** A member of the manager's team. */
export interface TeamMemberRow {
  readonly Ref_User_ID: Value;
  readonly UserName: string;
  readonly UCCM_Code: string;
  readonly Masters?: readonly { readonly MasterName: string; readonly MasterData: string }[];
}

/** A level that was submitted earlier. */
export interface RatingHistoryRow {
  readonly Competency_Name: string;
  readonly Proficiency_Name: string;
  readonly Rated_By: string;
  /** "2026-03-12T09:30:00" */
  readonly Rated_DateTime: string;
}
