/*
 * Checks the quantity that an article gets when it has one part, several or none; only `ChildData`
 * differs between the cases.
 */
import { groupArticles } from './wish-list-groups';

it.each([
  ['as often as it was kept', [{ ChildQty: '2' }], '2'],
  ['once when only its parts have numbers', [{ ChildQty: '2' }, { ChildQty: '1' }], '1'],
  ['once without a number', [], '1'],
])('orders an article %s', (_, ChildData, quantity) => {
  const entry = { Ref_WishListArticlet_ID: 1, ArticleID: 'A', CalculatorName: 'DASQUE', ChildData };
  expect(groupArticles([entry])[0]?.Data[0]?.quantity).toBe(quantity);
});
