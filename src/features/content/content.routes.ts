/*
 * Maps the addresses of content administration to pages whose code is loaded when a route is first
 * used. The paths are relative to the route that takes in this list. Editors and question lists
 * have two entries, with and without a parameter, which share a loader. The banner and splash
 * editors also have the leaveUploads guard, which the router asks before it leaves them.
 */
import type { Routes } from '@angular/router';
import { leaveUploads } from '#ui/file-field/leave-uploads';

/**
 * Both banner routes use this loader, and a module is evaluated once however often it is imported,
 * so they get the same class. The class is a named export, so it has to be picked from the module.
 */
const loadBannerEditor = () =>
  import('./banner-editor/add-modify-banner.component').then(
    (file) => file.AddModifyBannerComponent,
  );

const loadSplashEditor = () =>
  import('./splash-editor/add-modify-splash.component').then(
    (file) => file.AddModifySplashComponent,
  );

const loadFaqList = () =>
  import('./faq-list/faq-list.component').then((file) => file.FaqListComponent);

/**
 * Serves a new question as well as one whose faqID is in the address.
 */
const loadFaqQuestion = () =>
  import('./faq-question/faq-add-question.component').then((file) => file.FaqAddQuestionComponent);

/** Administration of banners, questions, splash pages and news. */
export const adminRoutes: Routes = [
  {
    path: 'modifydeletebanner',
    loadComponent: () =>
      import('./banner-list/modify-delete-banner.component').then(
        (file) => file.ModifyDeleteBannerComponent,
      ),
  },
  { path: 'addmodifybanner', loadComponent: loadBannerEditor, canDeactivate: [leaveUploads] },
  {
    path: 'addmodifybanner/:refBannerID',
    loadComponent: loadBannerEditor,
    canDeactivate: [leaveUploads],
  },
  {
    path: 'faqadmin/topics',
    loadComponent: () =>
      import('./faq-topics/add-modify-faqs.component').then((file) => file.AddModifyFaqsComponent),
  },
  { path: 'faqadmin/faqlist', loadComponent: loadFaqList },
  { path: 'faqadmin/faqlist/:status', loadComponent: loadFaqList },
  { path: 'faqadmin/addmodifyquestion', loadComponent: loadFaqQuestion },
  { path: 'faqadmin/addmodifyquestion/:faqID', loadComponent: loadFaqQuestion },
  {
    path: 'modifydeletesplash',
    loadComponent: () =>
      import('./splash-list/modify-delete-splash.component').then(
        (file) => file.ModifyDeleteSplashComponent,
      ),
  },
  { path: 'addmodifysplash', loadComponent: loadSplashEditor, canDeactivate: [leaveUploads] },
  {
    path: 'addmodifysplash/:Ref_Splash_ID',
    loadComponent: loadSplashEditor,
    canDeactivate: [leaveUploads],
  },
  {
    path: 'faqadmin/import',
    loadComponent: () =>
      import('./faq-import/import-faq.component').then((file) => file.ImportFaqComponent),
  },
];
