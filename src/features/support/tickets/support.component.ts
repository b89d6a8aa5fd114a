/*
 * Joins the form for a new ticket with the list of tickets and keeps them current while pages of
 * single tickets open over them. A shared flag records that the list lacks a change. A timer or
 * the user's return then loads both parts again and clears the flag.
 */
import { Component, inject, signal, viewChild } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { followTop, onReturn } from '#core/on-top';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { UserSession } from '#core/user-session';
import { TenantEdition } from '#data/edition';
import { Tabs } from '#ui/tabs/tabs';
import { supportFrames } from '../support-frames';
import { TicketChanges } from './ticket-changes';
import { TicketForm } from './ticket-form';
import { TicketList } from './ticket-list';
import { ticketLog } from './ticket-log';

/** The support page: a form for a new ticket, and the user's tickets. */
@Component({
  selector: 'app-Header-support',
  templateUrl: './support.component.html',
  styleUrl: './support.component.css',
  imports: [RouterOutlet, Tabs, TicketForm, TicketList, TranslatePipe],
  providers: [TicketChanges],
})
export class SupportComponent extends BaseComponent {
  /**
   * Comes from this component's own providers, so the flag begins as false with each new support
   * page.
   */
  private readonly changes = inject(TicketChanges);
  private readonly isOnTop = followTop();
  private readonly say = injectSay();
  private readonly userSession = inject(UserSession);
  /**
   * A required query throws when it is read before the view exists. That is why the constructor
   * doesn't call start().
   */
  private readonly form = viewChild.required(TicketForm);
  private readonly list = viewChild.required(TicketList);

  protected readonly page = openPage(ticketLog('TICKETLODE'));
  private readonly frame = inject(TenantEdition).of(supportFrames);
  /** The parts of the page, of which narrow screens show one at a time. */
  protected readonly parts = [
    { key: 'NEW_TICKET', text: 'NEW_TICKET' },
    { key: 'YOUR_TICKETS', text: 'YOUR_TICKETS' },
  ];
  protected readonly part = signal('NEW_TICKET');

  constructor() {
    super();
    this.beginTrail();
    onReturn(this.isOnTop, () => this.comeBack());
  }

  /** Loads the list again later, since the service shows a new or closed ticket with a delay. */
  protected follow(): void {
    // Set before the wait: if a ticket page is on top when the second is over, nothing loads then,
    // the flag stays true and comeBack() loads later.
    this.changes.isBehind.set(true);
    this.page.after(1000, () => {
      if (this.isOnTop()) this.start();
    });
  }

  /** Loads everything again. */
  private start(): void {
    this.page.log(ticketLog('TICKETLODE'));
    // From here on the list counts as current, so a later return doesn't load it again without a
    // new change.
    this.changes.isBehind.set(false);
    this.form().start();
    this.list().start();
    this.beginTrail();
  }

  protected async cancel(): Promise<void> {
    this.page.log(ticketLog('TICKETCANCEL'));
    await this._base._navigation.navigate(await this.userSession.homePath());
  }

  /**
   * With startsAnew, as in b2c, each return loads everything. In the other editions a return does
   * so only if a change is outstanding.
   */
  private comeBack(): void {
    if (this.frame.startsAnew || this.changes.isBehind()) this.start();
    else this.beginTrail();
  }

  /**
   * Also the last step of start(), so comeBack() calls it directly only when it doesn't load.
   */
  private beginTrail(): void {
    const title = this.say(this.frame.title);
    const icon = 'breadCrumb_support';
    this._base._breadCrumbService.add(title, '/support', title, '/support', icon, true, true);
  }
}
