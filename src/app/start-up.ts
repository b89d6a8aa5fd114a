import { computed, inject, Injector, Service, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { environment } from '#protocol/environment';
import { enAppSession } from '#protocol/session-keys';
import { AppSessionObject } from '#core/app-session-object';
import { CommonService } from '#core/common.service';
import { Device } from '#core/device/device';
import { EncryptedStorage } from '#core/encrypted-storage';
import { EventBus } from '#core/event-bus';
import { LoggingService } from '#core/logging.service';
import { MultiLingualService } from '#core/multi-lingual.service';
import { MultiTenancy } from '#core/multi-tenancy';
import { NavigationService } from '#core/navigation.service';
import { inAdminFrame, isOnEntry, pageAddress, PageExit, pageSide } from '#core/page-address';
import { partnerName } from '#core/partner-name';
import { isUnanswered } from '#core/refusal';
import { UserSession } from '#core/user-session';
import { WindowLeave } from '#core/window-leave';
import { PageCode } from './page-code';
import { PagesAhead } from './pages-ahead';
import { PartnerCheck } from './partner-check';
import { VersionWatch } from './version-watch';

/** How long a page that is being opened keeps the client from showing, in milliseconds. */
const patience = 3000;

/** Brings the client from an address to its page. What waits for what stands in `start`. */
@Service()
export class StartUp {
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly commonService = inject(CommonService);
  private readonly device = inject(Device);
  private readonly encryptedStorage = inject(EncryptedStorage);
  private readonly events = inject(EventBus);
  private readonly exit = inject(PageExit);
  private readonly injector = inject(Injector);
  private readonly loggingService = inject(LoggingService);
  private readonly multiLingual = inject(MultiLingualService);
  private readonly multiTenancy = inject(MultiTenancy);
  private readonly navigation = inject(NavigationService);
  private readonly pageCode = inject(PageCode);
  private readonly pagesAhead = inject(PagesAhead);
  private readonly partnerCheck = inject(PartnerCheck);
  private readonly userSession = inject(UserSession);
  private readonly versionWatch = inject(VersionWatch);
  private readonly windowLeave = inject(WindowLeave);

  /** Whether the address names no page, so that the start has to load the tenant itself. */
  private isPageless = false;
  /** The browser opens this address under the other protocol; this page mustn't use up its link. */
  private isLeaving = false;
  private readonly isReady = signal(false);
  /** The start stopped; `start` begins it afresh. */
  readonly hasFailed = signal(false);
  /** Whether the start failed for want of an answer, and not by a refusal of the service. */
  readonly isCutOff = signal(false);
  /** A phone without network, and nobody signed in. */
  readonly isShowOfflineMessage = signal(false);

  /** Whether the page that the address names may show. */
  readonly isPlatformIntialize = computed(
    () => this.isReady() && !this.partnerCheck.isRunning() && !this.versionWatch.isBlocking(),
  );

  /** Called once; all that follows are events and retries. */
  begin(): void {
    this.events.subscribe('logoutDevice', () => void this.userSession.leaveToLogout());
    this.events.subscribe('signOut', () => void this.start());
    this.events.subscribe('switchProtocol', (protocol) => this.switchProtocol(protocol));
    this.events.subscribe('checkForThirdParty', (name) => void this.partnerCheck.check(name));
    this.events.subscribe('network:online', () => this.isShowOfflineMessage.set(false));
    this.versionWatch.watchWorker();
    void this.commonService.init();
    void this.preparePhone();
    void this.start();
  }

  async start(): Promise<void> {
    this.hasFailed.set(false);
    try {
      this.forgetPartner();
      // Texts, tenant and the code of the page load side by side; the page shows after all three.
      await Promise.all([this.multiLingual.initLanguage(), this.loadDomainSetting()]);
      // Only today's settings send somebody elsewhere, not those that are stored.
      if (this.isForOlderClient() || this.isForHttps()) await this.multiTenancy.waitForToday();
      if (this.isLeaving) return;
      if (this.multiTenancy.domainID) {
        if (this.isForOlderClient()) {
          this.exit.leave('/Login.aspx');
          return;
        }
        if (!(await this.openSession())) return;
      }
      this.isReady.set(true);
      void this.pageCode.tryAgain(); // its code may have failed for the same reason
    } catch (error) {
      await this.stop(error);
      return;
    }
    if (!this.multiTenancy.domainID) return;
    await new Promise((shown) => setTimeout(shown)); // the page first
    // Whoever is signing out must not be recorded as signed in again.
    if (pageAddress() !== '/logout') void this.loggingService.initOneSignal();
    this.loggingService.initializeGoogleAnalytics();
    void this.versionWatch.checkForUpdate();
    // While somebody types his name the line is idle.
    if (!this.appSessionObject.isSignedIn()) {
      this.pagesAhead.fetch([`/${this.multiTenancy.currentDomainModel}/index`]);
    } else if (this.device.isPhone) {
      // Who clears its data is signed out, also without a network.
      this.pagesAhead.fetch(['/logout']);
    }
  }

  private async stop(error: unknown): Promise<void> {
    console.error('Domain load error: ', error);
    await firstValueFrom(this.windowLeave.whenStaying());
    const { cause = error } = Object(error) as Error;
    this.isCutOff.set(isUnanswered(cause));
    this.hasFailed.set(true);
    this.multiTenancy.intCntr = 0; // another try is a new start
    this.multiTenancy.today = undefined;
    this.commonService.showMainUI(true);
  }

  /** Called for an address that names no page, such as an entry whose id got lost. */
  async startPageless(): Promise<void> {
    if (this.multiTenancy.currentDomainModel || !this.loadsItself()) return;
    this.isPageless = true;
    await this.start();
  }

  /**
   * For a phone where nobody is signed in: leads to the sign-in, or says that there is no network.
   */
  async refresh(): Promise<void> {
    const isOnline = this.commonService.isOnLine();
    this.isShowOfflineMessage.set(!isOnline);
    if (isOnline) await this.navigation.navigate(['/logout']);
  }

  /** Whoever opens the bare site comes from no partner. Logos and the way on depend on it. */
  private forgetPartner(): void {
    if (pageAddress() !== '/' || this.appSessionObject.isSignedIn()) return;
    this.encryptedStorage.set(enAppSession.thirdPartyName, '');
  }

  /** Pages entered from outside load the tenant themselves. */
  private loadsItself(): boolean {
    const entries = ['home', 'sso', 'launchscorm', 'launchmedia', 'b2cadminsso'] as const;
    return !this.isPageless && isOnEntry(...entries, 'jwtauthenticate');
  }

  private async loadDomainSetting(): Promise<void> {
    if (this.loadsItself()) return;
    const stored = this.appSessionObject.isSignedIn()
      ? this.appSessionObject.text(enAppSession.domainUrl)
      : '';
    if (stored) this.multiTenancy.domainName = stored;
    await this.multiTenancy.initMultiTenancy(stored);
    this.multiTenancy.today?.catch((error: unknown) => this.stop(error));
  }

  private isForOlderClient(): boolean {
    const { rbtAppRedirectVersion } = this.appSessionObject.readSettings('rbtAppRedirectVersion');
    const isMeant = rbtAppRedirectVersion.toUpperCase() === 'V8' && !this.device.isPhone;
    const isSigningOut = pageAddress() === '/logout' && this.appSessionObject.isSignedIn();
    const isHere = this.exit.isLocalhost() || this.exit.isHost(environment.clientSites);
    return isMeant && !isSigningOut && !isHere;
  }

  private isForHttps(): boolean {
    const protocol = this.appSessionObject.text(enAppSession.domainProtoCol);
    return location.protocol === 'http:' && protocol === 'https://';
  }

  /** Takes up a stored session, or sends a phone to the sign-in. False when the page leaves. */
  private async openSession(): Promise<boolean> {
    const isSignedIn = this.appSessionObject.isSignedIn();
    // Links from other systems know themselves who signs in, and where he goes.
    const isEntered = isOnEntry('redirect', 'deeplinkurl', 'approot/sharecode');
    if (!isSignedIn && !isEntered && this.device.isPhone) {
      // The sign-in shows once its address is settled; a later turn would empty its fields again.
      const late = new Promise((resolve) => setTimeout(resolve, patience));
      await Promise.race([this.refresh(), late]);
    }
    // The sign-out page ends the session itself, also one that is damaged.
    if (!isSignedIn || isEntered || pageAddress() === '/logout') return true;
    if (!(await this.userSession.initUserSession())) {
      await this.userSession.leaveToLogout();
      return this.device.isPhone;
    }
    if (this.device.isPhone) return true; // the guards know the way
    localStorage.setItem('thirdPartyLogoDownloadFirstTime', '0');
    localStorage.setItem('logoDownloadFirstTime', '0');
    void this.loggingService.setDeviceInfo('LOGIN');
    // Learners of tenants with a single module begin there; all others stay on the address.
    const isInAdministration = inAdminFrame() || pageSide() === 'admin';
    const isSingle = this.multiTenancy.isCompleteVersion === 'no' && !isInAdministration;
    if (environment.isSandbox || isSingle) {
      await this.navigation.navigate(await this.userSession.homePath());
    }
    return true;
  }

  /** Opens the same address under the protocol that the tenant wants. */
  private switchProtocol(protocol: 'http:' | 'https:'): void {
    if (this.device.isPhone || this.exit.isLocalhost() || location.protocol === protocol) return;
    if (protocol === 'http:') {
      // A server that leads everybody to "https:" would send the page round for ever.
      if (sessionStorage.getItem('leftForHttp')) return;
      sessionStorage.setItem('leftForHttp', 'yes');
    }
    this.isLeaving = true;
    localStorage.setItem('LMSver', environment.version);
    const partner = partnerName();
    const path = partner
      ? `/b2cthirdpartylogin/${encodeURIComponent(partner)}`
      : location.href.slice(location.origin.length);
    this.exit.leave(`${protocol}//${location.host}${path}`);
  }

  private async preparePhone(): Promise<void> {
    if (!this.device.isPhone) return;
    const { PhoneStart } = await import('./phone-start'); // browsers do without
    await this.injector.get(PhoneStart).prepare();
  }
}
