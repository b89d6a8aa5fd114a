import { inject, Service } from '@angular/core';
import { firstValueFrom, type Observable } from 'rxjs';
import { encryptWithKey, payloadKey } from '#protocol/signing/encryption';
import { type DeviceInfoRecord, type EventLogRecord, logging } from '#protocol/event-log';
import { cutQueries } from '#protocol/page-address';
import '#protocol/page-scripts';
import { queryText } from '#protocol/query-text';
import { enAppSession, type SessionKey } from '#protocol/session-keys';
import { AnalyticsService } from './analytics.service';
import { ApiService } from './api.service';
import { AppSessionObject } from './app-session-object';
import { CommonService } from './common.service';
import { Device, type DeviceInfo, type PushNotification } from './device/device';
import { EncryptedStorage } from './encrypted-storage';
import { ModalService } from './modal.service';
import { inAdminFrame } from './page-address';

type Address = { readonly ip: string } | null;

/** Writes what happens in the client to the server. None of it ever holds up or breaks a page. */
@Service()
export class LoggingService {
  private readonly analytics = inject(AnalyticsService);
  private readonly apiService = inject(ApiService);
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly commonService = inject(CommonService);
  private readonly device = inject(Device);
  private readonly encryptedStorage = inject(EncryptedStorage);
  private readonly modalService = inject(ModalService);

  private addressLookUp?: Promise<Address | 'failed'>;
  private cntRetryForDeviceInfo = 0;
  private deviceRecord: Promise<unknown> = Promise.resolve();
  private lastEntry: Promise<void> = Promise.resolve();
  private sessionDetailID = '';

  /** One entry of the event log, and one event for the tenant's web analytics. */
  setEventlog(
    module: string,
    section: string,
    action: string,
    message: string | undefined,
    alertMessage: string | undefined,
    status: string,
  ): void {
    const texts = [module, section, action, message, alertMessage, status] as const;
    this.lastEntry = this.addEventLog(texts).catch(note);
    this.setGoogleAnalyticsEventLog(module, section, action, cutQueries(message ?? ''));
  }

  /** Ends when the last entry has been sent, or after 3 seconds. */
  lastEntrySent(): Promise<void> {
    return briefly(this.lastEntry);
  }

  /** Visitors' entries aren't signed by whoever is signed in in another tab. */
  setEventLog(record: EventLogRecord): Observable<unknown> {
    const path = 'Admin/Logging';
    return record.UserCode
      ? this.apiService.post(path, record)
      : this.apiService.signIn(path, () => record);
  }

  /**
   * Tells the server which device the user is on, once a sign-in, and again when he leaves.
   * Ends when the server has answered, or after 3 seconds.
   */
  async setDeviceInfo(flag: 'LOGIN' | 'LOGOUT'): Promise<void> {
    const isSent = this.text(enAppSession.isDeviceInfoSet) === 'yes';
    if (isSent && flag !== 'LOGOUT') return;
    const sending = this.sendDeviceInfo(flag);
    this.deviceRecord = sending.catch(() => undefined);
    await briefly(sending);
  }

  /** The device's id, once the server knows of this sign-in; "" if it couldn't be told. */
  async recordedDeviceID(): Promise<string> {
    await this.deviceRecord;
    return this.text(enAppSession.isDeviceInfoSet) === 'yes' ? this.deviceID() : '';
  }

  /** What the device is called in its records. */
  async deviceID(): Promise<string> {
    const substitute = this.substituteID();
    return (await this.deviceInfo()).id || substitute;
  }

  saveDeviceInfo(record: DeviceInfoRecord, UCMMCode: string): Observable<unknown> {
    const path = `${logging.setDeviceInfo}${record.Ref_Domain_Id}&UCMM_Code=${encodeURIComponent(UCMMCode)}`;
    return this.apiService.post(path, record);
  }

  /** Starts push notifications, as far as tenant and device have them, and records the device. */
  async initOneSignal(): Promise<void> {
    const appId = this.pushAppId();
    const isKnown = !this.device.isPhone && Boolean(appId && this.text(enAppSession.playerId));
    if (appId) await briefly(this.registerPush(appId, isKnown));
    if (!isKnown && this.appSessionObject.isSignedIn()) await this.setDeviceInfo('LOGIN');
  }

  /** A notification that arrives while somebody uses the app, which shows it itself. */
  onPushReceived({ title, body }: PushNotification): void {
    void this.modalService.success([title, body].filter(Boolean).join('\n'));
  }

  /** The app comes to the front by itself; no notification names a page. */
  onPushOpened(): void {
    // nothing to do
  }

  initializeGoogleAnalytics(): void {
    this.analytics.initializeGoogleAnalytics();
  }

  setGoogleAnalyticsEventLog(
    module: string,
    section: string,
    action: string,
    message: string,
  ): void {
    this.analytics.setGoogleAnalyticsEventLog(module, section, action, message);
  }

  setGoogleAnalyticsScreenPageView(title: string, location: string, page: string): void {
    this.analytics.setGoogleAnalyticsScreenPageView(title, cutQueries(location), cutQueries(page));
  }

  /** Begins a recorded session of the app. */
  async saveSession(): Promise<void> {
    await firstValueFrom(this.saveSessionData(this.text(enAppSession.domainID)));
    this.encryptedStorage.set(enAppSession.logginSessionID, this.sessionDetailID);
  }

  saveSessionData(domainID: string): Observable<unknown> {
    this.sessionDetailID = this.encrypt(this.newIdentifier());
    return this.saveLog('SaveSession', domainID, { SessionDetail_ID: this.sessionDetailID });
  }

  async savePageSession(page: string): Promise<void> {
    const { reply, identifier } = this.pageSession(this.text(enAppSession.domainID), page);
    await firstValueFrom(reply);
    this.encryptedStorage.set(enAppSession.logginPageSessionID, identifier);
  }

  SavePageSessionData(domainID: string, page: string): Observable<unknown> {
    return this.pageSession(domainID, page).reply;
  }

  /** What somebody did in a field of a form. */
  SaveActivityData(activity: Readonly<Record<string, string>>): void {
    const PageSession_ID = this.text(enAppSession.logginPageSessionID);
    const domainID = this.text(enAppSession.domainID);
    this.saveLog('SaveActivity', domainID, { ...activity, PageSession_ID }).subscribe({
      error: note,
    });
  }

  SavePageTransitionData(domainID: string, body: unknown): Observable<unknown> {
    return this.saveLog('SavePageTransition', domainID, body);
  }

  TriggerEventData(domainID: string, body: unknown): Observable<unknown> {
    return this.saveLog('TriggerEvent', domainID, body);
  }

  /** Has nothing to send: entries that fail aren't kept on the device. */
  setEventLogFromLocaljsonToServer(): Promise<string> {
    return Promise.resolve('all offline logs post to server');
  }

  private async addEventLog(
    texts: readonly [string, string, string, string | undefined, string | undefined, string],
  ): Promise<void> {
    const [LogType, SectionType, Action, message, alertMessage, ActionStatus] = texts;
    const before = this.visitor();
    if (this.device.isPhone && !this.device.isOnline()) return;
    const address = await this.publicAddress();
    if (address === 'failed') return;
    // The user of a sign-in is known only after its entry was made, that of a sign-out only before.
    const who = before.UserCode ? before : this.visitor();
    const { model } = await this.deviceInfo();
    const record: EventLogRecord = {
      LogType,
      SectionType,
      ...who,
      CurrentBrowser: model || this.commonService.platform,
      MachineUser: this.systemText(),
      Action,
      Message: message && cutQueries(message),
      AlertMessage: alertMessage && cutQueries(alertMessage),
      ClientIPAddress: address?.ip,
      ActionStatus,
    };
    await firstValueFrom(this.setEventLog(record)).catch(() => undefined);
  }

  private visitor() {
    const isOwn = this.appSessionObject.isOwn();
    const user = (key: SessionKey) => (isOwn ? this.text(key) : '');
    return {
      SelectedLanguage: this.text(enAppSession.defaultLanguage),
      CurrentDomainID: this.text(enAppSession.domainID),
      CurrentDomainURL: this.text(enAppSession.domainUrl),
      UserCode: user(enAppSession.UserCode),
      UserName: user(enAppSession.full_name),
      UserType: user(enAppSession.UserType),
    };
  }

  /**
   * The user's public address. If the look-up fails, the entry that waited for it is dropped, and
   * later ones go without an address.
   */
  private async publicAddress(): Promise<Address | 'failed'> {
    const known = this.commonService.ipAddress;
    if (known) return typeof known === 'string' ? null : known;
    this.addressLookUp ??= firstValueFrom(this.commonService.getIpAddress()).then(
      (reply) => (this.commonService.ipAddress = reply),
      (error: unknown) => {
        note(error);
        this.commonService.ipAddress = '-';
        return 'failed';
      },
    );
    return this.addressLookUp;
  }

  private async sendDeviceInfo(flag: 'LOGIN' | 'LOGOUT'): Promise<void> {
    const who = {
      PlayerId: this.text(enAppSession.playerId),
      User_Id: this.text(enAppSession.id),
      Country: this.text(enAppSession.CountryName),
      Mobile_No: this.text(enAppSession.MobileNumber),
      Ref_Domain_Id: this.text(enAppSession.domainID),
    };
    const communicationCode = this.text(enAppSession.UCMMCode);
    const substitute = this.substituteID();
    this.encryptedStorage.set(enAppSession.isDeviceInfoSet, 'yes');

    const { id, model, osVersion } = await this.deviceInfo();
    const profile = this.commonService.DeviceDetails;
    const record: DeviceInfoRecord = {
      PlayerId: who.PlayerId,
      User_Id: who.User_Id,
      Device_name: model || 'Web',
      OS_Version: osVersion || this.systemText(),
      Country: who.Country,
      Mobile_No: who.Mobile_No,
      ApplicationVersion: this.commonService.getVersion(),
      Device_UdId: id || substitute,
      Cordova_Version: profile.osVersion,
      ImEI_No: substitute,
      Ref_Domain_Id: who.Ref_Domain_Id,
      Flag: flag,
    };
    await this.post(record, communicationCode);
  }

  /** An id for devices without one of their own, such as browsers. */
  private substituteID(): string {
    const { browser, osVersion } = this.commonService.DeviceDetails;
    return browser + this.text(enAppSession.id) + this.text(enAppSession.domainID) + osVersion;
  }

  private async post(record: DeviceInfoRecord, communicationCode: string): Promise<void> {
    try {
      await firstValueFrom(this.saveDeviceInfo(record, communicationCode));
      if (record.Flag === 'LOGOUT') this.encryptedStorage.set(enAppSession.isDeviceInfoSet, 'no');
    } catch {
      this.encryptedStorage.set(enAppSession.isDeviceInfoSet, 'no');
      const retries = this.cntRetryForDeviceInfo;
      console.warn(`error while saving the device info details, Retrying.. ${retries}`);
      if (retries > 2) return; // three retries in the whole life of the page
      this.cntRetryForDeviceInfo++;
      this.encryptedStorage.set(enAppSession.isDeviceInfoSet, 'yes');
      await this.post(record, communicationCode);
    }
  }

  /** What the push service knows the app by; "" where nobody gets notifications. */
  private pushAppId(): string {
    const { rbtOneSignal, txtOneSignalAppID, txtGoogleProjectNumber } =
      this.appSessionObject.readSettings(
        'rbtOneSignal',
        'txtOneSignalAppID',
        'txtGoogleProjectNumber',
      );
    const isOn = rbtOneSignal.toLowerCase() === 'yes' && !inAdminFrame();
    const isSetUp = this.device.isPhone ? txtGoogleProjectNumber : txtOneSignalAppID !== '-';
    return isOn && isSetUp ? txtOneSignalAppID : '';
  }

  private async registerPush(appId: string, isKnown: boolean): Promise<void> {
    const keep = (playerId: string | null) => {
      if (!playerId || playerId === this.text(enAppSession.playerId)) return;
      this.encryptedStorage.set(enAppSession.playerId, playerId);
      // The server's record of this sign-in lacks the id that notifications need, so it is sent
      // again.
      this.encryptedStorage.set(enAppSession.isDeviceInfoSet, 'no');
      if (this.appSessionObject.isSignedIn()) void this.setDeviceInfo('LOGIN');
    };
    if (this.device.isPhone) {
      const heard = (event: 'received' | 'opened', notification: PushNotification) =>
        event === 'received' ? this.onPushReceived(notification) : this.onPushOpened();
      keep(await this.device.startPush(appId, heard));
      return;
    }
    const push = await window.loadPushSdk?.();
    if (isKnown || !push) return;
    push.onPermissionChange(keep);
    keep(await push.start(appId));
  }

  private pageSession(domainID: string, page: string) {
    const identifier = this.encrypt(this.newIdentifier());
    const reply = this.saveLog('SavePageSession', domainID, {
      SessionDetailID: this.text(enAppSession.logginSessionID),
      PageID: this.encrypt(page),
      PageSession_ID: identifier,
    });
    return { reply, identifier };
  }

  private saveLog(name: string, domainID: string, body: unknown): Observable<unknown> {
    return this.apiService.post(queryText(`v2/Log/${name}`, { domainID }), body);
  }

  private newIdentifier(): string {
    return `${Date.now()}${this.apiService.guid()}`;
  }

  private encrypt(text: string): string {
    return encryptWithKey(text, payloadKey(this.text(enAppSession.apiSecretKey)));
  }

  private deviceInfo(): Promise<DeviceInfo> {
    const unknown = { model: '', osVersion: '', id: '', version: '', packageName: '' };
    return this.device.isPhone ? this.device.info().catch(() => unknown) : Promise.resolve(unknown);
  }

  private systemText(): string {
    const { os, osVersion } = this.commonService.DeviceDetails;
    return `${os} version: ${osVersion}`;
  }

  private text(key: SessionKey): string {
    return this.appSessionObject.text(key);
  }
}

/** Ends with the work, or after 3 seconds without it. */
function briefly(work: Promise<void>): Promise<void> {
  return Promise.race([
    work.catch(note),
    new Promise<void>((resolve) => setTimeout(resolve, 3000)),
  ]);
}

function note(error: unknown): void {
  console.warn('Not logged:', error);
}
