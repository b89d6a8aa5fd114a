import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { queryText } from '#protocol/query-text';
import { sealedChange } from '#protocol/sign-in/password-change';
import {
  type B2cOtpRequest,
  b2cuser,
  type ChangePasswordRequest,
  loginModule,
  passwordmanagement,
} from '#protocol/sign-in/paths';
import { EntryService } from '../entry-service';

/** Requests for one-time codes and new passwords at the B2C portal. */
@Service()
export class B2cPasswordService extends EntryService {
  RequestOTP(body: B2cOtpRequest): Observable<unknown> {
    return this.post(b2cuser.requestOTP, body);
  }

  /** The request has two forms of the code. `usesIV` sends the second in place of the first. */
  ValidateOTP(body: B2cOtpRequest, usesIV = false): Observable<unknown> {
    const sent = usesIV ? { ...body, PlainOTP: body.IVPlainOTP ?? '' } : body;
    return this.post(b2cuser.validateOTP, sent);
  }

  changePassword(request: ChangePasswordRequest, key: string): Observable<unknown> {
    return this.post(passwordmanagement.changePassword, sealedChange(request, key));
  }

  Checktempdata(
    Flag: string,
    Ref_Domain_Id: string | number,
    User_Email: string,
    ARN: string,
    EUIN: string,
  ): Observable<unknown> {
    const query = { Flag, Ref_Domain_Id, User_Email, ARN, EUIN };
    return this.get(queryText(loginModule.checkTempdata, query));
  }
}
