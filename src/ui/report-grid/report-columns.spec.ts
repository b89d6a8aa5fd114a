/*
 * Checks that `gridColumn` recognises days and times by the cells.
 */
import { gridColumn } from './report-columns';

it('shows days and times as such, whatever their column is called, and none for 1900', () => {
  // "2026-03" lacks a time, so `Code` stays as it is; 14:05 makes `Seen` a column with times.
  const data = [
    { Ends: '1900-01-01T00:00:00', Seen: '2026-03-09T14:05:00', Code: '2026-03' },
    { Ends: '2026-12-31T00:00:00', Seen: 'NA', Code: '1900' },
  ];
  const texts = ['Ends', 'Seen', 'Code'].map((field) => {
    const { text, value } = gridColumn(field, field, { data });
    return data.map((row) => (text ?? value)?.(row));
  });
  expect(texts).toEqual([
    ['-', '31/12/2026'],
    ['09/03/2026 14:05:00', '-'],
    ['2026-03', '1900'],
  ]);
});
