/*
 * Registers a user with the fields that the tenant has configured, in three steps held in `step`:
 * details, code and password. While the details are typed, resources look up who owns the address
 * and the mobile number, and `known` blocks the registration if that user has finished his before.
 * Submitting waits for these checks, stores the record and requests a code; a valid code opens the
 * password step, and a successful login fills `newUser`. The session itself starts only when the
 * welcome message is closed. One form serves all the steps, with `step` deciding which fields are
 * shown, required and locked.
 */
import { Component, computed, effect, inject, Injector, signal, untracked } from '@angular/core';
import { FormRoot } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, map } from 'rxjs';
import { ask } from '#core/asked-for';
import { BaseComponent } from '#core/base.component';
import { Entered } from '#core/leaving';
import { openPage } from '#core/open-page';
import type { ReplyTable } from '#core/reply-table';
import { injectSay } from '#core/say';
import { UserSession } from '#core/user-session';
import { whenEnded } from '#core/when-ended';
import { isOn } from '#protocol/is-on';
import { codeReplies } from '#protocol/sign-in/one-time-code';
import type { FoundUser, UserFieldDefinition } from '#protocol/sign-in/registration-fields';
import { replyText } from '#protocol/reply-text';
import { enAppSession } from '#protocol/session-keys';
import {
  maskedEmail,
  maskedMobile,
  mobileNumber,
  registrationRecord,
} from '#protocol/sign-in/sign-up';
import type { UserRecord } from '#protocol/sign-in/user-record';
import { recordOf } from '#protocol/sign-in/v10-record';
import { configuredFields } from '#ui/configured-form/configured-fields';
import { OpenDialog } from '#ui/dialog-frame/open-dialog';
import { focusFirstField } from '#ui/form-row/first-field';
import { ConfiguredForm } from '#ui/configured-form/configured-form';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { codeRequestReplies, verdictFaults } from '../passwords/password-replies';
import { FieldProof } from '../passwords/field-proof';
import { signInLog } from '../sign-in-replies';
import { SignupService } from '../signup.service';
import { listBelowState, loadFields } from './load-fields';

/**
 * `valid` stands after the spread, so the text of this registration wins over a shared one.
 */
const verdicts: ReplyTable = {
  ...verdictFaults,
  valid: { type: 'success', text: 'OTPVALIDATESIGNUP', keep: true },
};
const refusals: ReplyTable = {
  USERANDPASSWORDINCORRECT: { type: 'error', text: 'INCORRECTPWD' },
};
/**
 * The replies after which a code is requested, in upper case because the reply is converted before
 * the comparison. An existing address is among them: a user who was stored but never finished may
 * go on, while one who has finished is stopped by `known`.
 */
const registered = ['USERADDED', 'EMAILEXISTS', 'USERMODIFIED'];
const registeredBefore = 'User already registered, please login through Sign-in';
const codeLength = 6;
/** The fields for what is sent to the user. They aren't part of the first step. */
const secrets = ['EMAILOTP', 'PASSWORD'];

/**
 * The registration with the tenant's own fields. The user then types the code from the mail and the
 * password that was sent to him.
 */
@Component({
  selector: 'app-signup',
  templateUrl: './signup.component.html',
  imports: [ConfiguredForm, FormRoot, LoadFailed, OpenDialog, TranslatePipe],
})
export class SignupComponent extends BaseComponent {
  private readonly injector = inject(Injector);
  private readonly service = inject(SignupService);
  private readonly say = injectSay();
  private readonly userSession = inject(UserSession);

  protected readonly page = openPage('signup');
  private readonly domainID = this.page.visitor.domainID;
  protected readonly loaded = this.page.load(
    'loadFields',
    () => loadFields(this.service, this.domainID),
    { fields: [], lists: {} },
  );
  protected readonly fields = computed(() => this.loaded.value().fields);
  protected readonly step = signal<'details' | 'code' | 'password'>('details');

  /**
   * Which fields are shown. After the first step, these are the e-mail address and the code or
   * password.
   */
  protected readonly isShown = ({ controlName, type, visible }: UserFieldDefinition) => {
    // Control names are compared in upper case throughout, so their spelling in the configuration
    // doesn't matter. In the first step, a truthy `visible` keeps a field out, as do buttons and
    // the two secrets.
    const name = controlName.toUpperCase();
    if (this.step() === 'details') {
      return type.toUpperCase() !== 'BUTTON' && !visible && !secrets.includes(name);
    }
    return name === 'EMAILID' || name === (this.step() === 'code' ? 'EMAILOTP' : 'PASSWORD');
  };
  protected readonly form = configuredFields(this.fields, {
    isAsked: this.isShown,
    /** A list that depends on another field may be empty, so it isn't required. */
    isRequired: ({ isRequired, parentID }) =>
      isRequired && (!parentID || this.step() !== 'details'),
    // The later requests identify the user by this address, so it can't be edited once the code
    // has been sent.
    isLocked: ({ controlName }) =>
      controlName.toUpperCase() === 'EMAILID' && this.step() !== 'details',
    submit: () => this.submit(),
  });

  protected readonly entered = new Entered(() => this.step() === 'details' && this.form.values());

  // One signal for each value, so that changes in other fields don't trigger new requests.
  private readonly state = computed(() => this.form.valid('STATE'));
  private readonly code = computed(() => this.form.valid('EMAILOTP'));
  private readonly email = computed(() => this.form.valid('EMAILID'));

  /** The field whose values depend on the state. */
  private readonly below = computed(() => listBelowState(this.fields()));
  /** The values of that field for the chosen state. */
  protected readonly places = this.page.load(
    'masterManagement',
    () => {
      // Both signals are read before the test, so a change of either is noticed even while the
      // other is missing. Without a dependent list or a state, there is nothing to request.
      const [name, state] = [this.below()?.fieldName, this.state()];
      return name && state ? this.service.masterManagement(this.domainID, name, state) : undefined;
    },
    [],
  );
  /**
   * Adds the places under the control name of their field, so that the form finds them in the same
   * way as the lists loaded at the start.
   */
  protected readonly lists = computed(() => {
    const { lists } = this.loaded.value();
    const below = this.below();
    return below ? { ...lists, [below.controlName]: this.places.value() } : lists;
  });
  /**
   * Empty until both the country code and the number are there, so a number is never looked up
   * without its code.
   */
  private readonly mobile = computed(() => {
    const [code, number] = [this.countryCode(), this.form.valid('MOBILENUMBER')];
    return code && number && mobileNumber(code, number);
  });
  /**
   * ownerOf() receives the signals themselves, and fields are initialised from top to bottom.
   * `email` and `mobile` must therefore be declared above these two lines.
   */
  private readonly emailOwner = this.ownerOf('EMAILID', this.email);
  private readonly mobileOwner = this.ownerOf('MOBILENUMBER', this.mobile);
  /** The name of the field whose value belongs to a registered user, or "". */
  protected readonly known = computed(() => {
    // If both values belong to registered users, the address is named first. An owner who hasn't
    // finished his registration doesn't count as known and may continue.
    if (isOn(this.emailOwner.value()?.isRegistrationDone)) return 'Email ID';
    return isOn(this.mobileOwner.value()?.isRegistrationDone) ? 'Mobile No.' : '';
  });
  /**
   * Submitting waits for this to become false, because either check can still change `known`.
   */
  private readonly isChecking = computed(
    () => this.emailOwner.isLoading() || this.mobileOwner.isLoading(),
  );
  private readonly proof = new FieldProof(this.domainID, 'SIGNUP');

  constructor() {
    super();
    focusFirstField(() => this.fields().length > 0);
    // Runs when the name in `known` changes, not at each keystroke. The message is told untracked,
    // so that signals read on the way don't trigger the effect. Going from 'Email ID' to 'Mobile
    // No.' clears the first message before the second is shown.
    effect((onCleanup) => {
      if (!this.known()) return;
      untracked(() => this.tellKnown());
      onCleanup(() => this._base._alertService.clear()); // the value was corrected
    });
    // Checks the code as soon as its sixth character is typed, without a click. The step is read
    // untracked, so only a change of the code starts a check, and after a wrong one a corrected
    // code is checked again.
    effect(() => {
      const code = this.code();
      if (code.length >= codeLength && untracked(this.step) === 'code') {
        untracked(() => void this.validateOTP(code));
      }
    });
    // state() is called only to make the effect depend on it. The dependent field is tracked as
    // well, so the effect runs again once the fields have been loaded.
    effect(() => {
      this.state();
      const below = this.below()?.controlName.toUpperCase();
      // Its value belonged to the previous state.
      if (below) untracked(() => this.form.clear(below));
    });
  }

  private tellKnown(): void {
    this._base._alertService.error(
      this.say('REGISTERED_BEFORE', { field: this.say(this.known()) }),
    );
  }

  /**
   * Checks a field when the user leaves it. E-mail address and mobile number are checked elsewhere.
   */
  protected leaveField({ target }: Event): void {
    // Relies on the id of the input being the control name exactly as configured, here without
    // regard to upper case. Elements other than inputs are ignored.
    if (this.step() !== 'details' || !(target instanceof HTMLInputElement)) return;
    const field = this.fields().find(({ controlName }) => controlName === target.id);
    const name = field?.controlName.toUpperCase() ?? '';
    if (field && !['EMAILID', 'MOBILENUMBER'].includes(name)) void this.validateUser(field);
  }

  /** Tells the user that the value belongs to another one. It doesn't stop the registration. */
  private async validateUser(field: UserFieldDefinition): Promise<void> {
    const { _alertService } = this._base;
    _alertService.clearOf(field); // the message about the value before goes, one about another field stays
    const name = field.controlName.toUpperCase();
    const UserFieldValue = this.form.valid(name);
    if (!field.isDuplicateAllowed || !UserFieldValue) return;
    const check = {
      DomainID: this.domainID,
      UserFieldCode: field.id.toLowerCase(),
      UserFieldValue,
    };
    try {
      const found = await ask(this.service.checkUserFieldValue(check));
      // While the request ran, the user may have left the page or gone on to the next step, where
      // a message about this field would be out of place.
      if (this.page.end.destroyed || this.step() !== 'details') return;
      // The answer holds for the value that was sent. If the user has typed another one since, it
      // is dropped.
      if (found?.length && this.form.valid(name) === UserFieldValue) {
        _alertService.failOf(field, undefined, registeredBefore);
      }
    } catch (error) {
      this.page.report(error, 'validateUser');
    }
  }

  /**
   * Looks up the user to whom the value of a field belongs, taking the first row found. `value` is
   * passed as a function so that it is read anew inside the loader. Once the first step is over,
   * no lookup is made, and an empty value causes none either.
   */
  private ownerOf(name: string, value: () => string) {
    return this.page.load<FoundUser | undefined>(
      'checkUserFieldValue',
      () => {
        const UserFieldValue = this.step() === 'details' && value();
        if (!UserFieldValue) return undefined;
        const UserFieldCode = this.idOf(name).toLowerCase();
        const query = { DomainID: this.domainID, UserFieldCode, UserFieldValue };
        return this.service
          .checkUserFieldValue({ ...query, IsLoginField: true })
          .pipe(map((rows) => rows?.[0]));
      },
      undefined,
    );
  }

  /**
   * The form holds the Id of the chosen entry, but the number and the record need its Name. Ids
   * are compared as strings: with '7' chosen, the entry whose Id is 7 supplies the Name. Returns
   * '' if the field, its list or the entry is missing.
   */
  private countryCode(): string {
    const chosen = this.form.valid('COUNTRYCODE');
    const codes = this.lists()[this.fieldNamed('COUNTRYCODE')?.controlName ?? ''] ?? [];
    return codes.find(({ Id }) => String(Id) === chosen)?.Name ?? '';
  }

  /**
   * `name` must be given in upper case, because only the control name is converted.
   */
  private fieldNamed(name: string): UserFieldDefinition | undefined {
    return this.fields().find(({ controlName }) => controlName.toUpperCase() === name);
  }

  private idOf(name: string): string {
    return this.fieldNamed(name)?.id ?? '';
  }

  /** Opens the next step. Messages about fields of the previous one are cleared. */
  private goTo(step: 'code' | 'password'): void {
    this.step.set(step);
    this.form.tree().reset();
  }

  /**
   * The form has one submit action for all three steps, so the current step decides what it does.
   */
  private submit(): Promise<void> {
    const code = this.form.valid('EMAILOTP');
    if (this.step() === 'details') return this.sendOtpAndPassword();
    return this.step() === 'code' ? this.validateOTP(code) : this.loginProcessData();
  }

  private sendOtpAndPassword(): Promise<void> {
    return this.page.run('sendOtpAndPassword', async () => {
      // A check that has failed is made again: only that finds out whom the service knows already.
      for (const owner of [this.emailOwner, this.mobileOwner]) if (owner.error()) owner.reload();
      // A quick user can submit before the checks have ended. Their results decide whether he is
      // refused and which user id is sent, so nothing is stored until then, or at all if the wait
      // ends without success.
      if (!(await whenEnded(this.isChecking, this.injector))) return;
      if (this.known()) {
        this.tellKnown();
        return;
      }
      // At this point an owner is someone who hasn't finished registering. His id goes with the
      // record, or 0 if neither check found anybody; the owner of the address comes before that of
      // the number.
      const owner = this.emailOwner.value() ?? this.mobileOwner.value();
      const record = registrationRecord(this.fields(), this.form.values(), {
        domainID: this.domainID,
        userID: owner?.Ref_User_ID ?? 0,
        password: this._base._commonService.randomNumber(),
        countryCode: this.countryCode(),
      });
      const reply = await firstValueFrom(this.service.postFormDataForAddAndModify(record));
      // The step changes only when the record was accepted and the user has a valid code.
      // Otherwise he stays with his details and can submit them again.
      if (!registered.includes(replyText(reply).toUpperCase())) {
        this._base._alertService.error('SOMETHING_WENT_WRONG');
      } else if (await this.sendCode(`. ${this.passwordSent()}`)) this.goTo('code');
    });
  }

  /**
   * Requests a code. `more` is added to the message. Returns whether the user has a valid code now.
   */
  private async sendCode(more = ''): Promise<boolean> {
    const email = this.email();
    const reply = await this.proof.sendCode({
      Ref_User_ID: 0,
      userFieldCode: this.idOf('EMAILID').toLowerCase(),
      userFieldStartValue: email,
      isRegistrationDone: false,
    });
    const text = this.say('OTPSENDTO') + maskedEmail(email) + more;
    const isSent = this.page.tell(reply, codeRequestReplies(text));
    // If too many codes were requested, the last one is still valid.
    return isSent || replyText(reply).toLowerCase() === codeReplies.limit.toLowerCase();
  }

  private passwordSent(): string {
    const to = maskedMobile(this.form.valid('MOBILENUMBER'));
    return this.say('PWDSENDTO') + to;
  }

  /**
   * Repeats the message with the code or the one with the password. The step stays as it is, so
   * the result of sendCode() isn't needed here.
   */
  protected resendEvent(kind: 'code' | 'password'): Promise<void> {
    return this.page.run('resendEvent', async () => {
      if (kind === 'code') {
        await this.sendCode();
        return;
      }
      const reply = await firstValueFrom(
        this.service.resendPassword({
          UserFieldCode: this.idOf('EMAILID').toLowerCase(),
          UserFieldValue: this.email(),
          Ref_domain_Id: this.domainID,
        }),
      );
      // Only the length of the reply tells success: a missing or empty one counts as a failure.
      if (reply?.length) this._base._alertService.success(this.passwordSent(), true);
      else this._base._alertService.error('SOMETHING_WENT_WRONG');
    });
  }

  /**
   * Called by the submit action and by the effect that watches the code. After any verdict that
   * isn't accepted, the user stays at this step and can type another code.
   */
  private validateOTP(code: string): Promise<void> {
    return this.page.run('validateOTP', async () => {
      const verdict = await this.proof.checkCode(code);
      if (this.page.tell(verdict, verdicts)) this.goTo('password');
    });
  }

  /**
   * Holds the user between the accepted password and the closing of the welcome message. Until
   * then, his session hasn't been started.
   */
  protected readonly newUser = signal<UserRecord | undefined>(undefined);

  private loginProcessData(): Promise<void> {
    return this.page.run('loginProcessData', async () => {
      const { _alertService, _commonService } = this._base;
      if (!_commonService.isOnLine()) {
        _alertService.error('Please_check_internet_connectivity');
        return;
      }
      const reply = await firstValueFrom(
        this.service.loginProcess({
          domainID: this.domainID,
          userFieldCode: this.idOf('EMAILID').toUpperCase(),
          userFieldValue: this.email(),
          PasswordFieldCode: this.idOf('PASSWORD').toUpperCase(),
          Password: this.form.valid('PASSWORD'),
          IsAdvancedLogin: false,
          Flag: 'SIGNUP',
          isRegistrationDone: true,
          domainurl: '',
        }),
      );
      const record = recordOf(reply);
      // Both are needed: a reply that says LOGIN but has no usable record is treated as a refusal.
      if (reply?.Message !== 'LOGIN' || !record) {
        this.page.tell(reply, refusals);
        return;
      }
      // The record is copied with the address as its user code, the same value that is later
      // passed to finishSignIn() as the user name.
      this.newUser.set({ ...record, UserCode: record.Email, UserType: '' });
      _alertService.clear();
    });
  }

  /** The user has closed the welcome message: starts the session. */
  protected disableModalBox(): void {
    const record = this.newUser();
    if (!record) return;
    // Emptied before the asynchronous part begins, so a second call returns above and doesn't
    // start the session twice.
    this.newUser.set(undefined);
    void this.page.run('isLogin', async () => {
      this._base._encryptedStorage.set(enAppSession.firsttimeLogin, 1);
      this._base._alertService.success('login_success', true);
      this.page.log({ ...signInLog, result: 'SUCCEESS' });
      // The password is still in the form, because no further step has been opened since it was
      // typed.
      const password = this.form.valid('PASSWORD');
      await this.userSession.finishSignIn(this.page, record, {
        password,
        remember: 1,
        userName: record.Email,
      });
    });
  }
}
