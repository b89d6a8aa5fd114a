/** Categories that assessments and their questions are filed under. */

export interface AssessmentCategoryNode {
  readonly categoryID: number | string;
  /** "0" at the top. */
  readonly parent_ID?: number | string;
  readonly name: string;
  readonly description?: string;
}

/** A record with a name is saved; without one it asks for the list. */
export interface AssessmentCategoryRecord {
  readonly domainID: number | string;
  readonly name?: string;
  readonly description?: string;
  /** The category that is changed; none for a new one. */
  readonly categoryID?: number;
  /** None at the top. */
  readonly parent_ID?: number;
}

/** What is done to categories, in the server's words. */
export const categoryActions = {
  activate: 'ACTIVE',
  deactivate: 'DEACTIVE',
  delete: 'DELETE',
} as const;

export interface CategoryActionRecord {
  readonly domainID: number | string;
  readonly Action: (typeof categoryActions)[keyof typeof categoryActions];
  /** Joined by commas. */
  readonly categoryIDs: string;
}

/** How hard questions are; kept as categories are, but for the tree. */
export interface ComplexityRecord {
  readonly domainID: number | string;
  readonly name?: string;
  /** The level that is changed; none for a new one. */
  readonly complexityID?: number;
}

export interface ComplexityActionRecord extends Pick<CategoryActionRecord, 'Action' | 'domainID'> {
  /** Joined by commas. */
  readonly complexityIDs: string;
}

/** What became of a save or an action, in the server's own words. */
export type CategoryReply = readonly { readonly response: string }[];
