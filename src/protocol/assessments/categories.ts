/** Categories of assessments and questions. */

export interface AssessmentCategoryNode {
  readonly categoryID: number | string;
  /** "0" at the top. */
  readonly parent_ID?: number | string;
  readonly name: string;
  readonly description?: string;
}

/** Saves a category, or asks for the list if it has no name. */
export interface AssessmentCategoryRecord {
  readonly domainID: number | string;
  readonly name?: string;
  readonly description?: string;
  /** The id of the changed category; missing for a new one. */
  readonly categoryID?: number;
  /** The id of the category above; missing at the top. */
  readonly parent_ID?: number;
}

/** The actions on categories, in the server's words. */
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

/** A level of difficulty. It is saved in the same way as a category, but levels have no tree. */
export interface ComplexityRecord {
  readonly domainID: number | string;
  readonly name?: string;
  /** The id of the changed level; missing for a new one. */
  readonly complexityID?: number;
}

export interface ComplexityActionRecord extends Pick<CategoryActionRecord, 'Action' | 'domainID'> {
  /** Joined by commas. */
  readonly complexityIDs: string;
}

/** The result of a save or an action, as a text of the server. */
export type CategoryReply = readonly { readonly response: string }[];
