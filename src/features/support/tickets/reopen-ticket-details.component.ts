import { Component } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { openTicket } from './ticket-page';
import { TicketView } from './ticket-view';

/** A closed ticket that the user opens again by writing more. */
@Component({
  selector: 'app-reopenticketdetails',
  template: `<app-ticket-view
    answer="REOPEN_TICKET"
    [page]="opened.page"
    [ticketID]="opened.ticketID()"
  />`,
  imports: [TicketView],
})
export class ReopenTicketDetailsComponent extends BaseComponent {
  protected readonly opened = openTicket('closedTicketID', 'Reopen ticket', 'REOPENTICKET');
}
