/*
 * Checks which staff feedback shows when one ELEARN and one LP item are waiting.
 */
import { staffFeedback } from './staff-feedback';

// In the second case LP comes along unasked, because ELEARN is open and two modules are wanted.
it.each([
  [['ELEARN'], 'ELEARN'],
  [['ELEARN', 'TRAINING'], 'ELEARN LP'],
  [['TRAINING'], ''],
])('shows, where the tenant asks for %j: "%s"', (modules, shown) => {
  const waiting = ['ELEARN', 'LP'].map((moduleType) => ({ moduleType, FeedbackType: 'MANAGER' }));
  const found = staffFeedback(waiting, modules);
  expect(found.map(({ moduleType }) => moduleType).join(' ')).toBe(shown);
});
