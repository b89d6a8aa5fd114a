/*
 * Maps the addresses for mails, news and their settings to components that are fetched on first
 * visit. One list holds the public-side address for unsubscribing, the other the many admin pages.
 * Two small helpers build the routes that share a component and differ only in their data, which
 * tells the component what to show. Routes are matched by whole address parts, and no address here
 * fits two of them, so their order is free.
 */
import type { Routes } from '@angular/router';
import type { PageRoute } from '#core/routes';
import { leaveUploads } from '#ui/file-field/leave-uploads';
import type { mailLists } from './mail-lists/mail-lists';

/**
 * Builds a route to the shared frame page: frame('mailqueue', 'MAIL_QUEUE') gives the path
 * 'communication/mailqueue' with that title in its data.
 */
const frame = (address: string, title: string) => ({
  path: `communication/${address}`,
  data: { title },
  loadComponent: () => import('./frame-page').then((file) => file.FramePage),
});

/**
 * The address doubles as the key of the list, so it must be a member of mailLists, which the
 * compiler checks. The import is for types only and doesn't pull the lists into the code of the
 * routes. For example, lists('whitelist') gives 'communication/whitelist' with the data { lists:
 * 'whitelist' }.
 */
const lists = (address: keyof typeof mailLists) => ({
  path: `communication/${address}`,
  data: { lists: address },
  loadComponent: () => import('./mail-lists/mail-lists-page').then((file) => file.MailListsPage),
});

/**
 * Used by two routes, with and without an ID. A parameter can't match a missing address part, so
 * one route couldn't serve both. Both carry the leaveUploads guard, and a further route to this
 * component would need it as well.
 */
const loadNews = () =>
  import('./news/news-announcement.component').then((file) => file.NewsAnnouncementComponent);

/** Mails, their templates and their queue. */
export const learnerRoutes: readonly PageRoute[] = [
  {
    path: 'unsubscribe',
    // Differs from 'communication/unsubscription' among the admin pages, which loads another
    // component from the same folder.
    loadComponent: () =>
      import('./unsubscription/unsubscribe-index.component').then(
        (file) => file.UnsubscribeIndexComponent,
      ),
  },
];
/**
 * These routes name no sign-in guard themselves, so whoever includes the list has to add one if
 * it's needed.
 */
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
    // The address speaks of categories, but the page maps them to templates. The categories
    // themselves are at 'communication/categories'.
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
  {
    path: 'communication/templates',
    loadComponent: () =>
      import('./mail-templates/mail-templates.component').then(
        (file) => file.MailTemplatesComponent,
      ),
  },
  {
    path: 'communication/templatelayouts',
    loadComponent: () =>
      import('./layouts/template-layout.component').then((file) => file.TemplateLayoutComponent),
  },
  {
    path: 'communication/scheduler',
    loadComponent: () =>
      import('./scheduler/mini-scheduler.component').then((file) => file.MiniSchedulerComponent),
  },
  frame('templateapproval', 'TEMPLATE_APPROVAL'),
  frame('templateversions', 'TEMPLATE_VERSIONS'),
  frame('mailqueue', 'MAIL_QUEUE'),
  frame('dashboard', 'COMMUNICATION_DASHBOARD'),
  {
    path: 'communication/triggeraudience',
    loadComponent: () =>
      import('./trigger/trigger-audience.component').then((file) => file.TriggerAudienceComponent),
  },
  {
    path: 'communication/unsubscription',
    loadComponent: () =>
      import('./unsubscription/un-subscription.component').then(
        (file) => file.UnSubscriptionComponent,
      ),
  },
  lists('suppression'),
  lists('whitelist'),
  lists('complaints'),
  {
    path: 'newsandannouncementlist',
    // The router compares whole parts, so 'newsandannouncement' below doesn't catch this longer
    // word.
    loadComponent: () =>
      import('./news/news-announcement-list.component').then(
        (file) => file.NewsAnnouncementListComponent,
      ),
  },
  { path: 'newsandannouncement', loadComponent: loadNews, canDeactivate: [leaveUploads] },
  {
    path: 'newsandannouncement/:newsAnnouncIDs',
    loadComponent: loadNews,
    canDeactivate: [leaveUploads],
  },
  {
    path: 'communication/signatures',
    loadComponent: () =>
      import('./signatures/signatures.component').then((file) => file.SignaturesComponent),
  },
];
