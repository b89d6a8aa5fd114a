import type { WishListAddRecord } from '#protocol/fittings/records';
import { codeOf, type FlatDataRow } from '../data/bom-cal-helper';
import { lastTopic } from '../data/shop-reply';

/** Where a calculator's result says what an article is. */
export interface ArticleColumns {
  readonly article: string;
  /** Of a part that belongs to an article; some calculators know none. */
  readonly child?: string;
  readonly description: string;
  /** Whether descriptions break into lines, as web pages do. */
  readonly hasLines?: boolean;
  readonly quantity: string;
}

const columns: Readonly<Record<string, ArticleColumns>> = {
  TALLUNITS: { article: 'ArticleNo', description: 'ProductName', quantity: 'ChildQty' },
  SERLUNA: {
    article: 'articleNo',
    description: 'description',
    hasLines: true,
    quantity: 'quantity',
  },
  VELMORASELECTOR: {
    article: 'ArticleNo',
    description: 'ArticleDescription',
    quantity: 'quantity',
  },
};
const usual: ArticleColumns = {
  article: 'ArticleNo',
  child: 'ChildArticleNo',
  description: 'ChildArticleDescription',
  quantity: 'ChildQty',
};

/** Those of the calculator at the end of the topic path. */
export function columnsOf(path: string): ArticleColumns {
  return columns[codeOf(lastTopic(path))] ?? usual;
}

/** For those who read them in a table. */
export const inLines = (description = '') => description.replaceAll('</br>', '\n');

/** Values of one kind, a place for each article; "#" parts them and so can't stand in one. */
export const joined = (values: readonly string[]) =>
  values.map((value) => value.replaceAll('#', ' ')).join('#');

/** A result as the wish list takes it. */
export function createCustomizeData(
  rows: readonly FlatDataRow[],
  path: string,
  { domainID, id }: { readonly domainID: number; readonly id: number },
): WishListAddRecord {
  const { article, child, description, hasLines, quantity } = columnsOf(path);
  const all = (column: string) => joined(rows.map((row) => row[column] ?? ''));
  const descriptions = rows
    .map((row) => row[description] ?? '')
    .map((text) => (hasLines ? text.replace('</br>', '  ') : text));
  return {
    ArticleData: all(article),
    ChildArticleData: child ? all(child) : '',
    ChildDescriptionData: joined(descriptions),
    QuantityData: all(quantity),
    CalculatorName: path,
    DomainID: domainID,
    UserID: id,
  };
}
