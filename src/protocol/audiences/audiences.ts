/** An audience of the tenant. */
export interface AudienceMaster {
  readonly Audience_Code: string;
  readonly Audience_Name: string;
  readonly Audience_Description?: string;
}

/** A reply with a list, which lies in its first table. */
export interface TableReply<Row> {
  readonly Table?: readonly Row[];
}

/** A user who can be chosen as a reporting authority. */
export interface AuthorityUser {
  readonly Ref_User_Id: number | string;
  readonly User_Code: string;
}

/** Asks for the members of a stored audience: of one of its sides, or of the whole. */
export interface MembersRequest {
  readonly Ref_Domain_ID: number;
  readonly AudienceMaster_Code: string;
  readonly flag: 'Inc' | 'Exc' | 'ALL';
}

/** The definition of an audience, to save it, or with a `flag` to see who would belong to it. */
export interface DefinitionRequest {
  readonly Ref_Domain_ID: number;
  readonly AudienceMaster_Code: string;
  readonly StrFilters: string;
  readonly StrMasters: string;
  readonly StrFiltersExc: string;
  readonly StrMastersExc: string;
  readonly CreatedBy: string;
  readonly flag?: string;
}
