import {
  booleanAttribute,
  Component,
  computed,
  inject,
  input,
  output,
  signal,
} from '@angular/core';
import { form, FormField, FormRoot, pattern, required } from '@angular/forms/signals';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { AlertService } from '#core/alert.service';
import { AppSessionObject } from '#core/app-session-object';
import { EncryptedStorage } from '#core/encrypted-storage';
import { GlobalErrorHandler } from '#core/global-error-handler';
import { MultiTenancy } from '#core/multi-tenancy';
import { NavigationService } from '#core/navigation.service';
import { PageExit } from '#core/page-address';
import { environment } from '#protocol/environment';
import { isOn } from '#protocol/is-on';
import { enAppSession } from '#protocol/session-keys';
import { showFirstFault } from '#ui/form-row/first-fault';
import { focusFirstField } from '#ui/form-row/first-field';
import { FormRow } from '#ui/form-row/form-row';
import { SecretRow } from '#ui/form-row/secret-row';
import { LogginFieldDirective } from './loggin-field.directive';

export interface SignInEntry {
  readonly name: string;
  readonly password: string;
  readonly remember: boolean;
}

const missingHost =
  'ADFS Host URL is not defined in domain management, Kindly contact System administrator';
const missingClient =
  'Client ID is not defined in domain management, Kindly contact System administrator';

/** The headings of the two ways to sign in: company account, or name and password. */
const captions = {
  usual: { text: 'SIGN_IN_WITH', accounts: 'SSO', form: 'SIGNIN_WITH_USERNAMEAND_PASSWORD' },
  own: { text: 'LOGINAS', accounts: 'EMPLOYEE', form: 'OTHERSLOGINAS' },
} as const;

/** The form for name and password, with buttons for the company's accounts. */
@Component({
  selector: 'app-sign-in-form',
  templateUrl: './sign-in-form.html',
  imports: [
    FormField,
    FormRoot,
    FormRow,
    LogginFieldDirective,
    RouterLink,
    SecretRow,
    TranslatePipe,
  ],
})
export class SignInForm {
  private readonly alertService = inject(AlertService);
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly errors = inject(GlobalErrorHandler);
  private readonly multiTenancy = inject(MultiTenancy);
  private readonly navigation = inject(NavigationService);
  private readonly storage = inject(EncryptedStorage);

  readonly isBusy = input(false);
  /** The page for forgotten passwords. If it is "", the `forgotten` event is sent instead. */
  readonly forgotPage = input('/passwordmanagement');
  readonly forgotten = output<string>();
  /** The pattern for user names. */
  readonly nameRule = input(/^/);
  readonly entered = output<SignInEntry>();
  /** Whether the user first chooses between company account and form, if there are both. */
  readonly asksWay = input(false, { transform: booleanAttribute });
  /** Whether the user has chosen the form. */
  private readonly hasChosenForm = signal(false);

  protected readonly settings = this.multiTenancy.follow(() =>
    this.appSessionObject.readSettings(
      'rbtADFSSSO',
      'rbtIsCorporateEmailID',
      'rbtIsMPIN',
      'txtADFSButtonName',
      'txtADFSHostUrl',
      'txtSSOAPPID',
      'txtForgotPasswordTitle',
      'txtLoginUsernameText',
      'txtLoginUsernameWatermarkText',
    ),
  );
  /** The groups of users named above the form, as the tenant has set them. */
  protected readonly audiences = this.multiTenancy.follow(() =>
    this.appSessionObject
      .settingValues('chkLoginPopUpText')
      .filter((word) => ['Employees', 'Others', 'Associates'].includes(word)),
  );
  protected readonly isPin = computed(() => isOn(this.settings().rbtIsMPIN));
  protected readonly isCorporateMail = computed(() => isOn(this.settings().rbtIsCorporateEmailID));
  /**
   * The captions of the buttons for company accounts. Their hosts and clients are in two other
   * settings, in the same order. Where the user chooses first, a button may be without caption.
   */
  protected readonly companyAccounts = computed(() => {
    const { rbtADFSSSO, txtADFSButtonName: names, txtADFSHostUrl: hosts } = this.settings();
    const isOffered = rbtADFSSSO.toUpperCase() === 'YES' && (names || (this.asksWay() && hosts));
    return isOffered ? names.split(',') : [];
  });
  protected readonly isLoginWithUsername = computed(
    () => !this.asksWay() || !this.companyAccounts().length || this.hasChosenForm(),
  );
  /** Some clients have their own headings. */
  protected readonly captions =
    environment.showCustomText || inject(PageExit).isHost(environment.customTextSites)
      ? captions.own
      : captions.usual;
  /**
   * If so, the field is one for e-mail: browsers then remove the blank that phones add to an
   * address.
   */
  protected readonly takesOnlyMail = computed(() => !this.nameRule().test('name'));
  protected readonly form = form(
    signal<SignInEntry>({
      name: this.appSessionObject.text(enAppSession.username),
      password: this.appSessionObject.text(enAppSession.PassWord),
      remember: this.appSessionObject.flag(enAppSession.remember),
    }),
    (field) => {
      required(field.name, { message: 'SIGN_IN_NAME_MISSING' });
      pattern(field.name, () => this.nameRule(), { message: 'EMAIL_WRONG' });
      required(field.password, { message: 'SIGN_IN_PASSWORD_MISSING' });
    },
    { submission: { action: () => this.submit(), onInvalid: showFirstFault } },
  );

  constructor() {
    focusFirstField(this.isLoginWithUsername);
  }

  private submit(): Promise<void> {
    this.entered.emit(this.form().value());
    return Promise.resolve();
  }

  protected signinWithUsername(): void {
    this.hasChosenForm.set(true);
  }

  protected RedirectToADFSServer(place: number): void {
    const [host, client] = [this.settings().txtADFSHostUrl, this.settings().txtSSOAPPID].map(
      (list) => list.split(',')[place],
    );
    if (host === undefined) this.alertService.error(missingHost);
    else if (client === undefined) this.alertService.error(missingClient);
    else if (host && client) {
      this.storage.set(enAppSession.adfsHostURL, host);
      this.storage.set(enAppSession.adfsClientID, client);
      this.navigation.navigate(['/initiatesso']).catch((error: unknown) => {
        this.errors.logError(error, 'ADFS SSO', 'Auth.component', 'RedirectToADFSServer');
      });
    }
  }
}
