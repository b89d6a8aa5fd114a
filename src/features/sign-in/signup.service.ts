/*
 * Sends the requests of the registration and password forms and hands the replies back as
 * observables. Each method pairs one server path with its typed request, mostly through the `get`
 * and `post` of the base class. The class adds no state of its own, so the order of the steps is
 * up to the callers. Several replies may be null, and except for the values of a master they are
 * passed on untouched.
 */
import { Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { Communication, type EventTrigger } from '#protocol/communication/paths';
import { queryText } from '#protocol/query-text';
import type {
  FoundUser,
  ManagePasswordRequest,
  MasterData,
  UserFieldCheck,
  UserFieldConfigRow,
} from '#protocol/sign-in/registration-fields';
import type { FieldOtpRequest } from '#protocol/sign-in/one-time-code';
import { b2bRegister, b2cRegister, passwordmanagement } from '#protocol/sign-in/paths';
import type { LoginProcessRequest, RegistrationRecord } from '#protocol/sign-in/sign-up';
import { addmodifyuser, addModifyUserFields } from '#protocol/users/paths';
import type { V10Reply } from '#protocol/sign-in/v10-record';
import { EntryService } from './entry-service';

/** Requests for forms with the tenant's own fields, for registration and new passwords. */
@Service()
export class SignupService extends EntryService {
  getRegistrationFields(domainID: string | number): Observable<UserFieldConfigRow[] | null> {
    const path = b2bRegister.getUserRegistrationFieldsConfig;
    return this.get(queryText(path, { DomainID: domainID }));
  }

  /** The values of a master. With `PerentID`, only those below this parent. */
  masterManagement(
    DomainID: string | number,
    MasterName: string,
    PerentID: string | number = -1,
  ): Observable<readonly MasterData[]> {
    // The parameter names are also the keys of the query, so renaming one, even `PerentID`,
    // changes the request. Without a parent, -1 is sent rather than nothing.
    const path = queryText(b2cRegister.stateBind, { DomainID, MasterName, PerentID });
    const reply = this.get<{ readonly MasterData: readonly MasterData[] }[] | null>(path);
    // Only the first master of the reply is read. Null, an empty list or a master without values
    // all give an empty list, so callers needn't check.
    return reply.pipe(map((masters) => masters?.[0]?.MasterData ?? []));
  }

  postFormDataForAddAndModify(record: RegistrationRecord): Observable<unknown> {
    return this.post(addmodifyuser.addmodifyuser, record);
  }

  /**
   * Uses the path for password recovery, with the same type of request as `validateOTP`.
   */
  sendOTPOnMail(request: FieldOtpRequest): Observable<unknown> {
    return this.post(passwordmanagement.passwordRecovery, request);
  }

  /** The reply is a hash. `readVerdict` tells what it means. */
  validateOTP(request: FieldOtpRequest): Observable<unknown> {
    return this.post(passwordmanagement.validateOTP, request);
  }

  /** Sends the password again. The reply is empty if the user wasn't found. */
  resendPassword(request: {
    readonly UserFieldCode: string;
    readonly UserFieldValue: string;
    readonly Ref_domain_Id: string | number;
  }): Observable<unknown[] | null> {
    return this.post(addmodifyuser.requestPassword, request);
  }

  /**
   * Goes through `signIn` of the API instead of `post`, and passes a function that returns the
   * request.
   */
  loginProcess(request: LoginProcessRequest): Observable<V10Reply | null> {
    return this.api.signIn(addmodifyuser.loginProcess, () => request);
  }

  checkUserFieldValue(check: UserFieldCheck): Observable<FoundUser[] | null> {
    return this.post(addModifyUserFields.CheckUserFieldValue, check);
  }

  managePassword(request: ManagePasswordRequest): Observable<unknown> {
    return this.post(addmodifyuser.managePassword, request);
  }

  /** Makes the server send the mail for an event. */
  triggerPassword(
    event: EventTrigger,
    domainID: string | number,
    isEncrypted: boolean,
  ): Observable<unknown> {
    // The tenant and the flag travel in the address, the event itself in the body. The flag is
    // called `isValuesEncrypted` there.
    const query = { domainID, isValuesEncrypted: isEncrypted };
    return this.post(queryText(Communication.EventTrigger, query), event);
  }
}
