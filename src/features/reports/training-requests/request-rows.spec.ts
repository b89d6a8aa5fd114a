/*
 * Checks how requests are joined with their learners and how the rows are sorted for the workbook,
 * with ids that arrive as numbers and as texts.
 */
import { byUser, requestRows } from './request-rows';

/**
 * One id is a number and the other a text, so joining works only if both sides are converted.
 */
const ann = { Ref_User_ID: 9, FirstName: 'Ann', LastName: 'Lee' };
const bob = { Ref_User_ID: '3', FirstName: 'Bob', LastName: 'Ray' };

it.each([
  ['nothing', null, []],
  ['somebody without requests', { users: [ann], trainingRequestReport: null }, []],
  [
    'requests of somebody else',
    { users: [ann], trainingRequestReport: [{ Ref_User_ID: 4, RequestMessage: 'Knots' }] },
    [],
  ],
  [
    'several requests, whose ids come as texts and numbers',
    {
      users: [ann, bob],
      trainingRequestReport: [
        { Ref_User_ID: 3, RequestMessage: 'Knots', City: 'Rome' },
        { Ref_User_ID: '9', RequestMessage: 'Radio' },
        { Ref_User_ID: 9, RequestMessage: 'Fire' },
      ],
      userMasters: [
        { Ref_User_ID: '3', MasterName: 'City', UserMaster: 'Oslo' },
        { Ref_User_ID: 9, MasterName: 'City', UserMaster: 'NA' },
      ],
    },
    ['Ann Lee Radio -', 'Ann Lee Fire -', 'Bob Ray Knots Oslo'],
  ],
])('makes rows of %s', (_, reply, expected) => {
  const rows = requestRows(reply);
  const texts = rows.map(({ City, RequestMessage, UserName }) =>
    [UserName, RequestMessage, City].join(' '),
  );
  // Rows follow the order of users, not of requests. Bob's master "Oslo" replaces his request's
  // "Rome", and "NA" becomes a dash.
  expect(texts).toEqual(expected);
});

it('sorts the workbook by users, whatever their ids look like', () => {
  const rows = byUser([ann, { Ref_User_ID: 10 }, bob]);
  // Sorted as texts, 10 would come first. The ids themselves keep their form.
  expect(rows.map(({ Ref_User_ID }) => Ref_User_ID)).toEqual(['3', 9, 10]);
});
