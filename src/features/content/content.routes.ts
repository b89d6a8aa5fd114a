import type { Routes } from '@angular/router';

const loadFaqList = () =>
  import('./faq-list/faq-list.component').then((file) => file.FaqListComponent);

const loadFaqQuestion = () =>
  import('./faq-question/faq-add-question.component').then((file) => file.FaqAddQuestionComponent);

/** Banners, questions and answers, splash pages and news. */
export const adminRoutes: Routes = [
  {
    path: 'modifydeletebanner',
    loadComponent: () =>
      import('./banner-list/modify-delete-banner.component').then(
        (file) => file.ModifyDeleteBannerComponent,
      ),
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
    path: 'faqadmin/import',
    loadComponent: () =>
      import('./faq-import/import-faq.component').then((file) => file.ImportFaqComponent),
  },
];
