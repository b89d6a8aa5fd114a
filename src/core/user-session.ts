import { inject, Injector, Service } from '@angular/core';
import type { NavigationExtras } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { environment } from '#protocol/environment';
import type { DeviceValidity } from '#protocol/event-log';
import { isOff } from '#protocol/is-on';
import { queryText } from '#protocol/query-text';
import { enAppSession } from '#protocol/session-keys';
import { common, type UserModuleRow } from '#protocol/tenant-settings/paths';
import type { SignInChoices, UserRecord } from '#protocol/sign-in/user-record';
import { ApiService } from './api.service';
import { AppSessionObject } from './app-session-object';
import { Device } from './device/device';
import { EncryptedStorage } from './encrypted-storage';
import { EventBus } from './event-bus';
import { Leaving } from './leaving';
import { LoggingService } from './logging.service';
import { LoginService } from './login.service';
import { ModalService } from './modal.service';
import { MultiTenancy } from './multi-tenancy';
import { NavigationService } from './navigation.service';
import type { PageVisit } from './open-page';
import { PageExit } from './page-address';

/**
 * The session's keys that every signed request needs: the user, the tenant, and the tenant's key.
 */
const needed = [
  enAppSession.id,
  enAppSession.UserCode,
  enAppSession.domainID,
  enAppSession.apiId,
  enAppSession.apiSecretKey,
] as const;

/** Key of local storage: tells the frame that shows next to announce the sign-in. */
export const justSignedIn = 'justSignedIn';

/** Marks a navigation that opens the sign-in though somebody is signed in, as in another tab. */
export const forSomebodyElse = 'for somebody else';

export interface SignIn extends Omit<SignInChoices, 'apiSecretKey'> {
  /** Stores the session, for ways in that do it differently from the usual sign-in. */
  readonly store?: () => Promise<void>;
  /** The address that the user came for. */
  readonly returnUrl?: string;
  /** Without an address the first page opens, whatever module stands first in the menu. */
  readonly opensIndex?: boolean;
  /** A link from a mail goes before the only module that a tenant shows. */
  readonly linkComesFirst?: boolean;
  /** Whether push notifications start on this device; they do unless told otherwise. */
  readonly getsNews?: boolean;
  /** Opens something else than the usual first page. */
  readonly land?: () => unknown;
}

/**
 * Tells whether the user's session is complete. All ways to sign in, home and out go through here.
 */
@Service()
export class UserSession {
  private readonly apiService = inject(ApiService);
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly device = inject(Device);
  private readonly events = inject(EventBus);
  private readonly exit = inject(PageExit);
  private readonly injector = inject(Injector);
  private readonly leaving = inject(Leaving);
  private readonly loggingService = inject(LoggingService);
  private readonly loginService = inject(LoginService);
  private readonly modalService = inject(ModalService);
  private readonly multiTenancy = inject(MultiTenancy);
  private readonly navigation = inject(NavigationService);
  private readonly storage = inject(EncryptedStorage);

  isSingleDeviceMessageShown = false;
  /** Whose session was stored last by a sign-in here. */
  private entering?: UserRecord;

  /** 1 when the session holds all that signed requests need, else 0. */
  initUserSession(): Promise<0 | 1> {
    // Whoever is in coaching signs by his nickname alone.
    const isSecret = this.multiTenancy.currentDomainModel !== 'quenby';
    const keys = isSecret ? [...needed, enAppSession.UserPassWord] : needed;
    const isComplete = keys.every((key) => this.appSessionObject.text(key));
    return Promise.resolve(this.appSessionObject.isSignedIn() && isComplete ? 1 : 0);
  }

  /** Signs the user out when his account or this device is no longer valid. */
  async validateDeviceAndaccountStatus(): Promise<void> {
    const Device_UdId = await this.loggingService.recordedDeviceID();
    if (!Device_UdId) return; // the last record is that of a sign-out
    const query = { Device_UdId };
    const reply = this.apiService.get<DeviceValidity | null>(
      queryText(common.deviceValidity, query),
    );
    // Without an answer the session goes on; the next page asks again.
    const validity = await firstValueFrom(reply).catch(() => null);
    if (!validity || !this.appSessionObject.isSignedIn()) return;
    const isClosed = isOff(validity.IsActiveUser);
    if (!isClosed && !isOff(validity.IsValidDevice)) return;
    this.apiService.refused();
    await this.modalService.error(isClosed ? 'ACCOUNT_CLOSED' : 'DEVICE_SIGNED_OUT');
    this.events.publish('logoutDevice');
  }

  /** The address that opens the older administration, with a token that signs the user in once. */
  async getAutoLoginUrl(): Promise<string> {
    const { ADFSTokenService } = await import('./adfs-token.service'); // the first page does without
    const token = await firstValueFrom(this.injector.get(ADFSTokenService).getLMSSSOToken());
    const userCode = this.appSessionObject.text(enAppSession.UserCode);
    const domainUrl = this.appSessionObject.text(enAppSession.domainUrl);
    return queryText(`${domainUrl}/Login.aspx`, { token, userCode });
  }

  /** The address of the user's first page, as words for `navigate`. */
  async homePath(): Promise<readonly string[]> {
    const { activeModuleName, currentDomainModel: model, isCompleteVersion } = this.multiTenancy;
    if (environment.isSandbox) return [model, 'elearn'];
    if (isCompleteVersion === 'no' && activeModuleName) return [model, activeModuleName];
    if (model === 'quenby') return [model, 'index'];
    const [home] = await this.modules().catch(() => []);
    const words = home?.path?.split('/').filter(Boolean) ?? [];
    return [model, ...(words.length ? words : ['index'])];
  }

  /** The user's menu: as it was stored, else as the server has it. */
  async modules(): Promise<readonly UserModuleRow[]> {
    const stored = this.appSessionObject.getUserModules();
    if (stored.length) return stored;
    if (!(await this.loginService.getUserModules())) throw new Error('No module list');
    return this.appSessionObject.getUserModules();
  }

  /**
   * Called once the server has accepted a sign-in: stores the session and opens the user's first
   * page. If the session is incomplete, it signs him out again. If he has done something else
   * since, such as taken another way in, that goes on alone. Once his session is stored, only
   * another session takes its place.
   */
  async finishSignIn(page: PageVisit, user: UserRecord, choices: SignIn): Promise<void> {
    if (page.isOvertaken(user)) return;
    const { getsNews = true, password, remember, userName = '', store, technique } = choices;
    // A coupon that another user has left on this device isn't this one's.
    const session = this.appSessionObject;
    this.entering = user;
    const isBack = session.isSignedIn() && session.text(enAppSession.id) === String(user.id);
    if (session.text(enAppSession.couponCode) && !isBack) {
      this.storage.set(enAppSession.couponCode, '');
    }
    await (store?.() ??
      this.loginService.setUserSession(user, password, remember, userName, technique));
    // Waits for the menu, unless the session has come with it.
    if (!this.appSessionObject.getUserModules().length) await this.loginService.getUserModules();
    if (!(await this.initUserSession())) {
      await this.leaveToLogout('/logout');
      return;
    }
    await this.multiTenancy.getGetLanguageMaster().catch(() => undefined); // English will do
    if (this.entering !== user) return;
    session.lastUsed = undefined; // other ways in that still wait come too late
    localStorage.setItem(justSignedIn, 'yes');
    this.loggingService.initializeGoogleAnalytics(); // now it can name the user
    const listening = getsNews ? this.loggingService.initOneSignal() : Promise.resolve();
    void listening.then(() => this.loggingService.setDeviceInfo('LOGIN'));
    if (choices.land) await choices.land();
    else await this.openFirstPage(choices);
  }

  /**
   * Opens the page after any sign-in: that of a link from a mail which has waited, else the address
   * that the user came for, else his home.
   */
  private async openFirstPage({ linkComesFirst, opensIndex, returnUrl }: SignIn): Promise<void> {
    // Tenants that show one module only open nothing else.
    const isSingle = environment.isSandbox || this.multiTenancy.isCompleteVersion === 'no';
    const link = linkComesFirst || !isSingle ? this.takeMailedLink() : [];
    const address = isSingle ? '' : this.ownAddress(returnUrl);
    const index = [this.multiTenancy.currentDomainModel, 'index'];
    if (link.length) await this.navigation.navigate(link);
    else if (address) await this.navigation.follow(address);
    else await this.navigation.navigate(opensIndex && !isSingle ? index : await this.homePath());
  }

  /**
   * The page of a mailed link that waits for the sign-in, as words for `navigate`. It counts once,
   * and only for an hour: later somebody else may sign in here.
   */
  takeMailedLink(): readonly string[] {
    // This tab's own link goes before one that another tab has kept since.
    const links = [sessionStorage, localStorage].map((store) => this.takeKept(store));
    const link = links.find(({ page, kept }) => {
      return page.length && !(Date.now() - parseInt(kept) > 3_600_000);
    });
    if (link?.kept) void this.tellSender(link.kept.slice(link.kept.indexOf('/') + 1), link.page);
    return link?.page ?? [];
  }

  /**
   * Takes the link out of a store. Its `page` has no words if there is none, or if it waits for
   * somebody else; `kept` tells when it was kept and the id of its mail, as "<time>/<id>".
   */
  private takeKept(store: Storage): { readonly page: readonly string[]; readonly kept: string } {
    const keys = ['deeplinkReturnURL', 'deeplinkID', 'deeplinkUser'];
    const [words = '', kept = '', user = ''] = keys.map((key) => {
      const text = store.getItem(key) ?? '';
      store.removeItem(key);
      return text;
    });
    const isOthers = user && user !== this.appSessionObject.text(enAppSession.id);
    try {
      const page = isOthers ? [] : (JSON.parse(this.storage.decrypt(words)) as unknown[]);
      return { page: page.map(String), kept: kept && this.storage.decrypt(kept) };
    } catch {
      return { page: [], kept: '' }; // absent or damaged
    }
  }

  /**
   * Tells the sender of a mailed link that it was opened. The code for that is loaded only now,
   * since few come by such a link.
   */
  private async tellSender(id: string, target: readonly string[]): Promise<void> {
    const file = await import('./mailed-link').catch(() => undefined);
    if (file) this.injector.get(file.MailedLink).tellOnceOpened(id, target);
  }

  /**
   * Leads from a visitor's page to the sign-in. If somebody is signed in in another tab, his session
   * goes on until the visitor has signed in. At the portal it ends at once, since the sign-in there
   * shows what the session holds of its user.
   */
  async openSignIn(extras?: NavigationExtras): Promise<void> {
    const isBeside =
      this.appSessionObject.isSignedIn() && this.multiTenancy.currentDomainModel !== 'b2c';
    const options = { info: forSomebodyElse, ...extras };
    await this.navigation.navigate([isBeside ? '/login' : '/logout'], {}, options);
  }

  /** Signs the user out: tells the server, then opens the page that ends the session. */
  async leaveToLogout(
    wayOut = this.exit.isLocalhost() ? '/logout' : '/logout.aspx',
  ): Promise<void> {
    await this.loggingService.setDeviceInfo('LOGOUT');
    if (this.device.isPhone) await this.navigation.navigate(['/logout']);
    else {
      this.leaving.end();
      this.exit.leaveWhole(wayOut);
    }
  }

  /** The path of an address inside this client; "" for one that leads out of it, or to no page. */
  private ownAddress(returnUrl = ''): string {
    const url = URL.parse(returnUrl, location.origin);
    if (url?.origin !== location.origin || ['/', '/logout'].includes(url.pathname)) return '';
    if (url.pathname === '/404') return `/${this.multiTenancy.currentDomainModel}/index`;
    return url.href.slice(url.origin.length);
  }
}
