import type { ChildArticle, WishListArticle } from '#protocol/fittings/records';
import { codeOf } from '../data/bom-cal-helper';

export interface WishListItem {
  readonly id: string;
  readonly ArticleID: string;
  readonly ArticleDescription: string;
  readonly ChildData: readonly ChildArticle[];
  /**
   * How many to order. An article with several parts counts as one, since each part has a number.
   */
  readonly quantity: string;
}

/** The articles from one calculator. */
export interface WishListGroup {
  /** The name as it first stands in the list. Blanks and capitals don't matter. */
  readonly CalculatorName: string;
  readonly Data: readonly WishListItem[];
}

/** Groups the articles by calculator, in the order in which these first appear. */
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
