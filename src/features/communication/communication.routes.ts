import type { Routes } from '@angular/router';
import type { PageRoute } from '#core/routes';

const frame = (address: string, title: string) => ({
  path: `communication/${address}`,
  data: { title },
  loadComponent: () => import('./frame-page').then((file) => file.FramePage),
});

/** Mails, their templates and their queue. */
export const learnerRoutes: readonly PageRoute[] = [];
export const adminRoutes: Routes = [
  {
    path: 'communication/categories',
    loadComponent: () =>
      import('./masters/categories.component').then((file) => file.CategoriesComponent),
  },
  {
    path: 'communication/events',
    loadComponent: () =>
      import('./masters/gen-event.component').then((file) => file.GenEventComponent),
  },
  {
    path: 'communication/modules',
    loadComponent: () =>
      import('./masters/gen-module.component').then((file) => file.GenModuleComponent),
  },
  {
    path: 'communication/modes',
    loadComponent: () => import('./masters/modes.component').then((file) => file.ModesComponent),
  },
  {
    path: 'communication/senderemails',
    loadComponent: () =>
      import('./masters/sender-emails.component').then((file) => file.SenderEmailsComponent),
  },
  {
    path: 'communication/apidetails',
    loadComponent: () =>
      import('./masters/api-details.component').then((file) => file.ApiDetailsComponent),
  },
  {
    path: 'communication/services',
    loadComponent: () =>
      import('./masters/services.component').then((file) => file.ServicesComponent),
  },
  {
    path: 'communication/businessrequirements',
    loadComponent: () =>
      import('./masters/business-requirement.component').then(
        (file) => file.BusinessRequirementComponent,
      ),
  },
  {
    path: 'communication/testcases',
    loadComponent: () =>
      import('./masters/gen-testcases.component').then((file) => file.GenTestcasesComponent),
  },
  {
    path: 'communication/templatecategories',
    loadComponent: () =>
      import('./masters/template-category-mapping.component').then(
        (file) => file.TemplateCategoryMappingComponent,
      ),
  },
  {
    path: 'communication/templatekeys',
    loadComponent: () =>
      import('./template-keys/template-keys.component').then((file) => file.TemplateKeysComponent),
  },
  frame('templateapproval', 'TEMPLATE_APPROVAL'),
  frame('templateversions', 'TEMPLATE_VERSIONS'),
  frame('mailqueue', 'MAIL_QUEUE'),
  frame('dashboard', 'COMMUNICATION_DASHBOARD'),
];
