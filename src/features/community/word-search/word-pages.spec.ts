/*
 * Plays both word games through their pages, with clicks, typed text and keys, and checks the
 * visible text, the marks on cells and the stored plan. Puzzles are generated, so the tests use
 * grids so small that the outcome is the same however the words fall, or check only what doesn't
 * depend on it.
 */
import { TestClient } from '#testing/test-client';

/**
 * Cells are counted row by row from 0. The client settles after each click, so that the next one
 * meets the updated board. The same cell twice makes a line of one letter.
 */
async function pick(client: TestClient, ...cells: readonly number[]): Promise<void> {
  for (const cell of cells) {
    client.element().querySelectorAll<HTMLElement>('app-letter-board td')[cell]?.click();
    await client.settle();
  }
}

async function enterWords(client: TestClient, words: string): Promise<void> {
  await client.fill('#wordsText', words);
}

it('plays a puzzle of one’s own to its end', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/words');
  // The built-in plan has 14 columns and 20 rows.
  expect(client.element().querySelectorAll('app-letter-board td').length).toBe(280);
  await client.click('New puzzle');
  expect(localStorage.getItem('width')).toBe('14');
  // One column too many and a digit in a word, so that both messages show and the form stays open.
  await client.type('Columns', '101');
  await client.type('Rows', '1');
  await enterWords(client, 'cat\nc4t');
  await client.click('Start the puzzle');
  expect(client.text()).toContain('Enter a whole number from 1 to 100.');
  expect(client.text()).toContain('Use only the letters A to Z, one word per line.');

  // With 3 columns and the 1 row entered before, “cat” fills the grid and “dinosaur” can't fit.
  // “Cat” shares its letters, hence 2 words.
  await client.type('Columns', '3');
  await enterWords(client, 'cat\n\nCat\ndinosaur');
  await client.click('Start the puzzle');
  expect(JSON.parse(localStorage.getItem('words') ?? '')).toEqual(['cat', 'Cat', 'dinosaur']);
  expect(client.text()).toContain('0 of 2 found');
  // The middle letter is A whichever way the word runs.
  await pick(client, 1, 1);
  expect(client.text()).toContain('Sorry, but A is not one of the words to find.');
  await client.click('Hint');
  // Column 1 if the word runs to the right, 3 if it runs to the left.
  expect(client.text()).toMatch(/“cat” begins in row 1, column [13]\./);
  // The line may read CAT or TAC, as both directions count. It finds both spellings at once, since
  // found words are compared in capitals.
  await pick(client, 0, 2);
  expect(client.text()).toContain('You have found all the words');
  expect(client.text()).toContain('2 of 2 found, hints used: 1');
  await client.click('Close');
  // Another pick after the end must not open the final message again.
  await pick(client, 1);
  expect(client.element().querySelector('dialog')).toBeNull();
  await client.click('My score');
  expect(client.text()).toContain('Score: 100 of 100');
});

it('plays the second game with the stored words, and takes hints off the score', async () => {
  // Five words of one letter fill the five cells, so any cell picked twice finds a word.
  const words = JSON.stringify(['a', 'b', 'c', 'd', 'e']);
  const stored = { width: '5', height: '1', words, showreveal: 'false' };
  const client = new TestClient({ user: 'learner', stored });
  await client.open('/b2b/words/wordgame');
  // Four hints, because up to three don't lower the score.
  for (let hints = 0; hints < 4; hints++) await client.click('Hint');
  for (const cell of [0, 1, 2]) await pick(client, cell, cell);
  await client.click('My score');
  // 3 of 5 words are 60 percent; 4 hints at 25 take 100 from 300, and 200 / 5 is 40.
  expect(client.text()).toContain('Score: 40 of 100');
  expect(client.text()).toContain('Try to complete without Hint');
  await client.click('Word search');
  expect(client.text()).toContain('merriment');
  expect(client.text()).not.toContain('Reveal');
});

it('plays the built-in words when what is stored makes no puzzle', async () => {
  // The width is out of range and the words aren't valid JSON. Either is enough for the built-in
  // plan.
  const stored = { width: '900000', height: '2', words: '{' };
  const client = new TestClient({ user: 'learner', stored });
  await client.open('/b2b/words/wordgame');
  expect(client.element().querySelectorAll('app-letter-board td').length).toBe(280);
});

it('shows where all words lie, moves by keys, and leads home', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/words');
  await client.click('Reveal the words');
  expect(client.element().querySelectorAll('td.revealed').length).toBeGreaterThan(60);
  const board = client.element().querySelector('app-letter-board');
  // Looked up anew for each key, since the Tab stop moves along with the focus.
  const stop = () => board?.querySelectorAll<HTMLElement>('td[tabindex="0"]') ?? [];
  for (const key of ['ArrowRight', 'ArrowDown', 'End', 'ArrowRight', 'Enter']) {
    stop()[0]?.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));
    await client.settle();
  }
  expect(stop().length).toBe(1);
  const cells = [...(board?.querySelectorAll('td') ?? [])];
  // The keys lead from column 0, row 0 to column 1, then row 1, then column 13, where the last
  // arrow changes nothing. Cell 1 * 14 + 13 is 27.
  expect(cells.findIndex((cell) => cell.matches('.picked'))).toBe(27);
  await client.click('Home');
  expect(location.pathname).toBe('/b2b/index');
});
