import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { ApiService } from '#core/api.service';
import { EncryptedStorage, type Stored } from '#core/encrypted-storage';
import { EventBus } from '#core/event-bus';
import { LoginService } from '#core/login.service';
import { decryptWithKey, md5Hex, payloadKey } from '#protocol/signing/encryption';
import { queryText } from '#protocol/query-text';
import { enAppSession } from '#protocol/session-keys';
import {
  type B2cCouponCheckRow,
  b2cRegister,
  type B2cSignInReply,
  type B2cSignInRequest,
  b2cuser,
} from '#protocol/sign-in/paths';
import { userSession } from '#protocol/sign-in/user-record';

/** Session values that aren't stored at the portal. */
const unknownHere: readonly unknown[] = [
  enAppSession.hideProfile,
  enAppSession.userAccessLevel,
  enAppSession.DateFormat,
];

/** Requests to sign in and out at the B2C portal. The session never stores the MPIN. */
@Service()
export class B2cLoginService {
  private readonly api = inject(ApiService);
  private readonly events = inject(EventBus);
  private readonly loginService = inject(LoginService);
  private readonly storage = inject(EncryptedStorage);

  login(
    UserCode: string,
    password: string,
    DomainID: string | number,
    ARN = '',
    EUIN = '',
    advanced = false,
  ): Observable<B2cSignInReply> {
    const isDigest = advanced && password;
    return this.api.signIn(b2cuser.signIn, (): B2cSignInRequest => ({
      DomainID,
      UserCode,
      Password: isDigest ? md5Hex(password + this.api.apiSecretKey) : password,
      ThirdPartyName: '',
      ARN,
      EUIN,
      IsAdvancedLogin: advanced,
    }));
  }

  validateRegisterationOTP(
    domainID: string | number,
    email: string,
    flag: string,
  ): Observable<string> {
    const query = { Ref_domain_Id: domainID, User_Email: email, Flag: flag };
    return this.api.getAsVisitor(queryText(b2cRegister.validateregistrationotp, query));
  }

  /** "DoaminID" is the server's spelling. */
  IsCoupanCode(
    DoaminID: string | number,
    CouponCode: string,
    UserCode: string,
  ): Observable<B2cCouponCheckRow[] | null> {
    return this.api.getAsVisitor(
      queryText(b2cRegister.CouponCode, { DoaminID, CouponCode, UserCode }),
    );
  }

  /** Stores the coupon, which is then sent with every request. An empty list removes it. */
  setCoupanSession(rows: readonly B2cCouponCheckRow[]): void {
    this.storage.set(enAppSession.couponCode, rows[0]?.couponCode ?? '');
    this.storage.set(enAppSession.logo, rows[0]?.logo ?? '');
  }

  logout(): void {
    const remember = this.storage.read(enAppSession.remember);
    const name = this.storage.read(enAppSession.username);
    const language = this.storage.read(enAppSession.defaultLanguage);
    this.storage.clear();
    // Later requests aren't signed with the user's name.
    this.api.UserEmailID = this.api.UserPass = '';
    if (remember && remember !== '0') this.setRemeberDetails(name, remember);
    this.storage.set(enAppSession.defaultLanguage, language);
    this.events.publish('signOut');
  }

  setRemeberDetails(userName: Stored, remember: Stored): void {
    this.storage.set(enAppSession.username, userName);
    this.storage.set(enAppSession.PassWord, '');
    this.storage.set(enAppSession.remember, remember);
  }

  /**
   * Stores the session. The secret that signs requests comes from the server's reply, not from the
   * form.
   */
  setUserSession(
    user: B2cSignInReply,
    password: string,
    remember: boolean,
    userName: string,
  ): Promise<void> {
    const { apiSecretKey } = this.api;
    this.loginService.forgetLastUser(user);
    const secret = user.userSSOKey && decryptWithKey(user.userSSOKey, payloadKey(apiSecretKey));
    const choices = { password: secret, remember, userName, apiSecretKey };
    for (const [key, value] of userSession(user, choices)) {
      const isLeftOut =
        unknownHere.includes(key) || (key === enAppSession.LastLoginDate && password === 'SSO');
      if (!isLeftOut) this.storage.set(key, key === enAppSession.PassWord ? '' : value);
    }
    this.storage.set(enAppSession.arn, user.ArnNumber ?? '');
    this.storage.set(enAppSession.arnName, user.ArnName ?? '');
    this.storage.set(enAppSession.euin, user.EuinNumber ?? '');
    // A mistyped partner's address leaves his name behind. The sign-out would then open his page.
    if (!this.storage.read(enAppSession.thirdPartyName)) localStorage.removeItem('tp');
    void this.loginService.getUserModules();
    return Promise.resolve();
  }
}
