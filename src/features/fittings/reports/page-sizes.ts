/** So many rows on a page at first, then all. */
export const pagesFrom = (first: number) => (count: number) =>
  count > first ? [first, count] : [count].filter(Boolean);
