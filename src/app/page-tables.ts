/*
 * Builds the routes of the learner's pages for each business model, and those below an entry of
 * the administration's menu. Tables of old and new addresses become redirects, which stand before
 * the pages because the router takes the first row that matches. pagesOf joins the parts for one
 * model and puts its pages into their frame.
 */
import type { Routes } from '@angular/router';
import { forVisitors, nestedPage, type PageRoute, redirectKeeping } from '#core/routes';
import { loadCatalogue } from '#features/courses/courses.routes';
import { adminRoutes, catalogueRoutes, learnerRoutes } from './features';
import { inFrames } from './frames/in-frames';

/**
 * The key is the path to match, the value its target. A leading slash makes the target start at
 * the root; without one it stays below the same parent.
 */
type Redirects = Readonly<Record<string, string>>;

/** Addresses that have moved, with all that lies below them. */
const moved: Redirects = {
  // Two trails name their pages so.
  Recommendation: 'recommendation',
  'TOP 10 Rankers': 'rankers',
  ojt: 'OJTModule',
  ojtmodule: 'OJTModule',
  newproductrequest: 'newreqpage',
  'xrq/productrequest': 'newreqpage',
  manageRequest: 'xrq/managerequest',
  Initiator: 'initiator',
  'manageduediligence/ComplianceManager': 'compliancemanager/compliancecompletedtab',
  'manageduediligence/thirdparty': 'thirdparty',
  'manageduediligence/ComplianceHanager': 'compliancehead',
  manageduediligence: 'compliancehead',
  'newreqpage/newproduct': 'xrq/newproduct',
  'catalogue/elearn/subtopic': 'catalogue/elearnsubtopic',
  'catalogue/elearn/catalogue/elearn': 'catalogue/elearn',
  'catalogue/courses': 'catalogue/elearn/courses',
  'catalogue/assesslist': 'catalogue/assess/assesslist',
  'catalogue/assess/catalogue/subtopic': 'catalogue/subtopic',
};

/** Addresses without a page of their own. */
const entrances: Redirects = {
  '': 'index',
  feedback: 'feedback/feedbacklist',
  'feedback/feedbacklist/feedbackform/:form': 'feedback/feedbacklist',
  'contact/courses': 'contact',
  'classroomtraining/tmsadminview/:batch/:role':
    '/admin/classroomtraining/tmsadminview/:batch/:role',
};

/**
 * Merged over the common entrances, so a key that stood in both would count here. The search shows
 * why the models differ: "globalsearch" leads to "global" in one and the other way round in the
 * other.
 */
const modelEntrances: Readonly<Record<'b2b' | 'b2c', Redirects>> = {
  b2b: {
    globalsearch: 'global',
    passwordmanagement: 'passwordmanagement/changepassword',
  },
  b2c: {
    global: 'globalsearch',
    aboutus: '/b2caboutus/lg',
    disclaimer: '/b2cdisclaimer/lg',
    help: '/b2chelp/lg',
    anticorruptionpolicy: '/b2canticorruptionpolicy/lg',
    securityprivacy: '/b2csecurityandprivacy/lg',
    securityandprivacy: '/b2csecurityandprivacy/lg',
    termsandconditions: '/b2ctermsandcondition/lg',
    termsandcondition: '/b2ctermsandcondition/lg',
  },
};

/** Words in the menus of older tenants, and the pages they mean today. */
const menuAliases: Redirects = {
  'approot/equivalence': 'equivalence',
  'equivalencelist/approot/equivalence': 'equivalence',
  classroomtraining: 'classroomtraining/addmodifytraining',
};

/**
 * "**" matches whatever is left, so pagesOf puts this row behind all other pages.
 */
const notFound: Readonly<Record<'b2b' | 'b2c', PageRoute>> = {
  b2b: {
    path: '**',
    loadComponent: () =>
      import('./not-found/not-found.component').then((file) => file.NotFoundComponent),
  },
  b2c: {
    path: '**',
    loadComponent: () =>
      import('./not-found/not-found-b2c.component').then((file) => file.NotFoundb2cComponent),
  },
};

const clearHistory: PageRoute = {
  path: 'clearhistory',
  data: forVisitors,
  loadComponent: () =>
    import('./clear-component-cache/clear-component-cache.component').then(
      (file) => file.ClearComponentCacheComponent,
    ),
};

const catalogue: PageRoute = nestedPage('catalogue', loadCatalogue, catalogueRoutes);

/** What lies below a business model; the coaching edition has the pages of "b2b". */
export const learnerPages: Readonly<Record<'b2b' | 'b2c', Routes>> = {
  b2b: pagesOf('b2b'),
  b2c: pagesOf('b2c'),
};

/** What lies below an entry of the administration's menu. */
export const adminPages: Routes = [...redirects(menuAliases, 'full'), ...adminRoutes];

/**
 * Runs while the module loads, when learnerPages is filled. The constants it reads must therefore
 * stand above learnerPages.
 */
function pagesOf(model: 'b2b' | 'b2c'): Routes {
  // A row without a model suits both: "row.model ?? model" then equals the model asked for. A
  // "b2c" row is dropped from the "b2b" table.
  const rows = [clearHistory, catalogue, ...learnerRoutes, notFound[model]];
  return [
    ...redirects(moved, 'prefix'),
    ...redirects({ ...entrances, ...modelEntrances[model] }, 'full'),
    ...inFrames(
      rows.filter((row) => (row.model ?? model) === model),
      model === 'b2c' ? 'b2c' : 'learner',
    ),
  ];
}

/**
 * Keeps the order of the keys, and longer paths must come before their own beginnings. With
 * "prefix", manageduediligence/thirdparty/7 becomes thirdparty/7; were the bare manageduediligence
 * tried first, it would become compliancehead/thirdparty/7.
 */
function redirects(addresses: Redirects, pathMatch: 'full' | 'prefix'): Routes {
  return Object.entries(addresses).map(([path, to]) => ({
    path,
    pathMatch,
    redirectTo: to.startsWith('/') ? redirectKeeping(to) : to,
  }));
}
