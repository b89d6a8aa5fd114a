/*
 * Lets a signed-in user replace his password, using the steps inherited from `FieldPasswordPage`.
 * Guests and users without a user type begin with a code, the others directly with the new
 * password. The change goes to the learning service alone or, for non-guests whose tenant offers
 * its own service, through `SharedPassword`. Success leads to /logout or back to the profile.
 */
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { LoginService } from '#core/login.service';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { replyText } from '#protocol/reply-text';
import { enAppSession } from '#protocol/session-keys';
import { cameBySignOn } from './came-by-sign-on';
import { FieldPasswordPage } from './field-password-page';
import { injectOwnKeeper, injectSignInCheck, SharedPassword } from './shared-password';
import type { NewPassword } from './steps/password-step';
import { PasswordSteps } from './steps/password-steps';

/** The page where a signed-in user changes his password. Guests need a code from their mail. */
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
  /**
   * In lower case for the comparison with 'guest', and "" if the user has no such row.
   */
  private readonly userType = (
    this._base._appSessionObject
      .list(enAppSession.UserMasters)
      .find(({ UserMaster_Name }) => UserMaster_Name === 'UserType')?.UserMasterData_Name ?? ''
  ).toLowerCase();
  private readonly isGuest = this.userType === 'guest';
  /**
   * Whether the session contains the password. If not, only the server can check what was typed.
   */
  private readonly isKnown = !cameBySignOn(this._base._appSessionObject);
  private readonly shared: SharedPassword;

  constructor() {
    super(openPage('changepassword'), { flag: 'ChangePassword', proven: 'OTPVALIDATEPWD' });
    // The callbacks lead back into this component, so a change made through `shared` and a direct
    // one both use `changeHere`.
    const here = {
      change: (present: string, fresh: string) => this.changeHere(present, fresh),
      accepts: injectSignInCheck(() => this.page.visitor.userCode),
      follow: (password: string) => this.follow(password),
    };
    const own = injectOwnKeeper(
      () => this.email,
      () => 'PASSWORD_UNCHANGED',
    );
    this.shared = new SharedPassword(this.page, [here, own], true);
    this.name.set(this.email);
    // A user without a type is treated like a guest here: the step stays at 'name' and he must
    // prove himself with a code. 'Internal' skips that.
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
      const { _alertService, _appSessionObject } = this._base;
      // Without a known password whatever was typed passes here, and the server decides. What
      // `shared` knows has precedence: `isOurs` counts only if `knows` returns null or undefined.
      const isOurs = !this.isKnown || current === _appSessionObject.text(enAppSession.UserPassWord);
      if (!(this.shared.knows(current) ?? isOurs)) {
        _alertService.error('OLDPASSWORDINCORRECT');
        return;
      }
      const tellsOwnService = !this.isGuest && this.ownService.isOffered();
      const fault = tellsOwnService
        ? await this.shared.change(current, fresh)
        : await this.shared.alone(this.changeHere(current, fresh), fresh, '');
      // Both ways return "" for success, so any text is an error message.
      if (fault) {
        _alertService.error(fault, tellsOwnService);
        return;
      }
      _alertService.success('PASSWORD_CHANGED', true);
      // Employees whose password is stored only at the learning service stay signed in.
      if (this.isGuest || tellsOwnService) this.page.after(1000, () => this.leaveFor('/logout'));
      else this.cancelForgotPassword();
    });
  }

  /** Changes the password at the learning service. Returns "" or the error message. */
  private async changeHere(current: string, fresh: string): Promise<string> {
    // `IsEventTrigger` is true for the same users who begin with a code, and false for employees.
    const own = {
      ref_User_ID: this.page.visitor.id,
      UserEmail: this.email,
      userCurrentPasswordValue: current,
      IsEventTrigger: this.isGuest || !this.userType,
    };
    const reply = await this.managePassword(own, fresh);
    if (replyText(reply) !== 'USERPASSWORDUPDATED') {
      // A number means that the present password was wrong.
      const isRefused = !this.isKnown && Number(reply) > 0;
      // If the password isn't known, a reply of 7 gives 7 > 0 and blames the current password. A
      // text such as 'FAILED' becomes NaN, for which the comparison is false, and gives the
      // general message.
      return isRefused ? 'OLDPASSWORDINCORRECT' : 'SOMETHING_WENT_WRONG';
    }
    // Only after the confirmed change, so that a failure leaves the session's secret as it was.
    this.follow(fresh);
    return '';
  }

  /**
   * After single sign-on the secret in the session isn't the password and must stay. Replacing it
   * would also make `cameBySignOn` return false on the next visit.
   */
  private follow(password: string): void {
    if (this.isKnown) this.loginService.keepPassword(password);
  }

  protected cancelForgotPassword(): void {
    this.leaveFor('/user/profile');
  }

  private leaveFor(address: string): void {
    void this._base._navigation.navigate([address]);
  }
}
