/*
 * Checks how group content is sent and how replies are read, by calling the helpers directly,
 * without a server or a rendered page. The cases cover replies that count as done, the codes under
 * which stored content is taken out, and a group that would end up empty.
 */
import type { PageVisit } from '#core/open-page';
import { groupOverLatest, leavingRows, tellMembership } from './group-members';

it.each([
  ['LEARNINGINTERVENTIONASSIGN', true],
  ['The learning was assigned.', true],
  ['Zugewiesen', true],
  [['Course added to the group'], true], // the server's own text
  ['The group doesn’t hold this.', false],
  ['Failed: the group is locked', false],
  [null, false],
])('takes %j for done: %s', (reply, isDone) => {
  // tellMembership() calls nothing but tell() on the page, so this stub is enough.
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

it('leaves the last thing in a group, though all that its form keeps was taken out meanwhile', () => {
  const [kept, other] = [1, 2].map((id) => ({ kind: 'course' as const, id, name: '' }));
  if (!kept || !other) throw new Error('A course is missing');
  const group = (...picked: (typeof kept)[]) => ({ name: '', description: '', picked });
  const opened = group(kept, other);
  const latest = group(other);
  // Content that isn't offered any more can't be added again.
  for (const draft of [group(kept), { ...group(), unoffered: [kept] }]) {
    // Opened with 1 and 2, the group now holds 2 alone. 1 isn't added again, as it was there
    // before, and taking out 2 would empty the group, so both lists come back empty.
    const { gone, members } = groupOverLatest({ ...draft, opened }, latest);
    expect([members, gone]).toEqual([[], []]);
  }
});
