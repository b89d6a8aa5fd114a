import { Direction, Placement, Position } from './direction';
import { AxisRange, GridArea, LetterGrid, lettersOf } from './grid';

/** A grid of letters in which words are hidden. */
export class WordSearch {
  /** The words that have found a place, as they were written. */
  placedWords: readonly string[] = [];
  private readonly grid: LetterGrid;
  private readonly area: GridArea;

  constructor(
    readonly width: number,
    readonly height: number,
    private readonly random: () => number = Math.random,
  ) {
    this.grid = new LetterGrid(width, height, random);
    this.area = new GridArea(new AxisRange(0, width - 1), new AxisRange(0, height - 1));
  }

  /** Hides the words, and fills the other cells with letters. Returns the words that fit in. */
  generate(words: readonly string[]): readonly string[] {
    this.placedWords = words.filter((word) => {
      if (!word.trim()) return false; // an empty word couldn't be found
      try {
        this.autoInsert(word);
        return true;
      } catch {
        return false;
      }
    });
    this.finishGenerating();
    return this.placedWords;
  }

  letter(column: number, row: number): string {
    return this.grid.get(new Position(column, row)) ?? '';
  }

  /** The letters from one cell to another; "" unless they lie on a straight or diagonal line. */
  extract(from: Position, to: Position): string {
    let letters = '';
    this.grid.forEach(from, to, ({ x, y }) => (letters += this.letter(x, y)));
    return letters;
  }

  isValidPosition(position: Position): boolean {
    return this.area.contains(position);
  }

  /** Puts a word into one of the places where it fits, chosen at random. */
  autoInsert(word: string): void {
    const candidates = this.allPossibleConfigurations(word);
    let count = candidates.reduce((sum, { starts }) => sum + starts.length, 0);
    for (; count > 0; count--) {
      let pick = Math.floor(count * this.random());
      const chosen = candidates.find(({ starts }) => {
        if (pick < starts.length) return true;
        pick -= starts.length;
        return false;
      });
      const start = chosen && this.grid.positions[chosen.starts[pick] ?? -1];
      if (!start) break;
      const placement = new Placement(start, chosen.direction);
      if (this.fits(word, placement)) {
        this.insert(word, placement);
        return;
      }
      // The last place is moved here, since removing one from the middle would move thousands.
      const last = chosen.starts.pop() ?? 0;
      if (pick < chosen.starts.length) chosen.starts[pick] = last;
    }
    throw new Error('Cannot insert word');
  }

  insert(word: string, placement: Placement): void {
    if (!this.fits(word, placement)) throw new Error('Word collision');
    this.steamroll(word, placement);
  }

  private steamroll(word: string, { direction, startingPosition }: Placement): void {
    lettersOf(word).forEach((letter, i) => {
      this.grid.set(startingPosition.movedBy(direction, i), letter);
    });
  }

  private finishGenerating(): void {
    this.grid.fillRemainder();
  }

  private fits(word: string, placement: Placement): boolean {
    const { direction, startingPosition: start } = placement;
    const letters = lettersOf(word);
    const isInside = this.isValidPosition(placement.endingPosition(letters.length));
    return (
      isInside &&
      letters.every((letter, i) => {
        const held = this.grid.get(start.movedBy(direction, i));
        return held === undefined || held === letter;
      })
    );
  }

  /**
   * The cells in which a word can begin, by direction. They are numbers, since a large grid has
   * 80,000 of them.
   */
  private allPossibleConfigurations(word: string) {
    const letters = lettersOf(word);
    const [first = ''] = letters;
    const { length } = letters;
    return this.potentialDirections(length).map((direction) => {
      const x = AxisRange.ofStarts(this.width, direction.deltaX, length);
      const y = AxisRange.ofStarts(this.height, direction.deltaY, length);
      const starts = this.grid.emptyOrMatchingPositionsIn(first, new GridArea(x, y));
      return { direction, starts };
    });
  }

  private potentialDirections(length: number): readonly Direction[] {
    const [isTooWide, isTooHigh] = [length > this.width, length > this.height];
    if (isTooWide && isTooHigh) return [];
    if (isTooWide) return Direction.OnlyVertical;
    return isTooHigh ? Direction.OnlyHorizontal : Direction.All;
  }
}
