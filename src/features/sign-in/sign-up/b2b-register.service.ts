import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import {
  type B2bMailConfirmation,
  type B2bOtpRequest,
  b2bRegister,
  type B2bRegistration,
} from '#protocol/sign-in/paths';

/** Registration by e-mail address, code and PIN. */
@Service()
export class B2bRegisterService extends BaseService {
  registeruser(record: B2bRegistration): Observable<unknown> {
    return this.api.post(b2bRegister.register, record);
  }

  RequestOTP(request: B2bOtpRequest): Observable<unknown> {
    return this.api.post(b2bRegister.requestotp, request);
  }

  ValidateOTP(request: B2bOtpRequest): Observable<unknown> {
    return this.api.post(b2bRegister.validateotp, request);
  }

  confirmationmail(record: B2bMailConfirmation): Observable<unknown> {
    return this.api.post(b2bRegister.confirmationmail, record);
  }
}
