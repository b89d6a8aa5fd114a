import { Component, inject, signal } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { ExternalAuthRelay } from '#core/external-auth-relay';
import { openPage } from '#core/open-page';
import type { ReplyTable } from '#core/reply-table';
import type { FoundUser } from '#protocol/registration-fields';
import { replyText } from '#protocol/reply-text';
import { PlainFrame } from '#ui/plain-frame/plain-frame';
import { answerOf } from '../answer-of';
import { SignupService } from '../signup.service';
import { FieldProof, lacksCountryCode } from './field-proof';
import { codeRequestReplies, verdictFaults } from './password-replies';
import type { NewPassword } from './steps/password-step';
import { PasswordSteps } from './steps/password-steps';

const sent = codeRequestReplies('OTPSENDTOPROD');
const verdicts: ReplyTable = {
  ...verdictFaults,
  valid: { type: 'success', text: 'OTPVALIDATED', keep: true },
};

const passwordChanged = { type: 'success', text: 'PASSWORD_CHANGED', keep: true } as const;
const changeReplies: ReplyTable = {
  0: passwordChanged,
  USERPASSWORDUPDATED: passwordChanged,
  unproven: { type: 'error', text: 'OTPENTEREDISINVALID', keep: true },
};

/** A new password for somebody who is known by a field of his, such as his mobile number. */
@Component({
  selector: 'app-forgotpassword',
  template: `
    <app-plain-frame [title]="title">
      <app-password-steps
        [isBusy]="page.busy()"
        [name]="name()"
        [step]="step()"
        (cancelled)="cancelForgotPassword()"
        (chosen)="changePassword($event)"
        (entered)="validateRequestedOTP($event)"
        (named)="RequestPassword($event)"
        (resend)="RequestPassword($event)"
      />
    </app-plain-frame>
  `,
  imports: [PasswordSteps, PlainFrame],
})
export class ForgotPasswordComponent extends BaseComponent {
  private readonly ownService = inject(ExternalAuthRelay);
  private readonly signupService = inject(SignupService);

  protected readonly page = openPage('forgotpassword', { side: 'anybody' });
  protected readonly title =
    this._base._appSessionObject.readSettings('txtForgotPasswordTitle').txtForgotPasswordTitle ||
    'FORGOTPASSWORD';
  protected readonly step = signal<'name' | 'code' | 'password'>('name');
  protected readonly name = signal('');
  private readonly proof = new FieldProof(
    this.signupService,
    this.page.visitor.domainID,
    'FORGOTPASSWORD',
  );
  private user?: FoundUser;

  protected RequestPassword(name: string): Promise<void> {
    this.name.set(name);
    return this.page.run('RequestPassword', async () => {
      const { _alertService } = this._base;
      if (lacksCountryCode(name)) {
        _alertService.error('LOGINFIELDNUMBERVALIDATION');
        return;
      }
      this.user = await this.proof.find(name);
      if (!this.user) _alertService.error('EMAILDOESNOTEXIST', true);
      else if (this.ownService.isOffered()) await this.mailPassword(this.user);
      else if (this.page.tell(await this.proof.sendCode(this.user), sent)) {
        this.step.set('code');
      }
    });
  }

  /** The tenant's own service mails the password, or else the learning service does. */
  private async mailPassword({ Ref_User_ID, userFieldStartValue }: FoundUser): Promise<void> {
    const values = { strUserCode: '', strEmailID: userFieldStartValue };
    const isMailed = (await this.ownService.ask('/ForgotPassword', values)) === 'true';
    if (!isMailed) {
      const event = {
        EventStatus: 'success',
        Event_Identifier: 'EVT_USER_FORGOT_PASSWORD',
        TriggerBy_User: Ref_User_ID,
        TriggerFor_User: Ref_User_ID,
        TriggerOn_Object: null,
      } as const;
      const { domainID } = this.page.visitor;
      await answerOf(this.signupService.triggerPassword(event, domainID, false));
      this.page.after(6000, () => this.cancelForgotPassword());
    }
    this._base._alertService.success('YOURPASSWORDHASBEENMAILEDTOEMAIL');
  }

  protected validateRequestedOTP(code: string): Promise<void> {
    return this.page.run('validateRequestedOTP', async () => {
      const verdict = await this.proof.checkCode(code);
      if (this.page.tell(verdict, verdicts)) this.step.set('password');
    });
  }

  protected changePassword({ fresh }: NewPassword): Promise<void> {
    return this.page.run('changePassword', async () => {
      const reply = await answerOf(
        this.signupService.managePassword({
          domainID: this.page.visitor.domainID,
          ref_User_ID: this.user?.Ref_User_ID ?? 0,
          userCurrentPasswordValue: '',
          userFieldValue: fresh,
          userConfirmValue: fresh,
          userCodeFieldValue: '',
          UserEmail: this.name(),
          userFieldCode: (await this.proof.fieldId('Password')).toLowerCase(),
          IsEventTrigger: true,
        }),
      );
      const word = typeof reply === 'number' ? String(reply) : replyText(reply);
      // A number above 0 says that the server found no valid code.
      if (this.page.tell(Number(word) > 0 ? 'unproven' : word, changeReplies)) {
        this.cancelForgotPassword();
      }
    });
  }

  protected cancelForgotPassword(): void {
    void this._base._navigation.navigate(['/login']);
  }
}
