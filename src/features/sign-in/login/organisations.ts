import { computed, inject, Service, signal } from '@angular/core';
import { AppSessionObject } from '#core/app-session-object';
import { Build } from '#core/build';
import { Device } from '#core/device/device';
import { EncryptedStorage } from '#core/encrypted-storage';
import { MultiTenancy } from '#core/multi-tenancy';
import { NavigationService } from '#core/navigation.service';
import { isOn } from '#protocol/is-on';
import { enAppSession, type SessionKey } from '#protocol/session-keys';

/** What is known of one tenant only. */
const ownKeys: readonly SessionKey[] = [
  enAppSession.DomainObject,
  enAppSession.languageMaster,
  enAppSession.defaultLanguage,
];

interface Change {
  /** What is kept of the choice; the host unless given. */
  readonly choice?: string;
  /** What the new tenant needs before its pages show. */
  readonly prepare?: () => Promise<void>;
}

/** Leads visitors who aren't signed in yet to another tenant. */
@Service()
export class Organisations {
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly multiTenancy = inject(MultiTenancy);
  private readonly navigation = inject(NavigationService);
  private readonly storage = inject(EncryptedStorage);

  private readonly isPhone = inject(Device).isPhone;
  private readonly build = inject(Build);
  /** Apps that serve several organisations ask where somebody belongs. */
  private readonly asksFirst = this.isPhone && !this.build.singleDomain;
  readonly isChoosing = signal(false);
  /** Whose sign-in shows. */
  readonly present = signal({ domainID: this.multiTenancy.domainID });

  /** Only some apps ask again. In a browser another tenant's page leads back, if it has no list. */
  readonly canLeave = computed(() => {
    this.present();
    const { isClientBinding, isDynamicBinding } = this.build;
    if (this.isPhone) return this.asksFirst && (isClientBinding || isDynamicBinding);
    const key = 'rbtIsDomainDropdown';
    const hasList = isOn(this.appSessionObject.readSettings(key)[key]);
    return !hasList && this.isChosen() && this.host() !== location.hostname;
  });

  /** After a sign-out the app is back at the tenant that it was built for. */
  begin(): void {
    this.isChoosing.set(this.asksFirst && !this.isChosen());
  }

  private host(): string {
    return URL.parse(this.appSessionObject.text(enAppSession.domainUrl))?.hostname ?? '';
  }

  private isChosen(): boolean {
    const host = this.host();
    return Boolean(host) && this.appSessionObject.text('selected_org').includes(host);
  }

  async manageMultitenancy(host: string, { choice = host, prepare }: Change = {}): Promise<void> {
    await this.change(host, prepare);
    this.storage.set('selected_org', choice);
    this.isChoosing.set(false);
    await this.navigation.router.navigateByUrl('/'); // other tenants may sign in elsewhere
    this.present.set({ domainID: this.multiTenancy.domainID });
  }

  async goBackToDomainSelection(): Promise<void> {
    if (!this.isPhone) {
      await this.manageMultitenancy(location.host);
      return;
    }
    this.multiTenancy.isDomainCssLoaded = false;
    this.storage.remove('selected_org');
    this.isChoosing.set(true);
  }

  /** The present tenant stays when the other one can't be reached. */
  private async change(host: string, prepare?: () => Promise<void>): Promise<void> {
    const { domainName } = this.multiTenancy;
    const present = ownKeys.map((key) => [key, this.storage.read(key)] as const);
    for (const key of ownKeys) this.storage.remove(key);
    this.multiTenancy.isDomainCssLoaded = Boolean(prepare); // which brings them
    try {
      await this.multiTenancy.initMultiTenancy(host);
      await prepare?.();
    } catch (error) {
      for (const [key, value] of present) if (value !== null) this.storage.set(key, value);
      this.multiTenancy.isDomainCssLoaded = false;
      await this.multiTenancy.initMultiTenancy(domainName);
      this.multiTenancy.domainName = domainName;
      throw error;
    }
  }
}
