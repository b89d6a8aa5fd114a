import { Component, computed, inject, signal, ViewEncapsulation } from '@angular/core';
import {
  disabled,
  form,
  FormField,
  FormRoot,
  pattern,
  readonly,
  required,
  validate,
} from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { Device } from '#core/device/device';
import { Entered } from '#core/leaving';
import { openPage } from '#core/open-page';
import type { ReplyMeaning, ReplyTable } from '#core/reply-table';
import { codeReplies } from '#protocol/sign-in/one-time-code';
import { DayField } from '#ui/day-field/day-field';
import { onlySigns } from '#ui/fields/only-signs';
import { showFirstFault } from '#ui/form-row/first-fault';
import { FormRow } from '#ui/form-row/form-row';
import { needed } from '#ui/form-row/needed';
import { SecretRow } from '#ui/form-row/secret-row';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { answerOf } from '../answer-of';
import { registeredMail, shortEnding, withoutPlus } from '../passwords/password-rules';
import { B2cUserService } from '../portal/b2c-user.service';
import { PortalRegistration } from './portal-registration';
import { RegistrationFrame } from './registration-frame';

const texts = [
  { name: 'FirstName', label: 'REGISTER_FirstName', autocomplete: 'given-name', mode: 'text' },
  { name: 'LastName', label: 'REGISTER_LastName', autocomplete: 'family-name', mode: 'text' },
  { name: 'MobileNumber', label: 'REGISTER_MobileNumber', autocomplete: 'tel', mode: 'tel' },
  { name: 'EmailID', label: 'REGISTER_EmailID', autocomplete: 'username', mode: 'email' },
  { name: 'PinCode', label: 'POSTAL_CODE', autocomplete: 'postal-code', mode: 'text' },
] as const;

const taken = {
  type: 'error',
  text: 'Email ID already exists. You can login with this Email ID.',
} as const;
const different = 'M-pin does not match.';

function replies(sent: ReplyMeaning): ReplyTable {
  return {
    'User Code already exists': taken,
    'Email id already exists': taken,
    [codeReplies.sent]: sent,
    'The username is already taken. Please choose different username.': { type: 'error' },
    '*': { type: 'error', text: 'Please enter valid information in respective fields.' },
  };
}

/** The component's name in the error log. */
const component = 'register_template_2.component';

/** The registration of investors: their details, then a code from their mail. */
@Component({
  selector: 'app-register-template-2',
  templateUrl: './register-template-2.component.html',
  styleUrl: './registration.css',
  encapsulation: ViewEncapsulation.None,
  imports: [
    DayField,
    FormField,
    FormRoot,
    FormRow,
    LoadFailed,
    RegistrationFrame,
    SecretRow,
    TranslatePipe,
  ],
})
export class Register_Template_2Component extends BaseComponent {
  private readonly device = inject(Device);
  private readonly registration = inject(PortalRegistration);
  private readonly _registrationService = inject(B2cUserService);

  protected readonly page = openPage('registermodule', { component });
  protected readonly texts = texts;
  protected readonly component = component;
  /** The latest birthday allowed: users must be 18 by the end of this year. */
  protected readonly max = `${new Date().getFullYear() - 18}-12-31`;
  protected readonly states = this.page.load(
    'stateBind',
    () => this._registrationService.bindState(this.page.visitor.domainID, 'State'),
    [],
  );
  private readonly model = signal({
    FirstName: '',
    LastName: '',
    MobileNumber: '',
    EmailID: '',
    PinCode: '',
    birthday: '',
    state: '',
    pin: '',
    repeated: '',
  });
  private readonly codeSentTo = signal('');
  /** Whether the registration and a code were sent for the present address. */
  protected readonly isCodeSent = computed(
    () => this.codeSentTo() !== '' && this.codeSentTo() === this.model().EmailID,
  );
  protected readonly form = form(
    this.model,
    (field) => {
      // After the registration was sent, only the address can be changed, which starts a new one.
      const { FirstName, LastName, MobileNumber, PinCode, birthday, pin, repeated, state } = field;
      const sent = [FirstName, LastName, MobileNumber, PinCode, birthday, pin, repeated];
      for (const one of sent) readonly(one, { when: () => this.isCodeSent() });
      disabled(state, { when: () => this.isCodeSent() });
      for (const { name } of texts) needed(field[name]);
      for (const name of [field.FirstName, field.LastName]) onlySigns(name, 'name');
      pattern(field.EmailID, shortEnding, { message: 'EMAIL_ENDING' });
      pattern(field.EmailID, withoutPlus, { message: 'EMAIL_PLUS' });
      pattern(field.EmailID, registeredMail, { message: 'EMAIL_WRONG' });
      required(field.birthday, { message: 'FIELD_MISSING' });
      required(field.state, { message: 'STATE_MISSING' });
      required(field.pin, { message: 'M-PIN Required' });
      pattern(field.pin, /^\d{4}$/, { message: 'Please Enter 4 digit M-PIN' });
      required(field.repeated, { message: different });
      validate(field.repeated, ({ value, valueOf }) =>
        !value() || value() === valueOf(field.pin)
          ? undefined
          : { kind: 'different', message: different },
      );
    },
    { submission: { action: () => this.register(), onInvalid: () => this.sayFaults() } },
  );
  /**
   * Unsaved input, about which the page asks before it is left. After the code was sent there is no
   * need, since the sign-in may open another page.
   */
  protected readonly entered = new Entered(
    () => !this.page.busy() && !this.isCodeSent() && this.model(),
  );
  protected readonly sender = computed(() => {
    const { EmailID, FirstName, LastName, MobileNumber: MobileNo } = this.model();
    return { EmailID, FirstName, LastName, MobileNo };
  });
  /** The MPIN of the last registration that was sent. The first sign-in uses it. */
  private sentPin = '';

  /** On phones, removes all but digits from the mobile number. */
  protected numberMobile(name: string): void {
    if (name !== 'MobileNumber' || !this.device.isPhone) return;
    this.form.MobileNumber().value.update((typed) => typed.replace(/\D/g, ''));
  }

  private sayFaults(): void {
    showFirstFault(this.form);
    this._base._alertService.clear();
    const faults = this.form().errorSummary();
    const isForPin = faults.every(({ kind }) => kind === 'different');
    if (!this.model().state || isForPin) return;
    this._base._alertService.error('FIELD_MANADATORY');
    if (this.registration.needsCode()) return;
    // The user may be registered already, so a sign-in is tried. If it fails, no message is needed
    // besides those at the fields.
    void this.page.run(
      'login',
      () => this.registration.tryLogin(this.page, ...this.credentials()),
      { quiet: true },
    );
  }

  private register(): Promise<void> {
    return this.page.run('register', async () => {
      const { birthday, pin, repeated: _, state, ...typed } = this.model();
      const reply = await answerOf(
        this._registrationService.registeruser({
          ...typed,
          Date: this.birthdayText(birthday),
          Ref_Domain_ID: this.page.visitor.domainID,
          UserCode: typed.EmailID,
          UserType: 'investor',
          UserMaster: state,
          Password: pin,
          ARN: '',
          EUIN: '',
          IsSSO: false,
        }),
      );
      this.sentPin = pin;
      if (!this.page.tell(reply, replies(this.registration.sentTo(typed.EmailID)))) return;
      if (!this.registration.needsCode()) return this.login();
      // The registration sends one, too, so it counts even if the next request fails.
      this.codeSentTo.set(typed.EmailID);
      await this.requestCode();
    });
  }

  /**
   * The server expects a day from iPhones and a time from other devices. Noon is the same day in
   * nearly all time zones.
   */
  private birthdayText(day: string): string {
    const [year = '', month = '', date = ''] = day.split('-');
    return this.device.platform === 'ios'
      ? `${date}/${month}/${year}`
      : String(new Date(Number(year), Number(month) - 1, Number(date), 12));
  }

  private async requestCode(): Promise<void> {
    const email = this.model().EmailID;
    this.codeSentTo.set(await this.registration.sendotp(this.page, email, this.codeSentTo()));
  }

  protected ResendOTP(): Promise<void> {
    return this.page.run('sendotp', () => this.requestCode());
  }

  protected validateOTP(code: string): Promise<void> {
    return this.page.run('validateOTP', async () => {
      const answer = await this.registration.confirm(this.page, this.model().EmailID, code);
      if (answer !== 'no') await this.login();
    });
  }

  private login(): Promise<void> {
    return this.registration.login(this.page, ...this.credentials());
  }

  private credentials() {
    const { EmailID } = this.model();
    return [{ userCode: EmailID, arn: '', euin: '' }, this.sentPin, EmailID] as const;
  }
}
