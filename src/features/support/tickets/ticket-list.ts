/*
 * Shows the tickets of one type at a time and can close one of them. The chosen type is a signal
 * that the loader reads, so a change of tab loads other rows. What is shown are the loaded rows
 * less those closed here, so a closed ticket goes without waiting for a reload, and an output
 * tells the parent. The parent can call start() to get fresh pending tickets.
 */
import { Component, computed, inject, input, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseHelper } from '#core/base.component';
import type { PageVisit } from '#core/open-page';
import { readVisitor } from '#core/visitor';
import { whenDone } from '#core/when-done';
import type { TicketRow, TicketType } from '#protocol/support/tickets';
import { EmptyState } from '#ui/empty-state/empty-state';
import { GrowingList } from '#ui/growing-list/growing-list';
import { Waiting } from '#ui/load-failed/waiting';
import { PageLink } from '#ui/page-link';
import { Tabs } from '#ui/tabs/tabs';
import { growingRows } from '../growing-rows';
import { SupportService } from '../support.service';
import { ticketLog } from './ticket-log';
import { injectTicketTime } from './ticket-time';

/**
 * Each key is a part of the address below support, and its value is the action logged when that
 * page is opened. addressOf() and open() can therefore share one argument.
 */
const views = {
  ticketdetails: 'GOTOTICKETDETAILS',
  reopenticketdetails: 'GOTOREOPENTICKETDETAILS',
  closedticketdetails: 'GOTOCLOSEDTOCKETDETAILS',
} as const;

/** The list of the user's open or closed tickets. */
@Component({
  selector: 'app-ticket-list',
  templateUrl: './ticket-list.html',
  styleUrl: './ticket-list.css',
  imports: [EmptyState, GrowingList, PageLink, Tabs, TranslatePipe, Waiting],
})
export class TicketList {
  private readonly base = inject(BaseHelper);
  private readonly domainID = readVisitor(this.base._appSessionObject).domainID;
  private readonly service = inject(SupportService);
  protected readonly time = injectTicketTime();

  readonly page = input.required<PageVisit>();
  /** Called when a ticket was closed. */
  readonly closed = output();

  protected readonly tabs: readonly { readonly key: TicketType; readonly text: string }[] = [
    { key: 'PENDING', text: 'TICKETS_PENDING' },
    { key: 'CLOSED', text: 'TICKETS_CLOSED' },
  ];
  protected readonly ticketType = signal<TicketType>('PENDING');
  protected readonly data = growingRows<TicketRow>(
    ['supportmodule', 'support.component', 'getTicket()'],
    () => {
      // Read in the outer function, so each loader keeps the type it was made for, however often
      // it is called with another count.
      const type = this.ticketType();
      return (count) => {
        this.page().log(ticketLog('GETTICKETDETAILS'));
        return this.service.getTicketTypePendingClose(this.domainID, count, type);
      };
    },
  );

  private readonly justClosed = signal<readonly TicketRow[]>([]);
  /**
   * includes() compares by identity, so an entry hides only that very row object. A row with the
   * same TicketID that arrives as a new object is shown.
   */
  protected readonly tickets = computed(() =>
    this.data.value().filter((ticket) => !this.justClosed().includes(ticket)),
  );

  start(): void {
    // Setting a signal to the value it already has tells nobody, so the pending tab has to be
    // reloaded by hand. From the closed tab, the change of type does the loading.
    if (this.ticketType() === 'PENDING') this.data.reload();
    else this.ticketType.set('PENDING');
  }

  protected getTicket(type: TicketType): void {
    this.ticketType.set(type);
  }

  protected addressOf(view: keyof typeof views, { TicketID }: TicketRow): string {
    return this.base._navigation.addressOf(['support', view, String(TicketID)]);
  }

  protected open(view: keyof typeof views, ticket: TicketRow): void {
    this.page().log(ticketLog(views[view]));
    void this.base._navigation.follow(this.addressOf(view, ticket));
  }

  protected async approveTicket(ticket: TicketRow): Promise<void> {
    const place = ['supportmodule', 'support.component', 'approveTicket()'] as const;
    this.page().log(ticketLog('APPROVEDTICKETS'));
    const isClosed = await this.page().run(place, async () => {
      const id = String(ticket.TicketID);
      await whenDone(this.service.postTicketManageClosed(this.domainID, id, 'Closed'));
      return true;
    });
    // Without a true result the row stays in the list and the parent hears nothing.
    if (!isClosed) return;
    // Makes a new array, since a signal whose array was changed in place wouldn't tell its
    // readers.
    this.justClosed.update((tickets) => [...tickets, ticket]);
    this.closed.emit();
  }
}
