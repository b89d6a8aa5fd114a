/*
 * Pins down how query values are read, how wrapped paths are opened, and how stored files are kept
 * at the tenant's own host.
 */
import { fileOfTenant, queryValue, unwrapPath } from './file-address';

// The whole name must match, capitals aside, and the last match wins. Only the first "=" separates
// name from value, so "code=a=b" gives "a=b".
it.each([
  ['code', '?x=1&Code=a%20b', 'a b'],
  ['code', '?codes=5', ''],
  ['code', '?code=1&code=2', '2'],
  ['code', '?code', ''],
  ['code', 'https://host/home?state=s&code=a=b', 'a=b'],
  ['code', '?code=100%', '100%'],
])('reads %s in "%s" as "%s"', (name, query, value) => {
  expect(queryValue(name, query)).toBe(value);
});

it('unwraps the path of a file with any name', () => {
  const path = 'Download/Übung 1 – 漢字.pdf';
  let wrapped = path;
  // Each pass wraps the output of the one before, and `unwrapPath` undoes exactly eleven.
  for (let layer = 0; layer < 11; layer++) wrapped = Buffer.from(wrapped).toString('base64');
  expect(unwrapPath(wrapped, true)).toBe(path);
  expect(unwrapPath(path, false)).toBe(path);
  expect(unwrapPath(path, true)).toBe(path); // some servers don't wrap it after all
});

it.each([
  ['~/Download/plan.pdf', '/Download/plan.pdf'],
  ['https://learn.example/Download/plan.pdf', '/Download/plan.pdf'],
  ['@other.example/x', '/@other.example/x'],
  ['//other.example/x', '/other.example/x'],
  ['https://other.example/x', '/https://other.example/x'],
  ['https://learn.example.other.example/x', '/https://learn.example.other.example/x'],
])('keeps the file %s at the tenant', (path, expected) => {
  const { origin, pathname } = new URL(fileOfTenant('https://learn.example/', path));
  expect([origin, pathname]).toEqual(['https://learn.example', expected]);
});
