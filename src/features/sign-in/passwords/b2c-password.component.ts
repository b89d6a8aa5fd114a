import { Component, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import type { ReplyTable } from '#core/reply-table';
import { UserSession } from '#core/user-session';
import { B2cLoginService } from '#data/sign-in/b2c-login.service';
import { B2cPasswordService } from '#data/sign-in/b2c-password.service';
import { PasswordService } from '#data/sign-in/password.service';
import { payloadKey } from '#protocol/signing/encryption';
import { codeReplies, readVerdict, typedCode } from '#protocol/sign-in/one-time-code';
import { replyText } from '#protocol/reply-text';
import { enAppSession } from '#protocol/session-keys';
import { type B2cOtpRequest, isGenuineReply } from '#protocol/sign-in/paths';
import { maskedEmail } from '#protocol/sign-in/sign-up';
import { answerOf } from '../answer-of';
import { welcome } from '../sign-in-replies';
import { changed, changeReplies, codeVerdicts, mailed } from './password-replies';
import { CodeStep } from './steps/code-step';
import { PinStep } from './steps/pin-step';

const requestReplies: ReplyTable = {
  [codeReplies.sent]: { type: 'success', text: 'OTP_TO_EMAIL', keep: true },
  [codeReplies.unknown]: {
    type: 'error',
    text: 'Email ID does not exists. Please register yourself to Login and access the courses',
    keep: true,
  },
  [codeReplies.limit]: {
    type: 'error',
    text: 'Maximum number for OTP request has been exceed.',
  },
  '*': { type: 'error' },
};

const success = 'CHANGE_PASSWORD_SUCCESS';
const pinReplies: ReplyTable = {
  ...changeReplies,
  [changed]: { type: 'success', text: success, keep: true },
  [mailed]: { ...changeReplies[mailed], text: success },
};

/** A new MPIN for a customer, who proves himself with a code from his mail. */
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
  private readonly loginService = inject(B2cLoginService);
  private readonly codeService = inject(B2cPasswordService);
  private readonly passwordService = inject(PasswordService);
  private readonly userSession = inject(UserSession);

  protected readonly page = openPage('b2cpassword');
  private readonly domainID = this.page.visitor.domainID;
  private readonly email = this._base._appSessionObject.text(enAppSession.Email);
  protected readonly address = maskedEmail(this.email, 2);
  protected readonly texts = {
    save: 'CHANGEMPIN',
    missing: 'M-PIN Required',
    short: 'Please Enter 4 digit M-PIN',
    different: 'M-PIN Does Not Match.',
  };
  protected readonly step = signal<'start' | 'code' | 'pin'>('start');

  protected requestOTP(): Promise<void> {
    return this.page.run('requestOTP', async () => {
      const reply = await answerOf(this.codeService.RequestOTP(this.codeRequest('')));
      if (this.page.tell(reply, requestReplies)) this.step.set('code');
    });
  }

  protected validateotp(code: string): Promise<void> {
    return this.page.run('validateotp', async () => {
      const reply = await answerOf(this.codeService.ValidateOTP(this.codeRequest(code)));
      const verdict = readVerdict(replyText(reply), this.apiSecretKey, code);
      if (this.page.tell(verdict, codeVerdicts)) this.step.set('pin');
    });
  }

  private codeRequest(code: string): B2cOtpRequest {
    return {
      RequestedID: this.email,
      RequestedBy: 'USEREMAIL',
      Ref_Domain_ID: this.domainID,
      Flag: 'ForgotPassword',
      Type: 'ForgotPassword',
      ...typedCode(code),
      IVPlainOTP: code,
    };
  }

  protected setPin(pin: string): Promise<void> {
    return this.page.run('setPin', async () => {
      const request = {
        DomainID: this.domainID,
        Option: 'ChangePassword',
        UserCode: '',
        OldPassword: pin,
        NewPassword: pin,
        userEmail: this.email,
        isSecuredPassword: true,
      } as const;
      const reply = await answerOf(
        this.passwordService.changePassword(request, payloadKey(this.apiSecretKey)),
      );
      if (!this.page.tell(reply, pinReplies)) return;
      if (replyText(reply) !== changed || !(await this.signInAgain(pin))) {
        await this._base._navigation.navigate(['/logout']);
      }
    });
  }

  /** The new MPIN may bring a new secret for the requests that follow. */
  private async signInAgain(pin: string): Promise<boolean> {
    const { _appSessionObject } = this._base;
    const { rbtAPIRequestMode } = _appSessionObject.readSettings('rbtAPIRequestMode');
    const isAdvanced = rbtAPIRequestMode === 'Advance';
    const user = await answerOf(
      this.loginService.login(this.email, pin, this.domainID, '', '', isAdvanced),
    ).catch(() => undefined);
    if (user?.Message !== welcome || !isGenuineReply(user)) return false;
    const remember = _appSessionObject.text(enAppSession.remember) === 'true';
    const store = () => this.loginService.setUserSession(user, '', remember, this.email);
    await this.userSession.finishSignIn(user, { password: '', store });
    return true;
  }

  private get apiSecretKey(): string {
    return this._base._appSessionObject.text(enAppSession.apiSecretKey);
  }
}
