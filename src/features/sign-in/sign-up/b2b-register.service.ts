/*
 * Makes the requests for the registration by e-mail address. The registration, the codes and the
 * confirmation mail are posted to the paths in `b2bRegister`, while the lists and the change of
 * the PIN are handed on to the services that already offer them. No results are kept here, so the
 * order of the steps is up to the caller.
 */
import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { PasswordService } from '../passwords/password.service';
import {
  type B2bMailConfirmation,
  type B2bOtpRequest,
  b2bRegister,
  type B2bRegistration,
  type ChangePasswordRequest,
} from '#protocol/sign-in/paths';
import type { MasterData } from '#protocol/sign-in/registration-fields';
import { SignupService } from '../signup.service';
import { EntryService } from '../entry-service';

/** Requests for the registration by e-mail address. */
@Service()
export class B2bRegisterService extends EntryService {
  private readonly masters = inject(SignupService);
  private readonly passwords = inject(PasswordService);

  registeruser(record: B2bRegistration): Observable<unknown> {
    return this.post(b2bRegister.register, record);
  }

  RequestOTP(request: B2bOtpRequest): Observable<unknown> {
    return this.post(b2bRegister.requestotp, request);
  }

  ValidateOTP(request: B2bOtpRequest): Observable<unknown> {
    return this.post(b2bRegister.validateotp, request);
  }

  /**
   * The key isn't part of the record. The caller derives it, as the component does with
   * payloadKey().
   */
  changePassword(record: ChangePasswordRequest, key: string): Observable<unknown> {
    return this.passwords.changePassword(record, key);
  }

  bindState(domainID: number, master: string): Observable<readonly MasterData[]> {
    return this.masters.masterManagement(domainID, master);
  }

  /**
   * Uses the same request as the other lists, narrowed by the state, so the caller needs a chosen
   * state first.
   */
  bindCity(domainID: number, master: string, state: string): Observable<readonly MasterData[]> {
    return this.masters.masterManagement(domainID, master, state);
  }

  bindOccupation(domainID: number, master: string): Observable<readonly MasterData[]> {
    return this.masters.masterManagement(domainID, master);
  }

  confirmationmail(record: B2bMailConfirmation): Observable<unknown> {
    return this.post(b2bRegister.confirmationmail, record);
  }
}
