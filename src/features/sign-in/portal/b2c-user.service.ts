/*
 * Gathers the account requests of the portal's forms behind one service. Some members pass
 * straight on to the sign-in, password and master-data services, while the rest build a query or
 * body here and send it through the inherited `get` and `post`. Replies are handed back as they
 * come, so callers deal with errors and null.
 */
import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';
import type { UploadReply } from '#core/file-address';
import { B2cLoginService } from './b2c-login.service';
import { B2cPasswordService } from '../passwords/b2c-password.service';
import { queryText } from '#protocol/query-text';
import {
  type B2cInvestorRegistration,
  type DistributorTempRecord,
  type SpeakUpRequest,
  supportFile,
} from '#protocol/sign-in/portal-registration';
import {
  b2cRegister,
  type B2cRegistrationMailRequest,
  type B2cSignInReply,
  loginModule,
} from '#protocol/sign-in/paths';
import { SignupService } from '../signup.service';
import { EntryService } from '../entry-service';

/** Requests about a customer's account at the portal. Some are those of other services. */
@Service()
export class B2cUserService extends EntryService {
  private readonly account = inject(B2cLoginService);
  private readonly codes = inject(B2cPasswordService);
  private readonly masters = inject(SignupService);

  /**
   * The injected fields above must be initialized first. Without `bind`, `this` would be the
   * present service when the borrowed method runs, and its own private fields would be missing.
   */
  readonly RequestOTP = this.codes.RequestOTP.bind(this.codes);
  readonly ValidateOTP = this.codes.ValidateOTP.bind(this.codes);
  readonly changePassword = this.codes.changePassword.bind(this.codes);
  /**
   * Its promise resolves before the user's modules are loaded, so it is no sign that the menu is
   * there.
   */
  readonly setUserSession = this.account.setUserSession.bind(this.account);
  readonly validateRegisterationOTP = this.account.validateRegisterationOTP.bind(this.account);
  readonly bindCity = this.masters.masterManagement.bind(this.masters);

  bindState(domainID: string | number, master: string) {
    return this.masters.masterManagement(domainID, master);
  }

  /** Sends the password as a hash. */
  login(
    userCode: string,
    password: string,
    domainID: string | number,
    arn: string,
    euin: string,
  ): Observable<B2cSignInReply> {
    // The fixed `true` turns on hashing, but an empty password is still sent empty.
    return this.account.login(userCode, password, domainID, arn, euin, true);
  }

  registeruser(record: B2cInvestorRegistration): Observable<unknown> {
    return this.post(b2cRegister.register, record);
  }

  /**
   * The parameter names become the keys of the query, so renaming one changes the request. Their
   * spelling differs between methods: `Ref_Domain_Id` here, `Ref_Domain_ID` in `getUserType`.
   */
  GetTempData(
    Flag: string,
    Ref_Domain_Id: string | number,
    Ref_Id: string,
  ): Observable<DistributorTempRecord[] | null> {
    return this.get(queryText(loginModule.getTempData, { Flag, Ref_Domain_Id, Ref_Id }));
  }

  /**
   * Callers must expect null as well as a row without `DistributorName`.
   */
  getDistributorDetails(
    DomainID: string | number,
    SearchBy: string,
    SearchValue: string,
  ): Observable<{ readonly DistributorName?: string }[] | null> {
    const query = { DomainID, SearchBy, SearchValue };
    return this.get(queryText(b2cRegister.getDistributorDetails, query));
  }

  getUserType(
    Ref_Domain_ID: string | number,
    Flag: 'EMAIL' | 'MOBILE' | 'EUIN',
    userFieldValue: string,
  ): Observable<unknown> {
    const query = { Ref_Domain_ID, Flag, userFieldValue };
    return this.get(queryText(b2cRegister.getUserType, query));
  }

  runInitialConfiguration(
    Ref_Domain_ID: string | number,
    Ref_User_ID: string | number,
  ): Observable<unknown> {
    const query = { Ref_Domain_ID, Ref_User_ID };
    return this.get(queryText(b2cRegister.runInitialConfiguration, query));
  }

  /**
   * `MpinPanel` subscribes to this without waiting, and only reports a failure.
   */
  sendEmail(record: B2cRegistrationMailRequest): Observable<unknown> {
    return this.post(b2cRegister.sendEmail, record);
  }

  postspeakUp(record: SpeakUpRequest): Observable<{ readonly message?: string }[] | null> {
    return this.post(b2cRegister.speakUp, record);
  }

  /** The file is stored without its sender, who isn't signed in. */
  speakUpFileUploade(
    domainID: string | number,
    _userID: string | number,
    form: FormData,
  ): Observable<UploadReply> {
    // Only `domainID` shapes the path; the form is the body.
    return this.post(supportFile(domainID), form);
  }
}
