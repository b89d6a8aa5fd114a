import { inject, Service } from '@angular/core';
import { AppSessionObject } from '#core/app-session-object';
import type { PageVisit } from '#core/open-page';
import { readReply, type ReplyMeaning, type ReplyTable } from '#core/reply-table';
import { injectSay } from '#core/say';
import { replyText } from '#protocol/reply-text';
import { codeReplies } from '#protocol/sign-in/one-time-code';
import { isGenuineReply } from '#protocol/sign-in/paths';
import { answerOf } from '../answer-of';
import { next, panelKinds } from '../portal/panel-kinds';
import { type Identity, PortalEntry } from '../portal/portal-entry';
import { B2cUserService } from '../portal/b2c-user.service';
import { welcome } from '../sign-in-replies';

const purpose = { Flag: 'Login', Type: 'REGISTRATION' } as const;

const unknownAddress = { type: 'error', text: 'Email ID does not exist.' } as const;

const verdicts: ReplyTable = {
  expired: {
    type: 'error',
    text: 'OTP is expired. Please click on Resend OTP to receive new OTP.',
  },
  wrong: { type: 'error', text: 'OTP entered is invalid.' },
};

/** Stands for a reply that may be forged. */
const notGenuine = 'NOT_GENUINE';

/** The messages for the server's replies if the first sign-in is refused. */
const refusals: ReplyTable = {
  ...panelKinds.investor.refusals,
  ...panelKinds.investor.pinRefusals,
  [notGenuine]: { type: 'error', text: 'login_fail' },
  [next.pin]: { type: 'error', text: 'M-PIN Required' },
  [next.code]: { type: 'error', text: 'CHOOSE_PIN_AT_SIGN_IN' },
  [next.registration]: { type: 'error', text: 'Please Validate OTP to Login' },
};

/**
 * The last steps of both registrations: the code that confirms the e-mail address, and the first
 * sign-in.
 */
@Service()
export class PortalRegistration {
  private readonly portal = inject(PortalEntry);
  private readonly say = injectSay();
  private readonly session = inject(AppSessionObject);
  private readonly users = inject(B2cUserService);

  /** Whether the tenant wants the e-mail address to be confirmed with a code. */
  needsCode(): boolean {
    const key = 'rbtLoadMaintenanceMode';
    return this.session.readSettings(key)[key].toUpperCase() !== 'ON';
  }

  sentTo(email: string): ReplyMeaning {
    return { type: 'success', text: this.say('CODE_SENT', { email }), keep: true };
  }

  /**
   * Requests a code. Returns the address whose code is valid now: if the request is refused, that
   * is still the `earlier` one.
   */
  async sendotp(page: PageVisit, email: string, earlier: string): Promise<string> {
    const reply = await this.portal.requestCode(email, purpose);
    const replies: ReplyTable = {
      [codeReplies.sent]: this.sentTo(email),
      [codeReplies.unknown]: unknownAddress,
      '*': { type: 'error' },
    };
    if (page.tell(reply, replies)) return email;
    return readReply(reply, replies).meaning === unknownAddress ? '' : earlier;
  }

  /** Checks the code. Returns "complete" if the registration is finished with it. */
  async confirm(
    page: PageVisit,
    email: string,
    code: string,
  ): Promise<'no' | 'confirmed' | 'complete'> {
    const verdict = await this.portal.checkCode(email, code, purpose);
    if (verdict !== 'valid') {
      page.tell(verdict, verdicts);
      return 'no';
    }
    return (await this.portal.completeRegistration(email)) ? 'complete' : 'confirmed';
  }

  async login(page: PageVisit, identity: Identity, pin: string, email: string): Promise<void> {
    const refusal = await this.tryLogin(page, identity, pin, email);
    if (refusal !== undefined) page.tell(refusal, refusals);
  }

  /** Signs the user in. Returns undefined, or the server's message if that was refused. */
  async tryLogin(
    page: PageVisit,
    { arn, euin, userCode }: Identity,
    pin: string,
    email: string,
  ): Promise<string | undefined> {
    const { domainID } = page.visitor;
    const user = await answerOf(this.users.login(userCode, pin, domainID, arn, euin));
    if (!isGenuineReply(user)) return notGenuine;
    if (user.Message !== welcome) return replyText(user, 'Message');
    const arrival = { remember: false, userName: email, getsNews: false, says: 'login_success' };
    await this.portal.land(page, user, arrival);
    return undefined;
  }
}
