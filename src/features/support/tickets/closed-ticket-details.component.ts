/*
 * Shows the closed ticket named by the route's parameter in the common ticket view, and passes no
 * label for an answer, unlike the pages for open and reopened tickets.
 */
import { Component } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { openTicket } from './ticket-page';
import { TicketView } from './ticket-view';

/** The page of a closed ticket. */
@Component({
  selector: 'app-closedticketdetails',
  template: `<app-ticket-view [page]="opened.page" [ticketID]="opened.ticketID()" />`,
  imports: [TicketView],
})
export class ClosedTicketDetailsComponent extends BaseComponent {
  protected readonly opened = openTicket(
    'closedticketdetailsID',
    'Closed Tickets Details',
    'REOPENTICKET',
  );
}
