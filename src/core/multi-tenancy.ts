import { computed, inject, Injector, Service, type Signal, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { environment } from '#protocol/environment';
import { queryText } from '#protocol/query-text';
import { enAppSession } from '#protocol/session-keys';
import {
  type LanguageRow,
  multitenancy,
  type SwitchOptions,
} from '#protocol/tenant-settings/paths';
import { groupsOf } from '#protocol/tenant-settings/settings';
import { takeAhead } from './ahead';
import { ApiService } from './api.service';
import { AppSessionObject } from './app-session-object';
import { Build } from './build';
import { CommonService } from './common.service';
import { Device } from './device/device';
import { EncryptedStorage } from './encrypted-storage';
import { EventBus } from './event-bus';
import { GlobalErrorHandler } from './global-error-handler';
import { Helpers } from './helpers';
import { isOnEntry } from './page-address';
import type { PhoneTenant } from './phone-tenant';
import { TenantReady } from './tenant-ready';

const nobody = {
  currentDomainModel: '',
  currentDomainTemplate: '',
  isCompleteVersion: 'yes',
  activeModuleName: '',
  topicStructure: '',
};

/** What a phone says of a server that shows another certificate than it should. */
export const untrusted = 'SSL pinning mismatch';

/** Milliseconds to wait for today's settings where older ones are stored. */
const patience = 4000;

/** Pages that are opened from outside sign in by themselves, and do without languages. */
const doesWithoutLanguages = () =>
  isOnEntry('home', 'sso', 'launchscorm', 'launchmedia', 'redirect');

/** Finds the tenant of this address, learns its settings, and makes the page look as they say. */
@Service()
export class MultiTenancy {
  private readonly apiService = inject(ApiService);
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly build = inject(Build);
  private readonly commonService = inject(CommonService);
  private readonly device = inject(Device);
  private readonly encryptedStorage = inject(EncryptedStorage);
  private readonly events = inject(EventBus);
  private readonly globalErrorHandler = inject(GlobalErrorHandler);
  private readonly injector = inject(Injector);
  private readonly tenantReady = inject(TenantReady);

  private readonly tenant = signal(nobody);
  private readonly resolutions = new Map<string, Promise<string>>();
  private modelIsKnown!: (model: string) => void;
  /**
   * Ends when today's settings have arrived or won't. Until then visitors see the stored ones. Fails
   * if the server can't be trusted.
   */
  today?: Promise<void> | undefined;

  private readonly firstModel = new Promise<string>((resolve) => (this.modelIsKnown = resolve));

  /** The business model as soon as it is known; another organisation may bring another one. */
  get businessModel(): Promise<string> {
    return this.currentDomainModel ? Promise.resolve(this.currentDomainModel) : this.firstModel;
  }

  /** The host that the tenant was found by, or the stored address of a signed-in user's tenant. */
  domainName = '';
  domainID = '';
  isDomainCssLoaded = false;
  isFavIconLoaded = false;
  /** How often a failed request for the settings was repeated; twice at most. */
  intCntr = 0;

  /** "b2b", "b2c" or "quenby": the first word of every learner address. */
  get currentDomainModel(): string {
    return this.tenant().currentDomainModel;
  }
  get currentDomainTemplate(): string {
    return this.tenant().currentDomainTemplate;
  }
  /** "no" for tenants that show one module only. */
  get isCompleteVersion(): string {
    return this.tenant().isCompleteVersion;
  }
  get activeModuleName(): string {
    return this.tenant().activeModuleName;
  }
  get topicStructure(): string {
    return this.tenant().topicStructure;
  }

  constructor() {
    this.apiService.renewKey = () => this.renew();
  }

  /** Ends with the tenant's id once its credentials are in use; fails when it cannot be reached. */
  async initMultiTenancy(domainName = ''): Promise<string> {
    const isKnown = this.appSessionObject.hasSettings();
    if (isKnown) this.getDomainDetails();
    else await this.loadDomain(domainName);
    await this.commonService.switchEnvoirement();
    if (!isKnown) this.today = Promise.resolve();
    else if (!this.appSessionObject.isSignedIn()) this.today ??= this.followToday();
    if (doesWithoutLanguages()) {
      await this.waitForToday();
    } else {
      await this.getGetLanguageMaster().catch((error: unknown) => {
        // Signed-in users go on without the languages; else nobody could reach the sign-out either.
        if (!this.appSessionObject.isSignedIn()) throw error;
      });
    }
    this.tenantReady.announce();
    return this.domainID;
  }

  /** For whom stored settings might mislead. If today's take long, the stored ones serve. */
  async waitForToday(): Promise<void> {
    await Promise.race([this.today, new Promise((end) => setTimeout(end, patience))]);
  }

  /** What `read` finds in the tenant's settings, and finds anew when today's arrive. */
  follow<Value>(read: () => Value): Signal<Value> {
    return computed(() => {
      this.tenant();
      return read();
    });
  }

  /** Title and icon of the page, and the tenant's logos. */
  setProjetIconTitle(): void {
    const { txtProjectTitle, brProjectIcon } = this.appSessionObject.readSettings(
      'txtProjectTitle',
      'brProjectIcon',
    );
    Helpers.setDomainTitle(txtProjectTitle);
    if (!this.device.isPhone && brProjectIcon) {
      Helpers.loadFavIcon('Head', brProjectIcon);
      this.isFavIconLoaded = true;
    }
    reveal('.logo_new');
  }

  setProjetIconTitleForTP(): void {
    reveal('.logo_new_tp');
  }

  /** Takes the tenant from the stored settings, without a request, and announces it. */
  private getDomainDetails(): void {
    this.domainID = this.appSessionObject.text(enAppSession.domainID);
    this.readTenant();
    setTimeout(() => this.events.publish('domainLoaded', this.domainID), 100);
  }

  /** Loads settings and languages anew for a visitor, who sees those that are stored meanwhile. */
  private async followToday(): Promise<void> {
    await this.renew();
    if (!doesWithoutLanguages()) await this.getGetLanguageMaster(true);
    this.tenant.update((tenant) => ({ ...tenant }));
  }

  /**
   * Loads the tenant's settings anew, since its key may have changed. Without an answer the stored
   * ones serve.
   */
  private async renew(): Promise<void> {
    await this.loadDomain(this.storedHost()).catch((error: unknown) => {
      if ((error as Error).message === untrusted) throw error;
    });
  }

  /** Loads the tenant of a host. Calls for the same host meanwhile share the answer. */
  private loadDomain(domainName: string): Promise<string> {
    const host = this.hostToResolve(domainName);
    const running = this.resolutions.get(host) ?? this.resolve(host);
    this.resolutions.set(host, running);
    return running.finally(() => this.resolutions.delete(host));
  }

  private async resolve(host: string): Promise<string> {
    const known = this.appSessionObject.hasSettings() && this.storedHost();
    const { domainID, settings } = await this.getInitialDomainDetails(host);
    // Another tenant was chosen, here or in another tab. What a link has emptied is stored anew.
    const isLeft = host !== this.domainName || ![known, ''].includes(this.storedHost());
    if (known && isLeft) return domainID;
    await this.setDomainData(settings, domainID, host);
    await (await this.phoneTenant())?.allowFingerprint();
    return domainID;
  }

  private storedHost(): string {
    return this.appSessionObject.text(enAppSession.domainUrl);
  }

  private hostToResolve(domainName: string): string {
    const configured = new URL(environment.appDomainbaseURL, location.origin).origin;
    const asked = domainName || (this.device.isPhone ? configured : location.origin);
    const host = asked.indexOf('localhost') > 0 ? configured : asked;
    return host.replace('https://', '').replace('http://', '').replace('www.', '');
  }

  /** Asks for the tenant's id and then for its settings, which get two more tries unless stored. */
  private async getInitialDomainDetails(
    host: string,
  ): Promise<{ domainID: string; settings: SwitchOptions }> {
    this.domainName = host;
    await (await this.phoneTenant())?.checkCertificate();
    const domainID = await this.request<string | number | null>(
      multitenancy.domainName + btoa(host),
      'domainName',
    );
    if (!domainID) throw new Error(`No tenant has the address ${host}`);
    const address = queryText(multitenancy.switchOptions, { DomainID: domainID });
    try {
      const settings = await this.request<SwitchOptions>(address, 'switchOptions');
      if (!settings[0]) throw new Error(`Tenant ${domainID} has no settings`);
      return { domainID: String(domainID), settings };
    } catch (error) {
      if (this.intCntr >= 2 || this.appSessionObject.hasSettings()) throw error;
      this.intCntr++;
      return this.getInitialDomainDetails(host);
    }
  }

  private ask<Reply>(address: string): Promise<Reply> {
    return takeAhead<Reply>(address) ?? firstValueFrom(this.apiService.getSync<Reply>(address));
  }

  private async request<Reply>(address: string, step: string): Promise<Reply> {
    // Signed with the build's key, since the tenant's may have been replaced.
    const { apiId, apiSecretKey, DomainID } = this.apiService;
    void this.apiService.SwitchEnvoirement(true);
    const reply = this.ask<Reply>(address);
    // At once, since the page sends requests of its own meanwhile.
    Object.assign(this.apiService, { apiId, apiSecretKey, DomainID });
    try {
      return await reply;
    } catch (error) {
      if (this.device.isPhone) this.log(error, `Domain Setting ${step}`, step, 'getDomainDetails');
      throw error;
    }
  }

  /**
   * What only phones do when they find their tenant; undefined in browsers, which don't load it.
   */
  private async phoneTenant(): Promise<PhoneTenant | undefined> {
    if (!this.device.isPhone) return undefined;
    const { PhoneTenant } = await import('./phone-tenant');
    return this.injector.get(PhoneTenant);
  }

  private async setDomainData(
    settings: SwitchOptions,
    domainID: string,
    host: string,
  ): Promise<void> {
    const groups = groupsOf(settings);
    if (!groups.length) throw new Error(`Tenant ${domainID} has no settings`);
    const isKnown = this.appSessionObject.hasSettings();
    this.encryptedStorage.set(enAppSession.DomainObject, JSON.stringify(groups));
    this.encryptedStorage.set(enAppSession.domainID, domainID);
    this.domainID = domainID;

    const { txtAPPKEY, txtAPPID, rbtRequestMode } = this.appSessionObject.readSettings(
      'txtAPPKEY',
      'txtAPPID',
      'rbtRequestMode',
    );
    const protocol = rbtRequestMode === 'HTTP' ? 'http:' : 'https:';
    this.encryptedStorage.set(enAppSession.apiSecretKey, txtAPPKEY);
    this.encryptedStorage.set(enAppSession.apiId, txtAPPID);
    this.encryptedStorage.set(enAppSession.domainProtoCol, `${protocol}//`);
    this.encryptedStorage.set(enAppSession.domainUrl, `${protocol}//${host}`);
    // Only a first visit leads to "http:". Settings also come anew, while the page is in use.
    if (!isKnown || protocol === 'https:') this.events.publish('switchProtocol', protocol);
    this.readTenant();
    await this.apiService.SwitchEnvoirement(false);
  }

  private readTenant(): void {
    const settings = this.appSessionObject.readSettings(
      'rbtBusinessModel',
      'ddlTemplates',
      'rbtCompleteVersionOfLMS',
      'ddlChooseRequiringModule',
      'ddlTopicStructure',
    );
    const model = settings.rbtBusinessModel.toLowerCase();
    this.tenant.set({
      currentDomainModel: !model || model === 'both' ? 'b2b' : model,
      currentDomainTemplate: settings.ddlTemplates.toLowerCase(),
      isCompleteVersion: settings.rbtCompleteVersionOfLMS.toLowerCase() || 'yes',
      activeModuleName: settings.ddlChooseRequiringModule.toLowerCase(),
      topicStructure: settings.ddlTopicStructure,
    });
    this.renderdomainTheme();
    this.setProjetIconTitle();
    this.loadLogoManagement();
    this.modelIsKnown(this.currentDomainModel);
    this.events.publish('switchDomainModel', this.currentDomainModel);
  }

  /** Loads and stores the languages that the tenant offers. Stored ones are kept, unless `anew`. */
  async getGetLanguageMaster(anew = false): Promise<void> {
    const isStored = Boolean(this.encryptedStorage.read(enAppSession.languageMaster));
    if (isStored && !anew) return;
    const address = queryText(multitenancy.languageMaster, { DomainID: this.domainID });
    try {
      const languages = await this.ask<LanguageRow[] | null>(address);
      this.encryptedStorage.set(enAppSession.languageMaster, JSON.stringify(languages ?? []));
    } catch (error) {
      if (!isStored) throw error;
    }
  }

  /** Links the tenant's stylesheets, unless that has been done. */
  renderdomainTheme(): void {
    if (this.isDomainCssLoaded || !this.domainID) return;
    const folder = this.build.isDynamicBinding
      ? this.appSessionObject.text('dynamicCSSFolderPath')
      : './';
    const theme = `${folder}assets/${this.domainID}/CSS/custom/`;
    // The start page may have linked them already.
    if (!document.querySelector(`link[domaincss="yes"][href^="${theme}"]`)) {
      for (const link of document.querySelectorAll('link[domaincss="yes"]')) link.remove();
      Helpers.loadStyles('Head', [`${theme}style.css`, `${theme}responsive.css`]);
    }
    this.isDomainCssLoaded = true;
  }

  /**
   * Stores the partner through whom a visitor came; false when the tenant has none of that name.
   */
  async takePartner(name: string): Promise<boolean> {
    const rows = await firstValueFrom(this.commonService.checkForThirdParty(name));
    if (!Array.isArray(rows) || !rows[0]) return false;
    this.encryptedStorage.set(enAppSession.thirdPartyName, name);
    this.encryptedStorage.set(enAppSession.tpLogoUrl, rows[0].logoUrl);
    this.loadLogoManagement();
    return true;
  }

  /** Shows the tenant's logos, and that of the partner through whom the user came. */
  loadLogoManagement(): void {
    const settings = this.appSessionObject.readSettings(
      'brProjectLogo',
      'brTopLeftLogo',
      'rbtShowProjectLogo',
    );
    const partner = this.appSessionObject.text(enAppSession.thirdPartyName)
      ? this.appSessionObject.text(enAppSession.tpLogoUrl)
      : '';
    const shown = partner ? settings.rbtShowProjectLogo : '';
    const showsPartner =
      shown === 'Only Third Party Logo' || shown === 'Third Party With Project Logo';
    const logos = [
      shown === 'Only Third Party Logo' ? '' : settings.brProjectLogo,
      settings.brTopLeftLogo,
      showsPartner ? partner : '',
    ] as const;
    const isCutOff = this.device.isPhone && !this.device.isOnline();
    if (isCutOff) void this.showKeptLogos(logos);
    else this.commonService.setLogos(...logos);
  }

  /** Phones keep copies of the tenant's logos since the last sign-in. */
  private async showKeptLogos(logos: readonly [string, string, string]): Promise<void> {
    const kept = await Promise.all(
      logos.map(async (logo) => {
        const path = this.commonService.downloadUrlPrepare(logo);
        const name = this.commonService.getFileNameFromPath(path).replace(/\s/g, '');
        return name && (await this.device.files.address(`data/commonImages/${name}`));
      }),
    );
    const [project = '', topLeft = ''] = kept; // phones keep no copy of a partner's logo
    this.commonService.setLogos(project, topLeft, '');
  }

  private log(error: unknown, module: string, component: string, operation: string): void {
    this.globalErrorHandler.logError(error, module, component, operation);
  }
}

function reveal(selector: string): void {
  for (const element of document.querySelectorAll<HTMLElement>(selector)) element.hidden = false;
}
