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
  typedIdentifier,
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

/** The messages for values that belong to a user of the portal already, by the kind of user. */
const found: Readonly<Record<string, string>> = {
  Distributor: 'KNOWN_AS_DISTRIBUTOR',
  Employee: 'KNOWN_AS_EMPLOYEE',
  'Third Party': 'KNOWN_AS_PARTNER',
};
type UserFlag = Parameters<B2cUserService['getUserType']>[1];
const digitsOf = (text = '') => text.replace(/^\D+/, '');

/** The component's name in the error log. */
const component = 'register_template_1.component';

/**
 * The registration of distributors. They come by a link with their number and confirm their e-mail
 * address.
 */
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
  /**
   * The values that are looked up at the portal. They change when the user leaves a field, not
   * while he types.
   */
  private readonly settled = signal(this.model());
  protected readonly kinds = {
    EUIN: this.kindOf('EUIN', () => this.settled().EUIN && euinWithPrefix(this.settled().EUIN)),
    MobileNumber: this.kindOf('MOBILE', () => this.settled().MobileNumber),
    EmailID: this.kindOf('EMAIL', () => this.settled().EmailID),
  };
  /** The distributor's data that his company has sent to the portal, if the link refers to it. */
  protected readonly stored = this.page.load('GetTempData', () => this.GetTempData(), {});
  private readonly isStored = computed(() => Object.keys(this.stored.value()).length > 0);
  private readonly linked = this.settled().ARN;
  private readonly numberAsked = computed(() => {
    const { ARN, kind } = this.settled();
    return ARN && numberWithPrefix(kind, ARN);
  });
  /** The distributor's record, found by his number. */
  protected readonly details = this.page.load('getdistributor', () => this.getdistributor(), []);
  protected readonly name = computed(
    () => this.stored.value().Distributor_Name ?? this.details.value()[0]?.DistributorName ?? '',
  );
  /**
   * Whether the number is sure, so that it can't be changed: the link had it, and the distributor
   * was found.
   */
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
  /**
   * Whether a code was sent to the present address. After a change of address, another one is
   * needed.
   */
  protected readonly isCodeSent = computed(
    () => this.codeSentTo() !== '' && this.codeSentTo() === this.model().EmailID,
  );
  /**
   * Unsaved input, about which the page asks before it is left. After the code was sent there is no
   * need, since the sign-in may open another page.
   */
  protected readonly entered = new Entered(
    () => !this.page.busy() && !this.isCodeSent() && this.model(),
  );
  protected readonly sender = computed(() => {
    const { EmailID, MobileNumber: MobileNo } = this.model();
    const FirstName = this.stored.value().Employee_Name ?? '';
    return { EmailID, FirstName, LastName: '', MobileNo };
  });

  /** The user has left a field: looks its value up. */
  protected settle(): void {
    this.model.update((model) => ({
      ...model,
      ARN: paddedNumber(model.ARN),
      EUIN: typedIdentifier(model.EUIN),
      MobileNumber: typedIdentifier(model.MobileNumber),
    }));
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
    // The link's own number isn't looked up if the link refers to stored data, which is more
    // complete.
    if (!number || this.isStored() || (this.link.reference && isLinked)) return undefined;
    return this._registrationService
      .getDistributorDetails(this.domainId, 'ARN', number)
      .pipe(map((rows) => rows ?? []));
  }

  /** A message for beside the field if its value belongs to a user of the portal already. */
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
    // The form is checked again, since the MPIN may have been changed after the code was sent. The
    // one of the first sign-in becomes the user's MPIN.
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

  /** Requests the welcome mail. The page doesn't wait for it. */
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

/**
 * The link's second value is an e-mail address, an EUIN or a mobile number. Puts it into its field.
 */
function identified(text: string) {
  const isMail = text.includes('@');
  return {
    EmailID: isMail ? text : '',
    MobileNumber: !isMail && !isEuin(text) ? text : '',
    EUIN: isEuin(text) ? digitsOf(text) : '',
  };
}
