import type { Routes } from '@angular/router';

/** Courses and library documents, and who gets them. */
export const adminRoutes: Routes = [];
