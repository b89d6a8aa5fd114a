/*
 * Checks how users, masters and entries are joined into rows, and how these become lines of a
 * sheet. Both tests share the same users and masters, so that the two kinds of plan can be
 * compared: one follows the masters, the other the users.
 */
import { articlesInShop, userAccess } from './report-plans';
import { exportRows, resultRows } from './result-rows';

/**
 * Ids are numbers in some rows and texts in others, here and below, and must still match.
 */
const users = [
  { Ref_User_ID: 5, FullName: 'Ana', City: 'Lyon' },
  { Ref_User_ID: '12', FullName: 'Bo', City: 'Porto' },
  { Ref_User_ID: 7, FullName: 'Cy', City: 'Antwerp' },
];
/**
 * The order is the reverse of the users', 7 has no master, and the second `City` for 12 shows
 * which side wins.
 */
const userMasters = [
  { Ref_User_ID: 12, Region: 'North', City: 'elsewhere' },
  { Ref_User_ID: 5, Region: 'South' },
];

it('lists everybody once, with his entries, and those without masters last', () => {
  const articleInPSListReport = [
    { Ref_User_ID: '5', CalculatorName: 'DASQUE', ArticleID: '1.1', CountOfArtcle: 2 },
    { Ref_User_ID: 7, CalculatorName: 'VW', ArticleID: '1.2', CountOfArtcle: 1 },
    { Ref_User_ID: 5, CalculatorName: 'VW', ArticleID: '1.3', CountOfArtcle: 4 },
  ];
  const rows = resultRows(articlesInShop, { users, userMasters, articleInPSListReport });
  // The masters give the order 12, 5, and 7 follows as a user without a master. Bo keeps "Porto",
  // since the user's own fields win here.
  expect(rows).toMatchObject([
    { FullName: 'Bo', Region: 'North', City: 'Porto', entries: [] },
    { FullName: 'Ana', Region: 'South', entries: [{ ArticleID: '1.1' }, { ArticleID: '1.3' }] },
    { FullName: 'Cy', entries: [{ ArticleID: '1.2' }] },
  ]);
  const cells = exportRows(articlesInShop, rows).map((row) =>
    ['FullName', 'Calculator Name', 'BOM Article No.', 'Article Count'].map((name) => row[name]),
  );
  // Bo has no entries and still gets a line, with dashes. Ana's two entries make two lines.
  expect(cells).toEqual([
    ['Bo', '-', '-', '-'],
    ['Ana', 'DASQUE', '1.1', 2],
    ['Ana', 'VW', '1.3', 4],
    ['Cy', 'VW', '1.2', 1],
  ]);
});

it('keeps the users’ own order where the report is theirs', () => {
  const UserAccessReport = [{ REF_USER_ID: 7, CALCULATORNAME: 'VW', ACCESSCOUNT: 3 }];
  const rows = resultRows(userAccess, { users, userMasters, UserAccessReport });
  // The order is 5, 12, 7 as in `users`, and now the master's fields win, so Bo's city is
  // "elsewhere".
  expect(rows.map(({ City, FullName, entries }) => [FullName, City, entries.length])).toEqual([
    ['Ana', 'Lyon', 0],
    ['Bo', 'elsewhere', 0],
    ['Cy', 'Antwerp', 1],
  ]);
  // Masters and entries alone make no rows.
  expect(resultRows(userAccess, { users: [], userMasters, UserAccessReport })).toEqual([]);
  // Null for the masters and a text in place of the entries both count as empty lists, and the
  // users still get their rows.
  const bare = resultRows(userAccess, { users, userMasters: null, UserAccessReport: '' });
  expect(bare.map(({ FullName }) => FullName)).toEqual(['Ana', 'Bo', 'Cy']);
});
