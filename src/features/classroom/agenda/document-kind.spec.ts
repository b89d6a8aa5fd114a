/*
 * Checks that the kind comes from the last path segment and the query, while ".pdf" in the host or
 * a folder counts for nothing.
 */
import { documentKind } from './document-kind';

it.each([
  ['https://a.example/signals.pdf', 'pdf'],
  ['https://a.example/signals.pdf.old?x=1', 'pdf'],
  ['https://a.example/file?name=film.mp4', 'film'],
  ['https://a.example/call.mp3', 'sound'],
  ['https://a.example/yard.PNG', 'picture'],
  ['https://docs.pdf.example/old.pdf/plan.xlsx', undefined],
  ['', undefined],
])('shows %s as %s', (address, kind) => {
  expect(documentKind(address)).toBe(kind);
});
