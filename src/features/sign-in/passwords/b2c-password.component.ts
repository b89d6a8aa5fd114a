/*
 * Leads a signed-in customer through three steps, kept in one signal: asking for a code, entering
 * it and choosing a new MPIN. Each step runs inside `page.run`, sends its request through
 * `PortalEntry` with the address from the session, and moves on only if `page.tell` accepts the
 * reply. After a change the page signs in again with the new MPIN; where that isn't possible, it
 * goes to /logout.
 */
import { Component, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { UserSession } from '#core/user-session';
import { B2cLoginService } from '../portal/b2c-login.service';
import { replyText } from '#protocol/reply-text';
import { enAppSession } from '#protocol/session-keys';
import { isGenuineReply } from '#protocol/sign-in/paths';
import { maskedEmail } from '#protocol/sign-in/sign-up';
import { PortalEntry } from '../portal/portal-entry';
import { welcome } from '../sign-in-replies';
import { mpinCodeReplies, pinReplies, pinTexts } from './mpin-replies';
import { changed, codeVerdicts } from './password-replies';
import { CodeStep } from './steps/code-step';
import { PinStep } from './steps/pin-step';

/**
 * Sent both with the request for a code and with its check, so that the two name the same purpose.
 */
const purpose = { Flag: 'ForgotPassword', Type: 'ForgotPassword' } as const;
const replies = pinReplies('CHANGE_PASSWORD_SUCCESS');

/** A signed-in customer changes his MPIN here, with a code from his mail. */
@Component({
  selector: 'app-b2c-password',
  template: `
    <div class="page-head">
      <div>
        <h1>{{ 'CHANGEMPIN' | translate }}</h1>
        <p>{{ 'MPIN_CODE_HINT' | translate: { address } }}</p>
      </div>
    </div>
    <div class="narrow">
      @switch (step()) {
        @case ('start') {
          <button
            class="ant-btn ant-btn-primary ant-btn-lg"
            type="button"
            [class.ant-btn-loading]="page.busy()"
            (click)="requestOTP()"
          >
            {{ 'SEND_CODE' | translate }}
          </button>
        }
        @case ('code') {
          <app-code-step
            [isBusy]="page.busy()"
            (entered)="validateotp($event)"
            (resend)="requestOTP()"
          />
        }
        @case ('pin') {
          <app-pin-step [isBusy]="page.busy()" [texts]="texts" (chosen)="setPin($event)" />
        }
      }
    </div>
  `,
  imports: [CodeStep, PinStep, TranslatePipe],
})
export class B2cPasswordComponent extends BaseComponent {
  private readonly entry = inject(PortalEntry);
  private readonly loginService = inject(B2cLoginService);
  private readonly userSession = inject(UserSession);

  protected readonly page = openPage('b2cpassword');
  private readonly email = this._base._appSessionObject.text(enAppSession.Email);
  /**
   * Only for display in the hint. The requests use the full `email`.
   */
  protected readonly address = maskedEmail(this.email, 2);
  protected readonly texts = { ...pinTexts, save: 'CHANGEMPIN' };
  protected readonly step = signal<'start' | 'code' | 'pin'>('start');

  /**
   * Serves the first request and the resend. A refused resend leaves the step at 'code', so a code
   * that has already arrived can still be entered.
   */
  protected requestOTP(): Promise<void> {
    return this.page.run('requestOTP', async () => {
      const reply = await this.entry.requestCode(this.email, purpose);
      if (this.page.tell(reply, mpinCodeReplies)) this.step.set('code');
    });
  }

  protected validateotp(code: string): Promise<void> {
    return this.page.run('validateotp', async () => {
      const verdict = await this.entry.checkCode(this.email, code, purpose);
      if (this.page.tell(verdict, codeVerdicts)) this.step.set('pin');
    });
  }

  protected setPin(pin: string): Promise<void> {
    return this.page.run('setPin', async () => {
      const reply = await this.entry.changePin(this.email, pin);
      // A refused MPIN leaves the step at 'pin', and the customer can choose another without a new
      // code.
      if (!this.page.tell(reply, replies)) return;
      // The order matters: a new sign-in is tried only after the text `changed`. An accepted reply
      // with another text goes straight to /logout, as does a sign-in that fails.
      if (replyText(reply) !== changed || !(await this.signInAgain(pin))) {
        await this._base._navigation.navigate(['/logout']);
      }
    });
  }

  /** Signs in with the new MPIN, since the secret that signs requests may have changed with it. */
  private async signInAgain(pin: string): Promise<boolean> {
    const identity = { userCode: this.email, arn: '', euin: '' };
    // The MPIN has already changed here, so a failed request must not end the whole run. It
    // becomes `undefined`, fails the test below and leads to /logout.
    const user = await this.entry.ask(identity, pin).catch(() => undefined);
    if (user?.Message !== welcome || !isGenuineReply(user)) return false;
    // Read before `store` is handed over, so the new session takes over the choice made for the
    // present one.
    const remember = this._base._appSessionObject.flag(enAppSession.remember);
    const store = () => this.loginService.setUserSession(user, '', remember, this.email);
    await this.userSession.finishSignIn(this.page, user, { password: '', store });
    return true;
  }
}
