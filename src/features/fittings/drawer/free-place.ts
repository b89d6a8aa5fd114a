/** A place in millimetres, from the left and the back of what it lies in. */
export interface Place {
  readonly x: number;
  readonly y: number;
}

/** A size in millimetres. */
export interface Size {
  readonly width: number;
  readonly length: number;
}

export type Box = Place & Size;

/** The tolerance when places are compared, since some lengths are fractions. */
const rounding = 1e-6;

const overlap = (a: Box, b: Box) =>
  a.x + a.width > b.x + rounding &&
  b.x + b.width > a.x + rounding &&
  a.y + a.length > b.y + rounding &&
  b.y + b.length > a.y + rounding;

/**
 * Finds the free place with the lowest cost. Places with an infinite cost are left out. Only
 * `wanted` is compared, and places at a wall or another item, so that small cells don't take
 * longer.
 */
function findPlace(
  size: Size,
  within: Size,
  taken: readonly Box[],
  costOf: (place: Place) => number,
  wanted: readonly Place[] = [],
): Place | undefined {
  const [right, front] = [within.width - size.width, within.length - size.length];
  const inside = (edges: readonly number[], last: number) =>
    [...new Set(edges)].filter((edge) => edge >= 0 && edge <= last + rounding);
  const columns = inside(
    [
      ...[0, right, ...wanted.map(({ x }) => x)],
      ...taken.flatMap(({ x, width }) => [x + width, x - size.width]),
    ],
    right,
  );
  const rows = inside(
    [
      ...[0, front, ...wanted.map(({ y }) => y)],
      ...taken.flatMap(({ y, length }) => [y + length, y - size.length]),
    ],
    front,
  );
  return columns
    .flatMap((x) => rows.map((y) => ({ x, y, cost: costOf({ x, y }) })))
    .filter(({ cost }) => cost < Infinity)
    .sort((a, b) => a.cost - b.cost)
    .find(({ x, y }) => !taken.some((box) => overlap({ ...size, x, y }, box)));
}

/** The wanted place, or the nearest free one. */
export function nearestPlace(
  wanted: Place,
  size: Size,
  within: Size,
  taken: readonly Box[],
): Place | undefined {
  const distance = ({ x, y }: Place) => (x - wanted.x) ** 2 + (y - wanted.y) ** 2;
  return findPlace(size, within, taken, distance, [wanted]);
}

/** The next free place in a direction, if possible in the same row. */
export function nextPlace(
  from: Box,
  direction: Place,
  within: Size,
  taken: readonly Box[],
): Place | undefined {
  const costOf = ({ x, y }: Place) => {
    const along = (x - from.x) * direction.x + (y - from.y) * direction.y;
    const across = Math.abs((x - from.x) * direction.y) + Math.abs((y - from.y) * direction.x);
    return along > rounding ? across * (within.width + within.length) + along : Infinity;
  };
  return findPlace(from, within, taken, costOf, [from]);
}
