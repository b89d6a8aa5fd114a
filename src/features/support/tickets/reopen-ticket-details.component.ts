/*
 * Shows a closed ticket in the common view with a label for reopening it, and moves on to the page
 * of the open ticket once the view reports an answer.
 */
import { Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { BaseComponent } from '#core/base.component';
import { openTicket } from './ticket-page';
import { TicketView } from './ticket-view';

/** The page of a closed ticket that a further message opens again. */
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
    _breadCrumbService.removeLastItem(); // the reopened ticket has another page
    // The two steps up drop the id and 'reopenticketdetails': support/reopenticketdetails/7
    // becomes support/ticketdetails/7.
    const address = ['../../ticketdetails', this.opened.ticketID()];
    // Replacing the address keeps this page out of the history, so Back doesn't return to it. The
    // message waits until the navigation is over.
    await _navigation.router.navigate(address, { relativeTo: this.route, replaceUrl: true });
    _alertService.success('REPLY_SENT');
  }
}
