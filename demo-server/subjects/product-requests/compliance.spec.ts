/*
 * Checks which notes and task changes the compliance service accepts from an officer, by the
 * status codes of signed calls. Each case starts from a valid request and changes one field, so a
 * refusal can be put down to that field. All cases share one world, so accepted notes and slider
 * changes stay in it.
 */
import { newWorld } from '#demo-server/new-world';
import { brenholtcms } from '#protocol/product-requests/paths';
import { queryText } from '#protocol/query-text';
import { accountOf, signedCalls } from '#testing/signed-calls';

const world = newWorld();
const call = signedCalls(world, 'calculator', 'officer');
const id = String(accountOf(world, 'calculator', 'officer').person.id);
const scope = { SwitchUserId: id, SubsidiaryName: 'ZBT', Year: '2026', PhLevelId: '9401' };
const note = { ...scope, Ref_Area_ID: 1, Comments: 'Done', CommentedBy: 'Olga Feld' };
const status = { TaskId: 70_005, SliderValue: 50, ActionPlanId: 5004, ...scope };

it.each([
  ['his own note', {}, 200],
  ['a note of blanks', { Comments: ' ' }, 200],
  ['an empty note', { Comments: '' }, 400],
  ['somebody else’s id', { SwitchUserId: '1' }, 403],
  ['another subsidiary', { SubsidiaryName: 'ABC' }, 403],
  ['another level', { PhLevelId: '1' }, 403],
])('answers an officer who sends %s', (_, change, expected) => {
  expect(call('POST', brenholtcms.SubmitNote, { ...note, ...change }).status).toBe(expected);
});

it('changes a task only in its own plan', () => {
  const rate = (change: object) =>
    call('GET', queryText(brenholtcms.UpdateSlider_IC, { ...status, ...change })).status;
  // Task 70005 belongs to plan 5004. Plan 5005 exists too but doesn't hold that task, hence 404.
  expect([rate({}), rate({ ActionPlanId: 5005 })]).toEqual([200, 404]);
});
