import type { WishListAddRecord } from '#protocol/fittings/records';
import { codeOf, type FlatDataRow } from '../data/bom-cal-helper';
import { lastTopic } from '../data/shop-reply';

/** The columns in a calculator's data that describe an article. */
export interface ArticleColumns {
  readonly article: string;
  /** The column for a part of an article. Some calculators have none. */
  readonly child?: string;
  readonly description: string;
  /** Whether descriptions have line breaks as HTML. */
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

/** The columns of the calculator at the end of a topic path. */
export function columnsOf(path: string): ArticleColumns {
  return columns[codeOf(lastTopic(path))] ?? usual;
}

/** A description with its line breaks, for cells of a table. */
export const inLines = (description = '') => description.replaceAll('</br>', '\n');

/** Values joined by "#", with a place for each article. A "#" in a value becomes a blank. */
export const joined = (values: readonly string[]) =>
  values.map((value) => value.replaceAll('#', ' ')).join('#');

/** Found articles in the form in which the wish list takes them. */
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
