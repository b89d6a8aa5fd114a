/*
 * Shows the ticket named by the route's parameter in the common ticket view with a label for a
 * reply, and takes no step of its own after an answer.
 */
import { Component } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { openTicket } from './ticket-page';
import { TicketView } from './ticket-view';

/** The page of an open ticket. */
@Component({
  selector: 'app-ticketdetails',
  template: `<app-ticket-view
    answer="SEND_REPLY"
    [page]="opened.page"
    [ticketID]="opened.ticketID()"
  />`,
  imports: [TicketView],
})
export class TicketDetailsComponent extends BaseComponent {
  protected readonly opened = openTicket('ticketID', 'Ticket details');
}
