/*
 * Resolves the id in a mailed link to a page of the portal and takes the user there. `Retry` runs
 * `open` through `attempt`, which shows progress or a message, and in turn with other tabs. `open`
 * loads the tenant, looks up the link, and then either signs the user in and goes on to
 * `homePage`, or leaves it to `authorizeWithLogin`. The link's page is handed to `mailedLink`
 * before each navigation to it or to the sign-in, so that it can still be opened later and its
 * sender can be told.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { Component, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { LoginService } from '#core/login.service';
import { MailedLink } from '#core/mailed-link';
import { MultiTenancy } from '#core/multi-tenancy';
import { openPage } from '#core/open-page';
import { environment } from '#protocol/environment';
import { isOn } from '#protocol/is-on';
import { enAppSession } from '#protocol/session-keys';
import type { DeepLinkRequest } from '#protocol/sign-in/paths';
import type { UserRecord } from '#protocol/sign-in/user-record';
import { MandatoryMasterDataService } from '../mandatory-master-data.service';
import { attempt } from './attempt';
import { injectTurns, type Turn } from './in-turn';
import { SignOn, SignOnRefused } from './sign-on';
import { SsoFrame, type SsoState } from './sso-frame';

/** Key of local storage: the link's page, which opens once the user has given mandatory data. */
const waitingPage = 'returnUrl_';

/**
 * The page for links in mails. It opens the page that the link is for. Some links also sign the
 * user in.
 */
@Component({
  selector: 'app-auth-deeplinkurlwithsso-token',
  template: `
    <app-sso-frame [canRetry]="true" [state]="state()" (back)="btnError()" (retry)="Retry()" />
  `,
  imports: [SsoFrame],
})
export class DeeplinkUrlwithSsoComponent extends BaseComponent {
  private readonly loginService = inject(LoginService);
  private readonly mailedLink = inject(MailedLink);
  private readonly masterData = inject(MandatoryMasterDataService);
  private readonly multiTenancy = inject(MultiTenancy);
  private readonly signOn = inject(SignOn);
  private readonly inTurn = injectTurns();
  /**
   * Empty if the route has no id, which `open` refuses before it sends a request.
   */
  private readonly uniqueUrl = inject(ActivatedRoute).snapshot.paramMap.get('uniqueurl') ?? '';

  readonly page = openPage('deeplink');
  readonly state = signal<SsoState>({ is: 'working' });

  constructor() {
    super();
    localStorage.setItem('LMSver', environment.version);
    void this.Retry();
  }

  protected Retry(): Promise<void> {
    // Handles errors other than refusals, which carry their own text. A 404 means that the link is
    // unknown, while a 503, for example, becomes the general technical message.
    const explain = (error: unknown) => {
      this.page.report(error, 'initialize');
      const isUnknown = error instanceof HttpErrorResponse && error.status === 404;
      return isUnknown ? 'DEEPLINK_UNKNOWN' : 'TECHNICALISSUE';
    };
    // A retry repeats everything from the start, including the wait for its turn.
    return attempt(this, 'initialize', () => this.inTurn((turn) => this.open(turn)), explain);
  }

  private async open({ isIn, end }: Turn): Promise<void> {
    if (!this.uniqueUrl) throw new SignOnRefused('TOKENNOTFOUND');
    const { _appSessionObject } = this._base;
    const key = 'rbtDeepLinkwithautologin';
    // Has to finish first, because the setting below is read from what it loads.
    await this.multiTenancy.initMultiTenancy(this.multiTenancy.domainName);
    // Case and outer spaces don't matter: ` YES ` counts as yes, and anything other than yes as
    // no.
    const isOffered = _appSessionObject.readSettings(key)[key].trim().toLowerCase() === 'yes';
    // Without automatic sign-in there is nothing to take turns for, so the turn ends before the
    // requests below.
    if (!isOffered) end();
    const signsIn = isOffered && !isIn;
    if (signsIn) {
      this.signOn.forgetLastUser();
      // The tenant is loaded once more after the last user was forgotten. The API id and key are
      // read from the session only after that, so this has to stay before them.
      await this.multiTenancy.initMultiTenancy(this.multiTenancy.domainName);
    }
    const [apiId, apiKey] = [enAppSession.apiId, enAppSession.apiSecretKey].map((one) =>
      _appSessionObject.text(one),
    ) as [string, string];
    const request: DeepLinkRequest = {
      DomainID: _appSessionObject.text(enAppSession.domainID),
      UniqueUrl: this.uniqueUrl,
    };
    const link = await firstValueFrom(this.loginService.deepLinkUrl(request, apiId, apiKey));
    // Covers both an empty reply and a link without a page.
    if (!link?.ReturnUrl.length) throw new SignOnRefused('DEEPLINK_UNKNOWN');
    // Two consents are needed, the tenant's setting and the link's own flag. If either is missing,
    // the user goes the way of `authorizeWithLogin`.
    if (signsIn && isOn(link.IsAutoLogin)) {
      const reply = this.loginService.ssoLoginDeeplink(request, apiId, apiKey);
      const user = await firstValueFrom(reply);
      // Passed as a function, since the page may open only once `finish` has completed the
      // sign-in.
      const land = () => this.homePage(user, link.ReturnUrl);
      await this.signOn.finish(this.page, user, { land }, { silence: 'UNABLETOPROCESSREQUEST' });
    } else if (isIn && localStorage.getItem(waitingPage)) {
      // The other tab asks the user for mandatory data, so he can't go on in this one without it.
      await this._base._navigation.navigate(['/masterdata']);
    } else await this.authorizeWithLogin(link.ReturnUrl);
  }

  private async authorizeWithLogin(target: readonly string[]): Promise<void> {
    const { _appSessionObject, _navigation } = this._base;
    if (_appSessionObject.isSignedIn()) {
      // Both calls come before the navigation, whose outcome they deal with: an opened page is
      // reported, and a refused one is kept for the next sign-in.
      this.mailedLink.tellOnceOpened(this.uniqueUrl, target);
      this.mailedLink.keepIfRefused(this.uniqueUrl, target);
      await _navigation.navigate(target);
    } else {
      this.mailedLink.keep(this.uniqueUrl, target);
      await _navigation.navigate(['/login']);
    }
  }

  /** Opens the link's page. If mandatory data of the user is missing, it is asked for first. */
  private async homePage(user: UserRecord, target: readonly string[]): Promise<void> {
    // Works on a shallow copy, so fields assigned during the check don't reach the user's record.
    const isComplete = (await this.masterData.checkMandatoryLength({ ...user })) === 0;
    this.mailedLink.tellOnceOpened(this.uniqueUrl, target);
    // Stored before the navigation, as a JSON list such as `["learningpath"]`. `open` also takes
    // its presence as the sign that data is still being asked for.
    if (!isComplete) localStorage.setItem(waitingPage, JSON.stringify(target));
    await this._base._navigation.navigate(isComplete ? target : ['/masterdata']);
  }

  protected btnError(): void {
    void this._base._navigation.navigate(['/login']);
  }
}
