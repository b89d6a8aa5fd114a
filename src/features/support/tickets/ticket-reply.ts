/*
 * Posts a further message, with or without a file, to a ticket and gives it the status 'Pending'.
 * The form's submit event leads to send(), which checks the form through submit(), and from there
 * to save(), which stores the file first and then posts the text with the file's path. A reply
 * that got through empties the form and emits sent; otherwise what was typed stays.
 */
import { Component, inject, input, output, signal } from '@angular/core';
import { form, FormField, submit } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { NzButtonModule } from 'ng-zorro-antd/button';
import { AlertService } from '#core/alert.service';
import { FileStore } from '#core/file-store';
import { Entered } from '#core/leaving';
import { ModalService } from '#core/modal.service';
import type { PageVisit } from '#core/open-page';
import { whenDone } from '#core/when-done';
import { TenantEdition } from '#data/edition';
import { FileField } from '#ui/file-field/file-field';
import { showFirstFault } from '#ui/form-row/first-fault';
import { FormRow } from '#ui/form-row/form-row';
import { Lock } from '#ui/form-row/lock';
import { needed } from '#ui/form-row/needed';
import { supportFrames } from '../support-frames';
import { SupportService } from '../support.service';
import { TicketChanges } from './ticket-changes';

/**
 * Serves as the first value and again as the value after a reset. The cast widens the type so that
 * the field can take a File later.
 */
const empty = { text: '', file: '' as File | string };

/** The field for a further message in a ticket, which opens a closed one again. */
@Component({
  selector: 'app-ticket-reply',
  template: `
    <form
      class="ant-form ant-form-vertical"
      novalidate
      [appLock]="form().submitting()"
      (submit)="$event.preventDefault(); send()"
    >
      <app-form-row label="YOUR_REPLY" for="reply" [field]="form.text">
        <textarea class="ant-input" id="reply" rows="4" [formField]="form.text"></textarea>
      </app-form-row>
      <app-form-row label="ATTACHMENT" for="reply-file" [field]="form.file">
        <app-file-field id="reply-file" [rule]="attachment" [formField]="form.file" />
      </app-form-row>
      <button nz-button nzType="primary" [nzLoading]="page().busy()">
        {{ button() | translate }}
      </button>
    </form>
  `,
  styles: `
    @layer page {
      form {
        display: grid;
        gap: var(--s3);
        justify-items: start;
        max-width: 760px;
        margin-top: var(--s4);
        > app-form-row {
          width: 100%;
        }
      }
    }
  `,
  imports: [FileField, FormField, FormRow, Lock, NzButtonModule, TranslatePipe],
})
export class TicketReply {
  private readonly alertService = inject(AlertService);
  private readonly changes = inject(TicketChanges);
  private readonly fileStore = inject(FileStore);
  private readonly modalService = inject(ModalService);
  private readonly service = inject(SupportService);

  readonly page = input.required<PageVisit>();
  readonly ticketID = input.required<string>();
  readonly button = input.required<string>();
  readonly sent = output();
  /** Called when the message may have arrived though no answer came. */
  readonly lost = output();

  protected readonly attachment = inject(TenantEdition).of(supportFrames).attachment;
  private readonly reply = signal(empty);
  /**
   * Only the text is needed, so a reply can go without a file. submit() calls the action, and with
   * it save(), only if the form is valid.
   */
  protected readonly form = form(
    this.reply,
    (field) => {
      needed(field.text, 'REPLY_MISSING');
    },
    { submission: { action: () => this.save() } },
  );

  private readonly entered = new Entered(() => this.reply());

  protected async send(): Promise<void> {
    // save() returns no field errors, even when the post failed, so the fault shown here comes
    // from the form's own rules.
    if (!(await this.entered.send(() => submit(this.form)))) showFirstFault(this.form);
  }

  private async save(): Promise<void> {
    // Read before the inner function is defined, so if run() calls that again, the same text and
    // file go out.
    const { file, text } = this.reply();
    const { visitor } = this.page();
    const save = async () => {
      // The file goes first because the post needs its path. Only a path of undefined stops the
      // sending; a reply without a file carries an empty path and goes on.
      const stored = file ? await this.fileStore.store(file, this.attachment) : { path: '' };
      if (stored.path === undefined) {
        void this.modalService.error(stored.refusal);
        return false;
      }
      const { domainID } = visitor;
      await whenDone(
        this.service.postTicketConversation(
          domainID,
          this.ticketID(),
          'Pending',
          text,
          stored.path,
        ),
      );
      return true;
    };
    // Three results are told apart: true for a posted reply, false for a file that wasn't stored,
    // and undefined, when the reply may have arrived all the same. Only the last emits lost.
    const isSent = await this.page().run('postTicketConversation()', save, { adding: this });
    if (isSent === undefined) this.lost.emit();
    if (!isSent) return;
    // Set before sent is emitted, so a listener that looks at the flag finds it up to date.
    this.changes.isBehind.set(true);
    this.alertService.success('REPLY_SENT');
    this.form().reset(empty);
    this.sent.emit();
  }
}
