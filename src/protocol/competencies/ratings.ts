/** How well people know what they should, as they and their managers see it. */

/** A text or a number, as the server has it. */
type Value = string | number;

export interface RatedCompetency {
  readonly Competency_Code: string;
  readonly Competency_Name?: string;
  /** The level that the user gives himself. */
  readonly Self_Proficiency_Code?: string;
  readonly Manager_Proficiency_Code?: string;
  /** Its levels, from the lowest to the highest. */
  readonly Proficiencies?: readonly {
    readonly Proficiency_Code: string;
    readonly Proficiency_Name?: string;
  }[];
}

export interface UserCompetencyRecord {
  readonly Competencies?: readonly RatedCompetency[];
  /** Whether each of them has submitted his ratings; then they stay. */
  readonly Is_User_Submit?: Value | boolean;
  readonly Is_Manager_Submit?: Value | boolean;
}

/** Somebody who reports to the manager. */
export interface TeamMemberRow {
  readonly Ref_User_ID: Value;
  readonly UserName: string;
  readonly UCCM_Code: string;
  readonly Masters?: readonly { readonly MasterName: string; readonly MasterData: string }[];
}

/** A level that was once submitted. */
export interface RatingHistoryRow {
  readonly Competency_Name: string;
  readonly Proficiency_Name: string;
  readonly Rated_By: string;
  /** "2026-03-12T09:30:00" */
  readonly Rated_DateTime: string;
}
