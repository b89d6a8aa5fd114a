/** The differences between the two searches for assessments. */
export interface SearchVariant {
  readonly title: string;
  /** The status of the assessments that the search by name and topic finds. */
  readonly status: 'Active' | 'All';
  /** Whether there is a second search, by a report's filters. */
  readonly hasFilters: boolean;
  /** Whether rows have links to the editor, and can be exported. */
  readonly isForEditors: boolean;
}

export const searchVariants = {
  /** The search for an assignment. */
  plain: {
    title: 'ASSIGN_ASSESSMENTS_TO_USERS',
    status: 'Active',
    hasFilters: false,
    isForEditors: false,
  },
  /** The search for administrators who also edit assessments. */
  list: {
    title: 'ASSESSMENTS',
    status: 'All',
    hasFilters: true,
    isForEditors: true,
  },
} satisfies Record<string, SearchVariant>;
