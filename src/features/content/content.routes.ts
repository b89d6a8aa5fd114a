import type { Routes } from '@angular/router';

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
];
