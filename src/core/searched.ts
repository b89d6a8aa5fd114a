/**
 * Makes the test for a search: whether a text contains what was typed, in any case. Blanks around
 * it don't count: phones write one behind each word that they suggest. Nothing typed is in every
 * text.
 */
export function searched(typed: string): (text: string | undefined) => boolean {
  const words = typed.trim().toLowerCase();
  return (text = '') => text.toLowerCase().includes(words);
}
