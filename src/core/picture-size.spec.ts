/*
 * Checks that sizes come out in pixels, and that a size which can't be told becomes 0 rather than
 * a guess.
 */
import { drawingSize, settingSize } from './picture-size';

it.each([
  ['width="100" height="101px"', 100, 101],
  ['width="1in" height="2.54cm"', 96, 96],
  ['viewBox="0 0 4000 4000"', 0, 0],
  ['width="100%" height="10em"', 0, 0],
])('reads the size that a drawing states: %s', (attributes, width, height) => {
  const text = `<?xml version="1.0"?><svg xmlns="http://www.w3.org/2000/svg" ${attributes}/>`;
  const size = drawingSize(text);
  // Rounded because 2.54 times 96 / 2.54 needn't be exactly 96 in floating point.
  expect([size.width, size.height].map(Math.round)).toEqual([width, height]);
});

it('fails for other texts', () => {
  expect(() => drawingSize('<html/>')).toThrow();
  expect(() => drawingSize('GIF89a')).toThrow();
});

// Digits alone count, so units and separators may vary.
it.each([
  ['350px 142px', 350, 142],
  ['350 142', 350, 142],
  ['1200px*300px', 1200, 300],
  ['', 0, 0],
])('reads the size in the setting "%s"', (text, width, height) => {
  expect(settingSize(text)).toEqual({ width, height });
});
