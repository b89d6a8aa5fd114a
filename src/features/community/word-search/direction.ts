/** A direction on the grid, as a step to the next cell. Longer steps are shortened to one. */
export class Direction {
  static readonly North = new Direction(0, 1);
  static readonly South = Direction.North.reverse;
  static readonly East = new Direction(1, 0);
  static readonly West = Direction.East.reverse;
  static readonly NorthEast = new Direction(1, 1);
  static readonly NorthWest = new Direction(-1, 1);
  static readonly SouthEast = Direction.NorthWest.reverse;
  static readonly SouthWest = Direction.NorthEast.reverse;
  static readonly All: readonly Direction[] = [
    Direction.North,
    Direction.South,
    Direction.East,
    Direction.West,
    Direction.NorthEast,
    Direction.SouthEast,
    Direction.NorthWest,
    Direction.SouthWest,
  ];
  static readonly OnlyHorizontal = Direction.All.filter(({ deltaY }) => deltaY === 0);
  static readonly OnlyVertical = Direction.All.filter(({ deltaX }) => deltaX === 0);

  readonly deltaX: number;
  readonly deltaY: number;

  constructor(x: number, y: number) {
    this.deltaX = Math.sign(x) || 0; // never -0
    this.deltaY = Math.sign(y) || 0;
  }

  get reverse(): Direction {
    return new Direction(-this.deltaX, -this.deltaY);
  }
}

/** The column and row of a cell. It never changes: a move returns a new one. */
export class Position {
  constructor(
    readonly x: number,
    readonly y: number,
  ) {}

  equals({ x, y }: Position): boolean {
    return this.equalsXY(x, y);
  }

  equalsXY(x: number, y: number): boolean {
    return this.x === x && this.y === y;
  }

  moved(direction: Direction): Position {
    return this.movedBy(direction, 1);
  }

  movedBy({ deltaX, deltaY }: Direction, steps: number): Position {
    return new Position(this.x + deltaX * steps, this.y + deltaY * steps);
  }
}

/** The place of a word: its first cell and its direction. */
export class Placement {
  constructor(
    readonly startingPosition: Position,
    readonly direction: Direction,
  ) {}

  endingPosition(length: number): Position {
    return this.startingPosition.movedBy(this.direction, length - 1);
  }
}
