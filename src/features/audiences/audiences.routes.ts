import type { Routes } from '@angular/router';

/** Audiences, their rules, and coupons. */
export const adminRoutes: Routes = [];
