import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { encryptWithKey } from '#protocol/encryption';
import type { OtpRequest } from '#protocol/one-time-code';
import { type ChangePasswordRequest, passwordmanagement } from '#protocol/sign-in';

/** Codes for forgotten passwords, and new passwords. */
@Service()
export class PasswordService extends BaseService {
  passwordRecovery(request: OtpRequest): Observable<unknown> {
    return this.api.post(passwordmanagement.passwordRecovery, request);
  }

  /** The reply is a digest, which `readVerdict` understands. */
  validateOTP(request: OtpRequest): Observable<unknown> {
    return this.api.post(passwordmanagement.validateOTP, request);
  }

  /** Encrypts what identifies the user, and the password in both places. */
  changePassword(request: ChangePasswordRequest, key: string): Observable<unknown> {
    const { NewPassword, OldPassword, UserCode, userEmail } = request;
    return this.api.post(passwordmanagement.changePassword, {
      ...request,
      OldPassword: encryptWithKey(OldPassword, key),
      NewPassword: encryptWithKey(NewPassword, key),
      UserCode: UserCode && encryptWithKey(UserCode, key),
      userEmail: userEmail && encryptWithKey(userEmail, key),
    });
  }

  private get api() {
    return this._baseServiceHelper._apiService;
  }
}
