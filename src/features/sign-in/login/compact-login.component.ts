import { Component, inject, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { ExternalAuthRelay } from '#core/external-auth-relay';
import type { LogPlace } from '#core/load';
import { openPage, type PageVisit } from '#core/open-page';
import { UserSession } from '#core/user-session';
import type { ReplyTable } from '#core/reply-table';
import { environment } from '#protocol/environment';
import { isOn } from '#protocol/is-on';
import { enAppSession } from '#protocol/session-keys';
import { recordOf, type V10Reply } from '#protocol/sign-in/v10-record';
import { FieldProof, lacksCountryCode } from '../passwords/field-proof';
import { agreed, ownRefusals, signInLog } from '../sign-in-replies';
import { SignupService } from '../signup.service';
import type { AuthComponent } from './auth.component';
import { DomainSelectComponent } from './domain-select.component';
import { type SignInEntry, SignInForm } from './sign-in-form';

const refused = { type: 'error', text: 'login_fail' } as const;
const replies: ReplyTable = { USERANDPASSWORDINCORRECT: refused, '': refused };

const mailed: ReplyTable = {
  '': { type: 'success', text: 'YOURPASSWORDHASBEENMAILEDTOEMAIL' },
};

const place = (operation: string): LogPlace => ['compactlogin', 'compactlogin', operation];

/** The sign-in for tenants with configured fields and several country sites. */
@Component({
  selector: 'app-login',
  template: `
    @if (sites.length) {
      <app-domain-select [sites]="sites" />
    }
    <app-sign-in-form
      [forgotPage]="ownService.isOffered() ? '' : '/forgotpassword'"
      [isBusy]="isBusy()"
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

  /** How the page around this form acts for it: it stays when the visitor turns to another form. */
  readonly attempt = input.required<AuthComponent['attempt']>();
  readonly isBusy = input.required<boolean>();
  readonly tell = input.required<AuthComponent['tell']>();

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
    return this.attempt()(place('loginProcessData'), async (page) => {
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
      if (reply?.Message !== 'LOGIN') this.tell()(reply?.Message ?? '', replies);
      else if (userTypeOf(reply) === 'guest' || (await this.isConfirmed(name, password))) {
        await this.isLogin(page, reply, password, remember);
      }
    });
  }

  /**
   * The tenant's own service mails a password. Without it, the page for forgotten passwords opens.
   * Neither waits for a sign-in whose answer is still to come.
   */
  protected RequestPassword(name: string): Promise<void> {
    const request = async () => {
      const values = { strUserCode: '', strEmailID: name };
      if (name && (await this.ownService.ask('/ForgotPassword', values)) === 'true') {
        this.tell()('', mailed);
      } else if (!this.page.end.destroyed) {
        await this._base._navigation.navigate(['/forgotpassword']);
      }
    };
    return this.attempt()(place('RequestPassword'), request, this.page);
  }

  /** Employees are also checked by the tenant's own service. */
  private async isConfirmed(strUserName: string, strPassword: string): Promise<boolean> {
    const word = this.ownService.isOffered()
      ? await this.ownService.ask('/LoginAuthentication', { strUserName, strPassword })
      : '';
    if (agreed.includes(word)) return true;
    this.tell()(word, ownRefusals);
    return false;
  }

  private async isLogin(
    page: PageVisit,
    reply: V10Reply,
    password: string,
    remember: boolean,
  ): Promise<void> {
    const record = recordOf(reply);
    if (!record || page.isOvertaken(record)) return;
    const { _alertService, _encryptedStorage } = this._base;
    _encryptedStorage.set(enAppSession.firsttimeLogin, 1);
    _alertService.success('login_success', true);
    this.page.log({ ...signInLog, result: 'SUCCEESS' });
    const UserCode = userTypeOf(reply) === 'guest' ? record.Email : record.UserCode;
    const choices = { password, remember, userName: record.Email };
    await this.userSession.finishSignIn(page, { ...record, UserCode }, choices);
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
