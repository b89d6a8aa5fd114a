/*
 * Lets a user who has forgotten his password prove himself by a code and then choose a new one.
 * The steps component emits the name, the code and the new password; inherited methods take the
 * first two, and this class supplies the change and the way out. Where the tenant's own service is
 * offered, a password is mailed instead of a code. Which page follows depends on whose session the
 * browser holds at that moment.
 */
import { Component, inject } from '@angular/core';
import { openPage } from '#core/open-page';
import type { ReplyTable } from '#core/reply-table';
import type { FoundUser } from '#protocol/sign-in/registration-fields';
import { injectSay } from '#core/say';
import { UserSession } from '#core/user-session';
import { replyText } from '#protocol/reply-text';
import { enAppSession } from '#protocol/session-keys';
import { checkTaken } from '#protocol/says-no';
import { PlainFrame } from '#ui/plain-frame/plain-frame';
import { answerOf } from '../answer-of';
import { FieldPasswordPage } from './field-password-page';
import { injectFollow, injectSignInCheck, replyOr } from './shared-password';
import type { NewPassword } from './steps/password-step';
import { PasswordSteps } from './steps/password-steps';

const passwordChanged = { type: 'success', text: 'PASSWORD_CHANGED', keep: true } as const;
/**
 * The empty key also serves a lost reply, for which changePassword substitutes "" once a sign-in
 * has worked. "unproven" is set by changePassword itself.
 */
const changeReplies: ReplyTable = {
  0: passwordChanged,
  '': passwordChanged,
  USERPASSWORDUPDATED: passwordChanged,
  unproven: { type: 'error', text: 'OTPENTEREDISINVALID', keep: true },
};

/** The page for a forgotten password of a user who is known by e-mail address or mobile number. */
@Component({
  selector: 'app-forgotpassword',
  template: `
    <app-plain-frame [title]="title">
      <app-password-steps
        [isBusy]="page.busy()"
        [mayMailPassword]="ownService.isOffered()"
        [name]="name()"
        [step]="step()"
        (cancelled)="cancelForgotPassword()"
        (chosen)="changePassword($event)"
        (entered)="validateRequestedOTP($event)"
        (named)="RequestPassword($event)"
        (resend)="RequestPassword($event)"
      />
    </app-plain-frame>
  `,
  imports: [PasswordSteps, PlainFrame],
})
export class ForgotPasswordComponent extends FieldPasswordPage {
  protected readonly title =
    this._base._appSessionObject.readSettings('txtForgotPasswordTitle').txtForgotPasswordTitle ||
    'FORGOTPASSWORD';

  /**
   * The name is passed as a function, because it is read only when a check runs, after the user
   * has typed it.
   */
  private readonly accepts = injectSignInCheck(() => this.name());
  private readonly follow = injectFollow();
  private readonly say = injectSay();
  private readonly userSession = inject(UserSession);
  /**
   * Read once, when the page is created. Cancelling compares it with the later state to notice a
   * sign-in made in the meantime.
   */
  private readonly wasSignedIn = this._base._appSessionObject.isSignedIn();

  /**
   * The page is opened before super, which needs it. The field initialisers above run after super
   * returns, so they can use _base.
   */
  constructor() {
    const page = openPage('forgotpassword');
    super(page, { flag: 'FORGOTPASSWORD', proven: 'OTPVALIDATED' });
  }

  protected sentText(): string {
    return this.say('OTPSENDTO') + this.name();
  }

  protected override prove(user: FoundUser): Promise<void> {
    return this.ownService.isOffered() ? this.mailPassword(user) : super.prove(user);
  }

  /** Has a password mailed by the tenant's own service, or else by the learning service. */
  private async mailPassword({ Ref_User_ID, userFieldStartValue }: FoundUser): Promise<void> {
    const values = { strUserCode: '', strEmailID: userFieldStartValue };
    // Only the text "true" counts as mailed. Any other answer leads to the learning service.
    const isMailed = (await this.ownService.ask('/ForgotPassword', values)) === 'true';
    if (!isMailed) {
      const event = {
        EventStatus: 'success',
        Event_Identifier: 'EVT_USER_FORGOT_PASSWORD',
        TriggerBy_User: Ref_User_ID,
        TriggerFor_User: Ref_User_ID,
        TriggerOn_Object: null,
      } as const;
      const { domainID } = this.page.visitor;
      checkTaken(await answerOf(this.signupService.triggerPassword(event, domainID, false)));
      // Leaves for the sign-in after a delay, while the message below is shown at once.
      this.page.after(6000, () => this.cancelForgotPassword());
    }
    this._base._alertService.success('YOURPASSWORDHASBEENMAILEDTOEMAIL');
  }

  protected changePassword({ fresh }: NewPassword): Promise<void> {
    return this.page.run('changePassword', async () => {
      const owner = { ref_User_ID: this.user?.Ref_User_ID ?? 0, UserEmail: this.name() };
      const own = { ...owner, userCurrentPasswordValue: '', IsEventTrigger: true };
      // If the reply is lost, a sign-in with the new password decides: when it is accepted, ""
      // stands for the reply and counts as success.
      const reply = await replyOr('', this.managePassword(own, fresh), () => this.accepts(fresh));
      // Number("") is 0 and a word gives NaN, so both are looked up unchanged, while "3" would
      // become "unproven".
      const word = replyText(reply);
      // The server replies with a number above 0 if there was no valid code.
      if (!this.page.tell(Number(word) > 0 ? 'unproven' : word, changeReplies)) return;
      // His own session is signed with the old password; somebody else's goes on in another tab.
      const session = this._base._appSessionObject;
      const isOwn = session.text(enAppSession.id) === String(owner.ref_User_ID);
      // Done before either page change. For somebody else's password it empties the stored one,
      // and also the stored name if that differs and nobody is signed in.
      this.follow(fresh, this.name(), isOwn);
      if (isOwn) void this._base._navigation.navigate(['/logout']);
      else void this.userSession.openSignIn();
    });
  }

  /**
   * A session that existed when the page was opened doesn't count as somebody else's, so that user
   * goes to /login.
   */
  protected cancelForgotPassword(): void {
    // The sign-in itself would lead to the home of whoever has signed in since, in another tab.
    const isOthers = this._base._appSessionObject.isSignedIn() && !this.wasSignedIn;
    if (isOthers) void this.userSession.openSignIn();
    else void this._base._navigation.navigate(['/login']);
  }
}
