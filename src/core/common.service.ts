import { DOCUMENT, inject, Injector, Service, signal } from '@angular/core';
import { firstValueFrom, type Observable } from 'rxjs';
import { decoded } from '#protocol/decoded';
import type { DeviceProfile } from '#protocol/device-profile';
import { environment } from '#protocol/environment';
import { isOn } from '#protocol/is-on';
import { queryText } from '#protocol/query-text';
import { enAppSession } from '#protocol/session-keys';
import {
  type AdminMenuRow,
  common,
  type MenuRole,
  type ThirdPartyRow,
  type UserModuleRow,
  type VersionCheck,
} from '#protocol/tenant-settings/paths';
import { ApiService } from './api.service';
import { AppSessionObject } from './app-session-object';
import { Device } from './device/device';
import { fileName, queryValue, unwrapPath, type UploadReply } from './file-address';
import { HandOver } from './hand-over';
import { Helpers } from './helpers';
import { foldRoles } from './menu-rights';
import { pageAddress } from './page-address';
import { injectSay } from './say';
import { TenantReady } from './tenant-ready';

/** Names: O’Neill, Anne-Marie, José, J. R. */
export const namePattern = "^[\\p{L}\\p{M}\\s.'’-]*$";

/** Stands in when the start page's script, which detects the browser, hasn't arrived. */
const unknownBrowser: DeviceProfile = {
  screen: '',
  browser: '-',
  browserVersion: '-',
  browserMajorVersion: 0,
  mobile: false,
  os: '-',
  osVersion: '-',
  cookies: true,
  flashVersion: 'no check',
};

/** Where the app runs, what the user may do, and what one page hands to the next. */
@Service()
export class CommonService extends HandOver {
  private readonly apiService = inject(ApiService);
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly device = inject(Device);
  private readonly document = inject(DOCUMENT);
  private readonly injector = inject(Injector);
  private readonly say = injectSay();
  private readonly tenantReady = inject(TenantReady);

  /** The reply of the look-up, or "-" after it failed. */
  ipAddress: string | { readonly ip: string } = '';
  offlinestoragepath = '';
  readonly patternEmail = '^[a-zA-Z0-9.-]+@[a-zA-Z0-9-]+(?:\\.[a-zA-Z0-9-]+)*$';
  readonly inputPattern = namePattern;
  /** Keeps the main loader up during long loads. */
  isContinueLoading = false;
  private readonly logos = signal({ project: '', topLeft: '', partner: '' });
  isLoginSuccess = false;
  /** The browser, as the start page's script has detected it. */
  readonly browser = window.deviceSpec ?? unknownBrowser;
  devicePlatform = 'Web Browser';
  version = environment.version;
  packageName = 'v9';

  /** The tenant's logo, the one at the top of the sign-in page, and the partner's; "" for none. */
  get brProjectLogo(): string {
    return this.logos().project;
  }
  get brTopLeftLogo(): string {
    return this.logos().topLeft;
  }
  get brProjectLogoForTp(): string {
    return this.logos().partner;
  }
  set brProjectLogoForTp(partner: string) {
    this.logos.update((logos) => ({ ...logos, partner }));
  }

  setLogos(project: string, topLeft: string, partner: string): void {
    this.logos.set({ project, topLeft, partner });
  }

  /** Learns where the app runs, and watches the network. A second call does no harm. */
  async init(): Promise<void> {
    const names = { ios: 'iOS', android: 'Android', web: 'Web Browser' };
    this.devicePlatform = names[this.device.platform];
    this.offlinestoragepath = this.appSessionObject.text('dynamicCSSFolderPath');
    if (!this.device.isPhone) return;
    const { DeviceNetwork } = await import('./device/device-network'); // browsers do without
    this.injector.get(DeviceNetwork).watch();
    const { version, packageName } = await this.device.info();
    this.version = version || environment.version;
    this.packageName = packageName;
  }

  isMobile(): boolean {
    return this.device.isPhone;
  }

  isOnLine(): boolean {
    return this.device.isOnline();
  }

  get platform(): string {
    return this.device.isPhone ? this.device.platform : this.browser.browser;
  }

  get DeviceDetails() {
    return this.browser;
  }

  getVersion(): string {
    return this.version;
  }

  getIpAddress(): Observable<{ readonly ip: string }> {
    return this.apiService.getExternal(new URL(environment.ipifyUrl, location.origin).href);
  }

  checkForRootedDevice(): Promise<boolean> {
    return this.device.isRooted();
  }

  /** Uncovers the page and lets the main loader fade, or the reverse. */
  showMainUI(show: boolean): void {
    const shows = show && !this.isContinueLoading;
    Helpers.setLoading(false);
    this.document.querySelector('#mainloader')?.classList.toggle('gone', shows);
    this.document.body.classList.toggle('scroll_off', !shows);
  }

  /** The tenant's id, as soon as the tenant is known and its credentials are in use. */
  async isAppInitialized(): Promise<string> {
    const domainID = await this.tenantReady.domainID();
    await this.switchEnvoirement();
    return domainID;
  }

  switchEnvoirement(): Promise<true> {
    return this.apiService.SwitchEnvoirement(false);
  }

  /** "active" while the page lies below the menu entry's address. */
  getActiveClass(domainModel: string, menuItem: string): string {
    const entry = `/${domainModel}/${menuItem.replace(/^\//, '')}`;
    return `${pageAddress()}/`.startsWith(`${entry}/`) ? 'active' : '';
  }

  scroller(elementId: string): void {
    this.document.getElementById(elementId)?.scrollIntoView({ block: 'center' });
  }

  getUserMenuRoles(domainID: number, menuID: number): Observable<MenuRole[]> {
    const query = { DomainID: domainID, MenuStructureID: menuID };
    return this.apiService.get(queryText(common.getUserMenuRoles, query));
  }

  /** Folds the user's rows of rights for a menu entry into one; without rows it has none. */
  processedRolesObj(rows: readonly MenuRole[]): Promise<MenuRole[]> {
    try {
      return Promise.resolve(foldRoles(rows));
    } catch (cause) {
      return Promise.reject(new Error('Error While Processing !!', { cause }));
    }
  }

  getUserModule(domainID: string | number): Observable<UserModuleRow[]> {
    return this.apiService.get(queryText(common.userModule, { DomainID: domainID }));
  }

  getAdminModule(domainID: string | number): Observable<AdminMenuRow[]> {
    return this.apiService.get(queryText(common.adminModule, { DomainID: domainID }));
  }

  async isfingerprintAvailable(): Promise<boolean> {
    return Boolean(await this.device.biometry().catch(() => null));
  }

  async loginbyfingerprint(): Promise<string> {
    if (!(await this.isfingerprintAvailable())) {
      throw new Error('Fingerprint or Face Auth is not available');
    }
    try {
      await this.device.verifyUser(this.say('Please Authenticate'));
    } catch (cause) {
      throw new Error('Fingerprint/Face was not successfully verified', { cause });
    }
    return 'Fingerprint/Face was successfully verified';
  }

  getQueryStringValue(key: string, address = ''): string {
    return queryValue(key, address || location.search);
  }

  /** The partner's rows; empty for one that doesn't exist. */
  checkForThirdParty(partnerName: string): Observable<ThirdPartyRow[] | string | null> {
    const query = { DomainID: this.apiService.DomainID, ThirdPartyName: partnerName };
    return this.apiService.get(queryText(common.checkForThirdParty, query));
  }

  sslCertificateChecker(fingerprint: string): Promise<string> {
    return this.device.checkCertificate(this.apiService.url, fingerprint);
  }

  padStartData(value: string | number, length: number, padCharacter: string | number): string {
    return String(value).padStart(length, String(padCharacter));
  }

  /** Nine digits that nobody can guess: they become the first password of a new account. */
  randomNumber(): number {
    const [high = 0, low = 0] = crypto.getRandomValues(new Uint32Array(2));
    return 100_000_000 + (((high % 2 ** 20) * 2 ** 32 + low) % 900_000_000);
  }

  async checkForNewVersion(): Promise<VersionCheck | null> {
    await this.init(); // a phone tells its version late
    const query = {
      VersionCode: this.version,
      BundleID: this.packageName,
      PlatformName: this.device.platform,
    };
    return firstValueFrom(this.apiService.get(queryText(common.appVersionValidity, query)));
  }

  /** The stored path out of the reply to an upload. */
  decryptUrl(reply: UploadReply): Promise<string> {
    return this.decryptUrlString(reply.Value);
  }

  decryptUrlString(text: string): Promise<string> {
    const { rbtEncryptedurlinresponse } = this.appSessionObject.readSettings(
      'rbtEncryptedurlinresponse',
    );
    return Promise.resolve(unwrapPath(text, isOn(rbtEncryptedurlinresponse)));
  }

  /** The address without its query, decoded: `getFileNameFromPath` reads a file's name from it. */
  downloadUrlPrepare(address: string): string {
    return decoded(address.split('?', 1)[0] ?? '', decodeURI);
  }

  getFileNameFromPath(address: string): string {
    return fileName(address);
  }

  /** The stored tenant's id. */
  get domainID(): string {
    return this.appSessionObject.text(enAppSession.domainID);
  }
}
