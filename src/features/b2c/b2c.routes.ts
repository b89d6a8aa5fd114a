import type { PageRoute } from '#core/routes';

/** The B2C portal before and beside the sign-in. */
export const entryRoutes: readonly PageRoute[] = [];
