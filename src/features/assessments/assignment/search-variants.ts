/** The differences between the two searches for assessments. */
export interface SearchVariant {
  readonly title: string;
  /** The status of the assessments that the search by name and topic finds. */
  readonly status: 'Active' | 'All';
  /** Whether there is a second search, by a report's filters. */
  readonly hasFilters: boolean;
  /** Whether rows have links to the editor, and can be exported. */
  readonly isForEditors: boolean;
  readonly dayText: (text: string) => string;
}

export const searchVariants = {
  /** The search for an assignment. */
  plain: {
    title: 'ASSIGN_ASSESSMENTS_TO_USERS',
    status: 'Active',
    hasFilters: false,
    isForEditors: false,
    dayText: (text) => text, // as the service writes it, also "01/01/1900" for none
  },
  /** The search for administrators who also edit assessments. */
  list: {
    title: 'ASSESSMENTS',
    status: 'All',
    hasFilters: true,
    isForEditors: true,
    dayText: (text) => (text.trim() && text.trim() !== '01/01/1900' ? text : '-'),
  },
} satisfies Record<string, SearchVariant>;
