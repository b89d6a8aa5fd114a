/*
 * Signs in a visitor whose address carries a token. The server checks the token and returns
 * claims, the claims are looked up as an account, and an unknown visitor is registered from
 * reference data and then looked up again. A stage that lacks values shows the form and returns;
 * submitting it resumes at a stage chosen from `isRegistered`, `registration` and `rows`. The
 * first run, a retry and a submit all go through `goOn`, which hides the form and hands failures
 * to `attempt`. The tenant has to be loaded before the requests, since they take the domain and
 * the credentials from the session.
 */
import { afterNextRender, Component, inject, Injector, signal } from '@angular/core';
import { applyEach, form, FormField, FormRoot } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { queryValue } from '#core/file-address';
import { LoginService } from '#core/login.service';
import { MultiTenancy } from '#core/multi-tenancy';
import { openPage } from '#core/open-page';
import { distributorLink } from '#protocol/sign-in/distributor-numbers';
import { toBase64 } from '#protocol/signing/encryption';
import { environment } from '#protocol/environment';
import {
  type B2cRegistration,
  type NeededField,
  neededFields,
  type ReferenceRow,
  registrationOf,
  type TokenReply,
} from '#protocol/sign-in/jwt-sign-on';
import { replyText } from '#protocol/reply-text';
import { enAppSession } from '#protocol/session-keys';
import { showFirstFault } from '#ui/form-row/first-fault';
import { FormRow } from '#ui/form-row/form-row';
import { needed } from '#ui/form-row/needed';
import { PlainFrame } from '#ui/plain-frame/plain-frame';
import { attempt } from './attempt';
import { injectTurns, type Turn } from './in-turn';
import { SignOn, SignOnRefused } from './sign-on';
import { SsoFrame, type SsoState } from './sso-frame';

const unregistered =
  'It seems you are not in our record! We are redirecting in Registration screen to fill the few information. However this is one time activity.';

/**
 * The single sign-on for users whom a partner's site sends with a token. New users are registered.
 */
@Component({
  selector: 'app-auth-jwtsso-token',
  templateUrl: './jwt-sso-token.component.html',
  imports: [FormField, FormRoot, FormRow, PlainFrame, SsoFrame, TranslatePipe],
})
export class JwtSsoTokenComponent extends BaseComponent {
  /**
   * `ask` runs long after construction, outside an injection context, so it must pass this
   * injector to `afterNextRender`.
   */
  private readonly injector = inject(Injector);
  private readonly loginService = inject(LoginService);
  private readonly multiTenancy = inject(MultiTenancy);
  private readonly signOn = inject(SignOn);
  /**
   * Takes the digest of the address at construction, while the token is still in it. Taken later,
   * links with different tokens would count as the same link.
   */
  private readonly inTurn = injectTurns();

  readonly page = openPage('JWT SSO', {
    component: 'jwtssotoken.component',
  });
  readonly state = signal<SsoState>({ is: 'working' });
  /** The fields that the user must fill in. Empty while no input is needed. */
  protected readonly asked = signal<readonly NeededField[]>([]);
  /**
   * One text per entry of `asked`, matched by position, so `ask` has to set both together.
   */
  private readonly answers = signal({ values: [] as string[] });
  protected readonly form = form(
    this.answers,
    (field) => {
      applyEach(field.values, (value) => needed(value, 'ANSWER_MISSING'));
    },
    { submission: { action: () => this.submit(), onInvalid: showFirstFault } },
  );

  /** The query of the address, with the token. It is removed from the address. */
  private readonly query = location.search;
  /**
   * Blank until the token was accepted. The lookup, the reference data and the registration all
   * read the user from here.
   */
  private claims: TokenReply = { statusMessage: '', emailID: '', distributorId: '', userType: '' };
  /**
   * Blank for the first lookup. Once given, it is kept, because the lookup after a registration
   * sends it again.
   */
  private euin = '';
  /** A distributor's records, if there are several. He chooses one by his EUIN. */
  private rows: readonly ReferenceRow[] = [];
  /**
   * Kept while the form is open, so that `submit` can merge the answers into it.
   */
  private registration?: B2cRegistration;
  /**
   * Set once the server has added the user. From then on neither a lookup nor a submit leads to a
   * second registration.
   */
  private isRegistered = false;
  /** The name of the present request in the error log. */
  private step = '';

  constructor() {
    super();
    // The first run waits for its turn among the tabs and empties the storage. `Retry` does
    // neither.
    void this.goOn('initialize', () => this.inTurn((turn) => this.begin(turn)));
  }

  /**
   * Starts again from the token, which is still in `query` though the address has lost it. What
   * the last run gathered must go, or `submit` would resume at a stage of that run.
   */
  protected Retry(): void {
    this.rows = [];
    this.registration = undefined;
    this.isRegistered = false;
    this.euin = '';
    void this.goOn('initialize', () => this.readTokenAndAuthenticate());
  }

  protected leave(): void {
    void this._base._navigation.navigate(['/b2chome']);
  }

  /**
   * Runs a step. It ends with a session, with a form for missing values, or with an error message.
   */
  private goOn(operation: string, step: () => Promise<void>): Promise<void> {
    // Hides the form while the step runs. `submit` therefore has to read the fields before it
    // calls this method.
    this.asked.set([]);
    this.step = operation;
    return attempt(this, operation, step, (error) => {
      this.signOn.log(this.page, 'SSOLOGINFAIL', 'JWTSIGNIN');
      // `step` is read at the time of the failure, so the report names the request that was under
      // way rather than the operation that began the run.
      this.page.report(error, this.step);
      return 'TECHNICALISSUE';
    });
  }

  private async begin({ isIn }: Turn): Promise<void> {
    // The first tab has already brought a session. Going on below would empty the storage that
    // holds it.
    if (isIn) {
      await this.signOn.goHome();
      return;
    }
    // Clears all but three keys, so whatever is written below has to come after it.
    this.signOn.forgetLastUser(); // before the tenant is loaded
    localStorage.setItem('LMSver', environment.version);
    localStorage.setItem('tp', '');
    this._base._encryptedStorage.set(enAppSession.thirdPartyName, '');
    await this.readTokenAndAuthenticate();
  }

  private async readTokenAndAuthenticate(): Promise<void> {
    // Comes first, because the setting, the domain and the credentials below are read from the
    // session.
    await this.multiTenancy.initMultiTenancy(this.multiTenancy.domainName);
    // The token is valid for an hour, so it mustn't get into analytics or a copied address.
    history.replaceState(history.state, '', location.pathname);
    const { rbtJWTSSO } = this._base._appSessionObject.readSettings('rbtJWTSSO');
    const value = (name: string) => queryValue(name, this.query);
    if (rbtJWTSSO.toLowerCase() !== 'yes') {
      throw new SignOnRefused('JWT SSO is not enabled for this domain');
    }
    if (value('error')) throw new SignOnRefused(value('error_description'));
    const token = value('token');
    if (!token) throw new SignOnRefused('TOKENNOTFOUND');
    const body = { token, domainID: this.domainID };
    const claims = await firstValueFrom(
      this.loginService.sSOLoginInUsingJwtToken(body, ...this.credentials()),
    );
    // An empty reply gets a fixed message, while a failure is shown with the server's own status
    // text.
    if (!claims) throw this.refusal('UNABLETOPROCESSREQUEST');
    if (claims.statusMessage !== 'success') throw this.refusal(claims.statusMessage);
    this.claims = claims;
    await this.isUserExistInLMS();
  }

  /**
   * Looks the user up with the claims and the EUIN known so far. It ends in the form for the EUIN,
   * in a session or refusal by `finish`, or in the search for reference data. It runs again after
   * a registration.
   */
  private async isUserExistInLMS(): Promise<void> {
    this.step = 'isUserExistInLMS';
    const body = {
      DomainID: this.domainID,
      UserCode: this.claims.emailID,
      Password: '',
      ThirdPartyName: '',
      ARN: this.claims.distributorId,
      EUIN: this.euin,
      IsAdvancedLogin: true,
    };
    const user = await firstValueFrom(
      this.loginService.isUserExistInLMS(body, ...this.credentials()),
    );
    const message = user ? replyText(user) : '';
    // Unknown means no record or exactly this text. Any other text is left to `finish` to judge.
    const isUnknown = !user || message === 'User Login Failed. Please Check Username and Password.';
    if (message === 'Please Enter EUIN.') this.ask(['EUIN']);
    else if (!isUnknown || this.isRegistered) {
      // After a registration, even the answer "unknown" comes here and is refused. Otherwise
      // lookup and registration could call each other without end.
      const words = { operation: 'initiateSSOAndlogin', silence: 'SSOLOGINFAIL' };
      await this.signOn.finish(this.page, user, { opensIndex: true }, words, 'JWTSIGNIN');
    } else await this.getIndustriesReferenceData();
  }

  /**
   * Chooses by the number of rows. Without rows, the user is led to a registration page. Several
   * rows of user type D need an EUIN to choose by; in the remaining cases the first row is taken,
   * so three rows of another type register `rows[0]`.
   */
  private async getIndustriesReferenceData(): Promise<void> {
    this.step = 'getIndustriesReferenceData';
    const { emailID: email, distributorId, userType } = this.claims;
    const body = { email, distributorId, userType, domainID: this.domainID };
    const rows = await firstValueFrom(
      this.loginService.getIndustriesReferenceData(body, ...this.credentials()),
    );
    if (!rows?.length) await this.redirectToRegistrationPage();
    else if (rows.length > 1 && userType === 'D') {
      this.rows = rows;
      this.ask(['EUIN']);
    } else await this.register(this.fill(rows[0]));
  }

  private fill(row?: ReferenceRow): B2cRegistration {
    const [Password, Ref_Domain_ID] = [randomPassword(), Number(this.domainID)];
    return registrationOf(row, { Password, Ref_Domain_ID });
  }

  /** Registers the user. If values are missing, the form for them is shown first. */
  private async register(registration: B2cRegistration): Promise<void> {
    // Stored before the check, since `submit` needs it when the form is shown. The merged
    // registration passes through here again, so a value that is still blank is asked for anew.
    this.registration = registration;
    const missing = neededFields(this.claims.userType).filter((field) => !registration[field]);
    if (missing.length) {
      this.ask(missing);
      return;
    }
    this.step = 'registerUser';
    const reply = await firstValueFrom(this.loginService.b2cregisterUser(registration));
    if (replyText(reply) !== 'User added successfully') {
      throw this.refusal('REGISTRATION_REFUSED');
    }
    // Must be set before the lookup, which branches on it. The lookup is still needed, since the
    // registration itself starts no session.
    this.isRegistered = true;
    await this.isUserExistInLMS();
  }

  private ask(fields: readonly NeededField[]): void {
    this.answers.set({ values: fields.map(() => '') });
    // Clears the touched state that an earlier form has left, so that the new fields don't start
    // out with faults.
    this.form().reset();
    this.asked.set(fields);
    // The inputs exist only after the next rendering, so the focus has to wait for it.
    const lead = () => this.form.values[0]?.().focusBoundControl();
    afterNextRender({ write: lead }, { injector: this.injector });
  }

  private submit(): Promise<void> {
    const fields = this.asked();
    // Pairs fields and answers by position: `['EUIN']` with `[' E-2 ']` becomes `{ EUIN: 'E-2' }`.
    const given = Object.fromEntries(
      fields.map((field, i) => [field, (this.answers().values[i] ?? '').trim()]),
    ) as Partial<B2cRegistration>;
    this.euin = given.EUIN || this.euin; // the sign-in request needs it, too
    return this.goOn('registerUser', async () => {
      // The order of the cases matters. `registration` stays set after a successful registration,
      // and `rows` stays filled after a row was chosen, so the latest stage is tested first. The
      // last case is a lookup that asked for the EUIN before anything else was known.
      const { isRegistered, registration, rows } = this;
      if (isRegistered) await this.isUserExistInLMS();
      else if (registration) await this.register({ ...registration, ...given });
      else if (rows.length) await this.chooseRow(given.EUIN ?? '');
      else await this.isUserExistInLMS();
    });
  }

  private async chooseRow(euin: string): Promise<void> {
    const fitting = this.rows.filter(
      (row) => row.EUIN === euin && row.Distributor_ID === this.claims.distributorId,
    );
    // No match and several matches are both refused, since neither tells which record to register.
    if (fitting.length !== 1) throw this.refusal('EUIN_UNKNOWN');
    await this.register(this.fill(fitting[0]));
  }

  private async redirectToRegistrationPage(): Promise<void> {
    const { distributorId, emailID, userType } = this.claims;
    // Waits until the dialog is closed, so that the user can read it before the page changes.
    await this._base._modalService.success(unregistered);
    const link = distributorLink({ kind: 'ARN', number: distributorId, identifier: emailID });
    await this._base._navigation.navigate(userType === 'D' ? link : ['/b2cinvestorregistration']);
  }

  /**
   * Logs the failure and returns the error instead of throwing it. The `throw` at the caller lets
   * the compiler know that `claims` is set afterwards.
   */
  private refusal(text: string): SignOnRefused {
    this.signOn.log(this.page, 'SSOLOGINFAIL', 'JWTSIGNIN');
    return new SignOnRefused(text);
  }

  private get domainID(): string {
    return this._base._appSessionObject.text(enAppSession.domainID);
  }

  /**
   * Read anew for each request, because loading the tenant may change them. The pair is spread
   * into the last two arguments.
   */
  private credentials(): [apiId: string, apiKey: string] {
    const session = this._base._appSessionObject;
    return [session.text(enAppSession.apiId), session.text(enAppSession.apiSecretKey)];
  }
}

/** The password of a new account. The user doesn't need it, since he always comes with a token. */
function randomPassword(): string {
  // The prefix guarantees an upper-case letter, a lower-case letter and a digit, whatever the
  // random part holds. 18 bytes make 24 Base64 characters without padding, so the password has 27.
  return `Aa1${toBase64(crypto.getRandomValues(new Uint8Array(18)))}`;
}
