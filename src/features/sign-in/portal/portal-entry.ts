import { inject, Service } from '@angular/core';
import { AlertService } from '#core/alert.service';
import { AppSessionObject } from '#core/app-session-object';
import { EncryptedStorage } from '#core/encrypted-storage';
import { MultiTenancy } from '#core/multi-tenancy';
import type { PageVisit } from '#core/open-page';
import { UserSession } from '#core/user-session';
import { B2cPasswordService } from '../passwords/b2c-password.service';
import { replyText } from '#protocol/reply-text';
import { enAppSession } from '#protocol/session-keys';
import { readVerdict, typedCode } from '#protocol/sign-in/one-time-code';
import type { B2cCouponCheckRow, B2cOtpRequest, B2cSignInReply } from '#protocol/sign-in/paths';
import { payloadKey } from '#protocol/signing/encryption';
import { answerOf } from '../answer-of';
import { B2cSignInService } from './b2c-sign-in.service';

/**
 * Identifies a user of the portal: an investor by his e-mail address, a distributor by his numbers.
 */
export interface Identity {
  readonly userCode: string;
  readonly arn: string;
  readonly euin: string;
}

/** The purpose of a code, for which the server has two fields. */
export type CodePurpose = Pick<B2cOtpRequest, 'Flag' | 'Type'>;

interface Arrival {
  readonly remember: boolean;
  readonly userName: string;
  /** The coupon, if one was checked for this sign-in. */
  readonly coupon?: B2cCouponCheckRow;
  readonly getsNews?: boolean;
  /** The text of the welcome message, if not the usual one. */
  readonly says?: string;
  /** Stores what this way in remembers besides, before the session begins. */
  readonly store?: () => void;
}

/** The steps that the sign-in, the registrations and the page for a new MPIN have in common. */
@Service()
export class PortalEntry {
  private readonly alerts = inject(AlertService);
  private readonly codes = inject(B2cPasswordService);
  private readonly session = inject(AppSessionObject);
  private readonly signInService = inject(B2cSignInService);
  private readonly storage = inject(EncryptedStorage);
  private readonly tenancy = inject(MultiTenancy);
  private readonly userSession = inject(UserSession);

  /** Removes a partner's name and logo, since the portal's own page shows the tenant's. */
  forgetPartner(): void {
    localStorage.setItem('tp', '');
    this.storage.set(enAppSession.thirdPartyName, '');
    this.tenancy.loadLogoManagement();
  }

  /**
   * Signs in. Without an MPIN, the server only tells whether it knows the user, and what to ask
   * next.
   */
  ask({ userCode, arn, euin }: Identity, pin = ''): Promise<B2cSignInReply> {
    const { rbtAPIRequestMode } = this.session.readSettings('rbtAPIRequestMode');
    const isAdvanced = pin !== '' && rbtAPIRequestMode === 'Advance';
    return answerOf(this.signInService.login(userCode, pin, this.domainID, arn, euin, isAdvanced));
  }

  requestCode(email: string, purpose: CodePurpose): Promise<unknown> {
    return answerOf(this.codes.RequestOTP(this.codeRecord(email, '', purpose)));
  }

  async checkCode(
    email: string,
    code: string,
    purpose: CodePurpose,
  ): Promise<ReturnType<typeof readVerdict>> {
    const reply = await answerOf(this.codes.ValidateOTP(this.codeRecord(email, code, purpose)));
    return readVerdict(replyText(reply), this.secretKey, code);
  }

  private codeRecord(email: string, code: string, purpose: CodePurpose): B2cOtpRequest {
    return {
      RequestedID: email,
      RequestedBy: 'USEREMAIL',
      Ref_Domain_ID: this.domainID,
      ...purpose,
      ...typedCode(code),
      ...(purpose.Flag === 'ForgotPassword' && { IVPlainOTP: code }),
    };
  }

  changePin(userEmail: string, pin: string): Promise<unknown> {
    const request = {
      DomainID: this.domainID,
      Option: 'ChangePassword',
      UserCode: '',
      OldPassword: pin,
      NewPassword: pin,
      userEmail,
      isSecuredPassword: true,
    } as const;
    return answerOf(this.codes.changePassword(request, payloadKey(this.secretKey)));
  }

  /**
   * Tells the server that the address is confirmed. Returns whether the registration is complete.
   */
  async completeRegistration(email: string): Promise<boolean> {
    const reply = await answerOf(
      this.signInService.validateRegisterationOTP(this.domainID, email, 'VALIDATE'),
    );
    return replyText(reply).trim().toUpperCase() === 'VALIDATE';
  }

  async checkCoupon(code: string, email: string): Promise<B2cCouponCheckRow | undefined> {
    const rows = await answerOf(this.signInService.IsCoupanCode(this.domainID, code, email));
    return rows?.[0];
  }

  /**
   * Starts the session after the server has accepted the user, and opens the home page. The coupon
   * of an earlier session is removed.
   */
  async land(page: PageVisit, user: B2cSignInReply, arrival: Arrival): Promise<void> {
    if (page.isOvertaken(user)) return;
    const { coupon, getsNews, remember, says = 'LOGINSUCCEESS', store, userName } = arrival;
    store?.();
    this.alerts.success(says, true);
    this.storage.set(enAppSession.firsttimeLogin, 1);
    const hadCoupon = this.session.text(enAppSession.isCouponCode) === 'true';
    this.storage.set(enAppSession.isCouponCode, String(Boolean(coupon)));
    if (coupon?.logo || hadCoupon) {
      // The logo of the coupon's owner is shown like a partner's, until the user signs in without
      // the coupon.
      const name = coupon?.logo ? coupon.couponCode : '';
      this.storage.set(enAppSession.thirdPartyName, name);
      this.storage.set(enAppSession.tpLogoUrl, coupon?.logo);
    }
    this.tenancy.loadLogoManagement();
    await this.userSession.finishSignIn(page, user, {
      password: '',
      getsNews,
      store: async () => {
        this.signInService.setCoupanSession(coupon ? [coupon] : []);
        await this.signInService.setUserSession(user, '', remember, userName);
      },
      opensIndex: true,
    });
  }

  private get domainID(): string {
    return this.session.text(enAppSession.domainID);
  }

  private get secretKey(): string {
    return this.session.text(enAppSession.apiSecretKey);
  }
}
