import { pageAddress } from '#core/page-address';

/** Whether the home page stands in the portal's frame, as its widgets; else it's the learner's own. */
export function isEmbedded(): boolean {
  return pageAddress().endsWith('/widgets');
}
