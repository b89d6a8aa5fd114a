/*
 * Sets up a page about one ticket: adds the support page to the breadcrumb trail, opens the page
 * with a log entry and offers the ticket's ID as a signal. It must run in an injection context, as
 * it calls inject() and toSignal().
 */
import { inject, type Signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { map } from 'rxjs';
import { BreadcrumbService } from '#core/breadcrumb.service';
import { openPage, type PageVisit } from '#core/open-page';
import { injectSay } from '#core/say';
import { ticketLog } from './ticket-log';

interface TicketPage {
  readonly page: PageVisit;
  readonly ticketID: Signal<string>;
}

/** The data that all pages of single tickets need. */
export function openTicket(parameter: string, title: string, module?: string): TicketPage {
  // Follows the parameter instead of reading it once, so the ID stays right when the router reuses
  // the page for another ticket.
  const ids = inject(ActivatedRoute).paramMap.pipe(map((all) => all.get(parameter) ?? ''));
  const trail = inject(BreadcrumbService);
  trail.add(injectSay()(title), '/support', 'Support', 'support', 'breadCrumb_support');
  return {
    page: openPage(ticketLog('TICKETLODE', module)),
    ticketID: toSignal(ids, { initialValue: '' }),
  };
}
