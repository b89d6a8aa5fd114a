/*
 * Tests hiding, finding, scoring and line drawing without a page. Puzzles come from hide(), whose
 * seeded dice make each run repeat the same layout, so a failing seed can be tried again. The
 * solver then serves as a check on the generator: what was placed must be found.
 */
import { Position } from './direction';
import { LineAnimation } from './line-animation';
import { builtInPlan } from './puzzle-plan';
import { rate } from './score';
import { WordSearch } from './word-search';
import { WordSearchSolver } from './word-search-solver';

/** Random numbers that are the same in each run. */
function dice(seed: number): () => number {
  // The seed must not be 0, or each number would be 0. Seed 1 gives the state 16807 first, and so
  // a number of about 0.0000078.
  let state = seed;
  return () => (state = (state * 16807) % 2147483647) / 2147483647;
}

function hide(width: number, height: number, words: readonly string[], seed = 1): WordSearch {
  const search = new WordSearch(width, height, dice(seed));
  search.generate(words);
  return search;
}

function textOf(search: WordSearch): string {
  // Row by row: in a grid 3 wide, index 4 is column 1 of row 1.
  const cells = Array.from({ length: search.width * search.height }, (_, i) =>
    search.letter(i % search.width, Math.floor(i / search.width)),
  );
  return cells.join('');
}

// "gladness" has 8 letters and fits neither way into 5 by 5. In the 3 by 1 grid "cat" takes all
// cells, so "AT" can only share its letters, and "dog" collides.
it.each([
  ['no room in any direction', 5, 5, ['gladness'], []],
  ['a word within another, in any case', 3, 1, ['cat', 'AT', 'dog'], ['cat', 'AT']],
  ['the same word twice', 3, 1, ['cat', 'cat'], ['cat', 'cat']],
  ['blank lines', 3, 1, ['', ' ', 'cat'], ['cat']],
] as const)('hides what finds a place: %s', (_, width, height, words, placed) => {
  const search = hide(width, height, words);
  expect(search.placedWords).toEqual(placed);
  expect(textOf(search)).toMatch(new RegExp(`^[A-Z]{${width * height}}$`));
});

it('hides each word where it can be found, whatever chance says', () => {
  const ways = new Set<string>();
  for (let seed = 1; seed <= 40; seed++) {
    const search = hide(builtInPlan.width, builtInPlan.height, builtInPlan.words, seed);
    const solver = new WordSearchSolver(search);
    for (const word of search.placedWords) {
      const found = solver.findAll(word);
      // There can be more than one place, since the letters that fill the grid may spell the word
      // by chance.
      expect(found.length).toBeGreaterThan(0);
      for (const place of found) {
        const { deltaX, deltaY } = place.direction;
        ways.add(`${deltaX} ${deltaY}`);
        const end = place.endingPosition(word.length);
        expect(search.extract(place.startingPosition, end)).toBe(word.toUpperCase());
      }
    }
    // Five letters don't fit into a width of 3, so the word must stand upright. If it weren't
    // found, the value would be undefined and fail too.
    const narrow = hide(3, 10, ['gaiet'], seed);
    expect(new WordSearchSolver(narrow).find('gaiet')?.direction.deltaX).toBe(0);
  }
  // Three steps across times three down, less the one that stays put, makes 8.
  expect(ways.size).toBe(8);
});

it('reads along straight and diagonal lines only', () => {
  const search = hide(3, 1, ['cat']);
  const ends = [new Position(0, 0), new Position(2, 0)] as const;
  expect(['CAT', 'TAC']).toContain(search.extract(...ends));
  // Two columns across but one row down is neither straight nor diagonal.
  expect(hide(3, 3, []).extract(new Position(0, 0), new Position(2, 1))).toBe('');
  expect(() => new WordSearch(0, 3)).toThrow('Both dimensions of the grid must be positive');
});

// The last number is the score when 25 is passed as well. It is lower only where the text is one
// for hints, as with 60 and 50. With nothing placed the score is 0, not NaN.
it.each([
  [8, 10, 2, 80, 'WORDS_WELL_PLAYED', true, 80],
  [10, 10, 3, 100, 'WORDS_WELL_PLAYED', true, 100],
  [6, 10, 4, 60, 'WORDS_GREAT_HINTS', true, 50],
  [6, 10, 1, 60, 'WORDS_GREAT', true, 60],
  [29, 50, 0, 58, 'WORDS_GREAT', true, 58],
  [3, 10, 5, 30, 'WORDS_GOOD_HINTS', true, 17],
  [1, 10, 9, 10, 'WORDS_AVERAGE', false, 10],
  [0, 10, 0, 0, 'WORDS_FAILED', false, 0],
  [0, 0, 0, 0, 'WORDS_FAILED', false, 0],
])('rates %i of %i words with %i hints', (found, placed, hints, score, scoreText, status, rest) => {
  expect(rate({ found, placed, hints })).toEqual({ score, scoreText, status });
  expect(rate({ found, placed, hints }, 25)).toEqual({ score: rest, scoreText, status });
});

it('draws a line that is half way at half its time and then ends', () => {
  const frames: FrameRequestCallback[] = [];
  vi.stubGlobal('requestAnimationFrame', (frame: FrameRequestCallback) => frames.push(frame));
  const ends: number[][] = [];
  const context = {
    beginPath: () => undefined,
    moveTo: () => undefined,
    lineTo: (...end: number[]) => ends.push(end),
    stroke: () => undefined,
  } as unknown as CanvasRenderingContext2D;
  new LineAnimation(context, { x: 10, y: 0 }, { x: 30, y: 40 }).begin();
  // The first frame sets the start at 500. At 1500 the line is half way, and 2700 is past the end,
  // so it stops exactly at the target. No further frame may be asked for then.
  for (const now of [500, 1500, 2700]) frames.shift()?.(now);
  vi.unstubAllGlobals();
  expect(ends).toEqual([
    [10, 0],
    [20, 20],
    [30, 40],
  ]);
  expect(frames).toEqual([]);
});
