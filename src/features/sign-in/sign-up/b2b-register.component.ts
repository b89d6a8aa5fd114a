/*
 * Registers a user by e-mail address in three steps held in `step`: details, code and PIN.
 * Submitting the valid form sends the record, and an accepted reply opens the code step; an
 * accepted verdict opens the PIN step; a changed PIN ends in the event `registered`. Later
 * requests read the address from `model` again, so it must not change once the details have been
 * sent. Replies are turned into messages by tables given to `page.tell`, whose result decides
 * whether the user moves on.
 */
import { Component, computed, effect, inject, output, signal, untracked } from '@angular/core';
import { form, FormField, FormRoot, pattern } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { Entered } from '#core/leaving';
import { openPage } from '#core/open-page';
import type { ReplyTable } from '#core/reply-table';
import { injectSay } from '#core/say';
import { isOn } from '#protocol/is-on';
import { payloadKey } from '#protocol/signing/encryption';
import { readVerdict, typedCode } from '#protocol/sign-in/one-time-code';
import { replyText } from '#protocol/reply-text';
import { enAppSession } from '#protocol/session-keys';
import type { B2bOtpRequest } from '#protocol/sign-in/paths';
import { showFirstFault } from '#ui/form-row/first-fault';
import { focusFirstField } from '#ui/form-row/first-field';
import { FormRow } from '#ui/form-row/form-row';
import { needed } from '#ui/form-row/needed';
import { LoadFailed } from '#ui/load-failed/load-failed';
import type { SignInEntry } from '../login/sign-in-form';
import {
  changed,
  changeReplies,
  codeRequestReplies,
  mailed,
  verdictFaults,
} from '../passwords/password-replies';
import { registeredMail, shortEnding, withoutPlus } from '../passwords/password-rules';
import { CodeStep } from '../passwords/steps/code-step';
import { PinStep } from '../passwords/steps/pin-step';
import { B2bRegisterService } from './b2b-register.service';

/** The text fields, with the names by which browsers can fill them in. */
const texts = [
  { name: 'EmailID', autocomplete: 'email' },
  { name: 'FirstName', autocomplete: 'given-name' },
  { name: 'LastName', autocomplete: 'family-name' },
  { name: 'MobileNumber', autocomplete: 'tel' },
  { name: 'companyname', autocomplete: 'organization' },
] as const;
const lists = ['State', 'City', 'Occupation'] as const;
const pinTexts = {
  save: 'REGISTER',
  missing: 'PLEASEENTER4DIGITPIN',
  short: 'PLEASEENTER4DIGITPIN',
  different: 'FOURDIGITPINDOESNOTMATCH',
};

/** The registration by e-mail address: the user's details, the code from the mail, a PIN. */
@Component({
  selector: 'app-b2b-register',
  templateUrl: './b2b-register.component.html',
  imports: [CodeStep, FormField, FormRoot, FormRow, LoadFailed, PinStep, TranslatePipe],
})
export class B2bRegisterComponent extends BaseComponent {
  private readonly service = inject(B2bRegisterService);
  private readonly say = injectSay();

  /** The new user's name and PIN, to sign him in at once. Undefined if he must do that himself. */
  readonly registered = output<SignInEntry | undefined>();

  protected readonly page = openPage('b2bregister');
  private readonly domainID = this.page.visitor.domainID;
  protected readonly texts = texts;
  protected readonly lists = lists;
  protected readonly pinTexts = pinTexts;
  protected readonly step = signal<'details' | 'code' | 'pin'>('details');

  /**
   * The lists hold the chosen ids as strings, and '' means that nothing is chosen. userRegister()
   * turns State and City into numbers.
   */
  private readonly model = signal({
    EmailID: '',
    FirstName: '',
    LastName: '',
    MobileNumber: '',
    companyname: '',
    State: '',
    City: '',
    Occupation: '',
  });
  protected readonly details = form(
    this.model,
    (field) => {
      // Mobile number, company and occupation stay optional. A missing occupation is sent as '0'.
      for (const name of ['EmailID', 'FirstName', 'LastName', 'State', 'City'] as const) {
        needed(field[name]);
      }
      // Three patterns instead of one, so that each kind of mistake in the address has its own
      // message.
      pattern(field.EmailID, shortEnding, { message: 'EMAIL_ENDING' });
      pattern(field.EmailID, withoutPlus, { message: 'EMAIL_PLUS' });
      pattern(field.EmailID, registeredMail, { message: 'EMAIL_WRONG' });
    },
    { submission: { action: () => this.userRegister(), onInvalid: showFirstFault } },
  );
  /**
   * Returns the model during the first step and false after it, when the details have already been
   * sent.
   */
  protected readonly entered = new Entered(() => this.step() === 'details' && this.model());
  /**
   * Typing in another field replaces the whole model, but this value stays equal, so whatever
   * depends on it isn't notified. If the effect in the constructor read the model directly, it
   * would trigger itself by writing to it.
   */
  private readonly state = computed(() => this.model().State);
  protected readonly choices = {
    State: this.page.load('bindState', () => this.service.bindState(this.domainID, 'State'), []),
    City: this.page.load(
      'bindCity',
      () => {
        // Cities can only be asked for by state, so without one undefined is returned instead of a
        // request.
        const state = this.state();
        return state ? this.service.bindCity(this.domainID, 'City', state) : undefined;
      },
      [],
    ),
    Occupation: this.page.load(
      'bindOccupation',
      () => this.service.bindOccupation(this.domainID, 'Occupation'),
      [],
    ),
  };

  constructor() {
    super();
    focusFirstField();
    // A city belongs to its state, so a new state empties it. As City is required, the form can't
    // be submitted until the user has chosen again. The first run changes nothing, because City is
    // still ''.
    effect(() => {
      this.state();
      untracked(() => this.model.update((old) => ({ ...old, City: '' })));
    });
  }

  private userRegister(): Promise<void> {
    return this.page.run('userRegister', async () => {
      // Takes the three lists out, so that the spread below sends only the text fields under their
      // own names. The ids go separately and once more as one text: state 911 and city 921 without
      // an occupation give the UserMaster '911,921,0'.
      const { City, Occupation, State, ...typed } = this.model();
      const reply = await firstValueFrom(
        this.service.registeruser({
          ...typed,
          Ref_Domain_ID: this.domainID,
          Flag: 'SIGNUP',
          CompanyName: typed.companyname,
          Password: typed.EmailID,
          UserCode: typed.EmailID,
          Salutation: '6',
          MiddleName: '',
          ScreenName: '',
          Address: '',
          PhoneNumber: '',
          UserImage: '',
          StateID: Number(State),
          CityID: Number(City),
          UserMaster: [State, City, Occupation || '0'].join(),
        }),
      );
      // After a refusal, such as an address that is registered already, the user stays with his
      // details and can correct them.
      if (this.page.tell(reply, this.codeReplies())) this.step.set('code');
    });
  }

  /**
   * Replies to the registration and to a repeated request for a code. The table is built at each
   * call, because its texts contain the address that is in the model at that time. Both refusals
   * lead to the same message.
   */
  private codeReplies(): ReplyTable {
    const email = this.model().EmailID;
    const known = {
      type: 'error',
      text: `${email} ${this.say('EMAILEXISTS')}`,
      keep: true,
    } as const;
    return {
      ...codeRequestReplies(this.say('OTPSENDTO') + email),
      'Email id already exists': known,
      'User Code already exists': known,
    };
  }

  protected sendotp(): Promise<void> {
    return this.page.run('sendotp', async () => {
      const reply = await firstValueFrom(this.service.RequestOTP(this.codeRequest('SIGNUP', '')));
      // The '*' entry comes after the spread, so it replaces one of that name from codeReplies().
      // The result is ignored, as the user is at the code step already.
      this.page.tell(reply, { ...this.codeReplies(), '*': { type: 'error' } });
    });
  }

  protected validateOTP(code: string): Promise<void> {
    return this.page.run('validateOTP', async () => {
      const reply = await firstValueFrom(this.service.ValidateOTP(this.codeRequest('Login', code)));
      // The reply can't be compared with a fixed text: the verdict is worked out from it together
      // with the session's key and the code that was typed.
      const verdict = readVerdict(replyText(reply), this.apiSecretKey, code);
      const valid = { type: 'success', text: 'OTPVALIDATED', keep: true } as const;
      if (this.page.tell(verdict, { ...verdictFaults, valid })) this.step.set('pin');
    });
  }

  /**
   * Builds the request for a code as well as the one that checks it, so both name the same domain
   * and address. When a code is only requested, `code` is ''.
   */
  private codeRequest(Flag: B2bOtpRequest['Flag'], code: string): B2bOtpRequest {
    const RequestedID = this.model().EmailID;
    const own = { Ref_Domain_ID: this.domainID, RequestedID, RequestedBy: 'USEREMAIL' } as const;
    return { ...own, ...typedCode(code), Flag };
  }

  protected setpassword(pin: string): Promise<void> {
    return this.page.run('setpassword', async () => {
      const email = this.model().EmailID;
      const reply = await firstValueFrom(
        this.service.changePassword(
          {
            DomainID: this.domainID,
            Option: 'ChangePassword',
            UserCode: email,
            userEmail: email,
            OldPassword: pin,
            NewPassword: pin,
            isSecuredPassword: true,
            isUserActivated: true,
          },
          payloadKey(this.apiSecretKey),
        ),
      );
      const key = 'rbtIsLoginAfterSignUp';
      // readSettings() returns an object that has the value under the same key.
      const goesOn = isOn(this._base._appSessionObject.readSettings(key)[key]);
      const quiet = { text: '' };
      // Copies the shared entries instead of changing them. If the user must sign in himself,
      // `goesOn && quiet` is false, and spreading false adds nothing, so the usual text stays.
      const replies = {
        ...changeReplies,
        [mailed]: { ...changeReplies[mailed], ...quiet },
        // The sign-in that follows has its own message.
        [changed]: { ...changeReplies[changed], ...(goesOn && quiet) },
      };
      // Acceptance by tell() isn't enough: only the reply `changed` leads on to the mail and the
      // event.
      if (!this.page.tell(reply, replies) || replyText(reply) !== changed) return;
      // The sign-in doesn't wait for the mail. Without it, the event comes after the mail has been
      // tried, and since confirmationmail() catches its errors, a failure doesn't hold the event
      // back.
      if (goesOn) this.registered.emit({ name: email, password: pin, remember: false });
      await this.confirmationmail(email, goesOn);
      if (!goesOn) this.registered.emit(undefined);
    });
  }

  /**
   * Requests the confirmation mail. The account can be used without it, so a failure is only
   * logged.
   */
  private async confirmationmail(email: string, goesOn: boolean): Promise<void> {
    try {
      const reply = await firstValueFrom(
        this.service.confirmationmail({
          Ref_Domain_Id: this.domainID,
          User_Email: email,
          Created_By: email,
          Template: '',
          DownloadURL: this.page.visitor.domainUrl,
        }),
      );
      // A user who goes on at once gets the mail, but no message about it.
      if (replyText(reply) !== 'SEND' || goesOn) return;
      const text = this.say('MAILCONFIRMATIONLINK') + email;
      this._base._alertService.success(text, true);
    } catch (error) {
      this.page.report(error, 'confirmationmail');
    }
  }

  /**
   * A getter, so that each use reads the key that the session holds at that moment.
   */
  private get apiSecretKey(): string {
    return this._base._appSessionObject.text(enAppSession.apiSecretKey);
  }
}
