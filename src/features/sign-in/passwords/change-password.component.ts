import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { LoginService } from '#core/login.service';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { replyText } from '#protocol/reply-text';
import { enAppSession } from '#protocol/session-keys';
import { answerOf } from '../answer-of';
import { cameBySignOn } from './came-by-sign-on';
import { FieldPasswordPage } from './field-password-page';
import type { NewPassword } from './steps/password-step';
import { PasswordSteps } from './steps/password-steps';

/** A signed-in user's new password. Guests prove themselves with a code before. */
@Component({
  selector: 'app-changepassword',
  template: `
    <div class="page-head">
      <h1>{{ 'CHANGEPASSWORD' | translate }}</h1>
    </div>
    <div class="narrow">
      <app-password-steps
        [asksCurrent]="true"
        [isBusy]="page.busy()"
        [name]="name()"
        [step]="step()"
        (cancelled)="cancelForgotPassword()"
        (chosen)="changePassword($event)"
        (entered)="validateRequestedOTP($event)"
        (named)="RequestPassword($event)"
        (resend)="RequestPassword($event)"
      />
    </div>
  `,
  imports: [PasswordSteps, TranslatePipe],
})
export class ChangePasswordComponent extends FieldPasswordPage {
  private readonly loginService = inject(LoginService);
  private readonly email = this._base._appSessionObject.text(enAppSession.Email);
  private readonly userType = (
    this._base._appSessionObject
      .list(enAppSession.UserMasters)
      .find(({ UserMaster_Name }) => UserMaster_Name === 'UserType')?.UserMasterData_Name ?? ''
  ).toLowerCase();
  private readonly isGuest = this.userType === 'guest';

  constructor() {
    super(openPage('changepassword'), { flag: 'ChangePassword', proven: 'OTPVALIDATEPWD' });
    this.name.set(this.email);
    if (!this.isGuest && this.userType) this.step.set('password');
    const label = injectSay()('MYPROFILE');
    const [page, module] = ['/managepassword/changepassword', '/user/profile'];
    this._base._breadCrumbService.add(label, page, label, module, 'breadCrumb_profile');
  }

  protected sentText(): string {
    return 'OTPSENDTOPROD';
  }

  protected changePassword({ current, fresh }: NewPassword): Promise<void> {
    return this.page.run('changePassword', async () => {
      const { _alertService } = this._base;
      const isKnown = !cameBySignOn(this._base._appSessionObject); // else only the server can tell
      if (isKnown && current !== this._base._appSessionObject.text(enAppSession.UserPassWord)) {
        _alertService.error('OLDPASSWORDINCORRECT');
        return;
      }
      const own = {
        ref_User_ID: this.page.visitor.id,
        UserEmail: this.email,
        userCurrentPasswordValue: current,
        IsEventTrigger: this.isGuest || !this.userType,
      };
      const reply = await this.managePassword(own, fresh);
      if (replyText(reply) !== 'USERPASSWORDUPDATED') {
        const isRefused = !isKnown && Number(reply) > 0; // a number says that nothing was proven
        _alertService.error(isRefused ? 'OLDPASSWORDINCORRECT' : 'SOMETHING_WENT_WRONG');
        return;
      }
      if (isKnown) this.loginService.keepPassword(fresh);
      const tellsOwnService = !this.isGuest && this.ownService.isOffered();
      if (tellsOwnService && !(await this.tellOwnService(current, fresh))) return;
      _alertService.success('PASSWORD_CHANGED', true);
      // Employees whose password no other service knows may stay.
      if (this.isGuest || tellsOwnService) this.page.after(1000, () => this.leaveFor('/logout'));
      else this.cancelForgotPassword();
    });
  }

  private async tellOwnService(present: string, fresh: string): Promise<boolean> {
    const word = await answerOf(this.ownService.changePassword(this.email, present, fresh));
    if (word === 'true') return true;
    this._base._alertService.error(word === 'false' ? 'SOMETHING_WENT_WRONG' : word, true);
    return false;
  }

  protected cancelForgotPassword(): void {
    this.leaveFor('/user/profile');
  }

  private leaveFor(address: string): void {
    void this._base._navigation.navigate([address]);
  }
}
