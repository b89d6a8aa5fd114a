/*
 * Declares the routes of the home feature, whose components are fetched by dynamic import when a
 * route needs them. The pages with plain texts come from two tables, `texts` for b2b and
 * `portalTexts` for the portal, and `textRoute` turns the entries of both into routes to the same
 * component. Paths such as `index` and `contact` occur twice and differ in `model`, so neither
 * entry may lose it.
 */
import { forVisitors, type PageRoute } from '#core/routes';
import { leadOn } from './index/home-guard';
import { portalTexts } from './information/portal-texts';
import type { TenantText } from './information/tenant-text.component';

/**
 * Serves both `index` and `widgets`. The component tells the two apart by the page's address, so
 * renaming `widgets` here would break that test.
 */
const loadHome = () => import('./index/home.component').then((file) => file.HomeComponent);
const loadPortalHome = () =>
  import('./portal-home/index-b2c.component').then((file) => file.Indexb2cComponent);

/**
 * Shared by the list of accomplishments and the path of a certificate, so the component has to
 * work under both addresses.
 */
const loadAccomplishments = () =>
  import('./accomplishments/accomplishments.component').then(
    (file) => file.AccomplishmentsComponent,
  );
/**
 * One component under two paths: `global` for b2b and `globalsearch` for b2c.
 */
const loadSearch = () =>
  import('./global-search/global-search.component').then((file) => file.GlobalSearchComponent);

/** Pages whose texts are in the tenant's settings. */
const texts = {
  aboutus: ['tfAboutUs', 'About Us', 'app-aboutus-aboutus'],
  disclaimer: ['tfDisclaimer', 'Disclaimer', 'app-disclaimer-disclaimer'],
  securityprivacy: [
    'tfPrivacyPolicy',
    'Security & Privacy',
    'app-securityandprivacy-securityandprivacy',
  ],
  termsandconditions: [
    'tfTermsandconditions',
    'Terms & Conditions',
    'app-termsandconditions-termsandconditions',
  ],
} as const;

/**
 * The text travels in the route's data, which is how one component can show many pages. Model and
 * frame are left out, because the callers add them.
 */
const textRoute = (path: string, text: TenantText): PageRoute => ({
  path,
  data: { text },
  loadComponent: () =>
    import('./information/tenant-text.component').then((file) => file.TenantTextComponent),
});
/**
 * For example, the entry `aboutus` becomes the path `aboutus` with the setting `tfAboutUs` and the
 * title `About Us`. A new entry in `texts` is thus enough for a new b2b page.
 */
const textRoutes = Object.entries(texts).map(([page, [setting, title, look]]): PageRoute => ({
  ...textRoute(page, { page, setting, title, look }),
  model: 'b2b',
}));

/** The portal's information pages, which visitors can read, too. */
export const entryRoutes: readonly PageRoute[] = portalTexts.flatMap((text) =>
  ['', '/lg'].map((end) => ({
    ...textRoute(`b2c${text.page}${end}`, text),
    frame: 'b2c' as const,
  })),
);

/** Home pages, profile, information pages and search. */
export const learnerRoutes: readonly PageRoute[] = [
  { path: 'index', model: 'b2b', canActivate: [leadOn], loadComponent: loadHome },
  { path: 'index', model: 'b2c', loadComponent: loadPortalHome },
  { path: 'widgets', model: 'b2b', frame: 'b2c', canActivate: [leadOn], loadComponent: loadHome },
  ...textRoutes,
  { path: 'global', model: 'b2b', loadComponent: loadSearch },
  { path: 'globalsearch', model: 'b2c', loadComponent: loadSearch },
  {
    path: 'contact',
    model: 'b2b',
    loadComponent: () =>
      import('./information/contact.component').then((file) => file.ContactComponent),
  },
  {
    path: 'contact',
    model: 'b2c',
    data: forVisitors,
    // Unlike the b2b page above, this one carries `forVisitors` as its data.
    loadComponent: () =>
      import('./information/contact-b2c.component').then((file) => file.Contactb2cComponent),
  },
  { path: 'accomplishments', loadComponent: loadAccomplishments },
  { path: 'accomplishments/certificate', loadComponent: loadAccomplishments },
  {
    path: 'faq',
    loadComponent: () => import('./information/faq.component').then((file) => file.FaqComponent),
  },
  {
    path: 'references',
    loadComponent: () =>
      import('./information/references.component').then((file) => file.ReferencesComponent),
  },
  {
    path: 'annualcertification',
    loadComponent: () =>
      import('./declaration/annual-declaration.component').then(
        (file) => file.AnnualDeclarationComponent,
      ),
  },
  {
    path: 'user/profile',
    loadComponent: () =>
      import('./profile/user-profile.component').then((file) => file.UserProfileComponent),
  },
];
