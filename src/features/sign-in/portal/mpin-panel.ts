import {
  afterNextRender,
  Component,
  computed,
  inject,
  Injector,
  input,
  type OnInit,
  output,
  signal,
} from '@angular/core';
import {
  type FieldTree,
  FormField,
  FormRoot,
  type TreeValidationResult,
} from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { injectHasLeft } from '#core/has-left';
import { openPage } from '#core/open-page';
import { readReply, type Replies } from '#core/reply-table';
import { B2cPasswordService } from '../passwords/b2c-password.service';
import { replyText } from '#protocol/reply-text';
import {
  distributorLink,
  identifierWithPrefix,
  numberKinds,
  numberWithPrefix,
  paddedNumber,
  typedIdentifier,
  typedMobile,
} from '#protocol/sign-in/distributor-numbers';
import {
  type B2cCouponCheckRow,
  type B2cSignInReply,
  isGenuineReply,
} from '#protocol/sign-in/paths';
import { maskedEmail } from '#protocol/sign-in/sign-up';
import { FormRow } from '#ui/form-row/form-row';
import { SecretRow } from '#ui/form-row/secret-row';
import { PageLink } from '#ui/page-link';
import { answerOf } from '../answer-of';
import { mpinCodeReplies, pinReplies, pinTexts } from '../passwords/mpin-replies';
import { changed, codeVerdicts } from '../passwords/password-replies';
import { refusals, welcome } from '../sign-in-replies';
import { B2cUserService } from './b2c-user.service';
import { distributorLog, next, panelKinds, unknown } from './panel-kinds';
import { panelForm, type PanelStep } from './panel-form';
import { type CodePurpose, type Identity, PortalEntry } from './portal-entry';
import { identifierKinds, injectRemember, nothing, type PanelEntry } from './remembered';

const forPin: CodePurpose = { Flag: 'ForgotPassword', Type: 'ForgotPassword' };
const forRegistration: CodePurpose = { Flag: 'ForgotPassword', Type: 'REGISTRATION' };
const refused = { '*': { type: 'error', text: 'login_fail' } } as const;
const registrationVerdicts = {
  ...codeVerdicts,
  expired: { type: 'error', text: 'Please Click Resend OTP and Validate OTP', keep: true },
} as const;

type Faults = Promise<TreeValidationResult>;

/**
 * The sign-in form for one kind of customer. It asks for his address or number, then for his MPIN.
 * Without one, he gets a code and chooses a new MPIN.
 */
@Component({
  selector: 'app-mpin-panel',
  templateUrl: './mpin-panel.html',
  imports: [FormField, FormRoot, FormRow, PageLink, SecretRow, TranslatePipe],
  host: { class: 'narrow', '[attr.id]': 'plan().ids.panel' },
})
export class MpinPanel extends BaseComponent implements OnInit {
  private readonly codeService = inject(B2cPasswordService);
  private readonly hasLeft = injectHasLeft();
  private readonly injector = inject(Injector);
  private readonly portal = inject(PortalEntry);
  private readonly rememberDistributor = injectRemember();
  private readonly userService = inject(B2cUserService);

  readonly kind = input.required<keyof typeof panelKinds>();
  /** The stored values of the last sign-in. */
  readonly remembered = input(nothing);
  /** Whether the user is choosing a new MPIN because he forgot the old one. */
  readonly forgotten = output<boolean>();

  protected readonly page = openPage('b2chome');
  protected readonly plan = computed(() => panelKinds[this.kind()]);
  protected readonly numberKinds = numberKinds;
  protected readonly identifierKinds = identifierKinds;
  protected readonly buttons = {
    who: 'CONTINUE',
    pin: 'SIGN_IN',
    code: 'SIGN_IN',
    registration: 'CHECK_CODE',
  } as const;
  protected readonly step = signal<PanelStep>('who');
  private readonly entry = signal<PanelEntry>(nothing);
  protected readonly form = panelForm(this.entry, this.step, this.kind, () => {
    this._base._alertService.clear(); // the message of the last try
    return this.steps[this.step()]();
  });
  /** The e-mail address for a distributor's codes. It comes from the server, he doesn't type it. */
  private readonly knownEmail = signal('');
  private readonly email = computed(() =>
    this.kind() === 'distributor' ? this.knownEmail() : this.entry().email.trim(),
  );
  /** Whether a code was sent in this step. */
  protected readonly isSent = signal(false);
  protected readonly address = computed(() => maskedEmail(this.email(), 2));
  protected readonly registration = computed(() => {
    if (this.kind() === 'investor') return '/b2cinvestorregistration';
    const entry = this.entry();
    return distributorLink({ ...entry, identifier: identifierOf(entry) })
      .map(encodeURIComponent)
      .join('/')
      .replace('%2F', '/');
  });
  private readonly steps: Record<PanelStep, () => Faults> = {
    who: () => this.run('validate', () => this.validate()),
    pin: () => this.run('login', () => this.signIn()),
    code: () => this.run('validateotp', () => this.validateotp()),
    registration: () => this.run('validateRegisterationOTP', () => this.validateRegisterationOTP()),
  };

  ngOnInit(): void {
    this.entry.set(this.remembered());
  }

  private run<Result>(name: string, action: () => Promise<Result>): Promise<Result | undefined> {
    return this.page.run(name, action, { quiet: this.hasLeft });
  }

  /** Tells what a reply means, but no refusal to a visitor who has left. */
  private tell(reply: unknown, replies: Replies): boolean {
    const isRefused = readReply(reply, replies).meaning.type !== 'success';
    return !(isRefused && this.hasLeft()) && this.page.tell(reply, replies);
  }

  /** Checks the typed code. Only a visitor who is still here reads whether it is right. */
  private async checkCode(purpose: CodePurpose, replies: Replies): Promise<boolean> {
    const code = this.entry().code.trim();
    const verdict = await this.portal.checkCode(this.email(), code, purpose);
    return this.hasLeft() ? verdict === 'valid' : this.page.tell(verdict, replies);
  }

  /** Opens another page, unless the visitor has done so himself. */
  private async leadTo(words: readonly string[]): Promise<void> {
    if (!this.hasLeft()) await this._base._navigation.navigate(words);
  }

  private identity(): Identity {
    const { email, kind, number, identifier } = this.entry();
    return this.kind() === 'investor'
      ? { userCode: email.trim(), arn: '', euin: '' }
      : {
          userCode: '',
          arn: numberWithPrefix(kind, number),
          euin: identifierWithPrefix(identifier),
        };
  }

  /** Sends the user's address or number. The reply tells which step is next. */
  private async validate(): Faults {
    this.entry.update((entry) => ({
      ...entry,
      number: paddedNumber(entry.number),
      identifier: identifierOf(entry),
    }));
    const user = await this.portal.ask(this.identity()).catch((error: unknown) => {
      this.page.report(error, 'validate');
    });
    if (this.hasLeft()) return;
    if (!user) {
      this.tell('', refused);
      return;
    }
    const { Message } = user;
    this.knownEmail.set(replyText(user, 'Email'));
    if ([next.pin, unknown].includes(Message)) this.logDistributor('VALIDATE', Message);
    if (Message === next.pin) this.goTo('pin');
    else if (Message === next.code) {
      this.goTo('code');
      this.isSent.set(true);
      if (this.plan().asksAgain) await this.requestOTP(forPin);
    } else if (Message === next.registration) {
      this.goTo('registration');
      await this.requestOTP(forRegistration);
    } else if (Message === unknown && this.kind() === 'distributor') await this.register();
    else this.tell(Message, this.plan().refusals);
  }

  /**
   * Opens the registration. The request before makes the server prepare the distributor's data. If
   * it fails, the form is empty.
   */
  private async register(): Promise<void> {
    const { arn, euin } = this.identity();
    const { domainID } = this.page.visitor;
    const asked = this.codeService.Checktempdata('DISTRIBUTOR', domainID, '', arn, euin);
    await answerOf(asked).catch((error: unknown) => {
      this.page.report(error, 'Checktempdata');
    });
    await this.leadTo(distributorLink(this.entry()));
  }

  /** Signs in with the MPIN. Right after a change of the MPIN, the sign-in isn't logged. */
  private async signIn(isChosenNow = false): Faults {
    const user = await this.portal
      .ask(this.identity(), this.entry().pin)
      .catch((error: unknown) => {
        this.page.report(error, 'login');
      });
    if (!user || !isGenuineReply(user)) {
      this.tell('', refused);
      return;
    }
    if (user.Message === welcome) return isChosenNow ? this.land(user) : this.enter(user);
    if (!isChosenNow && !(user.Message in refusals)) this.logDistributor('LOGIN', user.Message);
    this.tell(user.Message, this.plan().pinRefusals);
  }

  /** Checks the coupon before the sign-in. If it is invalid, the user can correct it. */
  private async enter(user: B2cSignInReply): Faults {
    const { coupon: code, hasCoupon } = this.entry();
    if (this.kind() === 'investor' || !hasCoupon) return this.greet(user);
    const coupon = await this.portal.checkCoupon(code.trim(), user.Email);
    if (!coupon || coupon.ccresponse === 'Invalid Coupon Code') {
      return fault(this.form.coupon, 'COUPON_INVALID');
    }
    if (coupon.ccresponse) this.tell(coupon.ccresponse, { '*': { type: 'error', keep: true } });
    else await this.greet(user, { couponCode: code.trim(), ...coupon });
  }

  private greet(user: B2cSignInReply, coupon?: B2cCouponCheckRow): Promise<void> {
    this.logDistributor('LOGIN', user.Message);
    return this.land(user, coupon);
  }

  private async land(user: B2cSignInReply, coupon?: B2cCouponCheckRow): Promise<void> {
    const { email, remember } = this.entry();
    const store = () => {
      this._base._commonService.isLoginSuccess = true;
      this.rememberDistributor({ ...this.entry(), remember, hasCoupon: Boolean(coupon) });
      this.portal.forgetPartner(); // another tab may have opened a partner's page since
    };
    await this.portal.land(this.page, user, { remember, userName: email.trim(), coupon, store });
  }

  /** Checks the code first, then the new MPIN. If that has a fault, the code can be used again. */
  private async validateotp(): Faults {
    const { fresh, repeated } = this.entry();
    if (!(await this.checkCode(this.plan().checkedAs, codeVerdicts))) return;
    if (!fresh) return fault(this.form.fresh, pinTexts.missing);
    if (!repeated) return fault(this.form.repeated, pinTexts.missing);
    if (fresh.length < 4) return fault(this.form.fresh, pinTexts.short);
    if (fresh !== repeated || fresh.length > 4) {
      // Emptied, since the message is shown until this field changes, even if the other one is
      // corrected.
      this.entry.update((entry) => ({ ...entry, repeated: '' }));
      return fault(this.form.repeated, pinTexts.different);
    }
    const reply = await this.portal.changePin(this.email(), fresh);
    if (!this.tell(reply, pinReplies(this.plan().pinChanged))) return;
    if (replyText(reply) !== changed) {
      this.page.after(500, () => void this.leadTo(['/logout']));
      return;
    }
    this.entry.update((entry) => ({ ...entry, pin: fresh, hasCoupon: false }));
    this.goTo('pin'); // if the sign-in fails, the user can try again there
    if (this.kind() === 'distributor') await this.portal.completeRegistration(this.email());
    return this.signIn(true);
  }

  private async validateRegisterationOTP(): Faults {
    if (!(await this.checkCode(forRegistration, registrationVerdicts))) return;
    const isComplete = await this.portal.completeRegistration(this.email());
    if (isComplete && this.kind() === 'distributor') this.sendEmail();
    this.goTo('pin');
  }

  /** Requests the welcome mail for a distributor. The page doesn't wait for it. */
  private sendEmail(): void {
    const { identifier, number } = this.entry();
    const mail = {
      EUIN: identifier,
      EmailID: this.email(),
      ARN: number,
      Ref_Domain_ID: this.page.visitor.domainID,
      UserCode: this.email(),
      UserType: 'distributor',
      Password: '',
    } as const;
    this.userService.sendEmail(mail).subscribe({
      error: (error: unknown) => this.page.report(error, 'sendEmail'),
    });
  }

  private async requestOTP(purpose: CodePurpose): Promise<void> {
    const reply = await this.portal.requestCode(this.email(), purpose);
    if (this.tell(reply, mpinCodeReplies)) this.isSent.set(true);
    this.form.code().reset(); // an empty field isn't a fault yet
    this.form.code().focusBoundControl();
  }

  protected resend(): Promise<void> {
    const purpose = this.step() === 'registration' ? forRegistration : forPin;
    return this.run('requestOTP', () => this.requestOTP(purpose));
  }

  protected async forgotMpin(): Promise<void> {
    if (!this._base._commonService.isOnLine()) {
      this._base._alertService.error('Please_check_internet_connectivity', true);
      return;
    }
    this.goTo('code');
    this.forgotten.emit(true);
    await this.resend();
  }

  protected reset(): void {
    this.entry.set(nothing);
    this._base._alertService.clear();
    this.goTo('who');
  }

  /** Opens a step. Codes and MPINs from the previous one are removed. */
  private goTo(step: PanelStep): void {
    if (this.page.end.destroyed) return; // what the visitor has begun here still goes on
    this.entry.update((entry) => ({ ...entry, code: '', fresh: '', repeated: '' }));
    this.step.set(step);
    this.isSent.set(false);
    this.forgotten.emit(false);
    this.form().reset();
    const who = this.kind() === 'distributor' ? 'number' : 'email';
    const first = { who, pin: 'pin', code: 'code', registration: 'code' } as const;
    const focus = () => this.form[first[step]]().focusBoundControl();
    afterNextRender({ write: focus }, { injector: this.injector });
  }

  private logDistributor(step: 'VALIDATE' | 'LOGIN', message: string): void {
    if (this.kind() === 'distributor') this.page.log(distributorLog(step, message));
  }
}

function identifierOf({ identifier, identifierKind }: PanelEntry): string {
  return identifierKind === 'Mobile No.' ? typedMobile(identifier) : typedIdentifier(identifier);
}

/** Focuses the field and returns a fault to show beside it. */
function fault(fieldTree: FieldTree<string>, message: string): TreeValidationResult {
  fieldTree().focusBoundControl();
  return { kind: 'refused', message, fieldTree };
}
