import { pageAddress } from '#core/page-address';

/** Whether the home page stands within the portal, not as a page of its own. */
export function isEmbedded(): boolean {
  return pageAddress().endsWith('/widgets');
}
