/*
 * Checks that malformed escapes leave the whole text undecoded.
 */
import { decoded } from '#protocol/decoded';

it.each([
  ['safe%20loads.zip', 'safe loads.zip'],
  ['100%%20safe.zip', '100%%20safe.zip'],
])('reads "%s"', (text, name) => {
  expect(decoded(text)).toBe(name);
});
