import { pageAddress } from '#core/page-address';

/** The home page stands in the learner's frame, or as widgets in the portal's. */
export type HomeForm = 'learner' | 'portal';

export function homeForm(): HomeForm {
  return pageAddress().endsWith('/widgets') ? 'portal' : 'learner';
}
