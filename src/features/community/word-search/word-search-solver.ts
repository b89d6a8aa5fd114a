/*
 * Searches a puzzle's grid for a word by starting at cells that hold its first letter and reading
 * on in each direction. The search is a generator: asking for one place stops it at the first hit,
 * while asking for them all runs it to the end.
 */
import { Direction, Placement, Position } from './direction';
import { lettersOf } from './grid';
import type { WordSearch } from './word-search';

/** Finds the words in a puzzle. */
export class WordSearchSolver {
  constructor(private readonly search: WordSearch) {}

  find(word: string): Placement | undefined {
    return this.placements(word).next().value ?? undefined;
  }

  /**
   * A word that reads the same both ways is found once from each end.
   */
  findAll(word: string): readonly Placement[] {
    return [...this.placements(word)];
  }

  /** Looks for a word column by column. */
  private *placements(word: string): Generator<Placement, undefined> {
    const letters = lettersOf(word);
    for (let x = 0; x < this.search.width; x++) {
      for (let y = 0; y < this.search.height; y++) {
        if (this.search.letter(x, y) !== letters[0]) continue;
        for (const direction of Direction.All) {
          const placement = new Placement(new Position(x, y), direction);
          if (this.spells(letters, placement)) yield placement;
        }
      }
    }
    return undefined;
  }

  private spells(letters: readonly string[], placement: Placement): boolean {
    const { direction, startingPosition: start } = placement;
    // The end is checked first: "cat" from column 1 of a grid 3 wide, going right, would end in
    // column 3, outside 0 to 2.
    return (
      this.search.isValidPosition(placement.endingPosition(letters.length)) &&
      letters.every((letter, i) => {
        const { x, y } = start.movedBy(direction, i);
        return this.search.letter(x, y) === letter;
      })
    );
  }
}
