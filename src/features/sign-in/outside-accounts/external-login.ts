/*
 * Takes a visitor from another service's sign-in to a session here. Each new attempt object starts
 * the provider's sign-in, and the address it returns is looked up. A linked account goes straight
 * on to linking and signing in, while an unknown one brings up the form, whose typed name and
 * password choose the account to link. Both ways meet in linkLMSUserAccountWithIDP, which ends
 * with the sign-on by user code. Since the visitor may leave at any await, messages are held back
 * once the page's end is destroyed.
 */
import {
  Component,
  DestroyRef,
  effect,
  type ElementRef,
  inject,
  input,
  model,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { form, FormField, FormRoot, required } from '@angular/forms/signals';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { LoginService } from '#core/login.service';
import { openPage, type PageVisit } from '#core/open-page';
import type { ReplyTable } from '#core/reply-table';
import type { ProviderUserRecord } from '#data/sign-in/outside/provider-user';
import { SignInReplaced, SocialSignInService } from '#data/sign-in/outside/social-sign-in.service';
import { enAppSession } from '#protocol/session-keys';
import type { ProviderLink } from '#protocol/sign-in/paths';
import type { UserRecord } from '#protocol/sign-in/user-record';
import { showFirstFault } from '#ui/form-row/first-fault';
import { FormRow } from '#ui/form-row/form-row';
import { SecretRow } from '#ui/form-row/secret-row';
import type { SignInEntry } from '../login/sign-in-form';
import { SignOn, SignOnRefused } from '../single-sign-on/sign-on';

/** Checks name and password and returns the user. If they are refused, `tell` says why. */
export type ConfirmUser = (
  entry: SignInEntry,
  tell?: (reply: unknown, meanings: ReplyTable) => unknown,
) => Promise<UserRecord | undefined>;

/**
 * Signs in with an account of another service, such as Google. An unknown account must first be
 * linked to one of this service.
 */
@Component({
  selector: 'app-external-login',
  template: `
    @if (isExtScreenVisible()) {
      <form class="ant-form ant-form-vertical" id="externallogin" [formRoot]="form">
        <p>{{ 'LINK_ACCOUNT_TEXT' | translate: { name: attempt().name } }}</p>
        <app-form-row for="externalName" label="Username / Email ID" [field]="form.name">
          <input
            #first
            class="ant-input ant-input-lg"
            id="externalName"
            autocomplete="username"
            autocapitalize="none"
            spellcheck="false"
            [formField]="form.name"
          />
        </app-form-row>
        <app-secret-row
          autocomplete="current-password"
          for="externalPassword"
          label="PASSWORD"
          [field]="form.password"
        />
        <button class="ant-btn ant-btn-primary ant-btn-lg" [class.ant-btn-loading]="page.busy()">
          {{ 'LINK_ACCOUNT' | translate }}
        </button>
        <button class="ant-btn ant-btn-text" type="button" (click)="isExtScreenVisible.set(false)">
          {{ 'BACK_TO_SIGN_IN' | translate }}
        </button>
      </form>
    }
  `,
  imports: [FormField, FormRoot, FormRow, SecretRow, TranslatePipe],
})
export class ExternalLogin extends BaseComponent {
  private readonly loginService = inject(LoginService);
  /**
   * Read once when the component is created. It is empty if the address names no page to return
   * to.
   */
  private readonly returnUrl = inject(ActivatedRoute).snapshot.queryParamMap.get('returnUrl') ?? '';
  private readonly signOn = inject(SignOn);
  private readonly _socialLoginService = inject(SocialSignInService);

  /** The other service. Each new object starts a new sign-in. */
  readonly attempt = input.required<{ readonly name: string }>();
  readonly confirm = input.required<ConfirmUser>();
  /**
   * Shared with the parent in both directions: set here when an account needs linking, and cleared
   * by the button that leads back.
   */
  readonly isExtScreenVisible = model.required<boolean>();

  protected readonly page = openPage('ADFS SSO', {
    component: 'Auth.component',
  });
  protected readonly form = form(
    signal({ name: '', password: '' }),
    (field) => {
      required(field.name, { message: 'SIGN_IN_NAME_MISSING' });
      required(field.password, { message: 'SIGN_IN_PASSWORD_MISSING' });
    },
    { submission: { action: () => this.linkTypedAccount(), onInvalid: showFirstFault } },
  );

  private readonly first = viewChild<ElementRef<HTMLElement>>('first');

  constructor() {
    super();
    // If the user signs in another way meanwhile, the other service's answer must have no effect.
    inject(DestroyRef).onDestroy(() => this._socialLoginService.signOut());
    // The button that had the focus has been removed.
    effect(() => this.first()?.nativeElement.focus());
    // Depends on the attempt alone. Without untracked, signals that signIn reads before its first
    // await would also restart the sign-in. A second click on the same service does restart it,
    // since the new object differs from the old one by identity.
    effect(() => {
      const { name } = this.attempt();
      untracked(() => void this.signIn(name));
    });
  }

  /** The page isn't blocked meanwhile, since the other service's window may stay open for long. */
  private async signIn(provider: string): Promise<void> {
    // This is another try: that the last one failed is out of date.
    this._base._alertService.clear();
    const user = await this.askProvider(provider);
    // Nothing more to tell here: askProvider has already shown and reported the failure, or the
    // attempt was replaced.
    if (!user) return;
    // An account that is already linked takes the same path as a new link, with the user code just
    // found.
    const link = async () => {
      const userCode = await this.checkUserExistInLMSIDPTable(user);
      if (userCode === 'notavailable') this.isExtScreenVisible.set(true);
      else await this.linkLMSUserAccountWithIDP(user, userCode);
    };
    // Here and below, hasTurned is passed as a function, so that it is evaluated when it is called
    // and not when the run starts.
    await this.page.run('checkUserExistInLMSIDPTable', link, { quiet: this.hasTurned });
  }

  private async askProvider(name: string): Promise<ProviderUserRecord | undefined> {
    this._socialLoginService.signIn(name);
    try {
      const user = await firstValueFrom(this._socialLoginService.signInResponse());
      // Accounts are linked by their e-mail addresses.
      if (!user.email) throw new Error('PROVIDER_WITHOUT_ADDRESS');
      return user;
    } catch (error) {
      // An attempt that another has replaced ends in silence, with neither an alert nor a report,
      // so it doesn't disturb the newer one.
      if (error instanceof SignInReplaced) return undefined;
      this._base._alertService.error((error as Error).message);
      this.page.report(error, 'signIn');
      return undefined;
    }
  }

  /** The code of the user whom the account is linked to, or "notavailable". */
  private checkUserExistInLMSIDPTable({ email, provider }: ProviderUserRecord): Promise<string> {
    const { domainID } = this.page.visitor;
    // The order of the arguments matters: credentials() fills the places for the id and the key,
    // between the address and the provider.
    return firstValueFrom(
      this.loginService.checkUserExistInIDP(domainID, email, ...this.credentials(), provider),
    );
  }

  /** Links the account to the one whose name and password were typed. */
  private linkTypedAccount(): Promise<void> {
    const link = async () => {
      // The password check may finish after the visitor has left the form. Its message is then
      // dropped instead of appearing above another form.
      const tell: PageVisit['tell'] = (...told) => !this.hasTurned() && this.page.tell(...told);
      const account = await this.confirm()({ ...this.form().value(), remember: false }, tell);
      // Read after the check, so it is the account that the service holds at that moment. If there
      // is none, or the password was refused, nothing is linked.
      const { user } = this._socialLoginService;
      if (account && user) await this.linkLMSUserAccountWithIDP(user, account.UserCode);
    };
    return this.page.run('linkLMSUserAccountWithIDP', link, { quiet: this.hasTurned });
  }

  private async linkLMSUserAccountWithIDP(
    user: ProviderUserRecord,
    LMSUSERCODE: string,
  ): Promise<void> {
    const { _commonService, _modalService } = this._base;
    const { browser, browserVersion, os, osVersion } = _commonService.browser;
    // The address is a detail of the record. If it can't be found out, "-" is sent and the linking
    // goes on.
    const { ip } = await firstValueFrom(_commonService.getIpAddress()).catch(() => ({ ip: '-' }));
    const link: ProviderLink = {
      LMSUSERCODE,
      IDP_USERNAME: user.email,
      IDP_USERFIRSTNAME: user.firstName,
      IDP_USERLASTNAME: user.lastName,
      IDP_NAME: user.name,
      IDP_PHOTOURL: user.photoUrl,
      IDP_PROVIDER: user.provider,
      IDP_ID: user.id,
      Ref_Domain_ID: this.page.visitor.domainID,
      ISWEB: _commonService.isMobile(),
      DEVICEDETAILS: `${browser}, version : ${browserVersion} ,OS: ${os} ,OS Version: ${osVersion}`,
      IPADDRESS: ip,
    };
    const userCode = await firstValueFrom(
      this.loginService.linkidpwithlmsaccount(link, ...this.credentials()),
    );
    // Apart from this one word, the reply is taken as the user code to sign in with.
    if (userCode !== 'notavailableinlmsdb') {
      await this.signInLMS(userCode);
      return;
    }
    // Shown before the message is awaited, so the form is already there when the message is
    // closed. This also serves an account whose stored link no longer leads to a user: he can type
    // another name.
    this.isExtScreenVisible.set(true);
    await _modalService.error('Invalid user code');
  }

  private async signInLMS(userCode: string): Promise<void> {
    try {
      await this.signOn.byName(this.page, userCode, this.returnUrl);
    } catch (error) {
      // Only a refusal is handled here. Other errors go on to the page.run that encloses the call.
      if (!(error instanceof SignOnRefused)) throw error;
      // The alert is for a visitor who is still here, but the report is made in either case.
      if (!this.hasTurned()) this._base._alertService.error(error.text);
      this.page.report(error.text, 'signInLMS');
    }
  }

  /** Whether the visitor has turned to another form, where a refusal would mislead him. */
  private readonly hasTurned = () => this.page.end.destroyed;

  /**
   * Returned as a tuple so that callers can spread it into their arguments. The values are read
   * from the session at each call, not kept.
   */
  private credentials(): [apiId: string, apiKey: string] {
    const session = this._base._appSessionObject;
    return [session.text(enAppSession.apiId), session.text(enAppSession.apiSecretKey)];
  }
}
