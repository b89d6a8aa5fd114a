/** A value that may arrive as text or number. */
type Value = string | number;

/**
 * `Competency_Type_Code` identifies the type, and a `CompetencyRow` refers to it by the member of
 * the same name. `Competency_Type` is the text that goes with the code.
 */
export interface CompetencyTypeRow {
  readonly Competency_Type_Code: string;
  readonly Competency_Type: string;
  readonly Description?: string;
  /** "#aa3300"; "" for none. */
  readonly Color?: string;
  readonly Is_Active?: boolean;
}

/**
 * Holds its type by code alone, so the type's text and colour have to be looked up among the
 * `CompetencyTypeRow`s. The code can be null, in which case there is nothing to look up.
 */
export interface CompetencyRow {
  readonly Competency_Code: string;
  readonly Competency_Name: string;
  readonly Competency_Description?: string;
  readonly Competency_Type_Code: string | null;
  readonly Is_Active?: boolean;
}

/** A level that one can reach in competencies. */
export interface ProficiencyRow {
  readonly Proficiency_Code: string;
  readonly Proficiency_Name: string;
  readonly Proficiency_Description?: string;
  readonly Alias_Name?: string;
  /**
   * Convert it to a number before sorting, because as texts "10" comes before "9". Null needs a
   * case of its own, since `Number(null)` is 0.
   */
  readonly Sequence: Value | null;
  readonly Is_Active?: boolean;
}

/** A level of a competency. */
export interface CompetencyProficiencyRow {
  /**
   * Identifies the pairing of a competency with a level, not either of them, so one level can have
   * a different description in each competency.
   */
  readonly CP_Mapping_Code: string;
  readonly Competency_Code: string | null;
  readonly Proficiency_Code: string | null;
  readonly Proficiency_Description?: string;
  readonly Is_Active?: boolean;
}

/**
 * One shape serves for new, changed and deleted types. A deletion can name several codes at once
 * in `Delete_Competency_Type_Code`, such as "A,B". Members typed as null or '' accept nothing
 * else.
 */
export interface CompetencyTypeRecord {
  readonly Ref_Competency_Type_ID: null;
  readonly Competency_Type: string;
  /** "" for a new one. */
  readonly Competency_Type_Code: string;
  readonly Description: string;
  readonly Color: string;
  readonly Created_By: null;
  readonly Created_DateTime: '';
  readonly Modified_By: null;
  readonly Modified_DateTime: null;
  readonly Is_Active: boolean;
  readonly Is_Deleted: boolean;
  /**
   * A number here, whereas `CompetencyRecord` and `CompetencyImport` take the domain's id as text.
   */
  readonly Ref_Domain_ID: number;
  /** Joined by ",". */
  readonly Delete_Competency_Type_Code: string;
  readonly JsonImportData: '';
}

export interface CompetencyRecord {
  readonly Ref_Competency_ID: null;
  readonly Competency_Name: string;
  readonly Competency_Description: string;
  readonly JSONData: '';
  readonly Ref_Domain_ID: string;
  readonly Competency_Type_Name: null;
  /** "" for a new one. */
  readonly Competency_Code: string;
  readonly Competency_Type_Code: string | null;
  readonly Competency_Type: '';
  readonly Created_By: null;
  readonly Created_DateTime: '';
  readonly Modified_By: null;
  readonly Modified_DateTime: '';
  readonly Is_Active: boolean;
  readonly Is_Deleted: boolean;
  /** Joined by ",". */
  readonly DeleteCompetency: string;
}

/**
 * Builds a separate blank record at each call, active and not deleted. Its members are readonly,
 * so values go into a copy, such as `{ ...newCompetencyType(7), Color: '#aa3300' }`.
 */
export function newCompetencyType(domainID: number): CompetencyTypeRecord {
  return {
    Ref_Competency_Type_ID: null,
    Competency_Type: '',
    Competency_Type_Code: '',
    Description: '',
    Color: '',
    Created_By: null,
    Created_DateTime: '',
    Modified_By: null,
    Modified_DateTime: null,
    Is_Active: true,
    Is_Deleted: false,
    Ref_Domain_ID: domainID,
    Delete_Competency_Type_Code: '',
    JsonImportData: '',
  };
}

/**
 * Turns the domain's id into text, so 7 becomes "7". The type's code starts as null, not "", which
 * matches how `CompetencyRow` expresses a missing type.
 */
export function newCompetency(domainID: number): CompetencyRecord {
  return {
    Ref_Competency_ID: null,
    Competency_Name: '',
    Competency_Description: '',
    JSONData: '',
    Ref_Domain_ID: String(domainID),
    Competency_Type_Name: null,
    Competency_Code: '',
    Competency_Type_Code: null,
    Competency_Type: '',
    Created_By: null,
    Created_DateTime: '',
    Modified_By: null,
    Modified_DateTime: '',
    Is_Active: true,
    Is_Deleted: false,
    DeleteCompetency: '',
  };
}

/**
 * The return type is left to inference because `ProficiencyRecord` is derived from it: a member
 * added here becomes part of that type too. `Sequence` needs its cast, as a bare null would be
 * inferred as a member that can only be null.
 */
export function newProficiency(domainID: number) {
  return {
    Ref_Proficiency_ID: null,
    Proficiency_Name: '',
    Proficiency_Description: '',
    Alias_Name: '',
    JsonImportData: '',
    Ref_Domain_ID: String(domainID),
    Proficiency_Code: '',
    Created_By: null,
    Created_DateTime: '',
    Modified_By: null,
    Modified_DateTime: '',
    Is_Active: true,
    Is_Deleted: false,
    Sequence: null as Value | null,
    /** Those to delete, joined by ",". */
    Proficiency_Codes: '',
    User_Name: '',
    Competency_Code: '',
  };
}

/**
 * Makes the members readonly, which they aren't in the function's own result.
 */
export type ProficiencyRecord = Readonly<ReturnType<typeof newProficiency>>;

/**
 * The casts let both codes take text later. `Sequence` has none, so in the derived type it can
 * only be null, unlike in `newProficiency`.
 */
export function newCompetencyProficiency(domainID: number) {
  return {
    Competency_Name: '',
    Proficiency_Name: '',
    Competency_Type: '',
    Alias_Name: '',
    Sequence: null,
    Is_Ideal: true,
    JsonImportData: '',
    Ref_Domain_ID: String(domainID),
    Ref_CPM_ID: null,
    CP_Mapping_Code: '',
    Competency_Code: null as string | null,
    Proficiency_Code: null as string | null,
    Proficiency_Description: '',
    Created_By: null,
    Created_DateTime: '',
    Modified_By: null,
    Modified_DateTime: '',
    Is_Active: true,
    Is_Deleted: false,
    /** Those to delete, joined by ",". */
    CP_Mapping_Codes: '',
    User_Name: '',
  };
}

export type CompetencyProficiencyMappingRecord = Readonly<
  ReturnType<typeof newCompetencyProficiency>
>;

/** A row of a spreadsheet with competencies, in the order of its columns. */
export interface CompetencyImportRow {
  readonly Competency_Type: string;
  readonly Competency_Name: string;
  readonly Proficiency_Name: string;
  readonly Alias_Name: string;
  /**
   * Text here, though the same member of a `ProficiencyRow` may also be a number or null.
   */
  readonly Sequence: string;
  readonly Proficiency_Description: string;
  /** "TRUE" or "FALSE". */
  readonly Is_Active: string;
}

/**
 * Carries all rows in a single string, so they have to be turned into JSON before the body itself
 * is.
 */
export interface CompetencyImport {
  /** The rows as JSON. */
  readonly JsonImportData: string;
  readonly Ref_Domain_ID: string;
}

/**
 * A plain truth test doesn't suit `Selected`, because every non-empty text is truthy in
 * JavaScript, "0" included.
 */
export interface UserMasterMappingRow {
  readonly UserMaster_Name: string;
  readonly Ref_UserMaster_ID: Value;
  /** Whether the user master is mapped to the competencies: 1, "1" or true. */
  readonly Selected?: Value | boolean;
}
