import { Component, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { ExternalAuthRelay } from '#core/external-auth-relay';
import { openPage } from '#core/open-page';
import { UserSession } from '#core/user-session';
import type { ReplyTable } from '#core/reply-table';
import { environment } from '#protocol/environment';
import { isOn } from '#protocol/is-on';
import { enAppSession } from '#protocol/session-keys';
import { recordOf, type V10Reply } from '#protocol/sign-in/v10-record';
import { FieldProof, lacksCountryCode } from '../passwords/field-proof';
import { agreed, ownRefusals, signInLog } from '../sign-in-replies';
import { SignupService } from '../signup.service';
import { DomainSelectComponent } from './domain-select.component';
import { type SignInEntry, SignInForm } from './sign-in-form';

const refused = { type: 'error', text: 'login_fail' } as const;
const replies: ReplyTable = { USERANDPASSWORDINCORRECT: refused, '': refused };

/** The sign-in for tenants with configured fields and several country sites. */
@Component({
  selector: 'app-login',
  template: `
    @if (sites.length) {
      <app-domain-select [sites]="sites" />
    }
    <app-sign-in-form
      [forgotPage]="ownService.isOffered() ? '' : '/forgotpassword'"
      [isBusy]="page.busy()"
      (entered)="loginProcessData($event)"
      (forgotten)="RequestPassword($event)"
    />
    <button
      class="ant-btn ant-btn-text"
      type="button"
      [attr.aria-expanded]="isHelpShown()"
      (click)="isHelpShown.set(!isHelpShown())"
    >
      {{ 'WHAT_IS_THIS' | translate }}
    </button>
    @if (isHelpShown()) {
      <p class="what_this_info_Hide_Show">{{ 'WHAT_IS_THIS_TEXT' | translate }}</p>
    }
    @if (settings.txtEmailTo; as address) {
      <p>
        {{ 'SUPPORT_AT' | translate }} <a [href]="'mailto:' + address">{{ address }}</a>
      </p>
    }
  `,
  imports: [DomainSelectComponent, SignInForm, TranslatePipe],
})
export class CompactLoginComponent extends BaseComponent {
  protected readonly ownService = inject(ExternalAuthRelay);
  private readonly signupService = inject(SignupService);
  private readonly userSession = inject(UserSession);

  protected readonly page = openPage('compactlogin');
  protected readonly settings = this._base._appSessionObject.readSettings(
    'rbtIsDomainDropdown',
    'txtEmailTo',
  );
  protected readonly sites = isOn(this.settings.rbtIsDomainDropdown)
    ? environment.countrySites
    : [];
  private readonly domainurl = this.siteOf(this.page.visitor.domainID);
  protected readonly isHelpShown = signal(false);
  private readonly proof = new FieldProof(this.page.visitor.domainID, 'Login');

  protected loginProcessData({ name, password, remember }: SignInEntry): Promise<void> {
    const signIn = async () => {
      const { _alertService, _commonService } = this._base;
      if (lacksCountryCode(name)) {
        _alertService.error('LOGINFIELDNUMBERVALIDATION');
        return;
      }
      if (!_commonService.isOnLine()) {
        _alertService.error('Please_check_internet_connectivity');
        return;
      }
      const [email, secret] = await Promise.all(
        ['EmailID', 'Password'].map((field) => this.proof.fieldId(field)),
      );
      const reply = await firstValueFrom(
        this.signupService.loginProcess({
          domainID: this.page.visitor.domainID,
          userFieldCode: email?.toUpperCase() ?? '',
          userFieldValue: name,
          PasswordFieldCode: secret?.toUpperCase() ?? '',
          Password: password,
          IsAdvancedLogin: false,
          Flag: 'LOGIN',
          ...(this.sites.length && { domainurl: this.domainurl }),
        }),
      );
      if (reply?.Message !== 'LOGIN') this.refuse(reply?.Message ?? '', replies);
      else if (userTypeOf(reply) === 'guest' || (await this.isConfirmed(name, password))) {
        await this.isLogin(reply, password, remember);
      }
    };
    return this.page.run('loginProcessData', signIn, { quiet: this.hasTurned });
  }

  /** Whether the visitor has turned to another form, where a refusal would mislead him. */
  private readonly hasTurned = () => this.page.end.destroyed;

  private refuse(word: string, meanings: ReplyTable): void {
    if (!this.hasTurned()) this.page.tell(word, meanings);
  }

  /**
   * The tenant's own service mails a password. Without it, the page for forgotten passwords opens.
   */
  protected RequestPassword(name: string): Promise<void> {
    return this.page.run('RequestPassword', async () => {
      const values = { strUserCode: '', strEmailID: name };
      if (name && (await this.ownService.ask('/ForgotPassword', values)) === 'true') {
        this._base._alertService.success('YOURPASSWORDHASBEENMAILEDTOEMAIL');
      } else await this._base._navigation.navigate(['/forgotpassword']);
    });
  }

  /** Employees are also checked by the tenant's own service. */
  private async isConfirmed(strUserName: string, strPassword: string): Promise<boolean> {
    const word = this.ownService.isOffered()
      ? await this.ownService.ask('/LoginAuthentication', { strUserName, strPassword })
      : '';
    if (agreed.includes(word)) return true;
    this.refuse(word, ownRefusals);
    return false;
  }

  private async isLogin(reply: V10Reply, password: string, remember: boolean): Promise<void> {
    const record = recordOf(reply);
    if (!record) return;
    const { _alertService, _encryptedStorage } = this._base;
    _encryptedStorage.set(enAppSession.firsttimeLogin, 1);
    _alertService.success('login_success', true);
    this.page.log({ ...signInLog, result: 'SUCCEESS' });
    const UserCode = userTypeOf(reply) === 'guest' ? record.Email : record.UserCode;
    const choices = { password, remember, userName: record.Email };
    await this.userSession.finishSignIn({ ...record, UserCode }, choices);
  }

  private siteOf(domainID: number): string {
    const site = environment.countrySites.find(({ Ref_Domain_ID }) => Ref_Domain_ID === domainID);
    return (site ?? environment.countrySites[0])?.DomainName ?? '';
  }
}

/** In lower case. Users without a type have registered themselves, as guests. */
function userTypeOf({ UserMasters }: V10Reply): string {
  const row = UserMasters?.find(({ UserMaster }) => UserMaster === 'UserType');
  return (row?.UserMasterData ?? 'guest').toLowerCase();
}
