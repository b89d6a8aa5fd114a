import { Component, computed, inject, signal, ViewEncapsulation } from '@angular/core';
import {
  disabled,
  form,
  FormField,
  FormRoot,
  pattern,
  readonly,
  required,
} from '@angular/forms/signals';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { map, type Observable, tap } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { Entered } from '#core/leaving';
import { openPage } from '#core/open-page';
import { replyText } from '#protocol/reply-text';
import {
  euinWithPrefix,
  isEuin,
  numberKinds,
  numberWithPrefix,
  paddedNumber,
  readDistributorLink,
} from '#protocol/sign-in/distributor-numbers';
import { showFirstFault } from '#ui/form-row/first-fault';
import { FormRow } from '#ui/form-row/form-row';
import { SecretRow } from '#ui/form-row/secret-row';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { mailAddress } from '../passwords/password-rules';
import { B2cUserService } from '../portal/b2c-user.service';
import { PortalRegistration } from './portal-registration';
import { RegistrationFrame } from './registration-frame';

const texts = [
  { name: 'EUIN', label: 'EUIN', autocomplete: 'off' },
  { name: 'MobileNumber', label: 'REGISTER_MobileNumber', autocomplete: 'tel' },
  { name: 'EmailID', label: 'REGISTER_EmailID', autocomplete: 'email' },
] as const;

/** What the portal may know somebody as who wants to register. */
const found: Readonly<Record<string, string>> = {
  Distributor: 'KNOWN_AS_DISTRIBUTOR',
  Employee: 'KNOWN_AS_EMPLOYEE',
  'Third Party': 'KNOWN_AS_PARTNER',
};
type UserFlag = Parameters<B2cUserService['getUserType']>[1];
const digitsOf = (text = '') => text.replace(/^\D+/, '');

/** What failures are logged under. */
const component = 'register_template_1.component';

/** Distributors come by a link that names them, and confirm their e-mail address. */
@Component({
  selector: 'app-register-template-1',
  templateUrl: './register-template-1.component.html',
  styleUrl: './registration.css',
  encapsulation: ViewEncapsulation.None,
  imports: [FormField, FormRoot, FormRow, LoadFailed, RegistrationFrame, SecretRow, TranslatePipe],
})
export class Register_Template_1Component extends BaseComponent {
  private readonly registration = inject(PortalRegistration);
  private readonly _registrationService = inject(B2cUserService);
  private readonly link = readDistributorLink(
    inject(ActivatedRoute).snapshot.params as Parameters<typeof readDistributorLink>[0],
  );

  protected readonly page = openPage('registermodule', { component });
  private readonly domainId = this.page.visitor.domainID;
  protected readonly texts = texts;
  protected readonly component = component;
  protected readonly numberKinds = numberKinds;
  private readonly model = signal({
    kind: this.link.kind,
    ARN: this.link.kind === 'RIA' ? this.link.number : digitsOf(this.link.number),
    ...identified(this.link.identifier),
    Password: '',
  });
  /** What the look-ups ask for: the fields as they were when their reader last left them. */
  private readonly settled = signal(this.model());
  protected readonly kinds = {
    EUIN: this.kindOf('EUIN', () => this.settled().EUIN && euinWithPrefix(this.settled().EUIN)),
    MobileNumber: this.kindOf('MOBILE', () => this.settled().MobileNumber),
    EmailID: this.kindOf('EMAIL', () => this.settled().EmailID),
  };
  /** What the company has told the portal of him before. */
  protected readonly stored = this.page.load('GetTempData', () => this.GetTempData(), {});
  private readonly isStored = computed(() => Object.keys(this.stored.value()).length > 0);
  private readonly linked = this.settled().ARN;
  private readonly numberAsked = computed(() => {
    const { ARN, kind } = this.settled();
    return ARN && numberWithPrefix(kind, ARN);
  });
  /** An answer for an earlier number is dropped. */
  protected readonly details = this.page.load('getdistributor', () => this.getdistributor(), []);
  protected readonly name = computed(
    () => this.stored.value().Distributor_Name ?? this.details.value()[0]?.DistributorName ?? '',
  );
  /** The number of a link that names a distributor is his; any other can be corrected. */
  private readonly isNumberKnown = computed(
    () => this.isStored() || (this.name() !== '' && this.model().ARN === this.linked),
  );
  protected readonly isNumberUnknown = computed(
    () => this.details.isReady() && !this.details.isLoading() && !this.name(),
  );
  protected readonly form = form(
    this.model,
    (field) => {
      disabled(field.kind, { when: () => this.isStored() });
      readonly(field.ARN, { when: () => this.isNumberKnown() });
      required(field.ARN, { message: 'NUMBER_MISSING' });
      required(field.EmailID, { message: 'FIELD_MISSING' });
      pattern(field.EmailID, mailAddress, { message: 'EMAIL_WRONG' });
      required(field.Password, { message: 'M-PIN Required' });
      pattern(field.Password, /^\d{4}$/, { message: 'Please Enter 4 digit M-PIN' });
    },
    { submission: { action: () => this.submit(), onInvalid: showFirstFault } },
  );
  protected readonly needsCode = this.registration.needsCode();
  private readonly codeSentTo = signal('');
  /** Another address needs another code. */
  protected readonly isCodeSent = computed(
    () => this.codeSentTo() !== '' && this.codeSentTo() === this.model().EmailID,
  );
  /** Once it is sent, the sign-in may follow by itself. */
  protected readonly entered = new Entered(
    () => !this.page.busy() && !this.isCodeSent() && this.model(),
  );
  protected readonly sender = computed(() => {
    const { EmailID, MobileNumber: MobileNo } = this.model();
    const FirstName = this.stored.value().Employee_Name ?? '';
    return { EmailID, FirstName, LastName: '', MobileNo };
  });

  /** A field was left; now the portal can be asked about it. */
  protected settle(): void {
    this.model.update((model) => {
      const [ARN, EUIN] = [paddedNumber(model.ARN), model.EUIN.trim()];
      return { ...model, ARN, EUIN };
    });
    this.settled.set(this.model());
  }

  private GetTempData() {
    const { reference } = this.link;
    if (!reference) return undefined;
    return this._registrationService.GetTempData('DISTRIBUTOR', this.domainId, reference).pipe(
      map((rows) => rows?.[0] ?? {}),
      tap((row) => {
        if (!Object.keys(row).length) return;
        this.model.update((model) => ({
          ...model,
          ARN: model.kind === 'RIA' ? paddedNumber(row.ARN ?? '') : digitsOf(row.ARN),
          EUIN: digitsOf(row.EUIN),
          MobileNumber: row.Mobile ?? '',
          EmailID: row.Email ?? '',
        }));
      }),
    );
  }

  private getdistributor() {
    const number = this.numberAsked();
    const isLinked = number === numberWithPrefix(this.link.kind, this.linked);
    // A reference says more of the link's own number than the register does.
    if (!number || this.isStored() || (this.link.reference && isLinked)) return undefined;
    return this._registrationService
      .getDistributorDetails(this.domainId, 'ARN', number)
      .pipe(map((rows) => rows ?? []));
  }

  /** Whom the portal knows by this value, as a text for beside the field. */
  private kindOf(flag: UserFlag, value: () => string) {
    const asked = computed(value);
    return this.page.load('getUserType', () => this.getUserType(flag, asked()), '');
  }

  private getUserType(flag: UserFlag, value: string): Observable<string> | undefined {
    if (!value) return undefined;
    return this._registrationService.getUserType(this.domainId, flag, value).pipe(
      map((reply) => replyText(reply)),
      tap((kind) => {
        if (kind === 'Investor') this._base._alertService.error('REGISTEREDASINVEESTOR', true);
      }),
      map((kind) => found[kind] ?? ''),
    );
  }

  private submit(): Promise<void> {
    return this.needsCode ? this.sendotp() : this.page.run('login', () => this.login());
  }

  protected sendotp(): Promise<void> {
    return this.page.run('sendotp', async () => {
      const email = this.model().EmailID;
      this.codeSentTo.set(await this.registration.sendotp(this.page, email, this.codeSentTo()));
    });
  }

  protected async validateOTP(code: string): Promise<void> {
    // The first MPIN he signs in with stays his, and may have been changed since.
    if (this.form().invalid()) {
      showFirstFault(this.form);
      return;
    }
    await this.page.run('validateOTP', async () => {
      const answer = await this.registration.confirm(this.page, this.model().EmailID, code);
      if (answer === 'no') return;
      if (answer === 'complete') this.sendEmail();
      await this.login();
    });
  }

  /** Nobody waits for the mail that welcomes him. */
  private sendEmail(): void {
    const { ARN, EmailID, EUIN } = this.model();
    const mail = { EUIN, EmailID, ARN, Ref_Domain_ID: this.domainId, UserCode: EmailID } as const;
    this._registrationService
      .sendEmail({ ...mail, UserType: 'distributor', Password: '' })
      .subscribe({ error: (error: unknown) => this.page.report(error, 'sendEmail') });
  }

  private login(): Promise<void> {
    const { ARN, EmailID, EUIN, kind, Password } = this.model();
    const arn = numberWithPrefix(kind, ARN);
    const identity = { userCode: '', arn, euin: EUIN ? euinWithPrefix(EUIN) : EmailID };
    return this.registration.login(this.page, identity, Password, EmailID);
  }
}

/** Which field the second identifier of a link belongs into. */
function identified(text: string) {
  const isMail = text.includes('@');
  return {
    EmailID: isMail ? text : '',
    MobileNumber: !isMail && !isEuin(text) ? text : '',
    EUIN: isEuin(text) ? digitsOf(text) : '',
  };
}
