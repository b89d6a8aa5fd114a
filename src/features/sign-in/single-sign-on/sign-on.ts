import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ADFSTokenService, type TokenClaims } from '#core/adfs-token.service';
import { AlertService } from '#core/alert.service';
import { ApiService } from '#core/api.service';
import { AppSessionObject } from '#core/app-session-object';
import { clearStorage } from '#core/clear-storage';
import { LoginService } from '#core/login.service';
import { MultiTenancy } from '#core/multi-tenancy';
import { NavigationService } from '#core/navigation.service';
import type { PageVisit } from '#core/open-page';
import { type SignIn, UserSession } from '#core/user-session';
import { WindowLeave } from '#core/window-leave';
import { cutQueries } from '#protocol/page-address';
import { enAppSession } from '#protocol/session-keys';
import { isSignedBy } from '#protocol/signing/signed-token';
import type { UserRecord } from '#protocol/sign-in/user-record';
import { refusals, signInLog, welcome } from '../sign-in-replies';

/** The single sign-on was refused. `text` is the message for the user. */
export class SignOnRefused extends Error {
  /** The name of the operation in the error log. Without it, the refusal isn't logged. */
  readonly operation: string | undefined;

  constructor(
    readonly text: string,
    options: ErrorOptions & { readonly operation?: string | undefined } = {},
  ) {
    super(text, options);
    this.operation = options.operation;
  }
}

interface Judgement {
  /** The name of the operation in the error log. Without it, a refusal isn't logged. */
  readonly operation?: string;
  readonly silence: string;
  readonly unknown?: string;
}

/** Signs in users who were already identified by another system. */
@Service()
export class SignOn {
  private readonly adfs = inject(ADFSTokenService);
  private readonly alertService = inject(AlertService);
  private readonly api = inject(ApiService);
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly loginService = inject(LoginService);
  private readonly multiTenancy = inject(MultiTenancy);
  private readonly navigation = inject(NavigationService);
  private readonly userSession = inject(UserSession);
  private readonly windowLeave = inject(WindowLeave);

  /**
   * Removes what the browser has stored about the previous user. The language is kept, and so is
   * the link from a mail that is to be opened after the sign-in.
   */
  forgetLastUser(): void {
    const language = String(enAppSession.defaultLanguage);
    clearStorage({ keep: [language, 'deeplinkReturnURL', 'deeplinkID'] });
    // His signature may have become invalid since.
    this.api.UserEmailID = this.api.UserPass = '';
  }

  /** Loads the tenant, which each sign-in needs. */
  async findTenant(): Promise<void> {
    const { domainName } = this.multiTenancy;
    await this.multiTenancy.initMultiTenancy(domainName).catch((cause: unknown) => {
      throw new SignOnRefused('TECHNICALISSUE', { cause });
    });
    // A link signs in once, so a page that the browser leaves for another protocol can't use it up.
    await firstValueFrom(this.windowLeave.whenStaying());
  }

  leave(): Promise<void> {
    return this.userSession.openSignIn();
  }

  /** Opens the first page of the user who is signed in. */
  async goHome(): Promise<void> {
    await this.findTenant();
    await this.navigation.navigate(await this.userSession.homePath());
  }

  /**
   * Signs in with a code from the company's ADFS. By default, the code is read from the page's
   * address.
   */
  async byCode(page: PageVisit, code?: string, state?: string): Promise<void> {
    await this.adfs.initADFS();
    const claims = await this.readClaims(code, state).catch((error: unknown) => {
      page.report(error, 'readCodeAndAuth');
      return undefined;
    });
    if (!claims) throw new SignOnRefused('UNABLETOFETCHTOKEN');
    this.adfs.req = { user: claims };
    const emailID = identifier(claims);
    if (!emailID) throw new SignOnRefused('Primary Claim parameter not defined in ADFS console');
    await this.byName(page, emailID);
  }

  /** Signs in by name, without a password: another system has identified the user. */
  async byName(page: PageVisit, emailID: string, returnUrl?: string): Promise<void> {
    const apiId = this.appSessionObject.text(enAppSession.apiId);
    const apiSecretKey = this.appSessionObject.text(enAppSession.apiSecretKey);
    const reply = this.loginService.sSOLoginInMobile({ emailID }, apiId, apiSecretKey);
    const user = await firstValueFrom(reply).catch((error: unknown) => {
      this.log(page, reasonOf(error));
      page.report(error, 'initialize');
      throw new SignOnRefused('TECHNICALISSUE', { operation: 'initialize' });
    });
    const target = { returnUrl, opensIndex: true };
    const operation = 'initialize';
    await this.finish(page, user, target, { operation, silence: 'UNABLETOPROCESSREQUEST' });
  }

  /**
   * Checks the server's reply. After a success, starts the session and opens the first page.
   * `silence` is the message for an empty reply, `unknown` the one for replies without a text of
   * their own.
   */
  async finish(
    page: PageVisit,
    user: UserRecord | null,
    choices: Partial<SignIn>,
    { operation, silence, unknown }: Judgement,
    module = 'SIGNIN',
  ): Promise<void> {
    const message = user?.Message ?? '';
    const isWelcome = message === welcome;
    this.log(page, message || 'SSOLOGINFAIL', module, isWelcome ? 'SUCCESS' : 'FAILED');
    if (!user || !isWelcome) {
      const refusal = refusals[message];
      const text = refusal ? (refusal.text ?? message) : message && (unknown ?? message);
      throw new SignOnRefused(text || silence, { operation });
    }
    try {
      if (page.isOvertaken(user)) return;
    } catch (cause) {
      throw new SignOnRefused('DEVICE_TAKEN_OVER', { cause });
    }
    this.alertService.success('login_success', true);
    await this.userSession.finishSignIn(page, user, {
      password: 'SSO',
      remember: false,
      userName: user.UserCode,
      ...choices,
    });
  }

  /** Logs the result of a sign-in. */
  log(page: PageVisit, result: string, module = 'SIGNIN', status = 'FAILED'): void {
    page.log({ ...signInLog, module, section: module, result, status });
  }

  private async readClaims(code?: string, state?: string): Promise<TokenClaims | undefined> {
    const reply = await firstValueFrom(this.adfs.fetchTokenUsingAuthCodeFlowMobile(code, state));
    const { access_token: token } = JSON.parse(reply) as { readonly access_token: string };
    return this.adfs.verifyAccessToken(token, isSignedBy);
  }
}

/** The error message for the log. Queries are cut off addresses, since they may contain secrets. */
export function reasonOf(error: unknown): string {
  return cutQueries((Object(error) as Partial<Error>).message ?? String(error));
}

/** The user's name. Companies have it in different claims of the token. */
function identifier(claims: TokenClaims): string {
  const [first] = ['sub', 'email', 'Sub'].map((name) => text(claims[name])).filter(Boolean);
  return first ?? text(claims['E-Mail-Addresses']).toLowerCase();
}

function text(claim: unknown): string {
  return typeof claim === 'string' || Array.isArray(claim) ? String(claim) : '';
}
