import { Direction, Position } from './direction';

/** The columns or rows in which a word can begin. */
export class AxisRange {
  constructor(
    readonly from: number,
    readonly to: number,
  ) {}

  /** Where a word of this length can begin, if each letter goes on by `step`. */
  static ofStarts(size: number, step: number, length: number): AxisRange {
    return new AxisRange(step < 0 ? length - 1 : 0, step > 0 ? size - length : size - 1);
  }

  contains(value: number): boolean {
    return this.from <= value && value <= this.to;
  }
}

export class GridArea {
  constructor(
    readonly x: AxisRange,
    readonly y: AxisRange,
  ) {}

  contains({ x, y }: Position): boolean {
    return this.x.contains(x) && this.y.contains(y);
  }
}

/** Cells in columns and rows, which may have a value. */
export class Grid<Value> {
  /** The positions of all cells, row by row. */
  readonly positions: readonly Position[];
  private readonly cells: (Value | undefined)[];

  constructor(
    readonly width: number,
    readonly height: number,
  ) {
    if (width < 1 || height < 1) throw new Error('Both dimensions of the grid must be positive');
    this.positions = Array.from(
      { length: width * height },
      (_, i) => new Position(i % width, Math.floor(i / width)),
    );
    this.cells = this.positions.map(() => undefined);
  }

  get({ x, y }: Position): Value | undefined {
    return this.cells[x + y * this.width];
  }

  set({ x, y }: Position, value: Value): void {
    this.cells[x + y * this.width] = value;
  }

  setAll(change: (old: Value | undefined) => Value): void {
    this.cells.forEach((old, i) => (this.cells[i] = change(old)));
  }

  /** The places in `positions` whose cells are free or have this value already. */
  emptyOrMatchingPositionsIn(value: Value, { x, y }: GridArea): number[] {
    const places: number[] = [];
    for (let row = y.from; row <= y.to; row++) {
      for (let i = row * this.width + x.from; i <= row * this.width + x.to; i++) {
        const held = this.cells[i];
        if (held === undefined || held === value) places.push(i);
      }
    }
    return places;
  }

  /**
   * Calls `visit` for each cell from the first to the last, if these lie on a straight or diagonal
   * line.
   */
  forEach(first: Position, last: Position, visit: (position: Position) => void): void {
    const [x, y] = [last.x - first.x, last.y - first.y];
    if (x !== 0 && y !== 0 && Math.abs(x) !== Math.abs(y)) return;
    const direction = new Direction(x, y);
    for (let at = first; !at.equals(last); at = at.moved(direction)) visit(at);
    visit(last);
  }
}

/** The letters of a word as they stand in the grid. */
export function lettersOf(word: string): readonly string[] {
  return Array.from(word.toUpperCase());
}

/** A grid of capital letters. */
export class LetterGrid extends Grid<string> {
  constructor(
    width: number,
    height: number,
    private readonly random: () => number,
  ) {
    super(width, height);
  }

  fillRemainder(): void {
    this.setAll((letter) => letter ?? this.randomLetter());
  }

  private randomLetter(): string {
    return String.fromCharCode(65 + Math.floor(this.random() * 26));
  }
}
