/*
 * Runs isOn and isOff over the same values, so that what one accepts the other has to refuse.
 */
import { isOff, isOn } from '#protocol/is-on';

it.each([
  [[true, 1, '1', 'True', 'TRUE', 'Y', ' yes '], 'on'],
  [[false, 0, '0', 'False', 'N', 'NO'], 'off'],
  [[undefined, null, '', 2, 'Inactive', '-'], 'neither'],
])('reads each of %j as %s', (values, meaning) => {
  expect(values.filter(isOn)).toEqual(meaning === 'on' ? values : []);
  expect(values.filter(isOff)).toEqual(meaning === 'off' ? values : []);
});
