import type { ShopArticle } from '#protocol/fittings/records';

/** The relay's answer: the shop's own lies in it, as XML around JSON. */
export interface CartReply {
  readonly Content?: string;
}

/** What the shop says of each article; nothing when its answer can't be read. */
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

/** Whose calculators the articles come from, by the name that reports know. */
export interface ArticleSource {
  readonly ArticleNo: string;
  readonly CalName: string;
}

/** The last of those with the same value, where the first of them stood. */
export function removeDuplicates<Item>(list: readonly Item[], key: keyof Item): Item[] {
  return [...new Map(list.map((item) => [item[key], item])).values()];
}

/** Each article's calculator, the one met last, joined by ",". */
export function getCalCode(sources: readonly ArticleSource[], articles: readonly string[]): string {
  const found = articles.flatMap((article) =>
    sources.filter(({ ArticleNo }) => ArticleNo === article),
  );
  return removeDuplicates(found, 'ArticleNo')
    .map(({ CalName }) => CalName)
    .join(',');
}

/** The calculator in a topic path, with the blank before it, as reports have always had it. */
export const lastTopic = (path: string) => path.slice(path.lastIndexOf('>') + 1);
