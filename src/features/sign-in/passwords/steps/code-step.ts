/*
 * Collects the one-time code and hands it to the parent; nothing here compares it with the code
 * that was sent. The text lives in the signal behind `form`, which both the input and
 * `numberMobile` write. Submitting a filled field runs `submit`, which emits `entered`, while an
 * empty one goes to `showFirstFault`. The resend button bypasses the form, so it works with an
 * empty field too.
 */
import { Component, inject, input, output, signal } from '@angular/core';
import { form, FormField, FormRoot, required } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { Device } from '#core/device/device';
import { showFirstFault } from '#ui/form-row/first-fault';
import { FormRow } from '#ui/form-row/form-row';
import { focusFirstField } from '#ui/form-row/first-field';

/** The form for the code from the mail, with a button to request another one. */
@Component({
  selector: 'app-code-step',
  template: `
    <form class="ant-form ant-form-vertical" [formRoot]="form">
      @if (isSent()) {
        <p>{{ 'CODE_HINT' | translate }}</p>
      }
      <app-form-row for="m_otp" label="CODE" [field]="form.code">
        <input
          class="ant-input ant-input-lg"
          id="m_otp"
          autocomplete="one-time-code"
          inputmode="numeric"
          [formField]="form.code"
          (input)="numberMobile()"
        />
      </app-form-row>
      <button class="ant-btn ant-btn-primary ant-btn-lg" [class.ant-btn-loading]="isBusy()">
        {{ 'CHECK_CODE' | translate }}
      </button>
      <button class="ant-btn ant-btn-lg" type="button" (click)="resend.emit()">
        {{ 'RESEND_CODE' | translate }}
      </button>
      <ng-content />
    </form>
  `,
  imports: [FormField, FormRoot, FormRow, TranslatePipe],
})
export class CodeStep {
  private readonly isPhone = inject(Device).isPhone;

  /**
   * Set by the parent, since the form's own submission ends as soon as the code is emitted.
   */
  readonly isBusy = input(false);
  /** Whether there is a code in the mail. */
  readonly isSent = input(true);
  readonly entered = output<string>();
  readonly resend = output();

  protected readonly form = form(
    signal({ code: '' }),
    (field) => required(field.code, { message: 'CODE_MISSING' }),
    { submission: { action: () => this.submit(), onInvalid: showFirstFault } },
  );

  /** On phones, removes all but digits from the code. */
  protected numberMobile(): void {
    // Runs on each input event, so a pasted "12 34-56" becomes "123456" in the model.
    if (this.isPhone) this.form.code().value.update((typed) => typed.replace(/\D/g, ''));
  }

  constructor() {
    focusFirstField();
  }

  private submit(): Promise<void> {
    // Outer spaces are cut only from the emitted code; the model keeps them.
    this.entered.emit(this.form().value().code.trim());
    return Promise.resolve();
  }
}
