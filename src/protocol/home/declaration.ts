/** A user's annual declaration. */
export interface AnnualDeclarationModel {
  readonly UserID: number;
  readonly DomainID: number;
  readonly PersonName: string;
  readonly name: string;
  readonly title: string;
  readonly VendorName: string;
  readonly VendorEntityName: string;
  readonly Email: string;
  /** The signature's picture, as a data address. */
  readonly Signature: string;
  /** Month, day and year of the day in UTC: 12-23-2026. */
  readonly date: string;
  readonly UniqueID?: string;
}

/** How many declarations the user has signed. */
export interface SignedCount {
  readonly Table?: readonly { readonly Count?: number | string }[];
}
