import { inject, Service } from '@angular/core';
import { firstValueFrom, type Observable, tap, throwError } from 'rxjs';
import { decodePart } from '#protocol/signing/encryption';
import { environment } from '#protocol/environment';
import { queryText } from '#protocol/query-text';
import { enAppSession } from '#protocol/session-keys';
import { loginModule, type TokenCheck } from '#protocol/sign-in/paths';
import { credentials } from '#protocol/signing/signature';
import type { PublishedKey } from '#protocol/signing/signed-token';
import { ApiService } from './api.service';
import { AppSessionObject } from './app-session-object';
import { queryValue } from './file-address';
import { PageExit } from './page-address';

/** What a token says of its user. Nobody has checked it here, so it proves nothing. */
export type TokenClaims = Readonly<Record<string, unknown>>;

type TokenCallback<Context> = (
  result: 'success' | 'error',
  reply: TokenClaims | string | undefined,
  service: ADFSTokenService,
  context: Context,
) => void;

/** Key of session storage: the random state that ADFS has to send back with its code. */
const stateKey = 'adfsState';
/** Key of session storage: host and client of the account that this tab has chosen, as JSON. */
export const chosenAccount = 'adfsAccount';

/** Signs in through the company's own ADFS: from its sign-in page to the claims of its token. */
@Service()
export class ADFSTokenService {
  private readonly apiService = inject(ApiService);
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly exit = inject(PageExit);

  /** The address that ADFS leads back to: the present tenant's "/home". */
  callbackURL = '';
  adfsConfig = { clientID: '', instance: '', redirectUri: '', apiInstance: '' };
  adfsHostURL = '';
  apiId = '';
  apiSecretKey = '';
  req: { user?: TokenClaims } = {};

  /** Takes over what the session knows of the tenant and its ADFS. */
  initADFS(): Promise<void> {
    const text = (key: keyof typeof enAppSession) => this.appSessionObject.text(enAppSession[key]);
    const tenant = text('domainUrl') || location.origin;
    this.callbackURL = `${tenant.replace(/\/$/, '')}/home`;
    this.apiId = text('apiId');
    this.apiSecretKey = text('apiSecretKey');
    this.adfsHostURL = text('adfsHostURL');
    this.adfsConfig = {
      clientID: text('adfsClientID'),
      instance: `${this.adfsHostURL}/adfs`,
      redirectUri: this.callbackURL,
      apiInstance: `${this.apiService.url}/v1`,
    };
    return Promise.resolve();
  }

  /**
   * Browsers leave for the company's sign-in page. From there, "back" leads to the tenant's own; this
   * page would only send the user there again.
   */
  async authorize(): Promise<void> {
    this.exit.leave(await this.authorizeInMobile(), true);
  }

  /** The address of the company's sign-in page, for a window of its own. */
  async authorizeInMobile(): Promise<string> {
    await this.initADFS();
    return this.getAuthorizeUrl();
  }

  /**
   * The address of the company's sign-in page. It carries a new random state, and only a code that
   * comes back with that is accepted.
   */
  getAuthorizeUrl(): string {
    const { clientID, instance, redirectUri } = this.adfsConfig;
    const state = this.apiService.guid();
    sessionStorage.setItem(stateKey, state);
    sessionStorage.setItem(chosenAccount, JSON.stringify([this.adfsHostURL, clientID]));
    return queryText(`${instance}/oauth2/authorize`, {
      response_type: 'code',
      client_id: clientID,
      resource: redirectUri,
      redirect_uri: redirectUri,
      state,
    });
  }

  getAuthCode(): string {
    return this.getQueryStringValue('code');
  }

  getQueryStringValue(key: string): string {
    return queryValue(key, location.search);
  }

  /** Whether the address has the state that this tab has sent; else somebody may have forged it. */
  isAnswer(state = this.getQueryStringValue('state')): boolean {
    return state !== '' && state === sessionStorage.getItem(stateKey);
  }

  getTokenObject(code = this.getAuthCode()) {
    const { clientID, redirectUri } = this.adfsConfig;
    return {
      grant_type: 'authorization_code',
      client_id: clientID,
      code,
      redirect_uri: redirectUri,
      adfsTokenUri: `${this.adfsHostURL}/adfs/oauth2/token`,
    };
  }

  /**
   * The server's reply to a code: a JSON text with the `access_token`, or "". Fails for a code that
   * came back without the state that went out. Both stand in the page's address unless given.
   */
  fetchTokenUsingAuthCodeFlowMobile(
    code = this.getAuthCode(),
    state = this.getQueryStringValue('state'),
  ): Observable<string> {
    if (!this.isAnswer(state)) {
      return throwError(() => new Error('This code belongs to no sign-in that began here'));
    }
    const deviceID = localStorage.getItem('deviceId') ?? '';
    const form = new URLSearchParams({ ...this.getTokenObject(code), deviceID });
    // Without it the client calls any form JSON, which the server then can't read.
    const headers = { 'Content-Type': 'application/x-www-form-urlencoded' };
    return this.apiService
      .postExternal<string>(`${this.adfsConfig.apiInstance}/token/sso/adfs`, form, { headers })
      .pipe(tap(() => sessionStorage.removeItem(stateKey)));
  }

  async fetchTokenUsingAuthCodeFlow<Context>(
    callback: TokenCallback<Context>,
    context: Context,
    code?: string,
  ): Promise<void> {
    try {
      const reply = await firstValueFrom(this.fetchTokenUsingAuthCodeFlowMobile(code));
      if (!reply) {
        callback('error', 'token not recieved from the server', this, context);
        return;
      }
      const { access_token: token } = JSON.parse(reply) as { access_token: string };
      this.req = { user: this.validateAccessToken(token) };
      callback('success', this.getUser(), this, context);
    } catch (error) {
      console.error('Error performing password flow', error);
    }
  }

  async validateCode<Context>(
    code: string,
    callback: TokenCallback<Context>,
    context: Context,
  ): Promise<void> {
    await this.initADFS();
    await this.fetchTokenUsingAuthCodeFlow(callback, context, code);
  }

  /** Only reads the claims. Before they sign anybody in, the token's signature must be checked. */
  validateAccessToken(token: string): TokenClaims | undefined {
    try {
      const claims = JSON.parse(decodePart(token.split('.')[1] ?? '')) as unknown;
      if (claims && typeof claims === 'object') return claims as TokenClaims;
    } catch {
      // not in the form of a token
    }
    console.warn('Dropping unverified accessToken');
    return undefined;
  }

  /**
   * The claims of a token that the company's ADFS has made for this client and that is still good;
   * undefined for any other. Pages that need it bring the check of signatures along.
   */
  async verifyAccessToken(
    token: string,
    isSignedBy: (token: string, keys: readonly PublishedKey[]) => boolean,
  ): Promise<TokenClaims | undefined> {
    const { clientID, instance, redirectUri } = this.adfsConfig;
    const claims = this.validateAccessToken(token);
    if (!claims) return undefined;
    const address = environment.adfsKeysUrl.replace('{adfs}', this.adfsHostURL);
    const { keys } = await firstValueFrom(
      this.apiService.getExternal<{ readonly keys: readonly PublishedKey[] }>(
        new URL(address, location.origin).href,
      ),
    );
    const audiences = [claims['aud']].flat();
    const isForUs = audiences.some((one) => one === clientID || one === redirectUri);
    const isFromThere = URL.parse(String(claims['iss']))?.host === URL.parse(instance)?.host;
    const isFresh = Number(claims['exp']) * 1000 > Date.now();
    return isForUs && isFromThere && isFresh && isSignedBy(token, keys) ? claims : undefined;
  }

  getUser(): TokenClaims | undefined {
    return this.req.user;
  }

  switchEnvoirement(): Promise<true> {
    return this.apiService.SwitchEnvoirement(false);
  }

  validateLMSSSOToken(tokenString: string, userCode: string): Observable<unknown> {
    const body: TokenCheck = {
      tokenString,
      userCode,
      userType: 'adfs',
      browserDetails: navigator.userAgent,
    };
    return this.apiService.postExternal(this.endpoint(loginModule.ssoValidateToken), body, {
      headers: this.credentials(),
    });
  }

  /** A token that signs somebody in once. */
  getLMSSSOToken(): Observable<string> {
    return this.get(loginModule.ssoGenerateToken);
  }

  /** The tokens that were exchanged for this phone in another window. */
  watchForToken(deviceID: string): Observable<string> {
    return this.get(queryText(loginModule.mobileAuthorize, { DeviceID: deviceID }));
  }

  private get(path: string): Observable<string> {
    return this.apiService.getExternal(this.endpoint(path), { headers: this.credentials() });
  }

  private endpoint(path: string): string {
    return `${this.apiService.baseURL}api/${path}`;
  }

  private credentials(): Record<string, string> {
    const id = this.appSessionObject.text(enAppSession.apiId);
    const key = this.appSessionObject.text(enAppSession.apiSecretKey);
    return { Authorization: credentials(id, key) };
  }
}
