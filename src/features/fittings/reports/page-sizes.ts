/** The sizes of a list's pages: so many rows at first, or all. */
export const pagesFrom = (first: number) => (count: number) =>
  count > first ? [first, count] : [count].filter(Boolean);
