/*
 * Tests the quiz rankings in three layers. The helpers for averages, ranking columns, report rows
 * and path ids are called directly with small replies that hold the awkward cases. The last test
 * opens the component in a small host and switches its type from the whole ranking to the best
 * three and then to the report. It checks the requests sent as well as the headings shown.
 */
import { Component, signal } from '@angular/core';
import { openPage } from '#core/open-page';
import { openSample } from '#testing/open-sample';
import { TestClient } from '#testing/test-client';
import { askedFor, quizChoices } from './quiz-paths';
import { quizReportColumns, quizReportRows } from './quiz-report';
import { QuizViews } from './quiz-views';
import { averagesBy, rankedRows, rankingColumns } from './ranking';

/**
 * Lives outside the host so that a test can switch the report while it is open; a test that needs
 * a certain type has to set it first.
 */
const type = signal(8);

/**
 * A host that supplies the two required inputs of QuizViews, with a page visit opened as a route's
 * component would do it.
 */
@Component({
  template: '<app-quiz-views [page]="page" [type]="type()" />',
  imports: [QuizViews],
})
class Rankings {
  protected readonly page = openPage('report');
  protected readonly type = type;
}

/**
 * Without a master the member userMasters is left out altogether, as spreading undefined adds
 * nothing.
 */
const learner = (QuizMarks: number | string, UserMaster?: string) => ({
  QuizMarks,
  ...(UserMaster && { userMasters: [{ MasterName: 'Region', UserMaster }] }),
});

// The average of 70 and "75" is 72.5, shown as 73. "North" and "north" pool their marks, so both
// rows show (10 + 20) / 2 = 15. A mark of "-" counts neither in the sum nor in the number of
// marks.
it.each([
  ['halves up', [learner(70, 'North'), learner('75', 'North')], [['North', 73]]],
  [
    'all spellings for each',
    [learner(10, 'North'), learner(20, 'north')],
    [
      ['North', 15],
      ['north', 15],
    ],
  ],
  ['without marks that are none', [learner(10, 'North'), learner('-', 'North')], [['North', 10]]],
  ['nothing where no marks remain', [learner('-', 'South')], [['South', '-']]],
  ['nobody without a region', [learner(10)], []],
])('averages the marks of regions: %s', (_, reply, expected) => {
  expect(averagesBy('Region', reply).map(({ name, avgScore }) => [name, avgScore])).toEqual(
    expected,
  );
});

// Only the second learner has a cluster, so columns taken from the first row alone would miss it.
// Nobody has a region, hence no column for it.
it('has columns for masters that only later learners have', () => {
  const cluster = { MasterName: 'Cluster', UserMaster: 'Delta' };
  const rows = rankedRows([
    { UserName: 'Ana', userMasters: null },
    { UserName: 'Bo', userMasters: [cluster] },
  ]);
  expect(rankingColumns(rows, true).map(({ field }) => field)).toEqual([
    'SRNO',
    'USERNAME',
    'TOTALMARK',
    'NATIONALRANKING',
    'Cluster',
  ]);
  expect(rows[0]).toEqual({
    SRNO: 1,
    USERNAME: 'Ana',
    QUIZANSWERED: '-',
    TOTALMARK: '-',
    NATIONALRANKING: '-',
  });
});

/**
 * Ana's category "Easy" and complexity "easy" end in the same row keys, and Bo's total of 0
 * questions would make a plain division give Infinity.
 */
const report = [
  {
    User_Code: '7',
    UserName: 'Ana',
    AssessmentQuestions: 50,
    PQuestionAnswered: '29',
    PQuestionAnsweredCorrectly: 0,
    CategoryData: [{ Category_Name: 'Easy', NoOfQuests: 4, CategoryMarks: 3 }],
    ComplexityData: [{ ComplexityName: 'easy', NoOfQuests: 9, ComplexityMarks: 8 }],
    UserMasters: null,
  },
  {
    UserName: 'Bo',
    AssessmentQuestions: 0,
    PQuestionAnswered: 7,
    CategoryData: [{ Category_Name: 'Fire', NoOfQuests: 2, CategoryMarks: 1 }],
    UserMasters: [{ MasterName: 'Region', UserMaster: 'North' }],
  },
];

it('tells shares of all questions, and lets difficulties win over categories of their name', () => {
  const [ana, bo] = quizReportRows(report);
  expect(ana).toMatchObject({ PQuestionAnswered: '58 %', NOQUEST_EASY: 9, MARKS_EASY: 8 });
  expect(bo).toMatchObject({ PQuestionAnswered: '0 %', NOQUEST_FIRE: 2, Region: 'North' });
});

it('has columns for all that any learner has, in groups', () => {
  // `say` returns the key itself, so the titles can be compared without translations. A column
  // without a group starts with a space here, because join turns undefined into an empty text.
  const columns = quizReportColumns(report, (key) => key);
  expect(columns.map(({ group, name, title }) => [group, name ?? title].join(' '))).toEqual([
    ' SRNO',
    ' UserName',
    ' AssessmentQuestions',
    ' PQuestionAnswered',
    ' PQuestionAnsweredCorrectly',
    'QUESTIONS_BY_CATEGORY Easy',
    'QUESTIONS_BY_CATEGORY Fire',
    'QUESTIONS_BY_COMPLEXITY easy',
    ' Region',
    'MARKS_BY_CATEGORY Easy',
    'MARKS_BY_CATEGORY Fire',
    'MARKS_BY_COMPLEXITY easy',
  ]);
  // Both "Easy" columns read the same row key, yet each needs a field of its own.
  expect(new Set(columns.map(({ field }) => field)).size).toBe(columns.length);
});

// A path id that isn't a number can't be sent, and then its quiz is dropped too: "A-12" with "62"
// asks for 0 and 0.
it.each([
  ['522', '62', [522, 62]],
  ['522', '0', [522, 0]],
  ['A-12', '62', [0, 0]],
  ['', '0', [0, 0]],
])('asks for path "%s" and quiz "%s" by %j', (path, quiz, expected) => {
  expect(askedFor(path, quiz)).toEqual(expected);
});

it('finds the quizzes of a path whatever their member is called', () => {
  // Two members end in "id"; QuizID wins over the earlier ID because its name speaks of a quiz.
  // Tags is passed over, since its first item is no object.
  const quiz = { ID: 1, QuizID: '62', Title: 'Radio' };
  expect(quizChoices({ Ref_ADLP_ID: 5, Tags: ['a'], Steps: [quiz] })).toEqual([
    { value: '62', label: 'Radio' },
  ]);
  expect(quizChoices({ Ref_ADLP_ID: 5 })).toEqual([]);
});

it('shows the ranking, the best three with averages, and the report with its groups', async () => {
  type.set(8);
  const client = new TestClient({ user: 'admin' });
  await openSample(client, Rankings);
  const heads = () =>
    [...client.element().querySelectorAll('th')].map((th) => th.textContent.trim());
  // The last part of the address, with its query, of the latest request that mentions a quiz.
  const asked = () =>
    client.requests
      .findLast(({ url }) => /Quiz/.test(url))
      ?.url.split('/')
      .at(-1);
  expect(asked()).toBe(
    `QuizRanking?DomainID=${client.tenant.domainID}&Ref_LP_ID=530&Ref_Quiz_ID=0&FromDate=0&ToDate=0&MasterData=0`,
  );
  expect(heads()).toEqual([
    'No.',
    'Name',
    'National rank',
    'Answered',
    'Marks',
    'Region',
    'Cluster',
  ]);

  // The best three come out of the ranking in hand; the tab "By region" then swaps the learners'
  // columns for the averages.
  type.set(10);
  await client.settle();
  expect(client.element().querySelectorAll('tbody tr')).toHaveLength(3);
  await client.click('By region');
  expect(heads()).toEqual(['Region', 'Average marks']);

  // The report has a request of its own, again for all quizzes of the path.
  type.set(9);
  await client.settle();
  expect(asked()).toMatch(/Ref_Quiz_ID=0&MasterData=0&ReportLevel=NORMAL$/);
  expect(heads()).toContain('Marks by difficulty');
});
