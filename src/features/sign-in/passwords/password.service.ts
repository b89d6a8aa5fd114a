import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { OtpRequest } from '#protocol/sign-in/one-time-code';
import { sealedChange } from '#protocol/sign-in/password-change';
import { type ChangePasswordRequest, passwordmanagement } from '#protocol/sign-in/paths';

/** Requests for one-time codes and new passwords. */
@Service()
export class PasswordService extends BaseService {
  passwordRecovery(request: OtpRequest): Observable<unknown> {
    return this.api.post(passwordmanagement.passwordRecovery, request);
  }

  /** The reply is a hash. `readVerdict` tells what it means. */
  validateOTP(request: OtpRequest): Observable<unknown> {
    return this.api.post(passwordmanagement.validateOTP, request);
  }

  changePassword(request: ChangePasswordRequest, key: string): Observable<unknown> {
    return this.api.post(passwordmanagement.changePassword, sealedChange(request, key));
  }
}
