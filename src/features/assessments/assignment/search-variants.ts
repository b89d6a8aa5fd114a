/** What sets the two searches for assessments apart. */
export interface SearchVariant {
  readonly title: string;
  /** Which ones the search by name and topic finds. */
  readonly status: 'Active' | 'All';
  /** Whether a report's filters find some too. */
  readonly hasFilters: boolean;
  /** Whether rows lead to the editor, and can be exported. */
  readonly isForEditors: boolean;
  readonly dayText: (text: string) => string;
}

export const searchVariants = {
  /** Finds what can be assigned. */
  plain: {
    title: 'ASSIGN_ASSESSMENTS_TO_USERS',
    status: 'Active',
    hasFilters: false,
    isForEditors: false,
    dayText: (text) => text,
  },
  /** Finds what can be changed, too. */
  list: {
    title: 'ASSESSMENTS',
    status: 'All',
    hasFilters: true,
    isForEditors: true,
    dayText: (text) => (text.trim() && text.trim() !== '01/01/1900' ? text : '-'),
  },
} satisfies Record<string, SearchVariant>;
