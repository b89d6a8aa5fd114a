import type { Routes } from '@angular/router';
import { nestedPage, type PageRoute } from '#core/routes';

/** Tickets, and the departments that answer them. */
export const learnerRoutes: readonly PageRoute[] = [
  nestedPage(
    'support',
    () => import('./tickets/support.component').then((file) => file.SupportComponent),
    [
      {
        path: 'ticketdetails/:ticketID',
        loadComponent: () =>
          import('./tickets/ticket-details.component').then((file) => file.TicketDetailsComponent),
      },
      {
        path: 'reopenticketdetails/:closedTicketID',
        loadComponent: () =>
          import('./tickets/reopen-ticket-details.component').then(
            (file) => file.ReopenTicketDetailsComponent,
          ),
      },
      {
        path: 'closedticketdetails/:closedticketdetailsID',
        loadComponent: () =>
          import('./tickets/closed-ticket-details.component').then(
            (file) => file.ClosedTicketDetailsComponent,
          ),
      },
    ],
  ),
];
export const adminRoutes: Routes = [
  {
    path: 'supportmanagement',
    loadComponent: () =>
      import('./departments/support-management.component').then(
        (file) => file.SupportManagementComponent,
      ),
  },
];
