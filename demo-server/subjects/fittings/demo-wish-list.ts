/*
 * Makes 300 wish list entries by going round the 12 calculators 25 times. Ids run from 1 without
 * gaps, and the store takes the length of the list as the last id used, so the next entry gets
 * 301.
 */
import type { WishListArticle } from '#protocol/fittings/records';

const lines = ['DASQUE', 'KMRVEX', 'Norlin drawers', 'BREVOK'];
const lifts = ['VW Wood', 'VW Wide Aluminium', 'VN Wood', 'VN Wide Aluminium', 'RQ-MINI Wood'];
const calculators = [
  ...lines.map((name) => `Kitchen fittings > Drawer systems > ${name}`),
  ...lifts.map((name) => `Kitchen fittings > Lift-up systems > ${name}`),
  'Kitchen fittings > Tall Units',
  'VELMORA > VELMORA Selector',
  'Kitchen fittings > Corner units', // a calculator that there isn't any more
];

/** A long wish list: 25 entries from each of 12 calculators, half of them with parts. */
export function demoWishList(): WishListArticle[] {
  return Array.from({ length: calculators.length * 25 }, (_, i) => {
    // The group goes by calculator and the rest by position: index 13 gives 101.00014.
    const ArticleID = `${100 + (i % calculators.length)}.${String(i + 1).padStart(5, '0')}`;
    // As 12 is even, a calculator has parts in all of its entries or in none: DASQUE at 0 has
    // them, KMRVEX at 1 doesn't.
    const ChildData =
      i % 2 === 0
        ? [
            {
              ChildArticleNo: `${ArticleID}-R`,
              ChildArticleDescription: 'Runner 450 mm',
              ChildQty: 2,
            },
          ]
        : [];
    return {
      Ref_WishListArticlet_ID: i + 1,
      ArticleID,
      ArticleNo: ArticleID,
      ArticleDescription: i % 2 === 0 ? '' : 'Fitting, left & right',
      CalculatorName: calculators[i % calculators.length] ?? '',
      ChildData,
    };
  });
}
