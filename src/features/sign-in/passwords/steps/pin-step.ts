/*
 * Takes a four-digit PIN twice and emits it once through `chosen` if both entries agree. The
 * parent supplies the wording through `texts`: `save` labels the button, and the others become the
 * messages of the rules. An invalid submission goes to `showFirstFault` instead of `submit`.
 */
import { Component, input, output, signal } from '@angular/core';
import { form, FormRoot, required, validate } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { showFirstFault } from '#ui/form-row/first-fault';
import { focusFirstField } from '#ui/form-row/first-field';
import { SecretRow } from '#ui/form-row/secret-row';

export interface PinTexts {
  readonly save: string;
  readonly missing: string;
  readonly short: string;
  readonly different: string;
}

/** The form for a new PIN of four digits, which is typed twice. */
@Component({
  selector: 'app-pin-step',
  template: `
    <form class="ant-form ant-form-vertical" [formRoot]="form">
      <app-secret-row
        autocomplete="new-password"
        for="OldPassword"
        label="PIN"
        isPin
        [field]="form.first"
      />
      <app-secret-row
        autocomplete="new-password"
        for="NewPassword"
        label="PIN_AGAIN"
        isPin
        [field]="form.second"
      />
      <button class="ant-btn ant-btn-primary ant-btn-lg" [class.ant-btn-loading]="isBusy()">
        {{ texts().save | translate }}
      </button>
      <ng-content />
    </form>
  `,
  imports: [FormRoot, SecretRow, TranslatePipe],
})
export class PinStep {
  readonly isBusy = input(false);
  readonly texts = input.required<PinTexts>();
  readonly chosen = output<string>();

  protected readonly form = form(
    signal({ first: '', second: '' }),
    (field) => {
      // The message is a function because a required input has no value yet while the form is
      // being created, and reading it then would throw.
      required(field.first, { message: () => this.texts().missing });
      // Empty text is left to `required`, so it gets one message, not two. "12" and "12345" both
      // give `short`; "0042" passes.
      validate(field.first, ({ value }) =>
        !value() || /^\d{4}$/.test(value())
          ? undefined
          : { kind: 'short', message: this.texts().short },
      );
      validate(field.second, ({ value, valueOf }) =>
        value() === valueOf(field.first)
          ? undefined
          : { kind: 'different', message: this.texts().different },
      );
    },
    { submission: { action: () => this.submit(), onInvalid: showFirstFault } },
  );

  constructor() {
    focusFirstField();
  }

  private submit(): Promise<void> {
    // Both entries are equal here, so one is enough. It stays text, which keeps the leading zeros
    // of "0042".
    this.chosen.emit(this.form().value().first);
    return Promise.resolve();
  }
}
