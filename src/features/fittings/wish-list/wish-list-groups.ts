import type { ChildArticle, WishListArticle } from '#protocol/fittings/records';
import { codeOf } from '../data/bom-cal-helper';

export interface WishListItem {
  readonly id: string;
  readonly ArticleID: string;
  readonly ArticleDescription: string;
  readonly ChildData: readonly ChildArticle[];
  /** How often it is ordered. Numbers of several parts say nothing of the article itself. */
  readonly quantity: string;
}

/** What was kept from one calculator. */
export interface WishListGroup {
  /** As it was first met; equal but for blanks and case is the same. */
  readonly CalculatorName: string;
  readonly Data: readonly WishListItem[];
}

/** One group a calculator, in the order in which they first appear. */
export function groupArticles(entries: readonly WishListArticle[]): WishListGroup[] {
  const groups = Map.groupBy(entries, ({ CalculatorName }) => codeOf(CalculatorName ?? ''));
  return [...groups.values()].map((own) => ({
    CalculatorName: (own[0]?.CalculatorName ?? '').trim(),
    Data: own.map(({ Ref_WishListArticlet_ID, ArticleID, ArticleDescription, ChildData }) => ({
      id: String(Ref_WishListArticlet_ID),
      ArticleID,
      ArticleDescription: ChildData?.length ? '-' : (ArticleDescription ?? ''),
      ChildData: ChildData ?? [],
      quantity: String((ChildData?.length === 1 && ChildData[0]?.ChildQty) || 1),
    })),
  }));
}
