import { computed, signal } from '@angular/core';
import type { Position } from './direction';
import { Grid, lettersOf } from './grid';
import type { WordSearch } from './word-search';
import { WordSearchSolver } from './word-search-solver';

export interface FoundLine {
  readonly from: Position;
  readonly to: Position;
}
type CellMark = 'found' | 'hinted' | 'picked' | 'revealed';

export interface Hint {
  readonly word: string;
  readonly position: Position;
}

/** The state of a puzzle while it is played. */
export class Puzzle {
  private readonly solver: WordSearchSolver;
  /** The words in the grid. Others didn't fit. */
  readonly insertedWords: readonly string[];

  /** The first cell of a line that the player has begun. */
  private readonly selectedPosition = signal<Position | undefined>(undefined);
  private readonly discovered = signal<ReadonlySet<string>>(new Set());
  private readonly hints = signal<readonly Hint[]>([]);
  readonly revealedPendingWords = signal(false);
  /** The places of found words, in the order in which they were found. */
  readonly lines = signal<readonly FoundLine[]>([]);

  readonly discoveredWords = computed(() =>
    this.insertedWords.filter((word) => this.isFound(word)),
  );
  readonly pendingWords = computed(() => this.insertedWords.filter((word) => !this.isFound(word)));
  readonly isComplete = computed(() => this.pendingWords().length === 0);
  /** The numbers from which the score is calculated. */
  readonly outcome = computed(() => ({
    found: this.discoveredWords().length,
    placed: this.insertedWords.length,
    hints: this.hints().length,
  }));
  private readonly nextToHint = computed(() => {
    const hinted = new Set(this.hints().map(({ word }) => word.toUpperCase()));
    return this.pendingWords().find((word) => !hinted.has(word.toUpperCase()));
  });
  readonly canHint = computed(() => this.nextToHint() !== undefined);

  /** The marks on the cells. Later ones cover earlier ones. */
  readonly marks = computed((): Grid<CellMark> => {
    const marks = new Grid<CellMark>(this.search.width, this.search.height);
    const markLine = ({ from, to }: FoundLine, mark: CellMark) => {
      marks.forEach(from, to, (position) => {
        marks.set(position, mark);
      });
    };
    for (const line of this.lines()) markLine(line, 'found');
    for (const line of this.pendingLines()) markLine(line, 'revealed');
    for (const { position, word } of this.hints()) {
      if (!this.isFound(word)) marks.set(position, 'hinted');
    }
    const picked = this.selectedPosition();
    if (picked) marks.set(picked, 'picked');
    return marks;
  });

  constructor(readonly search: WordSearch) {
    this.solver = new WordSearchSolver(search);
    this.insertedWords = search.placedWords;
  }

  isFound(word: string): boolean {
    return this.discovered().has(word.toUpperCase());
  }

  /**
   * Chooses a cell. The second one ends a line. Returns its letters if they aren't a word to find.
   */
  select(position: Position): string {
    const first = this.selectedPosition();
    this.selectedPosition.set(first ? undefined : position);
    if (!first) return '';
    const letters = this.search.extract(first, position);
    if (!letters) return '';
    if (!this.discoverWord(letters)) return letters;
    this.lines.update((lines) => [...lines, { from: first, to: position }]);
    return '';
  }

  /** Marks the first letter of a word that had no hint yet. */
  hint(): Hint | undefined {
    const word = this.nextToHint();
    const position = word && this.solver.find(word)?.startingPosition;
    if (!position) return undefined;
    const hint = { word, position };
    this.hints.update((hints) => [...hints, hint]);
    return hint;
  }

  /**
   * Marks a word as found. It may be read from either end, and counts as often as it is in the
   * list.
   */
  private discoverWord(letters: string): boolean {
    const pending = new Set(this.pendingWords().map((word) => word.toUpperCase()));
    const backwards = lettersOf(letters).toReversed().join('');
    const word = [letters, backwards].find((one) => pending.has(one));
    if (word) this.discovered.update((words) => new Set([...words, word]));
    return word !== undefined;
  }

  private pendingLines(): readonly FoundLine[] {
    if (!this.revealedPendingWords()) return [];
    return this.pendingWords().flatMap((word) => {
      const place = this.solver.find(word);
      return place ? [{ from: place.startingPosition, to: place.endingPosition(word.length) }] : [];
    });
  }
}
