import type { Routes } from '@angular/router';

/** Banners, questions and answers, splash pages and news. */
export const adminRoutes: Routes = [];
