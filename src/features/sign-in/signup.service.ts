import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { Communication, type EventTrigger } from '#protocol/communication';
import type { FieldOtpRequest } from '#protocol/one-time-code';
import { queryText } from '#protocol/query-text';
import type {
  FoundUser,
  ManagePasswordRequest,
  UserFieldCheck,
  UserFieldConfigRow,
} from '#protocol/registration-fields';
import { b2bRegister, passwordmanagement } from '#protocol/sign-in';
import { addmodifyuser, addModifyUserFields } from '#protocol/users';

/** Forms that the tenant has configured, and whom their fields know. */
@Service()
export class SignupService extends BaseService {
  getRegistrationFields(domainID: string | number): Observable<UserFieldConfigRow[] | null> {
    const path = b2bRegister.getUserRegistrationFieldsConfig;
    return this.api.get(queryText(path, { DomainID: domainID }));
  }

  checkUserFieldValue(check: UserFieldCheck): Observable<FoundUser[] | null> {
    return this.api.post(addModifyUserFields.CheckUserFieldValue, check);
  }

  sendOTPOnMail(request: FieldOtpRequest): Observable<unknown> {
    return this.api.post(passwordmanagement.passwordRecovery, request);
  }

  /** The reply is a digest, which `readVerdict` understands. */
  validateOTP(request: FieldOtpRequest): Observable<unknown> {
    return this.api.post(passwordmanagement.validateOTP, request);
  }

  managePassword(request: ManagePasswordRequest): Observable<unknown> {
    return this.api.post(addmodifyuser.managePassword, request);
  }

  /** Has the server send the mail that belongs to an event. */
  triggerPassword(
    event: EventTrigger,
    domainID: string | number,
    isEncrypted: boolean,
  ): Observable<unknown> {
    const query = { domainID, isValuesEncrypted: isEncrypted };
    return this.api.post(queryText(Communication.EventTrigger, query), event);
  }

  private get api() {
    return this._baseServiceHelper._apiService;
  }
}
