/*
 * Sends sign-in requests, turns the user record that comes back into a stored session, and takes
 * that session down again. The requests themselves store nothing: the caller passes the record to
 * setUserSession, which clears what another user left, writes the new values and starts loading
 * the menu. At a sign-out, logout reads what has to survive, clears the storage and writes that
 * part back. Calls for single sign-on, deep links and linked accounts don't need a stored session;
 * where they carry credentials, these come from the caller and go into an Authorization header.
 */
import { Service } from '@angular/core';
import { type Observable, timeout } from 'rxjs';
import { md5Hex } from '#protocol/signing/encryption';
import { environment } from '#protocol/environment';
import type { ReferenceRow, TokenReply } from '#protocol/sign-in/jwt-sign-on';
import { queryText } from '#protocol/query-text';
import { enAppSession, gathered, type SessionKey } from '#protocol/session-keys';
import {
  b2cRegister,
  type DeepLinkReply,
  type DeepLinkRequest,
  identityProvider,
  loginModule,
  type RelayReply,
  type SignInRequest,
} from '#protocol/sign-in/paths';
import { credentials } from '#protocol/signing/signature';
import { type DomainRow, multitenancy } from '#protocol/tenant-settings/paths';
import { type SignInChoices, type UserRecord, userSession } from '#protocol/sign-in/user-record';
import type { V10Reply } from '#protocol/sign-in/v10-record';
import { ask } from './asked-for';
import { BaseService } from './base.service';
import type { Stored } from './encrypted-storage';

/** Milliseconds that a sign-in waits for the menu: a lost answer must not hold it up for ever. */
const patience = 60_000;

/** Signs in and out, and keeps what that leaves in the session. */
@Service()
export class LoginService extends BaseService {
  private readonly commonService = this._baseServiceHelper._commonService;
  private readonly session = this._baseServiceHelper._appSessionObject;
  private readonly storage = this._baseServiceHelper._encryptedStorage;

  /**
   * The load of the menu that is under way, if there is one. Callers share it, and it is undefined
   * again once the load has ended.
   */
  private modules?: Promise<boolean>;

  /** Any `customDirectory` but "false" lets the tenant's own directory check the password. */
  login(
    userCode: string,
    password: string,
    domainID: string | number,
    customDirectory = 'false',
    advanced: boolean | number = false,
  ): Observable<UserRecord> {
    const request = { DomainID: domainID, UserCode: userCode };
    if (customDirectory !== 'false') {
      const body: SignInRequest = {
        ...request,
        Password: password,
        IsAdvancedLogin: false,
        IsCustomAD: customDirectory,
      };
      // The password goes out as typed here, whatever `advanced` says, because the tenant's
      // directory has to compare it itself and couldn't do so with a digest.
      return this.api.signIn(loginModule.signInCustomActiveDirectory, () => body);
    }
    return this.api.signIn(loginModule.signIn, (): SignInRequest => {
      // The digest covers the password followed directly by the secret key. It is made inside the
      // callback, so it uses the key that is held when the request is built, not the one held when
      // login was called.
      const Password = advanced ? md5Hex(password + this.api.apiSecretKey) : password;
      return { ...request, Password, IsAdvancedLogin: advanced };
    });
  }

  /** Stores the session of a user who has signed in. His menu is loaded after that. */
  setUserSession(
    user: UserRecord,
    password: string,
    remember: SignInChoices['remember'],
    userName: string,
    technique = '',
  ): Promise<void> {
    const { apiSecretKey } = this.api;
    const choices = { password, remember, userName, technique, apiSecretKey };
    // Has to come before the loop: it compares the stored id with the new one, and after the loop
    // the two would be equal, so the entries of the user before would stay.
    this.forgetLastUser(user);
    for (const [key, value] of userSession(user, choices)) this.storage.set(key, value);
    // Without this the menu of the last session would stay in place until the new one has arrived,
    // or for good if loading it fails.
    this.storage.remove(enAppSession.userModule);
    // Not awaited, so the returned promise says nothing about the menu. Whoever needs it calls
    // getUserModules, which joins this load while it is running.
    void this.getUserModules();
    return Promise.resolve();
  }

  /** Removes what the session of another user has left on this device. */
  forgetLastUser({ id }: Pick<UserRecord, 'id'>): void {
    // While this entry says "yes", setDeviceInfo of LoggingService sends nothing for a sign-in.
    this.storage.remove(enAppSession.isDeviceInfoSet); // the server hears of each sign-in
    // The same user signing in again keeps his gathered entries. The id is turned into text
    // because the session hands out text.
    if (this.session.text(enAppSession.id) === String(id)) return;
    for (const key of gathered) localStorage.removeItem(String(key));
  }

  /** Fetches the user's modules and stores them; false when they can't be had. */
  getUserModules(): Promise<boolean> {
    // Two calls during one load lead to one request and get the same answer. A call after it has
    // ended loads afresh, whether the last one succeeded or not.
    this.modules ??= this.loadModules().finally(() => (this.modules = undefined));
    return this.modules;
  }

  /**
   * The order of the parameters must match that of `details` in logout, which spreads its list
   * into this call. The types don't tell the values apart, so a swap would go unnoticed.
   */
  setRemeberDetails(
    userName: Stored,
    password: Stored,
    remember: Stored,
    arn: Stored,
    euin: Stored,
    arnType: Stored,
    euinType: Stored,
    couponCodeRequired: Stored,
    couponCode: Stored,
  ): void {
    this.storage.set(enAppSession.username, userName);
    // This entry holds the password to be remembered. The one that belongs to the running session
    // is kept under UserPassWord, and logout copies it from there to here.
    this.storage.set(enAppSession.PassWord, password);
    this.storage.set(enAppSession.remember, remember);
    this.storage.set(enAppSession.arn, arn);
    this.storage.set(enAppSession.euin, euin);
    this.storage.set(enAppSession.dmkaARNtype, arnType);
    this.storage.set(enAppSession.dmkaEUINtype, euinType);
    this.storage.set(enAppSession.couponCodeRequired, couponCodeRequired);
    this.storage.set(enAppSession.couponCode, couponCode);
  }

  /**
   * Called when the user has changed his password: the new one signs his requests from now on, and
   * is the one that signing out remembers.
   */
  keepPassword(password: string): void {
    this.storage.set(enAppSession.UserPassWord, password);
    this.api.UserPass = password;
  }

  /** Empties the storage, but for what outlives it. A damaged entry counts as absent. */
  async logout(): Promise<'clear'> {
    // Everything that is to survive has to be read before the storage is cleared further down.
    const read = (key: SessionKey) => this.storage.read(key);
    const remember = read(enAppSession.remember);
    const details = [
      read(enAppSession.username),
      read(enAppSession.UserPassWord),
      remember,
      read(enAppSession.arn),
      read(enAppSession.euin),
      read(enAppSession.dmkaARNtype),
      read(enAppSession.dmkaEUINtype),
      read(enAppSession.couponCodeRequired),
      read(enAppSession.couponCode),
    ] as const;
    const language = read(enAppSession.defaultLanguage);
    const organisation = await this.storage.get('selected_org').catch(() => undefined);

    this.storage.clear();
    this.api.UserEmailID = this.api.UserPass = ''; // nothing that follows is signed by the user
    localStorage.setItem('permissions', 'agree');
    // The text "0" means no but counts as true in a condition, so it is tested separately. With
    // "0" or nothing stored, the name, password and other details stay deleted.
    if (remember && remember !== '0') this.setRemeberDetails(...details);
    this.storage.set(enAppSession.defaultLanguage, language);
    if (organisation !== undefined) this.storage.set('selected_org', organisation);
    return 'clear';
  }

  sSOLogin(body: unknown): Observable<UserRecord> {
    return this.postUnsigned(loginModule.ssoLogin, body);
  }

  v10_ssoLogin(body: unknown): Observable<V10Reply | null> {
    return this.postUnsigned(loginModule.v10_ssoLogin, body);
  }

  sSOLoginInMobile(body: unknown, apiId: string, apiKey: string): Observable<UserRecord> {
    return this.postUnsigned(loginModule.ssoLoginInMobile, body, apiId, apiKey);
  }

  sSOLoginInUsingJwtToken(
    body: unknown,
    apiId: string,
    apiKey: string,
  ): Observable<TokenReply | null> {
    return this.postUnsigned(loginModule.ssoLoginUsingJwtToken, body, apiId, apiKey);
  }

  deepLinkUrl(
    body: DeepLinkRequest,
    apiId: string,
    apiKey: string,
  ): Observable<DeepLinkReply | null> {
    return this.postUnsigned(loginModule.deeplinkurl, body, apiId, apiKey);
  }

  ssoLoginDeeplink(body: unknown, apiId: string, apiKey: string): Observable<UserRecord> {
    return this.postUnsigned(loginModule.ssoLoginDeeplink, body, apiId, apiKey);
  }

  updateDeeplinkStatusDetails(body: unknown, apiId: string, apiKey: string): Observable<unknown> {
    return this.postUnsigned(loginModule.updateDeepLinkDetails, body, apiId, apiKey);
  }

  isUserExistInLMS(body: unknown, apiId: string, apiKey: string): Observable<UserRecord | null> {
    return this.postUnsigned(loginModule.isUserExist, body, apiId, apiKey);
  }

  getIndustriesReferenceData(
    body: unknown,
    apiId: string,
    apiKey: string,
  ): Observable<readonly ReferenceRow[] | null> {
    return this.postUnsigned(loginModule.getReferenceData, body, apiId, apiKey);
  }

  /** Whose account an outside provider's user is linked to. */
  checkUserExistInIDP(
    domainID: string | number,
    userName: string,
    apiId: string,
    apiKey: string,
    provider: string,
  ): Observable<string> {
    const query = { Ref_domain_id: domainID, IdpUserName: userName, PROVIDER: provider };
    const address = this.identityProvider(queryText(identityProvider.checkuserexist, query));
    // The address already holds the query, so the two identity provider calls differ only in the
    // address and in GET or POST. Both go to a full address and therefore use the external calls
    // of the API service.
    return this.withCredentials(apiId, apiKey, (headers) =>
      this.api.getExternal(address, { headers }),
    );
  }

  linkidpwithlmsaccount(body: unknown, apiId: string, apiKey: string): Observable<string> {
    const address = this.identityProvider(identityProvider.linkuser);
    return this.withCredentials(apiId, apiKey, (headers) =>
      this.api.postExternal(address, body, { headers }),
    );
  }

  getAllDomainList(): Observable<DomainRow[]> {
    return this.api.getAsVisitor(loginModule.domainList);
  }

  getAllDomain(): Observable<unknown> {
    return this.api.get(multitenancy.getAllDomain);
  }

  b2cregisterUser(body: unknown): Observable<unknown> {
    return this.api.signIn(b2cRegister.register, () => body);
  }

  getDuplicate_Email(domainID: string | number, email: string): Observable<unknown> {
    const query = { REF_DOMAIN_ID: domainID, USER_EMAIL: email };
    return this.api.getAsVisitor(queryText(loginModule.getDuplicate_Email, query));
  }

  /** Has the server ask the tenant's own authentication service. */
  psIsLoginAuthanbticate(param: string, serviceURL: string): Observable<RelayReply> {
    return this.api.getAsVisitor(queryText(loginModule.relay, { param, serviceURL }));
  }

  private async loadModules(): Promise<boolean> {
    // Remembered before the first wait, to be compared once the answer is there.
    const userCode = this.session.text(enAppSession.UserCode);
    await this.api.takeUser(); // else the user before would sign the request, or his old password
    const menu = this.commonService.getUserModule(this.api.DomainID).pipe(timeout(patience));
    // A timeout, a failed request and a refused one all become null, which the check below turns
    // into false.
    const modules = await ask(menu).catch(() => null);
    // Somebody may have signed out, or another user signed in, during the wait of up to a minute.
    // Storing the answer then would give the next user a menu that isn't his.
    const isStillThere = this.session.text(enAppSession.UserCode) === userCode;
    if (!Array.isArray(modules) || !isStillThere) return false;
    this.storage.set(enAppSession.userModule, JSON.stringify(modules));
    return true;
  }

  private postUnsigned<Reply>(
    path: string,
    body: unknown,
    apiId?: string,
    apiKey = '',
  ): Observable<Reply> {
    const address = `${this.api.url}/${path}`;
    // Callers that pass no id, such as sSOLogin, send without an Authorization header. Those that
    // pass one, such as ssoLoginDeeplink, get the header and the second try of withCredentials.
    if (apiId === undefined) return this.api.postExternal(address, body);
    return this.withCredentials(apiId, apiKey, (headers) =>
      this.api.postExternal(address, body, { headers }),
    );
  }

  /** Sends with the credentials that the caller has read; if they are refused, with today's. */
  private withCredentials<Reply>(
    apiId: string,
    apiKey: string,
    send: (headers: Record<string, string>) => Observable<Reply>,
  ): Observable<Reply> {
    // Serves for one attempt only. The first run of the callback uses it and clears it; a further
    // run finds it undefined and builds the header from the id and key that the API service holds
    // at that moment.
    let read: string | undefined = credentials(apiId, apiKey);
    return this.api.withTodaysKey(() => {
      const Authorization = read ?? credentials(this.api.apiId, this.api.apiSecretKey);
      read = undefined;
      return send({ Authorization });
    });
  }

  private identityProvider(path: string): string {
    // The page's origin counts only if the configured address is relative; an absolute one keeps
    // its own host.
    return new URL(environment.identityProviderUrl + path, location.origin).href;
  }
}
