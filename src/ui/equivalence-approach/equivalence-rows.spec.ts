/*
 * Checks in two ways that equivalences chosen here and by colleagues are merged. The first table
 * calls equivalentsOverLatest directly with rows made by hand. The second opens real pages and
 * replaces the demo server's rows between opening and saving, as a colleague's save would. Both
 * build their rows with the same helper.
 */
import { equivalencesOf } from '#demo-server/subjects/learning-path-admin/equivalence-store';
import type { EquivalenceRow } from '#protocol/learning-path-admin/equivalences';
import { encryptText } from '#protocol/signing/encryption';
import { TestClient } from '#testing/test-client';
import { equivalentsOverLatest } from './equivalence-rows';

/**
 * The direction is repeated in each row. The optional third member changes only
 * `equivalentToElearn`, which lets a case tell whether such a flag outlives the merge.
 */
const rows = (approach: string, ...equivalents: readonly (readonly [string, number, boolean?])[]) =>
  equivalents.map(([equivalentModuleCode, equivalentModuleID, isForCourses = true]) => ({
    moduleCode: 'ELEARN',
    equivalentModuleID,
    equivalentModuleCode,
    equivalenceapproch: approach,
    equivalentToElearn: isForCourses,
    equivalentToAssessment: true,
    equivalentToLearningPath: true,
    equivalentToTrainingBatch: true,
  }));
/**
 * Nothing counts yet: a single row with the ID 0, which mustn't turn up among the saved ones.
 */
const none = [{ equivalentModuleID: 0, equivalentModuleCode: '', equivalenceapproch: '' }];
const [one, two, three] = [
  ['elearn', 1],
  ['elearn', 2],
  ['elearn', 3],
] as const;

// After the name come entered, opened, latest and saved. In the first case 2 was taken out here
// and 1 by a colleague, while 3 and 4 are additions, so just these two remain. In the last,
// nothing was stored at first, so both rows are additions and the colleague's comes first.
it.each<[string, EquivalenceRow[], EquivalenceRow[], EquivalenceRow[], EquivalenceRow[]]>([
  [
    'what both have added, and nothing that either has taken out',
    rows('ALL', one, three),
    rows('ALL', one, two),
    rows('ALL', two, ['assessment', 4]),
    rows('ALL', three, ['assessment', 4]),
  ],
  [
    'the direction that somebody has chosen here',
    rows('BOTHSIDE', two),
    rows('ALL', two),
    rows('ALL', one, two),
    rows('BOTHSIDE', one, two),
  ],
  [
    'the direction and what topics count for where colleagues have taken out all',
    rows('BOTHSIDE', ['topic', 1, false], ['topic', 2, false]),
    rows('BOTHSIDE', ['topic', 1, false]),
    none,
    rows('BOTHSIDE', ['topic', 2, false]),
  ],
  [
    'what a colleague has added while all was taken out here',
    [],
    rows('BOTHSIDE', ['topic', 1, false]),
    rows('BOTHSIDE', ['topic', 1, false], ['topic', 2, false]),
    rows('BOTHSIDE', ['topic', 2, false]),
  ],
  ['what both have begun with', rows('ALL', one), none, rows('ALL', two), rows('ALL', two, one)],
])('saves %s', (_, entered, opened, latest, saved) => {
  expect(equivalentsOverLatest(entered, opened, latest)).toEqual(saved);
});

// The address for assessments holds its id in plain form; there the replacement of ":id" below
// finds nothing to do.
it.each([
  ['Elearn', 101, 'addmodifycourse/:id'],
  ['Training', 7, 'classroomtraining/tmsadminview/:id'],
  ['Assessment', 61, 'assessment/edit/61'],
  ['learningpath', 520, 'blendedlearningpath/addmodify/:id'],
])('%s %i keeps what a colleague has let count for it meanwhile', async (code, id, address) => {
  const client = new TestClient({ user: 'admin' });
  const stored = equivalencesOf(client.tenant);
  const letCount = (approach: string, ...ids: number[]) => {
    // The helper sets a fixed module code, so code and id of the module under test are laid over
    // each row.
    stored.rows = rows(approach, ...ids.map((one) => ['Assessment', one] as const)).map((row) => ({
      ...row,
      moduleCode: code,
      moduleID: id,
    }));
  };
  letCount('ALL', 61);
  const words = encodeURIComponent(encryptText(String(id)));
  await client.open(`/admin/subpagelist/1/${address.replace(':id', words)}`);
  client.element().querySelector<HTMLElement>('#m_modal_message button')?.click(); // who has it
  await client.settle();
  const labels = [...client.element().querySelectorAll('app-equivalenceapproach label')];
  const label = labels.find(({ textContent }) => textContent.trim() === 'Fire classes');
  (label as HTMLElement | undefined)?.click();
  // This has to happen after the page has loaded and before "Save"; any earlier, the form would
  // simply open with these rows.
  letCount('BOTHSIDE', 61, 73);
  await client.click('Save');
  // 61 was there from the start, 73 is the colleague's, and 63 comes from the tick set here. The
  // direction wasn't touched in the form, so the colleague's applies to all three.
  expect(
    stored.rows.map((row) => `${row.equivalentModuleID} ${row.equivalenceapproch}`).toSorted(),
  ).toEqual(['61 BOTHSIDE', '63 BOTHSIDE', '73 BOTHSIDE']);
});
