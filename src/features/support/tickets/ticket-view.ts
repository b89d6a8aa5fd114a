import {
  Component,
  computed,
  inject,
  input,
  output,
  signal,
  ViewEncapsulation,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NzIconModule } from 'ng-zorro-antd/icon';
import { AppSessionObject } from '#core/app-session-object';
import { fileName, fileOfTenant } from '#core/file-address';
import type { PageVisit } from '#core/open-page';
import { enAppSession } from '#protocol/session-keys';
import { readEntry, type TicketDetailRow } from '#protocol/support/tickets';
import { lastingRows } from '#ui/admin-grid/grid-rows';
import { EmptyState } from '#ui/empty-state/empty-state';
import { GrowingList } from '#ui/growing-list/growing-list';
import { Waiting } from '#ui/load-failed/waiting';
import { OutsideLink } from '#ui/outside-link';
import { growingRows } from '../growing-rows';
import { SupportService } from '../support.service';
import { getDocIcon } from './attachment-icon';
import { TicketReply } from './ticket-reply';
import { injectTicketTime } from './ticket-time';

/** A ticket with its conversation, and maybe a field for a reply. */
@Component({
  selector: 'app-ticket-view',
  templateUrl: './ticket-view.html',
  styleUrl: './ticket-view.css',
  imports: [
    EmptyState,
    GrowingList,
    NzIconModule,
    OutsideLink,
    TicketReply,
    TranslatePipe,
    Waiting,
  ],
  encapsulation: ViewEncapsulation.None, // the conversation's list is a component of its own
})
export class TicketView {
  private readonly domainUrl = inject(AppSessionObject).text(enAppSession.domainUrl);
  private readonly service = inject(SupportService);
  protected readonly time = injectTicketTime();

  readonly page = input.required<PageVisit>();
  readonly ticketID = input.required<string>();
  /** The text on the reply's button; "" if no reply is possible. */
  readonly answer = input('');
  readonly answered = output();

  protected readonly rows = growingRows<TicketDetailRow>(
    ['supportmodule', 'reopenticketdetails.component', 'getReopenTicketDetails()'],
    () => {
      const id = this.ticketID();
      return (count) => this.service.getTicketDetails(this.page().visitor.domainID, count, id);
    },
  );
  /**
   * The last conversation that has arrived. It stays if a reload fails, and so does a typed reply.
   */
  protected readonly known = lastingRows(this.rows);
  protected readonly ticket = computed(() => this.known.value()[0]);
  protected readonly entries = computed(() => {
    let before = '';
    return this.known.value().map((row) => {
      const entry = readEntry(row);
      const day = this.time.day(entry.written);
      const isNewDay = day !== before;
      before = day;
      return { ...entry, day: isNewDay ? day : '', attachment: this.attachment(entry.file) };
    });
  });

  /** Whether a reply was just sent. New entries then don't move the field for the next one. */
  protected readonly isAnswered = signal(false);

  private attachment(path: string) {
    if (!path) return undefined;
    const address = fileOfTenant(this.domainUrl, path);
    return { ...getDocIcon(path), address, title: fileName(path) };
  }
}
