import { Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { BaseComponent } from '#core/base.component';
import { openTicket } from './ticket-page';
import { TicketView } from './ticket-view';

/** A closed ticket that the user opens again by writing more. From then on it is like any other. */
@Component({
  selector: 'app-reopenticketdetails',
  template: `<app-ticket-view
    answer="REOPEN_TICKET"
    [page]="opened.page"
    [ticketID]="opened.ticketID()"
    (answered)="showReopened()"
  />`,
  imports: [TicketView],
})
export class ReopenTicketDetailsComponent extends BaseComponent {
  private readonly route = inject(ActivatedRoute);
  protected readonly opened = openTicket('closedTicketID', 'Reopen ticket', 'REOPENTICKET');

  protected async showReopened(): Promise<void> {
    const { _alertService, _breadCrumbService, _navigation } = this._base;
    _breadCrumbService.removeLastItem(); // nothing is left to reopen there
    const address = ['../../ticketdetails', this.opened.ticketID()];
    await _navigation.router.navigate(address, { relativeTo: this.route, replaceUrl: true });
    _alertService.success('REPLY_SENT');
  }
}
