/*
 * Asks for the user's name and emits it through `named` once it passes the tenant's pattern. That
 * pattern is built when the component is created and serves twice: as a rule of the form and to
 * pick the input's type. `mayMailPassword` changes only the hint and the button's text here; what
 * follows the event is left to the parent.
 */
import { Component, inject, input, linkedSignal, output } from '@angular/core';
import { form, FormField, FormRoot, pattern, required } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { AppSessionObject } from '#core/app-session-object';
import { showFirstFault } from '#ui/form-row/first-fault';
import { FormRow } from '#ui/form-row/form-row';
import { focusFirstField } from '#ui/form-row/first-field';
import { namePattern } from '../password-rules';

/** The form for the name or address of the user who needs a code. */
@Component({
  selector: 'app-name-step',
  template: `
    <form class="ant-form ant-form-vertical" [formRoot]="form">
      @if (!mayMailPassword()) {
        <p>{{ 'PASSWORD_NAME_HINT' | translate }}</p>
      }
      <app-form-row
        for="username"
        [field]="form.name"
        [label]="settings.txtLoginUsernameText || 'Username / Email ID'"
      >
        <input
          class="ant-input ant-input-lg"
          id="username"
          autocomplete="username"
          autocapitalize="none"
          spellcheck="false"
          [attr.placeholder]="
            settings.txtLoginUsernameWatermarkText || 'Enter Username here' | translate
          "
          [formField]="form.name"
          [type]="rule.test('name') ? 'text' : 'email'"
        />
      </app-form-row>
      <button
        class="ant-btn ant-btn-primary ant-btn-lg"
        [class.ant-btn-loading]="isBusy()"
        [disabled]="isClosed()"
      >
        {{ (mayMailPassword() ? 'SEND' : 'SEND_CODE') | translate }}
      </button>
      <ng-content />
    </form>
  `,
  imports: [FormField, FormRoot, FormRow, TranslatePipe],
})
export class NameStep {
  private readonly appSessionObject = inject(AppSessionObject);

  readonly name = input('');
  readonly isBusy = input(false);
  /**
   * Disables the submit button, which also stops the browser from submitting with Enter.
   */
  readonly isClosed = input(false);
  /** Whether the user may get a password in place of a code. */
  readonly mayMailPassword = input(false);
  readonly named = output<string>();

  protected readonly settings = this.appSessionObject.readSettings(
    'txtLoginUsernameText',
    'txtLoginUsernameWatermarkText',
  );
  /**
   * Must be set before `form`, whose rules read it at once. If it accepts the plain word "name",
   * the input has type text, otherwise type email.
   */
  protected readonly rule = namePattern(
    this.appSessionObject.settingValues('chkLoginAuthenticationType'),
  );
  /**
   * Linked to the `name` input, so a new value from the parent replaces what was typed. A plain
   * signal would be filled before the parent's value is bound and would keep the default.
   */
  protected readonly form = form(
    linkedSignal(() => ({ name: this.name() })),
    (field) => {
      required(field.name, { message: 'SIGN_IN_NAME_MISSING' });
      // Empty text isn't tested against the pattern, so it gets only the message of `required`.
      pattern(field.name, this.rule, { message: 'EMAIL_WRONG' });
    },
    { submission: { action: () => this.submit(), onInvalid: showFirstFault } },
  );

  constructor() {
    focusFirstField();
  }

  private submit(): Promise<void> {
    this.named.emit(this.form().value().name);
    return Promise.resolve();
  }
}
