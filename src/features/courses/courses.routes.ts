import type { PageRoute } from '#core/routes';

/** Courses, library and videos. */
export const learnerRoutes: readonly PageRoute[] = [];
