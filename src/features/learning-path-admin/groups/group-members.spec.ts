import type { PageVisit } from '#core/open-page';
import { tellMembership } from './group-members';

it.each([
  ['LEARNINGINTERVENTIONASSIGN', true],
  ['The learning was assigned.', true],
  ['Zugewiesen', true],
  [['Course added to the group'], true], // the server's own words
  ['The group doesn’t hold this.', false],
  ['Failed: the group is locked', false],
  [null, false],
])('takes %j for done: %s', (reply, isDone) => {
  const page = { tell: () => true } as Partial<PageVisit> as PageVisit;
  const say = (key: string) => (key === 'LEARNINGINTERVENTIONASSIGN' ? 'Zugewiesen' : key);
  expect(tellMembership(page, say, reply)).toBe(isDone);
});
