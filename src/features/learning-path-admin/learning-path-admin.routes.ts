import type { Routes } from '@angular/router';

/** Learning paths and interventions, and who gets them. */
export const adminRoutes: Routes = [];
