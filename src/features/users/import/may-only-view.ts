import type { PageVisit } from '#core/open-page';

/** False also until the rights are known. */
export function mayOnlyView(page: PageVisit): boolean {
  return page.can('view') && !page.can('edit');
}
