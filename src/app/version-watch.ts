import { computed, inject, Service, signal } from '@angular/core';
import { SwUpdate } from '@angular/service-worker';
import { CommonService } from '#core/common.service';
import { Device } from '#core/device/device';
import { EventBus } from '#core/event-bus';
import { GlobalErrorHandler } from '#core/global-error-handler';
import { NavigationService } from '#core/navigation.service';
import { isOnEntry, PageExit } from '#core/page-address';
import { isOn } from '#protocol/is-on';

/** Whether the server has this client's files; undefined where it can't be reached. */
export function askServer(): Promise<boolean | undefined> {
  const signal = AbortSignal.timeout(10_000); // some networks take a request and never answer
  // No version of the service worker answers this itself.
  const asked = fetch('/worker.js', { method: 'HEAD', cache: 'no-store', signal });
  return asked.then(
    ({ ok }) => ok,
    () => undefined,
  );
}

/** Notices newer versions: of the page's own code, and those that the server asks for. */
@Service()
export class VersionWatch {
  private readonly commonService = inject(CommonService);
  private readonly device = inject(Device);
  private readonly events = inject(EventBus);
  private readonly exit = inject(PageExit);
  private readonly globalErrorHandler = inject(GlobalErrorHandler);
  private readonly navigation = inject(NavigationService);
  private readonly worker = inject(SwUpdate);

  /** This version must be replaced. */
  readonly isNeedToUpdate = signal(false);
  /** Whether no page may show until the update. Phones need theirs to sign out. */
  readonly isBlocking = computed(() => this.isNeedToUpdate() && !this.device.isPhone);
  readonly isShowUpdateMessage = signal(false);
  readonly isShowUpdateButton = signal(false);
  readonly updateMessageText = signal('');
  /** The page to open with the new version, unless it is this one. */
  private wanted = '';

  watchWorker(): void {
    if (!this.worker.isEnabled) return;
    this.worker.versionUpdates.subscribe(({ type }) => {
      if (type === 'VERSION_READY') this.offerNewVersion();
    });
    this.worker.unrecoverable.subscribe(() => this.offerNewVersion());
  }

  /** Also for a page whose code is gone, since a newer version has replaced it; then it opens. */
  offerNewVersion(page = ''): void {
    if (page) this.wanted = page;
    this.show('New version available. Load New Version?', true);
  }

  async checkForUpdate(): Promise<void> {
    if (isOnEntry('home', 'sso', 'launchscorm', 'launchmedia')) return;
    try {
      const reply = await this.commonService.checkForNewVersion();
      if (!reply || !isOn(reply.isOldVersion) || !isOn(reply.promptToUser)) return;
      const isMandatory = isOn(reply.mandatoryUpdate);
      if (isMandatory) {
        this.isNeedToUpdate.set(true);
        this.commonService.showMainUI(true);
        this.events.publish('clearUserData');
      }
      this.show(reply.releaseNote, isMandatory || this.device.isPhone);
    } catch (error) {
      const [module, component, operation] = [
        'Version Check call',
        'Version Check',
        'checkForUpdate',
      ] as const;
      this.globalErrorHandler.logError(error, module, component, operation);
    }
  }

  /** A phone opens its store; a browser loads the newest version. */
  async update(): Promise<void> {
    if (this.device.isPhone) {
      await this.goToStore();
      return;
    }
    // The new version has hardly a page without a network; this one keeps its own.
    if ((await askServer()) === undefined) {
      this.show('The learning service cannot be reached', true);
      return;
    }
    // Only this service worker reports new versions; without it the request would never end.
    const { controller } = (navigator.serviceWorker as ServiceWorkerContainer | undefined) ?? {};
    const knowsVersions = controller?.scriptURL.endsWith('/worker.js');
    if (knowsVersions) await this.worker.checkForUpdate().catch(() => false);
    if (this.wanted) this.navigation.openMissed(this.wanted);
    else this.exit.reload();
  }

  close(): void {
    this.wanted = '';
    this.isShowUpdateMessage.set(false);
  }

  private async goToStore(): Promise<void> {
    const { packageName } = this.commonService;
    const store = {
      android: 'market://details?id=',
      ios: 'itms-apps://apps.apple.com/app/',
      web: '',
    };
    try {
      await this.device.openOutside(store[this.device.platform] + packageName);
    } catch {
      console.error('error while opening market place');
    }
  }

  private show(text: string, withButton: boolean): void {
    this.updateMessageText.set(text);
    this.isShowUpdateButton.set(withButton);
    this.isShowUpdateMessage.set(true);
  }
}
