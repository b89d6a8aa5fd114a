import type { PageVisit } from '#core/open-page';
import { leavingRows, tellMembership } from './group-members';

it.each([
  ['LEARNINGINTERVENTIONASSIGN', true],
  ['The learning was assigned.', true],
  ['Zugewiesen', true],
  [['Course added to the group'], true], // the server's own text
  ['The group doesn’t hold this.', false],
  ['Failed: the group is locked', false],
  [null, false],
])('takes %j for done: %s', (reply, isDone) => {
  const page = { tell: () => true } as Partial<PageVisit> as PageVisit;
  const say = (key: string) => (key === 'LEARNINGINTERVENTIONASSIGN' ? 'Zugewiesen' : key);
  expect(tellMembership(page, say, reply)).toBe(isDone);
});

it.each([
  ['LEARNINGPATH', 'LEARNING PATH'],
  ['SURVEY', 'SURVEY'], // can't be chosen on the page, but may be stored
])('takes out what is stored as %s', (ObjectCode, sent) => {
  const group = { LearningInterventionGroupID: '2', GroupName: 'Every year' };
  const rows = leavingRows(1, [{ ...group, ObjectCode, ObjectID: '9', ObjectName: 'Nine' }]);
  expect(rows).toMatchObject([
    { LearningInterventionGroupID: 2, Ref_Object_ID: 9, ObjectCode: sent, Action: 'DEASSIGN' },
  ]);
});
