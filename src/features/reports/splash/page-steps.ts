/** The numbers of rows that a page can have, and the one in use. */
interface PageSteps {
  readonly sizes: number[];
  readonly size: number;
}

/**
 * The page sizes for a new result: the one in use, the multiples of 50 above it, and all rows. The
 * largest multiple is used from then on. A result that is shorter than the size in use stands on one
 * page, and changes nothing.
 */
export function stepsFor(count: number, inUse: number): PageSteps {
  const first = count < 10 ? count : inUse;
  if (!count) return { sizes: [], size: inUse };
  if (first > count) return { sizes: [count], size: inUse };
  const below = Math.floor(first / 50);
  const more = Array.from(
    { length: Math.floor(count / 50) - below },
    (_, i) => 50 * (below + i + 1),
  );
  const sizes = [first, ...more];
  const size = sizes.at(-1) ?? first;
  return { sizes: size < count ? [...sizes, count] : sizes, size };
}
