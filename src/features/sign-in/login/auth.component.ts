import { HttpErrorResponse } from '@angular/common/http';
import { Component, computed, effect, inject, signal, type WritableSignal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { replyText } from '#protocol/reply-text';
import type { UserRecord } from '#protocol/sign-in/user-record';
import { BaseComponent } from '#core/base.component';
import { Device } from '#core/device/device';
import { ExternalAuthRelay } from '#core/external-auth-relay';
import { Leaving } from '#core/leaving';
import { LoginService } from '#core/login.service';
import { MultiTenancy } from '#core/multi-tenancy';
import { keepsTarget } from '#core/navigation.service';
import { openPage, type Operation, type PageVisit } from '#core/open-page';
import type { ReplyTable } from '#core/reply-table';
import { UserSession } from '#core/user-session';
import { isOn } from '#protocol/is-on';
import { PlainFrame } from '#ui/plain-frame/plain-frame';
import type { ConfirmUser } from '../outside-accounts/external-login';
import { OutsideAccounts } from '../outside-accounts/outside-accounts';
import { AuthForgotPassComponent } from '../passwords/auth-forgot-pass.component';
import { OutdatedSignIn } from '../passwords/outdated-sign-in';
import { namePattern, passwordRule } from '../passwords/password-rules';
import { agreed, ownRefusals, refusals, signInLog, welcome } from '../sign-in-replies';
import { B2bRegisterComponent } from '../sign-up/b2b-register.component';
import { SignupComponent } from '../sign-up/signup.component';
import { CompactLoginComponent } from './compact-login.component';
import { DomainSelectComponent } from './domain-select.component';
import { Organisations } from './organisations';
import { type SignInEntry, SignInForm } from './sign-in-form';

/** The messages for the server's replies, and for none. */
const replies: ReplyTable = {
  ...refusals,
  'User Login Failed. Please Check Username and Password.': {
    type: 'error',
    text: 'SIGN_IN_REFUSED',
  },
  'OTP sent to registered mail id.': { type: 'warning', text: 'SIGN_IN_WITHOUT_PASSWORD' },
  'PLEASE VALIDATE OTP': { type: 'warning', text: 'SIGN_IN_UNCONFIRMED' },
  'The email address is registered as distributor.': {
    type: 'error',
    text: 'THISEMAILREGISTEREDASDISTRIBUTOR',
  },
  EMAILREGISTEREDASTHIRDPARTY: { type: 'error' },
  unreachable: { type: 'error', text: 'SIGN_IN_UNREACHABLE' },
};

/** The sign-in with name and password, or with an account of another service. */
@Component({
  selector: 'app-auth',
  template: `
    <app-plain-frame [title]="title()">
      @if (hasForgotten()) {
        @defer (on immediate) {
          <app-auth-forgot-pass-component isPanel (closed)="hasForgotten.set(false)" />
        }
      } @else if (loadSignUpPage()) {
        @if (isNewSignUp) {
          @defer (on immediate) {
            <app-signup />
          }
        } @else {
          @defer (on immediate) {
            <app-b2b-register (registered)="signInAfterwards($event)" />
          }
        }
        <button class="ant-btn ant-btn-text" type="button" (click)="turnTo()">
          {{ 'BACK_TO_SIGN_IN' | translate }}
        </button>
      } @else {
        @if (isNewSignUp) {
          @defer (on immediate) {
            <app-login [attempt]="attempt" [isBusy]="page.busy()" [tell]="tell" />
          }
        } @else {
          @if (hasDomainList()) {
            @defer (on immediate) {
              <app-domain-select />
            }
          }
          <app-sign-in-form
            forgotPage=""
            [hidden]="isExtScreenVisible()"
            [isBusy]="page.busy()"
            [nameRule]="nameRule()"
            (entered)="signin($event)"
            (forgotten)="turnTo(hasForgotten)"
          />
          @if (providers().length) {
            @defer (on immediate) {
              <app-outside-accounts
                [confirm]="confirm"
                [isExtScreenVisible]="isExtScreenVisible()"
                [providers]="providers()"
                (isExtScreenVisibleChange)="turnTo($event && isExtScreenVisible)"
              />
            }
          }
        }
        @if (canSignUp()) {
          <button class="ant-btn ant-btn-text" type="button" (click)="turnTo(loadSignUpPage)">
            {{ 'REGISTER' | translate }}
          </button>
        }
      }
      @if (organisations.canLeave()) {
        <button class="ant-btn ant-btn-text" type="button" (click)="goBackToDomainSelection()">
          {{ 'OTHER_ORGANISATION' | translate }}
        </button>
      }
    </app-plain-frame>
  `,
  imports: [
    AuthForgotPassComponent,
    B2bRegisterComponent,
    CompactLoginComponent,
    DomainSelectComponent,
    OutsideAccounts,
    PlainFrame,
    SignInForm,
    SignupComponent,
    TranslatePipe,
  ],
  host: { '(click)': 'follow($event)' },
})
export class AuthComponent extends BaseComponent {
  private readonly device = inject(Device);
  private readonly leaving = inject(Leaving);
  private readonly loginService = inject(LoginService);
  private readonly multiTenancy = inject(MultiTenancy);
  protected readonly organisations = inject(Organisations);
  private readonly outdated = inject(OutdatedSignIn);
  private readonly ownService = inject(ExternalAuthRelay);
  private readonly returnUrl = inject(ActivatedRoute).snapshot.queryParamMap.get('returnUrl') ?? '';
  private readonly userSession = inject(UserSession);

  protected readonly page = openPage('login');
  protected readonly settings = this.multiTenancy.follow(() =>
    this._base._appSessionObject.readSettings(
      'rbtAPIRequestMode',
      'rbtCustomActiveDirectory',
      'rbtIsDomainDropdown',
      'rbtIsNewSignup',
      'rbtSignUp',
      'txtCustomActiveDirectoryURL',
      'txtPasswordValidator',
    ),
  );
  /**
   * Whether the tenant has configured the fields for registration and sign-in. The form stays the
   * one that it was, since somebody may have typed something.
   */
  protected readonly isNewSignUp = isOn(this.settings().rbtIsNewSignup);
  protected readonly canSignUp = computed(() => isOn(this.settings().rbtSignUp));
  protected readonly hasDomainList = computed(() => isOn(this.settings().rbtIsDomainDropdown));
  protected readonly loadSignUpPage = signal(false);
  /** Whether the form for a forgotten password is shown instead of the sign-in. */
  protected readonly hasForgotten = signal(false);
  protected readonly title = computed(() => {
    if (this.hasForgotten()) return 'FORGOTTENPASSWORD';
    return this.loadSignUpPage() ? 'REGISTER_TITLE' : 'SIGN_IN_TITLE';
  });
  protected readonly nameRule = this.multiTenancy.follow(() =>
    namePattern(this._base._appSessionObject.settingValues('chkLoginAuthenticationType')),
  );
  /** The other services, such as Google, whose accounts can be used here. */
  protected readonly providers = this.multiTenancy.follow(() =>
    this._base._appSessionObject.settingValues('chkSocialSignIn').filter(Boolean),
  );
  /** Whether the form is shown that links such an account to one of this service. */
  protected readonly isExtScreenVisible = signal(false);
  /** Whether each form is shown that can take the place of the sign-in. */
  private readonly forms = [this.hasForgotten, this.loadSignUpPage, this.isExtScreenVisible];
  private readonly untold = this.organisations.present().untold;
  /** Whether passwords are checked by the company's own directory (Active Directory). */
  private readonly hasDirectory = computed(
    () =>
      this.settings().rbtCustomActiveDirectory.toLowerCase() === 'yes' &&
      !['', 'NA'].includes(this.settings().txtCustomActiveDirectoryURL.toUpperCase()),
  );

  constructor() {
    super();
    // In another form, the visitor would take a refusal for an answer to that.
    effect(() => {
      const tell = this.untold();
      if (!tell || this.forms.some((isShown) => isShown())) return;
      this.untold.set(undefined);
      // With a new account or password, the refusal is out of date.
      if (this._base._alertService.latest()?.type !== 'success') tell();
    });
  }

  /** Shows this form, or else the sign-in. Messages about the previous one are cleared. */
  protected async turnTo(form?: WritableSignal<boolean> | false): Promise<void> {
    if (!(await this.leaving.mayLeave())) return;
    this._base._alertService.clear();
    for (const one of this.forms) one.set(one === form);
  }

  /** On a phone, links to other sites open in a window above the app, which has only this page. */
  protected follow(event: Event): void {
    const link = (event.target as Element).closest<HTMLAnchorElement>('a[target=_blank]');
    if (!link || !this.device.isPhone) return;
    event.preventDefault();
    this.launchThirdpartyURL(link.href);
  }

  private launchThirdpartyURL(address: string): void {
    const options =
      'hardwareback=yes,location=no,zoom=no,disallowoverscroll=yes,' +
      'allowInlineMediaPlayback=yes,enableViewportScale=yes,useWideViewPort=no';
    const tell = (event: string) => {
      if (event !== 'loaderror') return;
      void this._base._modalService.error('Network error ! Please try again.');
      opened.close();
    };
    const opened = this.device.openWindow(address, tell, { target: 'ThirdpartyURL', options });
  }

  protected goBackToDomainSelection(): Promise<void> {
    return this.page.run('goBackToDomainSelection', () =>
      this.organisations.goBackToDomainSelection(),
    );
  }

  /** After a registration: signs the new user in if the tenant's settings ask for it. */
  protected signInAfterwards(entry: SignInEntry | undefined): void {
    this.loadSignUpPage.set(false);
    if (entry) void this.signin(entry);
  }

  protected signin(entry: SignInEntry): Promise<void> {
    localStorage.setItem('thirdPartyLogoDownloadFirstTime', '0');
    localStorage.setItem('logoDownloadFirstTime', '0');
    return this.attempt('signin', async () => {
      const user = await this.confirm(entry);
      if (!user || this.page.isOvertaken(user)) return;
      if (this.isAllowed(entry.password)) await this.open(user, entry);
      else await this.changeWeakPassword(user, entry);
    });
  }

  /** Runs a sign-in, also while another form is open. Clears what was said of the last one. */
  readonly attempt = (
    name: Operation,
    signIn: (page: PageVisit) => Promise<void>,
    page = this.page,
  ): Promise<void> => {
    this._base._alertService.clear();
    this.untold.set(undefined);
    const says = (text: string) => this.tell(text, { '*': { type: 'error' } });
    return page.run(name, () => signIn(page), { says });
  };

  /** Tells what a sign-in came to, once its form is shown. */
  readonly tell = (reply: unknown, meanings: ReplyTable): void =>
    this.untold.set(() => this.page.tell(reply, meanings));

  /**
   * Whether the password follows the tenant's rule. Excepted are PINs, which users get when they
   * register here, and passwords of the company's directory, which has its own rules.
   */
  private isAllowed(password: string): boolean {
    const isPin = this.canSignUp() && /^\d{4}$/.test(password);
    const rule = passwordRule(this.settings().txtPasswordValidator);
    return isPin || this.hasDirectory() || rule.test(password);
  }

  /** Checks name and password and returns the user. If they are refused, `tell` says why. */
  protected readonly confirm: ConfirmUser = async (entry, tell = this.tell) => {
    const word = await this.IsPSAuthanticate(entry);
    if (!agreed.includes(word)) {
      const unknown = { type: 'error', text: 'SIGN_IN_REFUSED' } as const;
      tell(word, { ...ownRefusals, '*': unknown });
      return undefined;
    }
    const user = await this.login(entry).catch(unreachable);
    const isWelcome = isSignedIn(user);
    this.page.log({
      ...signInLog,
      result: replyText(user),
      status: isWelcome ? 'SUCCESS' : 'FAILED',
    });
    if (isWelcome) return user;
    tell(user, replies);
    return undefined;
  };

  /**
   * Asks the tenant's own service about the password. If it can't be reached, the answer is yes.
   */
  private async IsPSAuthanticate({ name, password }: SignInEntry): Promise<string> {
    if (!this.ownService.isOffered()) return 'true';
    const values = { strUserName: name, strPassword: password };
    try {
      return await this.ownService.ask('/LoginAuthentication', values, 'loose');
    } catch (error) {
      this.page.report(error, 'IsPSAuthanticate');
      return 'true';
    }
  }

  private login({ name, password }: SignInEntry): Promise<UserRecord> {
    const { domainID } = this.page.visitor;
    const isAdvanced = this.settings().rbtAPIRequestMode === 'Advance';
    return firstValueFrom(
      this.loginService.login(name, password, domainID, String(this.hasDirectory()), isAdvanced),
    );
  }

  private open(user: UserRecord, { name, password, remember }: SignInEntry): Promise<void> {
    const { returnUrl } = this;
    const choices = { password, remember, returnUrl, userName: name };
    return this.userSession.finishSignIn(this.page, user, choices);
  }

  /**
   * The password is right, but against the tenant's rule: the user must change it before he can go
   * on.
   */
  private async changeWeakPassword(user: UserRecord, entry: SignInEntry): Promise<void> {
    const { name, password } = entry;
    this.outdated.entry = { userCode: user.UserCode, name, password };
    this._base._alertService.warning('PASSWORD_TOO_OLD', true);
    await this._base._navigation.navigate(['/changepassword'], {}, keepsTarget);
  }
}

function isSignedIn(reply: UserRecord | string | null): reply is UserRecord {
  return typeof reply === 'object' && reply?.Message === welcome;
}

/** A missing connection is shown to the user, but not reported as an error. */
function unreachable(error: unknown): string {
  if (error instanceof HttpErrorResponse && error.status === 0) return 'unreachable';
  throw error;
}
