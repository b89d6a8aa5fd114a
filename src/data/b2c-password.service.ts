/*
 * Sends the requests for one-time codes, password changes and a check of temporary data. Codes and
 * passwords travel in POST bodies, the check in the address. Only `changePassword` encrypts
 * anything here, with a key that the caller must supply.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { encryptWithKey } from '#protocol/encryption';
import { queryText } from '#protocol/query-text';
import { loginModule, passwordmanagement } from '#protocol/sign-in';

/**
 * Fields besides the two codes are allowed and sent along unchanged.
 */
interface OtpCheck {
  readonly PlainOTP?: string;
  readonly IVPlainOTP?: string;
  readonly [field: string]: unknown;
}

interface PasswordChange {
  readonly OldPassword?: string;
  readonly NewPassword?: string;
  readonly UserCode?: string;
  readonly userEmail?: string;
  readonly [field: string]: unknown;
}

/** One-time codes and passwords of the B2C portal. */
@Service()
export class B2cPasswordService extends BaseService {
  RequestOTP(body: unknown): Observable<unknown> {
    return this.api.post('v1/B2CUser/RequestOTP', body);
  }

  /** With the second form of the code, that one is sent in place of the first. */
  ValidateOTP(body: OtpCheck, usesIV = false): Observable<unknown> {
    // A copy is made, so the caller's body keeps its first code. For example, `PlainOTP` "a" and
    // `IVPlainOTP` "b" are sent as "b" in both fields.
    const sent = usesIV ? { ...body, PlainOTP: body.IVPlainOTP } : body;
    return this.api.post('v1/B2CUser/ValidateOTP', sent);
  }

  /** Encrypts what identifies the user, and both passwords, with the payload key. */
  changePassword(body: PasswordChange, key: string): Observable<unknown> {
    const { OldPassword = '', NewPassword = '', UserCode, userEmail } = body;
    // The encrypted fields must follow `...body`, since later properties win; the other way round,
    // the plain values would be sent. A missing password is encrypted as empty text, while a
    // missing code or e-mail address adds no field.
    return this.api.post(passwordmanagement.changePassword, {
      ...body,
      OldPassword: encryptWithKey(OldPassword, key),
      NewPassword: encryptWithKey(NewPassword, key),
      ...(UserCode && { UserCode: encryptWithKey(UserCode, key) }),
      ...(userEmail && { userEmail: encryptWithKey(userEmail, key) }),
    });
  }

  Checktempdata(
    Flag: string,
    Ref_Domain_Id: string | number,
    User_Email: string,
    ARN: string,
    EUIN: string,
  ): Observable<unknown> {
    const query = { Flag, Ref_Domain_Id, User_Email, ARN, EUIN };
    return this.api.get(queryText(loginModule.checkTempdata, query));
  }

  private get api() {
    return this._baseServiceHelper._apiService;
  }
}
