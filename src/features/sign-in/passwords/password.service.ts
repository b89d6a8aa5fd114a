/*
 * Posts the requests for a one-time code, for its check and for a password change through the
 * inherited post. Replies are handed on uninterpreted, so callers must read them.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import type { OtpRequest } from '#protocol/sign-in/one-time-code';
import { sealedChange } from '#protocol/sign-in/password-change';
import { type ChangePasswordRequest, passwordmanagement } from '#protocol/sign-in/paths';
import { EntryService } from '../entry-service';

/** Requests for one-time codes and new passwords. */
@Service()
export class PasswordService extends EntryService {
  passwordRecovery(request: OtpRequest): Observable<unknown> {
    return this.post(passwordmanagement.passwordRecovery, request);
  }

  /** The reply is a hash. `readVerdict` tells what it means. */
  validateOTP(request: OtpRequest): Observable<unknown> {
    return this.post(passwordmanagement.validateOTP, request);
  }

  /**
   * The key is used only to seal the request, whereas the other two methods post theirs as given.
   */
  changePassword(request: ChangePasswordRequest, key: string): Observable<unknown> {
    return this.post(passwordmanagement.changePassword, sealedChange(request, key));
  }
}
