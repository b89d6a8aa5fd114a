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
