/*
 * What the demo server answers: a line a folder, and in each folder an `index` with its subjects.
 *
 *   const pages = [page('modifydeletebanner', 'Home page', 'Banners')];
 *   export const bannersOf = perTenant(demoBanners);
 *
 *   export const bannerList: Subject = {
 *     pages,
 *     administrators: {
 *       [`GET ${bannerModule.bannerList}`]: onPages('view', pages, ({ tenant }) => bannersOf(tenant)),
 *     },
 *   };
 *
 * `page` names a page of the administration and its folder in the menu; entry, id and rights
 * follow. What pages of many subjects ask for is open to all `administrators`. `perTenant` keeps
 * what the subject remembers; tests reach it by `bannersOf(client.tenant)`.
 */
export { assessments } from '#demo-server/subjects/assessments/index';
export { assignment } from '#demo-server/subjects/assignment/index';
export { audiences } from '#demo-server/subjects/audiences/index';
export { classroom } from '#demo-server/subjects/classroom/index';
export { coaching } from '#demo-server/subjects/coaching/index';
export { communication } from '#demo-server/subjects/communication/index';
export { community } from '#demo-server/subjects/community/index';
export { competencies } from '#demo-server/subjects/competencies/index';
export { content } from '#demo-server/subjects/content/index';
export { courseAdmin } from '#demo-server/subjects/course-admin/index';
export { courses } from '#demo-server/subjects/courses/index';
export { files } from '#demo-server/subjects/files/index';
export { fittings } from '#demo-server/subjects/fittings/index';
export { home } from '#demo-server/subjects/home/index';
export { learningPathAdmin } from '#demo-server/subjects/learning-path-admin/index';
export { learningPaths } from '#demo-server/subjects/learning-paths/index';
export { libraries } from '#demo-server/subjects/library/index';
export { productRequests } from '#demo-server/subjects/product-requests/index';
export { reports } from '#demo-server/subjects/reports/index';
export { signIn } from '#demo-server/subjects/sign-in/index';
export { support } from '#demo-server/subjects/support/index';
export { surveys } from '#demo-server/subjects/surveys/index';
export { tenantSettings } from '#demo-server/subjects/tenant-settings/index';
export { users } from '#demo-server/subjects/users/index';
export { outside } from '#demo-server/outside/index';
