import type { BreadcrumbEntry } from '#core/breadcrumb.service';
import { decoded } from '#protocol/decoded';

type Place = Pick<BreadcrumbEntry, 'url' | 'rootmodule'>;

export function words(address: string): string[] {
  const parts = address.split('/').filter((word) => word);
  return parts.map((word) => decoded(word));
}

/** The words of the module's first page below `base`: the business model, or "admin". */
export function moduleAddress({ rootmodule }: Pick<Place, 'rootmodule'>, base: string): string[] {
  return [base, ...words(rootmodule)];
}

/**
 * The words of an entry's address. Pages enter themselves by their whole address or by their own
 * part of it, which is then found in the address of the page below them, else below the module.
 */
export function entryAddress(entry: Place, base: string, pageAddress: string): string[] {
  const own = words(entry.url);
  const module = words(entry.rootmodule);
  if (entry.url.startsWith('/') || own[0] === module[0]) return [base, ...own];
  const page = words(pageAddress);
  const begin = page.findIndex((_, at) => own.every((word, step) => page[at + step] === word));
  return begin < 0 ? [base, ...module, ...own] : page.slice(0, begin + own.length);
}
