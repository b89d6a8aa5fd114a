import type { Routes } from '@angular/router';

/** Rights, menus and settings of the tenant. */
export const adminRoutes: Routes = [];
