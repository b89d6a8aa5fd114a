/** An audience of the tenant. */
export interface AudienceMaster {
  readonly Audience_Code: string;
  readonly Audience_Name: string;
  readonly Audience_Description?: string;
}

/** Lists lie in the first table of their replies. */
export interface TableReply<Row> {
  readonly Table?: readonly Row[];
}

/** Somebody who can be chosen as a reporting authority. */
export interface AuthorityUser {
  readonly Ref_User_Id: number | string;
  readonly User_Code: string;
}

/** Asks who belongs to a stored audience: to one of its sides, or after all. */
export interface MembersRequest {
  readonly Ref_Domain_ID: number;
  readonly AudienceMaster_Code: string;
  readonly flag: 'Inc' | 'Exc' | 'ALL';
}

/** What belongs to an audience, as it is saved and, with a `flag`, tried out. */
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
