/*
 * Checks that the path editors lose nothing. A full record takes the place of path 520 on the demo
 * server, the blended or master editor opens that path and saves it unchanged, and the request is
 * compared with the record. The record has to be in the store before the page opens, since the
 * editor fills its form from there.
 */
import { pathsOf } from '#demo-server/subjects/learning-paths/path-store';
import { AdminLearningPath } from '#protocol/learning-path-admin/paths';
import { encryptText } from '#protocol/signing/encryption';
import { TestClient } from '#testing/test-client';

/**
 * Spread first into each step, so that a step's own values win: the first step has topic 121,
 * while the last keeps 0 for both topic and session.
 */
const step = { trainigSessionID: 0, topicID: 0 };
const steps = [
  {
    ...step,
    stepNo: 1,
    step: 'ELEARNING',
    stepID: 1,
    objectID: 105,
    topicID: 121,
    condition: 'Completed,Passed',
    isAddReference: true,
    referenceUrl: 'https://quay.example/read',
    rowID: 'r9',
  },
  {
    ...step,
    stepNo: 2,
    step: 'ASSESSMENT',
    stepID: 2,
    objectID: 9999,
    topicID: 3,
    condition: 'Passed',
  },
  {
    ...step,
    stepNo: 3,
    step: 'TMS',
    stepID: 3,
    objectID: 31,
    trainigSessionID: 77,
    condition: 'Present',
  },
  { ...step, stepNo: 4, step: 'LEARNINGPATH', stepID: 4, objectID: 502, condition: '75' },
];
const stored = {
  description: 'All of it',
  categoryID: 2,
  trainingID: 3,
  displayType: 'BESIDE',
  ratingID: 4,
  feedbackID: 41,
  imagePath: 'LEARNINGPATH/quay.png',
  imageName: 'quay.png',
  expiryDate: '5/31/2027 12:00:00 AM',
  manDays: 2.5,
  isCertificate: true,
  isAddReference: true,
  documentID: 1,
  isFeedbackMandatory: true,
  feedbackAppearInPopUp: true,
  IsRatingAvailable: true,
  IsRatingMandatory: true,
  RatingAppearInPopUp: true,
  visibleInCatelogue: true,
  managerFeedBackIDs: '5,6',
  managerFeedBackPeriods: '30,60',
  keywords: 'quay,rope work',
  learningPathType: 'MASTER',
  isDirectLaunch: true,
  RecommendedMasterDataIDs: '11,12',
  priceCode: 'A7',
  stepDetails: steps,
};

/** Servers send numbers and booleans either as such or as texts. */
const asText = (_: string, value: boolean | number | object | string) =>
  typeof value === 'object' ? value : String(value).toLowerCase();

it.each([
  ['blended', 'learningPathData'],
  ['master', 'masterLearningPath'],
] as const)('the %s editor sends back all that came', async (kind, field) => {
  const client = new TestClient({ user: 'admin', tenant: 'b2c' });
  const known = pathsOf(client.tenant).get(520);
  if (known) pathsOf(client.tenant).set(520, { ...known, record: stored });
  const words = encodeURIComponent(encryptText('520'));
  await client.open(`/admin/subpagelist/1/${kind}learningpath/addmodify/${words}`);
  await client.click('Save');
  const { setLearningPathDetails } = AdminLearningPath[kind];
  const request = client.requests.findLast(({ url }) => url.endsWith(setLearningPathDetails));
  const sent = (request?.body as FormData).get(field) as string;
  // The day is expected in another form: stored as '5/31/2027 12:00:00 AM', sent as '05-31-2027'.
  // Both sides then pass through asText, so that 105 matches '105' and true matches 'True'.
  const [path, came] = [sent, JSON.stringify({ ...stored, expiryDate: '05-31-2027' })].map(
    (text) => JSON.parse(text, asText) as object,
  );
  // Fields that the editor adds don't matter here, but a stored one that is lost or changed fails
  // the test.
  expect(path).toMatchObject(came ?? {});
});
