import type { ShopArticle } from '#protocol/fittings/records';

/** The reply to an order. It contains that of the shop, as XML around JSON. */
export interface CartReply {
  readonly Content?: string;
}

/** The shop's reply for each article; undefined if it can't be read. */
export function readShopReply(reply: CartReply | null): readonly ShopArticle[] | undefined {
  if (!reply?.Content) return undefined;
  const xml = new DOMParser().parseFromString(reply.Content, 'text/xml');
  const text = xml.getElementsByTagName('string')[0]?.textContent;
  if (!text) return undefined;
  try {
    const { Table } = Object(JSON.parse(text)) as { Table?: unknown };
    return Array.isArray(Table) ? (Table as ShopArticle[]) : undefined;
  } catch {
    return undefined;
  }
}

/** An article with its calculator, as reports name that. */
export interface ArticleSource {
  readonly ArticleNo: string;
  readonly CalName: string;
}

/** The items without duplicates of this key. The last one replaces the first, in its place. */
export function removeDuplicates<Item>(list: readonly Item[], key: keyof Item): Item[] {
  return [...new Map(list.map((item) => [item[key], item])).values()];
}

/**
 * The calculators of these articles, joined by ",". Of several for one article, the last counts.
 */
export function getCalCode(sources: readonly ArticleSource[], articles: readonly string[]): string {
  const found = articles.flatMap((article) =>
    sources.filter(({ ArticleNo }) => ArticleNo === article),
  );
  return removeDuplicates(found, 'ArticleNo')
    .map(({ CalName }) => CalName)
    .join(',');
}

/** The calculator in a topic path. The blank before it stays, since reports have always had it. */
export const lastTopic = (path: string) => path.slice(path.lastIndexOf('>') + 1);
