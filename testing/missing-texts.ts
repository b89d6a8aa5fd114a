/**
 * Fails each test in which a page shows a key instead of a text. The client reports these in the
 * console.
 */
const missing: unknown[] = [];
const report = console.error;
console.error = (...words: unknown[]) => {
  if (String(words[0]).startsWith('No text for ')) missing.push(words[0]);
  else report(...words);
};
afterEach(() => expect(missing.splice(0)).toEqual([]));
