import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ADFSTokenService, type TokenClaims } from '#core/adfs-token.service';
import { AlertService } from '#core/alert.service';
import { AppSessionObject } from '#core/app-session-object';
import { LoginService } from '#core/login.service';
import { MultiTenancy } from '#core/multi-tenancy';
import { NavigationService } from '#core/navigation.service';
import type { PageVisit } from '#core/open-page';
import { type SignIn, UserSession } from '#core/user-session';
import { cutQueries } from '#protocol/page-address';
import { enAppSession } from '#protocol/session-keys';
import { isSignedBy } from '#protocol/signing/signed-token';
import type { UserRecord } from '#protocol/sign-in/user-record';
import { refusals, signInLog, welcome } from '../sign-in-replies';

/** Why somebody was not signed in, as the text that he reads. */
export class SignOnRefused extends Error {
  /** Where that was, if the error log has to know. */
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
  /** What the error log calls it when somebody is refused; it hears nothing unless given. */
  readonly operation?: string;
  readonly silence: string;
  readonly unknown?: string;
}

/** Signs in somebody whom another system has vouched for. */
@Service()
export class SignOn {
  private readonly adfs = inject(ADFSTokenService);
  private readonly alertService = inject(AlertService);
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly loginService = inject(LoginService);
  private readonly multiTenancy = inject(MultiTenancy);
  private readonly navigation = inject(NavigationService);
  private readonly userSession = inject(UserSession);

  /** Nobody can be signed in before the tenant is known. */
  async findTenant(): Promise<void> {
    const { domainName } = this.multiTenancy;
    await this.multiTenancy.initMultiTenancy(domainName).catch((cause: unknown) => {
      throw new SignOnRefused('TECHNICALISSUE', { cause });
    });
  }

  /** To the sign-in, also where somebody else's session still stands. */
  async leave(): Promise<void> {
    await this.navigation.navigate(['/logout']);
  }

  /** By a code from the company's ADFS; those of the page's own address unless given. */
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

  /** By the name alone, which the service believes of somebody who has just proved who he is. */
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
   * Judges the server's reply, and opens the first page after a yes. `silence` is told for an empty
   * reply, `unknown` for a sentence that means nothing here, which is told as it is unless given.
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
    this.alertService.success('login_success', true);
    await this.userSession.finishSignIn(user, {
      password: 'SSO',
      remember: false,
      userName: user.UserCode,
      ...choices,
    });
  }

  /** Tells the event log how an attempt ended. */
  log(page: PageVisit, result: string, module = 'SIGNIN', status = 'FAILED'): void {
    page.log({ ...signInLog, module, section: module, result, status });
  }

  private async readClaims(code?: string, state?: string): Promise<TokenClaims | undefined> {
    const reply = await firstValueFrom(this.adfs.fetchTokenUsingAuthCodeFlowMobile(code, state));
    const { access_token: token } = JSON.parse(reply) as { readonly access_token: string };
    return this.adfs.verifyAccessToken(token, isSignedBy);
  }
}

/** What the log may hold of a failure: addresses without their queries. */
export function reasonOf(error: unknown): string {
  return cutQueries((Object(error) as Partial<Error>).message ?? String(error));
}

/** Which claim names the user depends on how the company set up its ADFS. */
function identifier(claims: TokenClaims): string {
  const [first] = ['sub', 'email', 'Sub'].map((name) => text(claims[name])).filter(Boolean);
  return first ?? text(claims['E-Mail-Addresses']).toLowerCase();
}

function text(claim: unknown): string {
  return typeof claim === 'string' || Array.isArray(claim) ? String(claim) : '';
}
