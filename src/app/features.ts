/*
 * Merges the route tables of the features into four lists, one for each kind of route. A feature
 * takes part through the names its module exports, since the namespace object itself serves as a
 * FeatureRoutes. A new feature needs both its import and a place in the array; without the latter
 * its pages have no route here.
 */
import * as assessments from '#features/assessments/assessments.routes';
import * as audiences from '#features/audiences/audiences.routes';
import * as classroom from '#features/classroom/classroom.routes';
import * as coaching from '#features/coaching/coaching.routes';
import * as communication from '#features/communication/communication.routes';
import * as community from '#features/community/community.routes';
import * as competencies from '#features/competencies/competencies.routes';
import * as content from '#features/content/content.routes';
import * as courseAdmin from '#features/course-admin/course-admin.routes';
import * as courses from '#features/courses/courses.routes';
import * as fittings from '#features/fittings/fittings.routes';
import * as home from '#features/home/home.routes';
import * as learningPathAdmin from '#features/learning-path-admin/learning-path-admin.routes';
import * as learningPaths from '#features/learning-paths/learning-paths.routes';
import * as offline from '#features/offline/offline.routes';
import * as productRequests from '#features/product-requests/product-requests.routes';
import * as reports from '#features/reports/reports.routes';
import { learnerRoutes as passwordPages } from '#features/sign-in/sign-in.routes';
import * as support from '#features/support/support.routes';
import * as surveys from '#features/surveys/surveys.routes';
import * as tenantSettings from '#features/tenant-settings/tenant-settings.routes';
import * as users from '#features/users/users.routes';
import type { Routes } from '@angular/router';
import type { FeatureRoutes, PageRoute } from '#core/routes';

/**
 * The order counts: flatMap keeps it, and the router takes the first route that matches, so of two
 * features with overlapping paths the earlier one wins.
 */
const features: readonly FeatureRoutes[] = [
  { learnerRoutes: passwordPages }, // its others come with the app
  home,
  courses,
  offline,
  learningPaths,
  assessments,
  classroom,
  surveys,
  users,
  tenantSettings,
  audiences,
  content,
  courseAdmin,
  learningPathAdmin,
  competencies,
  reports,
  communication,
  community,
  support,
  coaching,
  fittings,
  productRequests,
];

/**
 * A feature without this list adds nothing. The sign-in's own entry routes are missing here too,
 * because its object above carries learnerRoutes alone.
 */
export const entryRoutes: readonly PageRoute[] = features.flatMap((one) => one.entryRoutes ?? []);
export const learnerRoutes: readonly PageRoute[] = features.flatMap(
  (one) => one.learnerRoutes ?? [],
);
export const catalogueRoutes: Routes = features.flatMap((one) => one.catalogueRoutes ?? []);
/**
 * As with the other lists, routes exported under a different name would be left out without an
 * error.
 */
export const adminRoutes: Routes = features.flatMap((one) => one.adminRoutes ?? []);
