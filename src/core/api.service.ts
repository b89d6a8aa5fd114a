import { HttpClient, type HttpHeaders } from '@angular/common/http';
import { DestroyRef, inject, Service } from '@angular/core';
import { catchError, defer, from, map, type Observable, switchMap, throwError } from 'rxjs';
import { environment } from '#protocol/environment';
import { given } from '#protocol/says-no';
import { enAppSession, type SessionKey } from '#protocol/session-keys';
import {
  randomDigits,
  randomId,
  serviceHeaders,
  serviceRoot,
} from '#protocol/signing/service-request';
import { signature } from '#protocol/signing/signature';
import { AppSessionObject } from './app-session-object';
import { isAskedFor } from './asked-for';
import { TakenOver } from './refusal';
import { WindowLeave } from './window-leave';
import { withoutNulls } from './without-nulls';

export interface SignedRequest {
  readonly address: string;
  readonly headers: Record<string, string>;
}

interface ExternalOptions {
  readonly headers?: HttpHeaders | Record<string, string>;
}

/** Milliseconds until a request without an answer fails. Signed-in users' may take longer. */
const patience = 60_000;

/** The one way to the server: signs every request with the tenant's key and the user's secret. */
@Service()
export class ApiService {
  private readonly http = inject(HttpClient);
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly windowLeave = inject(WindowLeave);

  /** The API root, without a "/" at its end. */
  url = '';
  baseURL = '';
  apiSecretKey = '';
  apiId = '';
  DomainID: string | number = '';
  UserEmailID = '';
  UserPass = '';
  CouponCode = '';
  requestTimeStamp = '';
  /** Asks the service for the tenant's key anew. `MultiTenancy`, which knows how, sets it. */
  renewKey = (): Promise<void> => Promise.resolve();
  /**
   * Called when a request is answered with 401, or the user's account or device is no longer valid.
   * `MailedLink` sets it, to keep its page for the next sign-in.
   */
  refused = (): void => undefined;

  constructor() {
    void this.SwitchEnvoirement(true);
    void this.refresh();
    // Another tab has signed somebody in or out, or given him a new password.
    const keys = [enAppSession.UserCode, enAppSession.UserPassWord].map(String);
    const follow = ({ key }: StorageEvent) => {
      if (keys.includes(key ?? '')) void this.refresh();
    };
    addEventListener('storage', follow);
    inject(DestroyRef).onDestroy(() => removeEventListener('storage', follow));
  }

  /** With `keepalive` the request outlives a page that closes. */
  get<Reply>(path: string, keepalive = false): Observable<Reply> {
    return this.send('GET', path, undefined, keepalive);
  }

  /** Another name of `get`. */
  getSync<Reply>(path: string): Observable<Reply> {
    return this.get(path);
  }

  post<Reply>(path: string, body?: unknown, keepalive = false): Observable<Reply> {
    return this.send('POST', path, body, keepalive);
  }

  /**
   * Asks for what a visitor needs. No user signs it: whoever is signed in here, as in another tab,
   * may have got another password since.
   */
  getAsVisitor<Reply>(path: string): Observable<Reply> {
    return this.send('GET', path, undefined, false, true);
  }

  /** Posts what signs somebody in or registers him; `body` may depend on the tenant's key. */
  signIn<Reply>(path: string, body: () => unknown): Observable<Reply> {
    return this.send('POST', path, body, false, true);
  }

  put<Reply>(path: string, body?: unknown): Observable<Reply> {
    return this.send('PUT', path, body);
  }

  delete<Reply>(path: string): Observable<Reply> {
    return this.send('DELETE', path);
  }

  /** Sends a PUT. */
  patch<Reply>(path: string, body?: unknown): Observable<Reply> {
    return this.send('PUT', path, body);
  }

  /** To a full address, unsigned, with the caller's own headers. */
  getExternal<Reply>(address: string, options: ExternalOptions = {}): Observable<Reply> {
    return this.http.get<Reply>(address, { timeout: patience, ...options });
  }

  postExternal<Reply>(
    address: string,
    body: unknown,
    options: ExternalOptions = {},
  ): Observable<Reply> {
    return this.http.post<Reply>(address, body, { timeout: patience, ...options });
  }

  /**
   * A visitor's page may have been open since before the tenant's key changed. So a request that is
   * answered with 401 is sent once more, but only if there is another key by now.
   */
  withTodaysKey<Reply>(send: () => Observable<Reply>): Observable<Reply> {
    return defer(() => {
      const key = this.apiSecretKey;
      const reply = send();
      const isVisitors = !this.UserEmailID; // as it was signed
      return reply.pipe(
        catchError((error: unknown) => {
          const failure = throwError(() => error);
          const { status } = Object(error) as { readonly status?: number };
          const isOld = status === 401 && isVisitors && key !== environment.apiSecretKey;
          if (!isOld) return failure;
          return from(this.renewKey()).pipe(
            switchMap(() => (this.apiSecretKey === key ? failure : send())),
          );
        }),
      );
    });
  }

  /** Takes the build's credentials, or the stored tenant's once there is one. */
  async SwitchEnvoirement(useBuildSettings = true): Promise<true> {
    if (useBuildSettings) {
      this.url = serviceRoot(environment.apiurl, location.origin);
      this.baseURL = new URL(environment.apibaseURL, location.origin).href;
      this.apiSecretKey = environment.apiSecretKey;
      this.apiId = environment.apiId;
      this.DomainID = environment.domainID;
      return true;
    }
    const { domainID, apiSecretKey, apiId, couponCode } = enAppSession;
    const stored = [domainID, apiSecretKey, apiId, couponCode].map((key) =>
      this.appSessionObject.get(key).catch(() => null),
    );
    // All at once: a request in between would be signed with half of each.
    const [tenant = '', key = '', id = '', coupon = ''] = (await Promise.all(stored)).map((value) =>
      String(value ?? ''),
    );
    if (tenant) {
      this.DomainID = tenant;
      this.apiSecretKey = key;
      this.apiId = id;
      this.CouponCode = coupon;
    }
    return true;
  }

  getMicrotime(): number {
    return Math.floor(Date.now() / 1000);
  }

  /** Reads the user from the session anew. Once this resolves, requests are signed in his name. */
  async takeUser(): Promise<void> {
    await this.refresh();
  }

  /** Eight random digits; with dashes "-1234-5678". */
  _p8(withDashes = false): string {
    return randomDigits(withDashes);
  }

  /** A random identifier in groups of 8-4-4-4-12 digits. */
  guid(): string {
    return randomId();
  }

  /** What the `authorization` header holds behind "amx ". */
  getHMAC(
    apiId: string,
    method: string,
    address: string,
    seconds: string | number,
    apiSecretKey: string,
    userCode: string,
    secret: string,
    body?: unknown,
  ): string {
    const { DomainID: domainID } = this;
    const request = { userCode, secret, domainID, apiId, apiSecretKey, method, address, seconds };
    return signature({ ...request, body });
  }

  /** The id of the learning path that was opened last. */
  getLPID(): string {
    return localStorage.getItem('learningPathId') ?? '';
  }

  /**
   * The full address of a request and its signed headers. The signature carries the present time,
   * so it can't be kept for later. No user signs what a visitor sends.
   */
  sign(method: string, path: string, body?: unknown, isVisitors = false): SignedRequest {
    if (isVisitors) {
      this.UserEmailID = this.UserPass = ''; // read anew for the next request
    } else if (this.appSessionObject.isTakenOver()) {
      throw new TakenOver();
    }
    void this.refresh();
    this.requestTimeStamp = String(this.getMicrotime());
    const address = new URL(`${this.url}/${path}`).href; // escaped as the browser sends it
    const signed = this.getHMAC(
      this.apiId,
      method,
      address,
      this.requestTimeStamp,
      this.apiSecretKey,
      this.UserEmailID,
      this.UserPass,
      body,
    );
    const headers = serviceHeaders(signed, {
      couponCode: this.CouponCode,
      learningPath: this.getLPID(),
    });
    return { address, headers };
  }

  /** The body of a sign-in is a function, and made when the request leaves. */
  private send<Reply>(
    method: string,
    path: string,
    body?: unknown,
    keepalive = false,
    isVisitors = false,
  ): Observable<Reply> {
    return defer(() => {
      const read = isAskedFor() ? given : (reply: Reply) => reply;
      const isSignIn = typeof body === 'function';
      const request = () => {
        const sent = isSignIn ? (body as () => unknown)() : body;
        return this.request<Reply>(method, path, sent, keepalive, isVisitors);
      };
      const reply = isSignIn || method === 'GET' ? this.withTodaysKey(request) : request();
      // An empty text says as little as an empty body.
      return reply.pipe(
        map((one) => read((one === '' ? null : withoutNulls(one)) as Reply) as Reply),
        catchError((error: unknown) => this.fail(error)),
      );
    });
  }

  /** Signs it anew each time, so that a repeated request carries a new signature. */
  private request<Reply>(
    method: string,
    path: string,
    body: unknown,
    keepalive: boolean,
    isVisitors: boolean,
  ): Observable<Reply | ''> {
    const { address, headers } = this.sign(method, path, body, isVisitors);
    const isText = typeof body === 'string' && body !== '';
    if (isText) headers['Content-Type'] = 'application/json';
    return this.http.request<Reply | ''>(method, address, {
      headers,
      body: isText ? JSON.stringify(body) : body,
      keepalive,
      ...(!this.UserEmailID && { timeout: patience }),
    });
  }

  /** The browser may have cut a request because the user leaves the page. */
  private fail(error: unknown): Observable<never> {
    const failure = throwError(() => error);
    const { status } = Object(error) as { readonly status?: number };
    if (status === 401) this.refused();
    return status === 0 ? this.windowLeave.whenStaying().pipe(switchMap(() => failure)) : failure;
  }

  /**
   * Starts reading what the session says of the user. That arrives after the present request was
   * signed, so each is signed with what the one before has read; the steps of a sign-in count on it.
   */
  private refresh(): Promise<unknown> {
    const read = async (key: SessionKey) => String((await this.appSessionObject.get(key)) ?? '');
    const ignore = () => undefined; // a damaged entry leaves the value as it was
    return Promise.all([
      read(enAppSession.UserCode).then((code) => (this.UserEmailID = code), ignore),
      read(enAppSession.UserPassWord).then((secret) => (this.UserPass = secret), ignore),
      read(enAppSession.couponCode).then((code) => (this.CouponCode = code), ignore),
    ]);
  }
}
