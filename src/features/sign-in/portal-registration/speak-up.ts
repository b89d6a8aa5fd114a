/*
 * Sends a message to the tenant, with an attachment if the user chose one. A valid form is
 * submitted to SpeakUpDetail, which stores the file first and passes its path on to SavData, which
 * posts the message. The form is the only place where the input is held. It is emptied after an
 * accepted message or when the user asks for that, so after a failure the user can simply send
 * again.
 */
import { Component, inject, input, signal } from '@angular/core';
import { form, FormField, FormRoot, pattern } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseHelper } from '#core/base.component';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import type { FileRule } from '#core/file-rule';
import { FileStore } from '#core/file-store';
import { Entered } from '#core/leaving';
import type { LogPlace } from '#core/load';
import { openPage } from '#core/open-page';
import type { Replies } from '#core/reply-table';
import { attachmentRule } from '#data/support/attachment-rule';
import { utcOffset } from '#protocol/dates';
import { supportFile } from '#protocol/sign-in/portal-registration';
import { FileField } from '#ui/file-field/file-field';
import { showFirstFault } from '#ui/form-row/first-fault';
import { FormRow } from '#ui/form-row/form-row';
import { Lock } from '#ui/form-row/lock';
import { needed } from '#ui/form-row/needed';
import { answerOf } from '../answer-of';
import { mailAddress } from '../passwords/password-rules';
import { B2cUserService } from '../portal/b2c-user.service';

/**
 * The names must be those of the form's fields, since ContactDetails copies the object into the
 * form as it is. The registration form calls its number MobileNumber and has to rename it for
 * this.
 */
export interface Sender {
  readonly FirstName: string;
  readonly LastName: string;
  readonly MobileNo: string;
  readonly EmailID: string;
}

/**
 * Each name selects a field of the form and also makes up the id of its input. The prefix in the
 * template keeps these ids apart from those of the registration form on the same page, for example
 * speakUpEmailID from EmailID.
 */
const texts = [
  { name: 'FirstName', label: 'REGISTER_FirstName', autocomplete: 'given-name' },
  { name: 'LastName', label: 'REGISTER_LastName', autocomplete: 'family-name' },
  { name: 'MobileNo', label: 'REGISTER_MobileNumber', autocomplete: 'tel' },
  { name: 'EmailID', label: 'REGISTER_EmailID', autocomplete: 'email' },
] as const;
/**
 * The empty form, for the start and for each reset. The file is added where this is used, because
 * its type also allows a File.
 */
const nothing = { FirstName: '', LastName: '', MobileNo: '', EmailID: '', MessageQuery: '' };

const replies: Replies = {
  field: 'message',
  words: {
    '': { type: 'success', text: 'PORTAL_MESSAGE_RECEIVED', keep: true },
    '*': { type: 'success', keep: true },
  },
};

/** A form for messages to the tenant, for users who can't sign in or register. */
@Component({
  selector: 'app-speak-up',
  template: `
    <details class="speak_up_form">
      <summary>{{ 'PORTAL_MESSAGE' | translate }}</summary>
      <form
        class="ant-form ant-form-vertical fields"
        [appLock]="form().submitting()"
        [formRoot]="form"
      >
        @if (known()) {
          <button class="ant-btn ant-btn-link whole" type="button" (click)="ContactDetails()">
            {{ 'TAKE_MY_DETAILS' | translate }}
          </button>
        }
        @for (text of texts; track text.name) {
          <app-form-row
            [field]="form[text.name]"
            [for]="'speakUp' + text.name"
            [label]="text.label"
          >
            <input
              class="ant-input ant-input-lg"
              [attr.autocomplete]="text.autocomplete"
              [formField]="form[text.name]"
              [id]="'speakUp' + text.name"
              [type]="text.name === 'EmailID' ? 'email' : 'text'"
            />
          </app-form-row>
        }
        <app-form-row
          class="whole"
          for="speakUpMessage"
          label="PORTAL_MESSAGE_TEXT"
          [field]="form.MessageQuery"
        >
          <textarea
            class="ant-input"
            id="speakUpMessage"
            rows="4"
            [formField]="form.MessageQuery"
          ></textarea>
        </app-form-row>
        <app-form-row class="whole" for="speakUpFile" label="ATTACHMENT" [field]="form.file">
          <app-file-field id="speakUpFile" [formField]="form.file" [rule]="rule" />
        </app-form-row>
        <div class="whole">
          <button class="ant-btn ant-btn-lg" [class.ant-btn-loading]="page.busy()">
            {{ 'PORTAL_MESSAGE_SEND' | translate }}
          </button>
          <button class="ant-btn ant-btn-link" type="button" (click)="resetFormSpeakUpDetail()">
            {{ 'EMPTY_FORM' | translate }}
          </button>
        </div>
      </form>
    </details>
  `,
  imports: [FileField, FormField, FormRoot, FormRow, Lock, TranslatePipe],
})
export class SpeakUp {
  private readonly base = inject(BaseHelper);
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly files = inject(FileStore);
  private readonly users = inject(B2cUserService);

  /** The user's details from the registration form. A button copies them. */
  readonly known = input<Sender>();
  /** The name of the page's component in the error log. */
  readonly component = input.required<string>();

  protected readonly page = openPage('speakup');
  protected readonly texts = texts;
  /**
   * The entries after the spread replace those of the same name in the shared rule, so the spread
   * must stay first.
   */
  protected readonly rule: FileRule = {
    ...attachmentRule,
    isPlain: false,
    isVisitors: true,
    path: ({ domainID }) => supportFile(domainID),
    otherType: 'Please select Valid file format',
  };
  protected readonly form = form(
    signal<typeof nothing & { file: File | string }>({ ...nothing, file: '' }),
    (field) => {
      // The four texts and the message must be filled in. The file has no rule here and may stay
      // empty.
      for (const { name } of texts) needed(field[name]);
      needed(field.MessageQuery);
      pattern(field.EmailID, mailAddress, { message: 'EMAIL_WRONG' });
    },
    { submission: { action: () => this.SpeakUpDetail(), onInvalid: showFirstFault } },
  );

  /**
   * Covers the whole value, the chosen file included. Sending goes through this object, and
   * emptying the form asks it first whether anything would be lost.
   */
  protected readonly entered = new Entered(() => this.form().value());

  /**
   * Names the component of the surrounding page, so that the log tells from which page a message
   * was sent. It is a method because a required input can't be read before it is set, which is
   * after the fields are initialised.
   */
  private place(operation: string): LogPlace {
    return ['registermodule', this.component(), operation];
  }

  /**
   * The known details replace what was typed in the same four fields, even where a known one is
   * empty. The message and the file stay. Without known details nothing changes.
   */
  protected ContactDetails(): void {
    this.form().value.update((typed) => ({ ...typed, ...this.known() }));
  }

  /**
   * Uploads the attachment, then sends the message. The form keeps the file until both have
   * succeeded.
   */
  private async SpeakUpDetail(): Promise<void> {
    const { file } = this.form().value();
    // Without a file there is nothing to store, and the empty path stands for that. The path isn't
    // kept in the form, so another try stores the file again.
    const stored = file
      ? await this.page.run(this.place('SpeakUpDetail()'), () => this.files.store(file, this.rule))
      : { path: '' };
    // There are three outcomes. A refused file is explained in a dialog, a path leads on to the
    // message, and with no result at all nothing is sent. The path is compared with undefined
    // because the empty one is valid: a test for truth would drop each message without an
    // attachment.
    if (stored?.refusal) await this.base._modalService.error(stored.refusal);
    else if (stored?.path !== undefined) await this.entered.send(() => this.SavData(stored.path));
  }

  private SavData(FilePath: string): Promise<void> {
    const save = async () => {
      // The file itself is left out of the request, which carries only the path where it was
      // stored.
      const { file: _, ...typed } = this.form().value();
      const request = {
        ...typed,
        Ref_Domain_ID: this.page.visitor.domainID,
        Speakup: 1,
        FilePath,
        TimeZone: utcOffset(new Date()),
      } as const;
      const reply = await answerOf(this.users.postspeakUp(request));
      // Resetting with a value also clears the marks of touched fields, so the emptied form
      // doesn't complain at once about what is missing. If the reply isn't accepted, all input
      // stays.
      if (this.page.tell(reply, replies)) this.form().reset({ ...nothing, file: '' });
    };
    return this.page.run(this.place('SavData()'), save, { adding: this });
  }

  protected async resetFormSpeakUpDetail(): Promise<void> {
    // Asks only if there is unsaved input. If the user declines, the form and the messages above
    // it stay as they are.
    const isSure =
      !this.entered.isUnsaved() ||
      (await this.dialogs.confirm('EMPTY_FORM_SURE', { button: 'EMPTY_FORM' }));
    if (!isSure) return;
    this.base._alertService.clear();
    this.form().reset({ ...nothing, file: '' });
  }
}
