/*
 * Maps addresses to the ticket pages, three of which are nested under the support page, and to the
 * departments page for admins. Each component comes through a dynamic import, so its code is
 * fetched when its route is first needed.
 */
import type { Routes } from '@angular/router';
import { nestedPage, type PageRoute } from '#core/routes';

/** The titles for the router, which differ from those that people read. */
const named = (name: string) => ({ breadcrumb: name, title: name });

/** The pages of tickets, and of the departments that answer them. */
export const learnerRoutes: readonly PageRoute[] = [
  {
    ...nestedPage(
      'support',
      () => import('./tickets/support.component').then((file) => file.SupportComponent),
      [
        {
          path: 'ticketdetails/:ticketID',
          data: named('Ticketdetails'),
          // The parameter in the path has to keep the name that the component passes to
          // openTicket, here ticketID.
          loadComponent: () =>
            import('./tickets/ticket-details.component').then(
              (file) => file.TicketDetailsComponent,
            ),
        },
        {
          path: 'reopenticketdetails/:closedTicketID',
          data: named('ReopenTicket'),
          // After an answer this page goes to the sibling route ticketdetails by a relative
          // address, so both must stay on the same level.
          loadComponent: () =>
            import('./tickets/reopen-ticket-details.component').then(
              (file) => file.ReopenTicketDetailsComponent,
            ),
        },
        {
          path: 'closedticketdetails/:closedticketdetailsID',
          data: named('ReopenTicket'),
          loadComponent: () =>
            import('./tickets/closed-ticket-details.component').then(
              (file) => file.ClosedTicketDetailsComponent,
            ),
        },
      ],
    ),
    data: named('Support'),
  },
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
