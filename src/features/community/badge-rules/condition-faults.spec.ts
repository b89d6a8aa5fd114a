/*
 * Checks `conditionFault` with a table: each row overrides parts of a valid condition and names
 * the fault expected, or undefined for none. The valid one has two ticked objects, one activity
 * and the number 1.
 */
import type { PickedObjects } from '#ui/object-picker/object-choice';
import { conditionFault } from './condition-faults';

const objects = (count: number) =>
  Array.from({ length: count }, (_, i) => ({ id: `${i}`, name: '' }));
const picked = (more: Partial<PickedObjects> = {}): PickedObjects => ({
  type: 'Elearn',
  moduleCode: 'M',
  moduleName: 'COURSE',
  hasObjects: true,
  isAll: false,
  objects: objects(2),
  selectable: 9,
  event: undefined,
  ...more,
});

// Where a row breaks several rules, the first one checked wins: no activity comes before an empty
// number. Three objects wanted of two ticked is a fault and two is not; the comparison is skipped
// when all count, when the module has no objects, and for Forum.
it.each([
  [{ picked: undefined }, '*Please Select Module'],
  [{ picked: undefined, isStored: true }, '*Please select Module'],
  [{ picked: picked({ moduleCode: '0' }) }, '*Please Select Module'],
  [{ activities: [], count: '' }, '*Please select atleast one activity from the list'],
  [{ count: '0' }, '*Please enter number of COURSE'],
  [{ count: '' }, '*Please enter number of COURSE'],
  [{ picked: picked({ objects: [] }) }, '*Please select atleast one COURSE from the list'],
  [{ count: '3' }, '*Count of selected COURSE should be more than or equal to Number of COURSE'],
  [{ count: '2' }, undefined],
  [{ count: '3', picked: picked({ isAll: true }) }, undefined],
  [{ count: '3', picked: picked({ hasObjects: false, objects: [] }) }, undefined],
  [{ picked: picked({ moduleName: 'Forum', objects: [] }) }, undefined],
])('finds what a condition lacks: %j', (entered, text) => {
  const condition = { picked: picked(), activities: ['A'], count: '1', isStored: false };
  expect(conditionFault({ ...condition, ...entered })?.text).toBe(text);
});
