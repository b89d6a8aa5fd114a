/*
 * Asks whether to mail the chosen entries and sends them when the button is pressed. The reply
 * decides what shows next: after a success the done text replaces the question and the button
 * loses its text, otherwise the fault appears and the question stays for another try.
 */
import { Component, inject, input, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { openPage } from '#core/open-page';
import { DialogFrame } from '#ui/dialog-frame/dialog-frame';
import { BomCalService } from '../data/bom-cal.service';

/** The dialog that mails selected articles to the customer care, after a question. */
@Component({
  selector: 'app-support-mail',
  template: `
    <app-dialog-frame
      title="MAIL_TO_CARE"
      [button]="isSent() ? '' : 'YES'"
      [busy]="page.busy()"
      [fault]="fault()"
      (acted)="send()"
      (closed)="closed.emit()"
    >
      <p role="status">{{ (isSent() ? doneText : question) | translate }}</p>
    </app-dialog-frame>
  `,
  imports: [DialogFrame, TranslatePipe],
})
export class SupportMail {
  private readonly calculators = inject(BomCalService);
  protected readonly page = openPage('bomcalwishlist');

  /** The ids of the entries, joined by ",". */
  readonly ids = input.required<string>();
  readonly closed = output();

  protected readonly question =
    'Do you want to send the selected article/s to the Brenholt Customer Care team for enquiry?';
  protected readonly doneText = 'An Excel has been sent successfully to customer care email ID';
  protected readonly isSent = signal(false);
  protected readonly fault = signal('');

  protected async send(): Promise<void> {
    const { domainID, id } = this.page.visitor;
    // Removes the fault of an earlier try, so that it doesn't stand beside a new one.
    this.fault.set('');
    const send = async () => {
      // With `false` the server mails the articles; the wish list's page passes `true` to get a
      // spreadsheet's address.
      const reply = await this.calculators.sendWishListMailToSupport(
        domainID,
        id,
        false,
        this.ids(),
      );
      // Only the part before the first "#" counts: "1#x" is a success, "10#x" isn't.
      if (reply.split('#', 1)[0] === '1') this.isSent.set(true);
      else this.fault.set('Something went wrong');
    };
    await this.page.run('mailSendToSupportTeam', send, { adding: this });
  }
}
