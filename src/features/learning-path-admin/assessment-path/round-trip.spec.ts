/*
 * Puts a path into the demo server's store, opens it in the editor, saves it unchanged and
 * compares the record sent with the one stored. Whatever the editor drops or alters on the way
 * makes the comparison fail. The two variants, drawn and chosen questions, share the same step and
 * path values.
 */
import { pathsOf } from '#demo-server/subjects/learning-paths/path-store';
import type { StoredAssessmentPath } from '#protocol/learning-path-admin/assessment-paths';
import { AdminLearningPath } from '#protocol/learning-path-admin/paths';
import { encryptText } from '#protocol/signing/encryption';
import { TestClient } from '#testing/test-client';

const quota = (questionBankName: string, noOfQuestions: number) => ({
  assessmentID: 0,
  questionBankName,
  noOfQuestions,
});
const question = {
  questionsID: 30001,
  questionBankName: 'Quay',
  question: 'A crane’s load swings',
  categoryName: 'Loads',
  complexityName: 'Easy',
  rowID: 'q7',
};
/**
 * The report has its spaces encoded but a bare ampersand, so an encoding that turned it into %26
 * on the way back would show up.
 */
const step = {
  stepCode: 's1',
  noOfQuestions: 0,
  questionBankName: '',
  passignScore: 0,
  noOfAttempt: 7,
  duration: 20,
  scoreDisplayType: '1',
  isShowReport: false,
  report: 'Ask%20him%20&%20her',
  condition: 'Passed,Not Started',
  topicID: 2,
  isRepeatAllowed: true,
  imagePath: 'LEARNINGPATH/a.png',
  imageName: 'a.png',
  description: 'First',
};
const path = {
  learningPathType: 'ASSESSMENT',
  lpCreationStrategy: 'STEPWISE',
  description: 'Every year',
  expiryDate: '2027-05-31',
  isCertificate: true,
  isRepeatAllowed: true,
  keywords: 'quay,year',
  priceCode: 'A7',
};
/**
 * Covers both ways of drawing: the first step by a section, the second by a total of 4 from two
 * banks, Quay and “Safety, north”, whose joined names hold one comma more than they have
 * separators.
 */
const drawn = {
  ...path,
  creationStrategy: 'RANDOM',
  assessment: [
    {
      ...step,
      assessmentConfig: [
        {
          rowID: 'c1',
          selection: 1,
          leftCondition: 'CATEGORY',
          condition: 'OR',
          category: [{ ...quota('Quay', 1), categoryID: 5 }],
          complexity: [{ ...quota('Quay', 2), complexityID: 1 }],
        },
      ],
    },
    { ...step, noOfQuestions: 4, questionBankName: 'Quay,Safety, north' },
  ],
};
/**
 * The same question may be in both steps because the path has isRepeatAllowed set.
 */
const chosen = {
  ...path,
  creationStrategy: 'STATIC',
  assessment: [
    { ...step, questions: [question] },
    { ...step, questions: [question] },
  ],
};

/** Servers may send a day with or without the time 00:00, which is the same. */
const asText = (_: string, value: boolean | number | object | string) =>
  typeof value === 'object'
    ? value
    : String(value)
        .toLowerCase()
        .replace(/t00:00:00$/, '');

it.each([
  ['drawn', drawn],
  ['chosen', chosen],
])('sends back all that came of a path with %s questions', async (_, stored) => {
  const client = new TestClient({ user: 'admin' });
  const known = pathsOf(client.tenant).get(522);
  const assessments = stored as unknown as StoredAssessmentPath;
  // With users at 0 the save needs no confirmation, so the test can read the request right after
  // the click.
  if (known) pathsOf(client.tenant).set(522, { ...known, users: 0, assessments });
  const words = encodeURIComponent(encryptText('522'));
  await client.open(`/admin/subpagelist/1/learningpath/addmodify/${words}`);
  await client.click('Save');
  const { postAddLearningPath } = AdminLearningPath;
  const request = client.requests.findLast(({ url }) => url.endsWith(postAddLearningPath));
  const text = (request?.body as FormData | undefined)?.get('uploadData') as string;
  // Both sides pass through asText, so 1 equals '1' and true equals 'TRUE'. If no save was sent,
  // the text is undefined and parsing it throws.
  const [sent, came] = [text, JSON.stringify(stored)].map(
    (one) => JSON.parse(one, asText) as object,
  );
  // Extra fields in the record are accepted; missing or changed ones are not.
  expect(sent).toMatchObject(came ?? {});
});
