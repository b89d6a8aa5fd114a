import type { PageRoute } from '#core/routes';
import { leadOn } from './index/home-guard';
import type { TenantText } from './information/tenant-text.component';

const loadHome = () => import('./index/home.component').then((file) => file.HomeComponent);
const loadPlainIndex = () =>
  import('./plain-index/index-b2c.component').then((file) => file.Indexb2cComponent);

const loadAccomplishments = () =>
  import('./accomplishments/accomplishments.component').then(
    (file) => file.AccomplishmentsComponent,
  );
const loadSearch = () =>
  import('./global-search/global-search.component').then((file) => file.GlobalSearchComponent);

/** Pages that the tenant's administrators write in its settings. */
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

const textRoutes = Object.entries(texts).map(([page, [setting, title, look]]): PageRoute => ({
  path: page,
  model: 'b2b',
  data: { text: { page, setting, title, look } satisfies TenantText },
  loadComponent: () =>
    import('./information/tenant-text.component').then((file) => file.TenantTextComponent),
}));

/** Home pages, profile, information pages and search. */
export const learnerRoutes: readonly PageRoute[] = [
  { path: 'index', model: 'b2b', canActivate: [leadOn], loadComponent: loadHome },
  { path: 'index', model: 'b2c', loadComponent: loadPlainIndex },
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
