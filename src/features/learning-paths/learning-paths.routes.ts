import type { PageRoute } from '#core/routes';

/** Learning paths. */
export const learnerRoutes: readonly PageRoute[] = [];
