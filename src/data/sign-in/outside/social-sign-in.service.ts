import { inject, Service } from '@angular/core';
import {
  catchError,
  defer,
  firstValueFrom,
  map,
  type Observable,
  Subject,
  Subscription,
  switchMap,
} from 'rxjs';
import { BaseService } from '#core/base.service';
import { Device } from '#core/device/device';
import { environment } from '#protocol/environment';
import { queryText } from '#protocol/query-text';
import type { PublishedKey } from '#protocol/signing/signed-token';
import { linkedIn, type LinkedInCode } from '#protocol/sign-in/social-sign-in';
import { postOf, readUpload, uploadFor } from './linked-in-post';
import { linkedInUser, type ProviderUserRecord, userOfToken } from './provider-user';
import { openProvider } from './provider-window';

const providers = {
  Facebook: 'Facebook',
  Google: 'Google',
  LinkedIn: 'LinkedIn',
  Microsoft: 'Microsoft',
} as const;

/** How providers that answer with a token want to be asked for name and e-mail address. */
const scopes = {
  Facebook: 'openid email public_profile',
  Google: 'openid email profile',
  Microsoft: 'openid email profile',
} as const;

interface Question {
  readonly authorizeUrl: string;
  readonly query: Readonly<Record<string, string>>;
  readonly scope: string;
  /** What to say when a phone can't load the page. */
  readonly failure: string;
  /** Finds the user by the code or token that the provider leads back with. */
  readonly userOf: (code: string) => Observable<ProviderUserRecord>;
}

/** The failure of a sign-in that was given up, or replaced by another one. */
export class SignInReplaced extends Error {}

/** Signs in with accounts of other services, and posts certificates to LinkedIn. */
@Service()
export class SocialSignInService extends BaseService {
  private readonly device = inject(Device);
  private attempt = Subscription.EMPTY;
  /** Tells listeners who has signed in. A failure ends it, and the next attempt gets a new one. */
  private responses = new Subject<ProviderUserRecord>();

  readonly provider = providers;
  user?: ProviderUserRecord | undefined;
  loggedIn = false;

  /** Begins a sign-in with one of `provider`; `signInResponse` tells how it ends. */
  signIn(name: string): void {
    const known = Object.values(providers).find((one) => one === name);
    if (!known) return;
    const begin = {
      Facebook: () => this.signInWithFB(),
      Google: () => this.signInWithGoogle(),
      LinkedIn: () => this.signInWithLinkedIn(),
      Microsoft: () => this.signInWithMicrosoft(),
    };
    begin[known]();
  }

  signInWithGoogle(): void {
    this.begin(this.userByToken('Google'));
  }

  signInWithFB(): void {
    this.begin(this.userByToken('Facebook'));
  }

  signInWithMicrosoft(): void {
    this.begin(this.userByToken('Microsoft'));
  }

  signInWithLinkedIn(): void {
    this.begin(this.userByCode());
  }

  private begin(user: Observable<ProviderUserRecord>): void {
    this.endAttempt();
    this.attempt = user.subscribe({
      next: (found) => {
        this.user = found;
        this.loggedIn = true;
        this.responses.next(found);
      },
      error: (error: unknown) => this.fail(error),
    });
  }

  /** Whoever signs in from now on. It ends with the first failure, whose `message` says why. */
  signInResponse(): Observable<ProviderUserRecord> {
    return defer(() => this.responses);
  }

  /** Forgets who has signed in, and ends a sign-in that is under way. */
  signOut(): void {
    this.endAttempt();
    this.user = undefined;
    this.loggedIn = false;
  }

  /** The path of a certificate's picture, for `decryptUrlString`. */
  getcertificateforpreview(
    ModuleType: string,
    ModuleName: string,
    ModuleDate: string,
    ModuleScore: string,
    UserName: string,
    ThirdParty: string,
  ): Observable<string> {
    const certificate = { ModuleType, ModuleName, ModuleDate, ModuleScore, UserName, ThirdParty };
    const query = { DomainID: this.api.DomainID, ...certificate };
    return this.api.get(queryText(linkedIn.certificate, query));
  }

  /** Posts a certificate as the member who has signed in; fails when one of its steps does. */
  async shareCertificateOnLinkedIN(
    commentary: string,
    title: string,
    description: string,
    moduleType: string,
    moduleName: string,
    moduleDate: string,
    moduleScore: string,
    userName: string,
    thirdParty: string,
  ): Promise<true> {
    if (this.user?.provider !== 'LINKEDIN') throw new Error('Nobody is signed in to LinkedIn');
    const { id, idToken } = this.user;
    const upload = await this.createLinkedINAssets(id, idToken);
    const picture = { moduleType, moduleName, moduleDate, moduleScore, thirdParty, userName };
    await this.uploadfileInLinkedINAssets(idToken, readUpload(upload).uploadUrl, picture);
    await this.shareOnLinkedIN(id, upload, commentary, title, description);
    return true;
  }

  /** Announces a picture; the reply says where it goes. */
  createLinkedINAssets(memberId: string, idToken: string): Promise<string> {
    const who = { idToken, DomainID: this.api.DomainID };
    return this.post(linkedIn.createAssets, who, uploadFor(memberOf(memberId)));
  }

  /** The server makes the picture from these values, and uploads it. */
  uploadfileInLinkedINAssets(
    idToken: string,
    uploadUrl: string,
    picture: Readonly<Record<string, string>>,
  ): Promise<unknown> {
    const query = { uploadURL: btoa(uploadUrl), idToken, DomainID: this.api.DomainID, ...picture };
    return this.post(linkedIn.uploadAssets, query);
  }

  /** Posts the picture that `createLinkedINAssets` has announced. */
  shareOnLinkedIN(
    memberId: string,
    upload: string,
    commentary: string,
    title: string,
    description: string,
  ): Promise<unknown> {
    const who = { idToken: this.user?.idToken ?? '', DomainID: this.api.DomainID };
    const post = postOf(
      memberOf(memberId),
      readUpload(upload).asset,
      commentary,
      title,
      description,
    );
    return this.post(linkedIn.mediaShare, who, post);
  }

  /** LinkedIn leads back with a code, which the service exchanges. */
  private userByCode(): Observable<ProviderUserRecord> {
    const key = 'txtLinkedInClientID';
    const client_id = this._baseServiceHelper._appSessionObject.readSettings(key)[key];
    const { authorizeUrl, tokenUrl } = environment.linkedIn;
    const redirect_uri = this.returnAddress;
    const scope = 'r_liteprofile r_emailaddress w_member_social';
    return this.ask({
      authorizeUrl,
      query: { response_type: 'code', client_id, resource: redirect_uri, redirect_uri },
      scope,
      failure: 'Error occured while opening the Linkedin page',
      userOf: (code) => {
        const body: LinkedInCode = {
          code,
          client_id,
          redirect_uri,
          grant_type: 'authorization_code',
          adfsTokenUri: absolute(tokenUrl),
          deviceID: this.api.DomainID,
        };
        const reply = this.api.postExternal<string>(`${this.api.url}/${linkedIn.token}`, body);
        return reply.pipe(map(linkedInUser));
      },
    });
  }

  /** The others lead back with a signed token, which only has to be checked. */
  private userByToken(name: keyof typeof scopes): Observable<ProviderUserRecord> {
    const { authorizeUrl, clientId, keysUrl } = environment.signInProviders[name];
    const nonce = this.api.guid();
    const client = { client_id: clientId, redirect_uri: this.returnAddress };
    return this.ask({
      authorizeUrl,
      query: { response_type: 'id_token', ...client, nonce },
      scope: scopes[name],
      failure: 'PROVIDER_UNREACHABLE',
      userOf: (token) =>
        this.api
          .getExternal<{ readonly keys: readonly PublishedKey[] }>(absolute(keysUrl))
          .pipe(map(({ keys }) => userOfToken(name, token, { clientId, nonce, keys }))),
    });
  }

  /** Opens the provider's page, and accepts its answer only with the state that was sent along. */
  private ask({
    authorizeUrl,
    failure,
    query,
    scope,
    userOf,
  }: Question): Observable<ProviderUserRecord> {
    const state = this.api.guid();
    const address = queryText(absolute(authorizeUrl), { ...query, state, scope });
    return openProvider(this.device, { address, returnAddress: this.returnAddress, failure }).pipe(
      switchMap((answer) => {
        if (answer.error) throw new Error(answer.error);
        if (!answer.code || answer.state !== state) throw new Error('PROVIDER_REFUSED');
        return userOf(answer.code).pipe(
          catchError((cause: unknown) => {
            throw new Error('PROVIDER_REFUSED', { cause });
          }),
        );
      }),
    );
  }

  /** Where providers lead back to: on phones to the tenant's site, since the app has none. */
  private get returnAddress(): string {
    const site = this.device.isPhone ? environment.appDomainbaseURL : '/';
    return absolute(`${site}approot/sharecode`);
  }

  private endAttempt(): void {
    if (!this.attempt.closed) this.fail(new SignInReplaced('PROVIDER_CLOSED'));
  }

  private fail(error: unknown): void {
    this.attempt.unsubscribe();
    this.loggedIn = false;
    const failed = this.responses;
    this.responses = new Subject();
    failed.error(error);
  }

  private post<Reply>(
    path: string,
    query: Readonly<Record<string, string | number>>,
    body: unknown = null,
  ): Promise<Reply> {
    const address = `${this.api.url}/${queryText(path, query)}`;
    return firstValueFrom(this.api.postExternal<Reply>(address, body));
  }
}

function memberOf(id: string): string {
  return `urn:li:person:${id}`;
}

function absolute(address: string): string {
  return new URL(address, location.origin).href;
}
