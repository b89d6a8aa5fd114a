import { NgTemplateOutlet } from '@angular/common';
import { booleanAttribute, Component, inject, input, output, signal } from '@angular/core';
import { ActivatedRoute, type NavigationExtras } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { PasswordService } from './password.service';
import { EventBus } from '#core/event-bus';
import { ExternalAuthRelay } from '#core/external-auth-relay';
import { LoginService } from '#core/login.service';
import { keepsTarget } from '#core/navigation.service';
import { openPage } from '#core/open-page';
import { pageAddress } from '#core/page-address';
import { partnerName } from '#core/partner-name';
import { readReply, type ReplyTable } from '#core/reply-table';
import { UserSession } from '#core/user-session';
import { TenantEdition } from '#data/edition';
import { isOn } from '#protocol/is-on';
import { decryptWithKey, payloadKey } from '#protocol/signing/encryption';
import {
  codeReplies,
  type OtpRequest,
  readVerdict,
  typedCode,
} from '#protocol/sign-in/one-time-code';
import { replyText } from '#protocol/reply-text';
import { enAppSession } from '#protocol/session-keys';
import { PlainFrame } from '#ui/plain-frame/plain-frame';
import { answerOf } from '../answer-of';
import { cameBySignOn } from './came-by-sign-on';
import { OutdatedSignIn } from './outdated-sign-in';
import { changed, changeReplies, codeVerdicts } from './password-replies';
import { passwordMode } from './password-rules';
import {
  injectFollow,
  injectOwnKeeper,
  injectSignInCheck,
  SharedPassword,
} from './shared-password';
import type { NewPassword } from './steps/password-step';
import { PasswordSteps } from './steps/password-steps';

const codeRequestReplies: ReplyTable = {
  [codeReplies.sent]: { type: 'success', text: 'OTP_TO_EMAIL', keep: true },
  [codeReplies.alsoSent]: { type: 'success', text: 'OTP_TO_EMAIL', keep: true },
  [codeReplies.limit]: { type: 'error', text: 'INVALID_OTP_ATTEMPT' },
  [codeReplies.unknown]: { type: 'error', text: 'INVALID_USER' },
  '*': { type: 'error' }, // the user may exist, but the mail couldn't be sent
};

/** What the log entries of the page's buttons have in common. */
const clicked = { section: 'FORGOTPASSWORD', message: 'SUCCESS' };
const checked = { module: 'VALIDATING', section: 'FORGOTPASSWORD' };
const verdicts: ReplyTable = {
  ...codeVerdicts,
  valid: {
    ...codeVerdicts.valid,
    log: {
      ...checked,
      action: 'SUBMITCLICKED',
      message: 'SUCCESS',
      result: 'OTPVALIDATESUCCESSFUL',
    },
  },
  wrong: {
    ...codeVerdicts.wrong,
    log: {
      ...checked,
      action: 'OTPVALIDATE',
      message: 'FAILED',
      result: 'OTPVALIDATEFAIL',
      status: 'FAILED',
    },
  },
};

/** After so many milliseconds without a reply, the user is told that it takes longer. */
const patience = 20_000;

/**
 * The page for a forgotten, first or changed password. It asks for the name, the code from the
 * mail, and the new password.
 */
@Component({
  selector: 'app-auth-forgot-pass-component',
  templateUrl: './auth-forgot-pass.component.html',
  imports: [NgTemplateOutlet, PasswordSteps, PlainFrame, TranslatePipe],
})
export class AuthForgotPassComponent extends BaseComponent {
  /** Whether it is shown inside the sign-in page, which has its own frame and title. */
  readonly isPanel = input(false, { transform: booleanAttribute });
  readonly closed = output();

  private readonly edition = inject(TenantEdition);
  private readonly events = inject(EventBus);
  private readonly followPassword = injectFollow();
  private readonly loginService = inject(LoginService);
  private readonly ownService = inject(ExternalAuthRelay);
  private readonly passwordService = inject(PasswordService);
  private readonly userSession = inject(UserSession);
  private readonly userCode = inject(ActivatedRoute).snapshot.paramMap.get('usercode') ?? '';

  protected readonly page = openPage('forgotpassword');
  protected readonly mode = passwordMode(pageAddress());
  protected readonly settings = this._base._appSessionObject.readSettings(
    'rbtIsMPIN',
    'rbtShowChangePassword',
    'txtAPPKEY',
    'txtForgotPasswordTitle',
  );
  private readonly isPin = isOn(this.settings.rbtIsMPIN);
  /**
   * Whether the present and the new password are asked for together, without a code. This needs the
   * password from the session, which isn't there at the portal or after a single sign-on.
   */
  protected readonly hasFourFields =
    this.mode === 'own' &&
    !this.edition.isB2c() &&
    this.settings.rbtShowChangePassword === 'Yes (4 Field)' &&
    !cameBySignOn(this._base._appSessionObject);
  /**
   * The signed-in user. None for a link from a mail, since it may be for another user, and none if
   * he has signed in in another tab.
   */
  private readonly user =
    this.mode === 'welcome' || !this._base._appSessionObject.isOwn()
      ? undefined
      : {
          code: this.page.visitor.userCode,
          email: this._base._appSessionObject.text(enAppSession.Email),
        };
  protected readonly mayMailPassword =
    this.mode === 'forgotten' && !this.user && this.ownService.isOffered();
  /**
   * The user whose password was refused as too weak at the sign-in. None if the page was reloaded.
   */
  private readonly outdated = this.mode === 'forced' ? inject(OutdatedSignIn).take() : undefined;
  /** The user's password at the tenant's own service. "" if it isn't known here. */
  private readonly present = this.readPresent();
  /**
   * Changes the password at the tenant's own service first, since only that one checks the present
   * password.
   */
  private readonly shared = new SharedPassword(
    this.page,
    [
      injectOwnKeeper(
        () => this.userName(),
        // Without `present`, the user typed it.
        () => (this.present ? 'PASSWORD_UNCHANGED' : 'OLDPASSWORDINCORRECT'),
      ),
      {
        change: async (_present, fresh) => {
          const { meaning } = readReply(await this.changeHere(fresh), changeReplies);
          return meaning.type === 'success' ? '' : (meaning.text ?? 'PASSWORD_UNCHANGED');
        },
        accepts: injectSignInCheck(() => this.userName()),
        follow: (password) => this.follow(password),
      },
    ],
    Boolean(this.user),
  );
  /** Whether the user must type his present password. The tenant's own service needs it. */
  protected readonly asksCurrent = signal(
    this.hasFourFields ||
      (!this.present && ['own', 'forced'].includes(this.mode) && this.hasOwnService()),
  );
  protected readonly title = this.readTitle();

  protected readonly step = signal<'name' | 'code' | 'password'>(
    this.hasFourFields ? 'password' : 'name',
  );
  /** Whether the link from the mail can't be read. */
  protected readonly isDamaged = signal(false);
  /** Whether a code was sent. A link from a mail asks for it before there is one. */
  protected readonly isSent = signal(false);
  /** Whether too many codes were requested. The server then sends none for a while. */
  protected readonly isLimited = signal(false);
  protected readonly name = signal(this.user?.email ?? this.outdated?.name ?? '');

  constructor() {
    super();
    if (this.mode === 'welcome') this.openWelcomeLink();
  }

  /** Reads the user's e-mail address from the link and requests a code. */
  private openWelcomeLink(): void {
    try {
      const email = decryptWithKey(atob(this.userCode), this.settings.txtAPPKEY.slice(0, 16));
      this.name.set(email);
      this.step.set('code');
    } catch {
      this.isDamaged.set(true);
      return;
    }
    void this.page.run('GenerateOTP', () => this.GenerateOTP());
  }

  /** Requests a code, unless the tenant's own service has mailed a password. */
  protected ForgotPassword(name: string): Promise<void> {
    this.name.set(name);
    this.page.log({ ...clicked, module: 'FORGOTPASSWORD', action: 'FORGOTPASSWORDCLICKED' });
    const identify = () => this.patiently(() => this.identify(name));
    return this.page.run('ForgotPassword', identify, { quiet: this.isClosed });
  }

  private async identify(name: string): Promise<void> {
    const isForgotten = this.mode === 'forgotten';
    if (isForgotten && this.user && this.user.email.toLowerCase() !== name.toLowerCase()) {
      this._base._alertService.error('INVALID_USER');
    } else if (this.mayMailPassword && (await this.IsPSForgotPassword())) {
      this._base._alertService.success('YOURPASSWORDHASBEENMAILEDTOEMAIL');
    } else await this.GenerateOTP();
  }

  /** Tells the user when the action takes long. */
  private async patiently(action: () => Promise<void>): Promise<void> {
    let isWaiting = true;
    this.page.after(patience, () => {
      if (isWaiting) this._base._alertService.error('PROCESSREQUEST');
    });
    await action().finally(() => (isWaiting = false));
  }

  private async IsPSForgotPassword(): Promise<boolean> {
    const values = { strUserCode: '', strEmailID: this.name() };
    return (await this.ownService.ask('/ForgotPassword', values)) === 'true';
  }

  protected ResendOTP(): Promise<void> {
    return this.page.run('ResendOTP', () => this.GenerateOTP(), { quiet: this.isClosed });
  }

  /** Whether the form was left. In the sign-in form, a late refusal of the code would mislead. */
  private readonly isClosed = () => this.page.end.destroyed;

  private async GenerateOTP(): Promise<void> {
    const { domainID } = this.page.visitor;
    const request = this.codeRequest();
    const name = this.user?.code || request.UserEmail;
    const found = await answerOf(this.loginService.getDuplicate_Email(domainID, name));
    if (this.isClosed()) return;
    if (Number(found) >= 1) {
      this._base._alertService.error('PLEASEUSESERNAMECHANGEPWD', true);
      return;
    }
    const reply = await answerOf(this.passwordService.passwordRecovery(request));
    if (this.isClosed()) return;
    this.isLimited.set(replyText(reply).toLowerCase() === codeReplies.limit.toLowerCase());
    if (!this.page.tell(reply, codeRequestReplies)) return;
    this.isSent.set(true);
    this.step.set('code');
  }

  protected validateOTP(code: string): Promise<void> {
    return this.page.run('validateOTP', async () => {
      const request = { ...this.codeRequest(), ...typedCode(code) };
      const reply = await answerOf(this.passwordService.validateOTP(request));
      const verdict = readVerdict(replyText(reply), this.apiSecretKey, code);
      if (this.page.tell(verdict, verdicts)) this.step.set('password');
    });
  }

  protected changePassword({ current, fresh }: NewPassword): Promise<void> {
    return this.page.run('changePassword', async () => {
      const present = this.present || current;
      if (this.hasFourFields && !(this.shared.knows(current) ?? current === present)) {
        this._base._alertService.error('OLDPASSWORDINCORRECT');
        return;
      }
      if (!present && (await this.hasOtherPassword(fresh))) {
        this.asksCurrent.set(true);
        this._base._alertService.error('SIGN_IN_PASSWORD_MISSING');
        return;
      }
      if (present && this.hasOwnService()) {
        const fault = await this.shared.change(present, fresh);
        if (fault) this._base._alertService.error(fault);
        else this.leaveWith(changed);
      } else this.leaveWith(await this.shared.alone(this.changeHere(fresh), fresh, changed));
    });
  }

  /**
   * Whether the user has another password at the tenant's own service. He couldn't sign in with the
   * new one.
   */
  private async hasOtherPassword(fresh: string): Promise<boolean> {
    if (!this.hasOwnService()) return false;
    const values = { strUserName: this.userName(), strPassword: fresh };
    const word = await answerOf(this.ownService.ask('/LoginAuthentication', values, 'loose'));
    return word === 'INCORRECRPASSWORD';
  }

  /**
   * Changes the password at the learning service. It doesn't check the old one, only code or
   * session.
   */
  private async changeHere(fresh: string): Promise<unknown> {
    const request = {
      DomainID: this.page.visitor.domainID,
      Option: 'ChangePassword',
      UserCode: this.user?.code ?? this.name(),
      OldPassword: fresh,
      NewPassword: fresh,
      userEmail: this.user?.email ?? this.name(),
      isSecuredPassword: true,
      isUserActivated: true,
    } as const;
    const key = payloadKey(this.apiSecretKey);
    const reply = await answerOf(this.passwordService.changePassword(request, key));
    if (replyText(reply) === changed) this.follow(fresh);
    return reply;
  }

  private follow(password: string): void {
    if (this.edition.isB2c()) return;
    this.followPassword(password, this.name(), this.hasOwnSession());
  }

  /** Shows the result. After a success, opens the sign-in. */
  private leaveWith(reply: unknown): void {
    if (this.page.tell(reply, changeReplies)) this.leave();
  }

  /**
   * Opens the sign-in. The user's own session ends, since it is signed with the old password; that
   * of somebody else, in another tab, goes on.
   */
  private leave(): void {
    if (!this._base._appSessionObject.isSignedIn() || this.isPanel()) this.leaveToSignIn();
    else if (this.hasOwnSession()) this.leaveFor('/logout', keepsTarget);
    else void this.userSession.openSignIn(keepsTarget);
  }

  /** Whether the session is that of the user whose password is changed. */
  private hasOwnSession(): boolean {
    const session = this._base._appSessionObject;
    const names = [enAppSession.UserCode, enAppSession.Email].map((key) => session.text(key));
    const name = this.userName().toLowerCase();
    return session.isSignedIn() && names.some((one) => one.toLowerCase() === name);
  }

  private hasOwnService(): boolean {
    return !this.edition.isB2c() && this.ownService.isOffered();
  }

  private userName(): string {
    return this.user?.code ?? this.outdated?.userCode ?? this.name();
  }

  private readPresent(): string {
    if (this.outdated) return this.outdated.password;
    const session = this._base._appSessionObject;
    return this.user && !cameBySignOn(session) ? session.text(enAppSession.UserPassWord) : '';
  }

  protected CancelButton(): void {
    this.page.log({ ...clicked, module: 'CANCLEBUTTON', action: 'CANCLEBUTTONCLICKED' });
    this._base._alertService.clear();
    if (this.mode === 'own') this.leaveFor('user/profile');
    else if (this.mode === 'forced') this.leave();
    else if (this.user) this.leaveFor('index');
    else this.leaveToSignIn();
  }

  /** Opens the sign-in page that the user came from, or else the tenant's. */
  private leaveToSignIn(): void {
    const partner = partnerName();
    const isBeside = this._base._appSessionObject.isSignedIn() && !this.hasOwnSession();
    if (this.isPanel()) {
      this._base._alertService.keepAfterNavigationChange = false; // this page stays open
      this.closed.emit();
    } else if (isBeside && !this.edition.isB2c()) void this.userSession.openSignIn(keepsTarget);
    // A session of another tab goes on: the portal's sign-in, which would end it, leads home instead.
    else if (this.edition.isB2c() && partner) this.events.publish('checkForThirdParty', partner);
    else this.leaveFor(this.edition.signInPage(), keepsTarget);
  }

  private leaveFor(address: string, extras?: NavigationExtras): void {
    void this._base._navigation.navigate([address], {}, extras);
  }

  private codeRequest(): OtpRequest {
    return {
      Ref_User_ID: 0,
      UserEmail: this.name(),
      UserCode: partnerName() ? '' : (this.user?.code ?? ''),
      Ref_Domain_ID: this.page.visitor.domainID,
      Flag: this.mode === 'own' || this.mode === 'forced' ? 'ChangePassword' : 'ForgotPassword',
      OTP: '',
      PlainOTP: '',
    };
  }

  private get apiSecretKey(): string {
    return this._base._appSessionObject.text(enAppSession.apiSecretKey);
  }

  private readTitle(): string {
    if (this.mode === 'welcome') return 'Set New Password';
    if (this.mode !== 'forgotten') return this.isPin ? 'CHANGEMPIN' : 'CHANGEPASSWORD';
    return this.isPin ? 'FORGOT_MPIN' : this.settings.txtForgotPasswordTitle || 'FORGOTPASSWORD';
  }
}
