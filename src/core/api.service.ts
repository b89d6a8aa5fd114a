import { HttpClient, type HttpHeaders } from '@angular/common/http';
import { DestroyRef, inject, Service } from '@angular/core';
import { catchError, defer, map, type Observable, switchMap, throwError, timer } from 'rxjs';
import { environment } from '#protocol/environment';
import { given } from '#protocol/says-no';
import { enAppSession } from '#protocol/session-keys';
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

/** Milliseconds that a page may still show after the user has left it for another one. */
const leavingTime = 10_000;

/** The one way to the server: signs every request with the tenant's key and the user's secret. */
@Service()
export class ApiService {
  private readonly http = inject(HttpClient);
  private readonly appSessionObject = inject(AppSessionObject);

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
  private leftAt = -Infinity;

  constructor() {
    void this.SwitchEnvoirement(true);
    void this.refresh();
    // Another tab has signed somebody in or out, or given him a new password.
    const keys = [enAppSession.UserCode, enAppSession.UserPassWord].map(String);
    const follow = ({ key }: StorageEvent) => {
      if (keys.includes(key ?? '')) void this.refresh();
    };
    const leave = () => (this.leftAt = Date.now());
    addEventListener('storage', follow);
    addEventListener('beforeunload', leave);
    inject(DestroyRef).onDestroy(() => {
      removeEventListener('storage', follow);
      removeEventListener('beforeunload', leave);
    });
  }

  /** With `keepalive` the request outlives a page that closes. */
  get<Reply>(path: string, keepalive = false): Observable<Reply> {
    return this.send('GET', path, undefined, keepalive);
  }

  /** The same as `get`. */
  getSync<Reply>(path: string): Observable<Reply> {
    return this.get(path);
  }

  post<Reply>(path: string, body?: unknown, keepalive = false): Observable<Reply> {
    return this.send('POST', path, body, keepalive);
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
   * so it can't be kept for later.
   */
  sign(method: string, path: string, body?: unknown): SignedRequest {
    if (this.appSessionObject.isTakenOver()) {
      throw new TakenOver('Somebody else has signed in');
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

  /** Signs on each subscription, so that a repeated request carries a new signature. */
  private send<Reply>(
    method: string,
    path: string,
    body?: unknown,
    keepalive = false,
  ): Observable<Reply> {
    return defer(() => {
      const { address, headers } = this.sign(method, path, body);
      const isText = typeof body === 'string' && body !== '';
      if (isText) headers['Content-Type'] = 'application/json';
      const read = isAskedFor() ? given : (reply: Reply) => reply;
      const options = {
        headers,
        body: isText ? JSON.stringify(body) : body,
        keepalive,
        ...(!this.UserEmailID && { timeout: patience }),
      };
      return (
        this.http
          .request<Reply | ''>(method, address, options)
          // An empty text says as little as an empty body.
          .pipe(
            map((reply) => read((reply === '' ? null : withoutNulls(reply)) as Reply) as Reply),
            catchError((error: unknown) => this.fail(error)),
          )
      );
    });
  }

  /**
   * Some browsers cancel all requests when the user leaves the page, which would show an error for
   * a moment. So such a failure is held back; it counts only if the page stays, as after a
   * download.
   */
  private fail(error: unknown): Observable<never> {
    const failure = throwError(() => error);
    const { status } = Object(error) as { readonly status?: number };
    const isCut = status === 0 && Date.now() < this.leftAt + leavingTime;
    return isCut ? timer(leavingTime).pipe(switchMap(() => failure)) : failure;
  }

  /**
   * Starts reading what the session says of the user. The values arrive after the present request
   * was built, so each request carries those of the one before; the steps of a sign-in count on it.
   */
  private refresh(): Promise<unknown> {
    const read = async (key: 2 | 27 | 69) => String((await this.appSessionObject.get(key)) ?? '');
    const ignore = () => undefined; // a damaged entry leaves the value as it was
    return Promise.all([
      read(enAppSession.UserCode).then((code) => (this.UserEmailID = code), ignore),
      read(enAppSession.UserPassWord).then((secret) => (this.UserPass = secret), ignore),
      read(enAppSession.couponCode).then((code) => (this.CouponCode = code), ignore),
    ]);
  }
}
